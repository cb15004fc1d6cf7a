namespace Engine;

/// <summary>Sounds that share a volume. That of the parent group applies to them as well.</summary>
public sealed class MixerGroup
{
    /// <summary>At this volume, in decibels, and below it nothing is heard.</summary>
    public const float Silence = -80;

    private float volume;
    private volatile float gain = 1;

    internal MixerGroup(string name, MixerGroup? parent = null)
    {
        Name = name;
        Parent = parent;
    }

    public string Name { get; }
    public MixerGroup? Parent { get; }

    /// <summary>The name of this group's volume for <see cref="Mixer.SetParameter"/>.</summary>
    public string VolumeParameter => Name + "Volume";

    /// <summary>In decibels: 0 leaves the sounds as they are.</summary>
    public float Volume
    {
        get => volume;
        set
        {
            volume = value;
            gain = value <= Silence ? 0 : MathF.Pow(10, value / 20);
        }
    }

    /// <summary>The volume of this group together with those above it, as a factor.</summary>
    internal float Gain => Parent is null ? gain : gain * Parent.Gain;

    public override string ToString() => Name;
}
