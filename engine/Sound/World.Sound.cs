namespace Engine;

public sealed partial class World
{
    /// <summary>Mixes all sounds of this world.</summary>
    public Mixer Mixer { get; } = new();

    /// <summary>Advances sounds while no sound device or recorder plays them, so that they end at the right time.</summary>
    private void SkipUnheardSounds(double realSeconds)
    {
        if (!Mixer.HasOutput) Mixer.Skip(realSeconds);
    }
}
