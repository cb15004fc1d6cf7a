namespace Engine;

/// <summary>
/// A recording that can be played. It is decoded in the background when it is first wanted, so that neither a frame
/// nor the sound ever waits for it; music is decoded while it plays.
/// </summary>
public sealed class SoundClip
{
    /// <summary>Seconds up to which a recording is decoded as a whole.</summary>
    private const float LongestWhole = 30;

    private readonly string? path;
    private readonly SoundCache? memory;
    private SoundFormat? format;
    private WholeSamples? samples;

    /// <summary>An Ogg Vorbis file below "content", such as "sounds/music/MenuThemeA.ogg". The clip is named after the file.</summary>
    public SoundClip(string path, SoundCache? memory = null)
    {
        this.path = path;
        this.memory = memory ?? SoundCache.Shared;
        Name = Path.GetFileNameWithoutExtension(path);
    }

    /// <summary>A clip from computed waves, one for each of its one or two channels, between −1 and 1.</summary>
    public SoundClip(string name, int sampleRate, params float[][] waves)
    {
        Name = name;
        samples = WholeSamples.From(sampleRate, waves);
        format = samples.Format;
    }

    public string Name { get; }

    /// <summary>The name of the folder in which the recording lies.</summary>
    internal string? Folder => Path.GetFileName(Path.GetDirectoryName(path));

    /// <summary>The words of a recording in which somebody speaks.</summary>
    public string Text { get; init; } = "";

    /// <summary>How loud the recording belongs in the mix, as a factor.</summary>
    public float Gain { get; init; } = 1;

    /// <summary>The frame to which a looping clip returns.</summary>
    public int LoopStart { get; init; }

    /// <summary>The frame at which a looping clip returns; 0 stands for the clip's end.</summary>
    public int LoopEnd { get; init; }

    /// <summary>In seconds, at pitch 1.</summary>
    public float Length => Format.FrameCount == 0 ? 0 : (float)Format.FrameCount / Format.SampleRate;

    internal SoundFormat Format => format ??= ReadFormat();

    internal long Bytes => (long)Format.FrameCount * Format.Channels * sizeof(short);

    /// <summary>True if it need not be decoded again.</summary>
    public bool IsDecoded => samples is not null;

    /// <summary>Has a short clip decoded ahead of its first use.</summary>
    public void Load()
    {
        if (Length is > 0 and <= LongestWhole) GetWhole().Prepare();
    }

    /// <summary>The waves for one sound that plays a part of the clip.</summary>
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
        // Loop points beyond the end belong to another recording: all of this one goes round.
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
