namespace Orvane.Audio;

/// <summary>Several recordings of one thing, of which each time another is heard.</summary>
public sealed record AudioClipCollection(string Name, IReadOnlyList<SoundClip> AudioClips);
