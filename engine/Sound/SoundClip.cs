namespace Engine;

/// <summary>
/// A recording that can be played. A short one is decoded in the background when it is needed for the first time, a long one while it
/// plays.
/// </summary>
public sealed class SoundClip
{
    /// <summary>Length in seconds up to which a recording is decoded as a whole.</summary>
    private const float LongestWhole = 30;

    private readonly string? path;
    private readonly SoundCache? memory;
    private SoundFormat? format;
    private WholeSamples? samples;

    /// <summary>
    /// Creates a clip from an Ogg Vorbis file below "content", such as "sounds/music/MenuThemeA.ogg". It is named after the file.
    /// </summary>
    public SoundClip(string path, SoundCache? memory = null)
    {
        this.path = path;
        this.memory = memory ?? SoundCache.Shared;
        Name = Path.GetFileNameWithoutExtension(path);
    }

    /// <summary>Creates a clip from samples between −1 and 1: an array for each channel, of which there are one or two.</summary>
    public SoundClip(string name, int sampleRate, params float[][] waves)
    {
        Name = name;
        samples = WholeSamples.From(sampleRate, waves);
        format = samples.Format;
    }

    public string Name { get; }

    /// <summary>Name of the folder that contains the recording; null for a clip that was created from samples.</summary>
    internal string? Folder => Path.GetFileName(Path.GetDirectoryName(path));

    /// <summary>The spoken words of a recording of speech, otherwise empty.</summary>
    public string Text { get; init; } = "";

    /// <summary>Volume of the recording relative to others, as a factor.</summary>
    public float Gain { get; init; } = 1;

    /// <summary>The audio frame at which a loop starts.</summary>
    public int LoopStart { get; init; }

    /// <summary>The audio frame at which a loop returns to <see cref="LoopStart"/>; 0 for the end of the clip.</summary>
    public int LoopEnd { get; init; }

    /// <summary>Length in seconds at pitch 1.</summary>
    public float Length => Format.FrameCount == 0 ? 0 : (float)Format.FrameCount / Format.SampleRate;

    internal SoundFormat Format => format ??= ReadFormat();

    internal long Bytes => (long)Format.FrameCount * Format.Channels * sizeof(short);

    /// <summary>True if the decoded samples are in memory, or are being decoded. Always false for a long recording.</summary>
    public bool IsLoaded => samples is not null;

    /// <summary>Starts to decode a short clip before its first use.</summary>
    public void Load()
    {
        if (Length is > 0 and <= LongestWhole) GetWhole().Prepare();
    }

    /// <summary>Returns the samples for a sound that plays a part of the clip.</summary>
    internal SoundSamples GetSamples(in PlayRange range) =>
        path is not null && Length > LongestWhole ? new SoundStream(Format, path, range) : GetWhole();

    private WholeSamples GetWhole()
    {
        memory?.Touch(this);
        return samples ??= WholeSamples.Of(Format, path!);
    }

    internal PlayRange RangeOf(bool loop)
    {
        var end = Format.FrameCount;
        // If the loop points are beyond the end, the recording was replaced by a shorter one. Then all of it is repeated.
        if (!loop || LoopStart >= end) return new PlayRange(0, end, loop);
        return new PlayRange(LoopStart, LoopEnd > LoopStart ? Math.Min(LoopEnd, end) : end, Loops: true);
    }

    internal void DropSamples() => samples = null;

    private SoundFormat ReadFormat()
    {
        try
        {
            using var file = Resources.Open(path!);
            if (file is not null) return SoundFormat.Read(file);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException or InvalidDataException)
        {
            EngineLog.Error($"The sound '{path}' cannot be read: {fault.Message}");
        }
        return default;
    }

    public override string ToString() => Name;
}
