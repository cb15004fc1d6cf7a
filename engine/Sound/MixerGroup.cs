namespace Engine;

/// <summary>A group of sounds with a common volume. The volume of the parent group applies as well.</summary>
public sealed class MixerGroup
{
    /// <summary>The volume in decibels at and below which sounds are muted.</summary>
    public const float Silence = -80;

    private float volume;
    private volatile float gain = 1;

    public MixerGroup(string name, MixerGroup? parent = null)
    {
        Name = name;
        Parent = parent;
    }

    public string Name { get; }
    public MixerGroup? Parent { get; }

    /// <summary>Name of this group's volume in <see cref="Mixer.SetParameter"/>.</summary>
    public string VolumeParameter => Name + "Volume";

    /// <summary>Volume in decibels; 0 leaves the sounds unchanged.</summary>
    public float Volume
    {
        get => volume;
        set
        {
            volume = value;
            gain = value <= Silence ? 0 : MathF.Pow(10, value / 20);
        }
    }

    /// <summary>The volume of this group and its parents as a factor.</summary>
    internal float Gain => Parent is null ? gain : gain * Parent.Gain;

    public override string ToString() => Name;
}
