namespace FumbleStar;

/// <summary>Puts its camera before the scoreboard of a stadium when a match begins, and hides it until somebody scores.</summary>
public sealed class PositionScoreboardCamera : Component
{
    public Transform? board;
    public float minWidescreenAspectRatio; // for wider pictures ...
    public Vector3 widescreenModifier;     // ... it stands so far beside the board

    protected override void OnStart()
    {
        var modifier = GetComponent<Camera>()!.Aspect > minWidescreenAspectRatio ? widescreenModifier : default;
        if (board.OrNull() is { Position: var place }) Transform.Position = place with { Z = Transform.Position.Z } + modifier;
        Object.SetActive(false);
    }
}
