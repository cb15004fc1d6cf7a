namespace FumbleStar;

/// <summary>Puts its camera before the scoreboard when a match begins, and hides it until somebody scores.</summary>
public sealed class PositionScoreboardCamera : Component
{
    public float minWidescreenAspectRatio; // on wider screens ...
    public Vector3 widescreenModifier;     // ... it stands so far beside the board

    protected override void OnStart()
    {
        var modifier = GetComponent<Camera>()!.Aspect > minWidescreenAspectRatio ? widescreenModifier : default;
        if (Scoreboard.instance?.Transform.Position is { } board) Transform.Position = board with { Z = Transform.Position.Z } + modifier;
        Object.SetActive(false);
    }
}
