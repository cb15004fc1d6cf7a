namespace Orvane.Audio;

/// <summary>Volume that the user sets with a slider. It is stored in the preferences and restored at the start.</summary>
public sealed class AudioOutputChannel : Component
{
    private const float MinVolume = 0.0001f;

    /// <summary>The mixer group that this volume controls.</summary>
    public MixerGroup? OutputGroup;

    /// <summary>Slider for the volume; 1 is the full volume. Without a slider, the stored volume is not restored at the start.</summary>
    public Slider? Slider;

    /// <summary>Name of the volume in the mixer, and its key in the preferences.</summary>
    public string ExposedParameter = "";

    protected override void OnStart()
    {
        if (Slider is null) return;
        Slider.Changed.Add(SetExposedParameter);
        SetExposedParameter(LoadSliderValue());
    }

    protected override void OnDisable() => LocalStore.Preferences.Flush();

    /// <summary>Returns the stored volume. If there is none, stores the slider's present value first.</summary>
    public float LoadSliderValue()
    {
        if (Slider is null) return 0;
        if (!LocalStore.Preferences.Has(ExposedParameter)) LocalStore.Preferences.SetFloat(ExposedParameter, Slider.Value);
        return Math.Clamp(LocalStore.Preferences.GetFloat(ExposedParameter, 1), MinVolume, 1);
    }

    /// <param name="value">Share of the full volume, 0 to 1.</param>
    public void SetExposedParameter(float value)
    {
        LocalStore.Preferences.SetFloat(ExposedParameter, value);
        Slider?.SetWithoutNotify(value);
        World.Mixer.SetParameter(ExposedParameter, 20 * MathF.Log10(MathF.Max(MinVolume, value)));
    }
}
