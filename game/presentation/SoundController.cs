namespace FumbleStar;

/// <summary>The sounds of a match that belong to no single character. Scenes without anybody to hear them have none.</summary>
public sealed class SoundController : Component
{
    private static SoundController? present;

    public static SoundController? instance => present.OrNull();

    private AudioSource source = null!;

    protected override void OnWake()
    {
        present = this;
        source = Object.GetOrAddComponent<AudioSource>();
    }

    public void BallGrab() => Play("SFXBallGrab");
    public void BallFumble() => Play("SFXBallFumble");
    public void ChargingThrow() => Play("SFXChargingThrow");
    public void ReleaseThrow() => Play("SFXReleaseThrow");
    public void ReleaseQuickThrow() => Play("SFXReleaseQuickThrow");
    public void Punting() => Play("SFXPunting");
    public void MatchStart() => Play("SFXMatchStart");
    public void Touchdown() => Play("SFXTouchdown");
    public void FieldGoal() => Play("SFXFieldGoal");
    public void BombCharge() => Play("SFXBombCharge");
    public void BombExplode() => Play("SFXBombExplode");
    public void Victory() => Play("SFXVictory");
    public void Defeat() => Play("SFXDefeat");

    /// <summary>One of several recordings of the same thing.</summary>
    public void PlayVariation(IReadOnlyList<SoundClip> clips, float volume)
    {
        if (clips.Count > 0) source.PlayOneShot(World.ShowChance.Pick(clips), volume);
    }

    private void Play(string sound) => source.PlayOneShot(Resources.Sound(sound));
}
