namespace Orvane.Audio;

/// <summary>Destroys its object some time after the object's sound has ended.</summary>
internal sealed class DestroyAfterSound : Component
{
    /// <summary>Real seconds from the end of the sound until the object is destroyed.</summary>
    public float Delay;

    private AudioSource source = null!;

    protected override void OnStart() => source = GetComponent<AudioSource>()!;

    protected override void OnFrame()
    {
        if (!source.IsPlaying && (Delay -= Clock.RealDelta) <= 0) Object.Destroy();
    }
}
