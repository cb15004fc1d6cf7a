namespace FumbleStar;

/// <summary>An arrow over something that must not be lost from sight.</summary>
public sealed class TargetMarker : Component
{
    private const float HeightOverTarget = 2.2f;

    public SceneObject? target;

    protected override void OnLateFrame()
    {
        var place = target.OrNull()?.Transform.Position ?? new Vector3(0, -100, 0);
        Transform.Position = place + new Vector3(0, HeightOverTarget, 0);
    }
}
