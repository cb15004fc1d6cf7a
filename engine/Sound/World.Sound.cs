namespace Engine;

public sealed partial class World
{
    /// <summary>Plays all that sounds in this world.</summary>
    public Mixer Mixer { get; } = new();

    /// <summary>Sounds end in their time, also where no loudspeaker and no recorder plays them.</summary>
    private void PassUnheard(double realSeconds)
    {
        if (!Mixer.Heard) Mixer.Skip(realSeconds);
    }
}
