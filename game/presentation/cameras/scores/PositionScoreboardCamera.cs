namespace FumbleStar;

/// <summary>Puts its camera in front of the scoreboard of a stadium when a match begins, and hides it until a score.</summary>
public sealed class PositionScoreboardCamera : Component
{
    public Transform? board;
    public float minWidescreenAspectRatio; // widescreenModifier applies above this ratio
    public Vector3 widescreenModifier;     // offset from the board on wide screens

    protected override void OnStart()
    {
        var modifier = GetComponent<Camera>()!.Aspect > minWidescreenAspectRatio ? widescreenModifier : default;
        if (board.OrNull() is { Position: var place }) Transform.Position = place with { Z = Transform.Position.Z } + modifier;
        Object.SetActive(false);
    }
}
