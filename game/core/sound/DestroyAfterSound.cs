namespace Orvane.Audio;

/// <summary>Destroys its object after the object's sound has ended, at any speed of the game's clock.</summary>
internal sealed class DestroyAfterSound : Component
{
    /// <summary>Real seconds that the object stays after the sound.</summary>
    public float Delay;

    private AudioSource source = null!;

    protected override void OnStart() => source = GetComponent<AudioSource>()!;

    protected override void OnFrame()
    {
        if (!source.IsPlaying && (Delay -= Clock.RealDelta) <= 0) Object.Destroy();
    }
}
