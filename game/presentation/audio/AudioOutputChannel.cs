namespace Orvane.Audio;

/// <summary>One volume that the player sets with a slider. It is kept on this machine and in force from the start.</summary>
public sealed class AudioOutputChannel : Component
{
    private const float Quietest = 0.0001f;

    public Slider? Slider;

    /// <summary>The mixer's name for the volume, under which it is also kept.</summary>
    public string ExposedParameter = "";

    protected override void OnStart()
    {
        if (Slider is null) return;
        Slider.Changed.Add(SetExposedParameter);
        Slider.SetQuietly(LoadSliderValue());
        Apply(Slider.Value);
    }

    /// <summary>The volume that was kept; where there is none, what the slider says.</summary>
    public float LoadSliderValue() => Math.Clamp(LocalStore.Preferences.GetFloat(ExposedParameter, Slider?.Value ?? 1), Quietest, 1);

    /// <param name="value">0 to 1.</param>
    public void SetExposedParameter(float value)
    {
        LocalStore.Preferences.SetFloat(ExposedParameter, value);
        Apply(value);
    }

    private void Apply(float value) => World.Mixer.SetParameter(ExposedParameter, 20 * MathF.Log10(MathF.Max(Quietest, value)));
}
