namespace Engine;

public sealed partial class World
{
    /// <summary>Plays all that sounds in this world.</summary>
    public Mixer Mixer { get; } = new();

    /// <summary>Advances sounds that neither a loudspeaker nor a recorder plays, so that they end in time.</summary>
    private void SkipUnheardSounds(double realSeconds)
    {
        if (!Mixer.HasOutput) Mixer.Skip(realSeconds);
    }
}
