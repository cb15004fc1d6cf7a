namespace FumbleStar;

/// <summary>Draws a trail behind a character in the air.</summary>
public sealed class JumpTrail : Component
{
    public OVCharacterController character = null!;
    public TrailRenderer trail = null!;

    protected override void OnFrame()
    {
        trail.Seconds = character.settings.jumpTrailTime;
        trail.Emitting = character.settings.useJumpTrail && character.IsAnimated && !character.onGround;
    }
}
