namespace Engine;

/// <summary>
/// Controls a playing sound. After the sound has ended, its methods have no effect. The default value is a sound that has ended.
/// </summary>
public readonly struct PlayingSound
{
    private readonly MixerChannel? channel;
    private readonly long sounding;

    internal PlayingSound(MixerChannel channel)
    {
        this.channel = channel;
        sounding = channel.SoundNumber;
    }

    /// <summary>The channel of the mixer while it plays this sound; null afterwards.</summary>
    private MixerChannel? Channel => channel is { Busy: true, Stopping: false } && channel.SoundNumber == sounding ? channel : null;

    /// <summary>True until the sound has ended or was stopped. A paused sound is alive.</summary>
    public bool IsAlive => Channel is not null;

    public bool IsPaused => Channel is { Paused: true };

    /// <summary>Position in the clip in seconds; negative before a delayed start, 0 after the sound has ended.</summary>
    public float Time => Channel?.Time ?? 0;

    public void SetVolume(float volume)
    {
        if (Channel is { } own) own.Volume = volume;
    }

    public void SetPitch(float pitch)
    {
        if (Channel is { } own) own.Pitch = pitch;
    }

    public void Pause()
    {
        if (Channel is { } own) own.Paused = true;
    }

    public void Resume()
    {
        if (Channel is { } own) own.Paused = false;
    }

    public void Stop(float fadeSeconds = 0) => Channel?.Stop(fadeSeconds);
}
