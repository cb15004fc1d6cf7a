namespace Orvane.Audio;

/// <summary>Ends its object when the object's sound has ended, however fast the game's time runs.</summary>
internal sealed class EndsWithSound : Component
{
    /// <summary>Real seconds that the object stays after the sound.</summary>
    public float Rest;

    private AudioSource source = null!;

    protected override void OnStart() => source = GetComponent<AudioSource>()!;

    protected override void OnFrame()
    {
        if (!source.IsPlaying && (Rest -= Clock.RealDelta) <= 0) Object.Destroy();
    }
}
