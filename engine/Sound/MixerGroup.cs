namespace Engine;

/// <summary>Sounds that share a volume. Their group's parent has its say too.</summary>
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

    /// <summary>The name under which <see cref="Mixer.SetParameter"/> knows this group's volume.</summary>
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

    /// <summary>The factor that this group and those above it make together.</summary>
    internal float Gain => Parent is null ? gain : gain * Parent.Gain;

    public override string ToString() => Name;
}
