namespace Orvane.Audio;

/// <summary>One volume that the player sets with a slider. It is kept on this machine, and the slider brings it back into force.</summary>
public sealed class AudioOutputChannel : Component
{
    private const float Quietest = 0.0001f;

    /// <summary>Whose volume it is, for those who play into it.</summary>
    public MixerGroup? OutputGroup;

    /// <summary>From 0, or nearly so, to 1. Without one the channel does nothing by itself.</summary>
    public Slider? Slider;

    /// <summary>The mixer's name for the volume, under which it is also kept.</summary>
    public string ExposedParameter = "";

    protected override void OnStart()
    {
        if (Slider is null) return;
        Slider.Changed.Add(SetExposedParameter);
        SetExposedParameter(LoadSliderValue());
    }

    protected override void OnDisable() => LocalStore.Preferences.Flush();

    /// <summary>The volume that was kept; where there is none, the slider's own is kept from now on.</summary>
    public float LoadSliderValue()
    {
        if (Slider is null) return 0;
        if (!LocalStore.Preferences.Has(ExposedParameter)) LocalStore.Preferences.SetFloat(ExposedParameter, Slider.Value);
        return Math.Clamp(LocalStore.Preferences.GetFloat(ExposedParameter, 1), Quietest, 1);
    }

    /// <param name="value">How much of the full volume, 0 to 1.</param>
    public void SetExposedParameter(float value)
    {
        LocalStore.Preferences.SetFloat(ExposedParameter, value);
        Slider?.SetQuietly(value);
        World.Mixer.SetParameter(ExposedParameter, 20 * MathF.Log10(MathF.Max(Quietest, value)));
    }
}
