namespace Engine;

public sealed partial class World
{
    /// <summary>Mixes all sounds of this world.</summary>
    public Mixer Mixer { get; } = new();

    private readonly Dictionary<SoundClip, int> lastVariants = []; // index of the last picked variant, by the first variant of its list

    /// <summary>
    /// Returns a random variant of a sound; null if there are none. If there are several, none is returned twice in a row, because equal
    /// recordings sound artificial together or soon after each other.
    /// </summary>
    public SoundClip? PickVariant(IReadOnlyList<SoundClip> variants)
    {
        if (variants.Count == 0) return null;
        var index = lastVariants.TryGetValue(variants[0], out var last)
            ? (last + CosmeticRandom.Range(1, variants.Count)) % variants.Count
            : CosmeticRandom.Range(0, variants.Count);
        return variants[lastVariants[variants[0]] = index];
    }

    /// <summary>Advances sounds while no sound device or recorder plays them, so that they end at the right time.</summary>
    private void SkipUnheardSounds(double realSeconds)
    {
        if (!Mixer.HasOutput) Mixer.Skip(realSeconds);
    }
}
