namespace Orvane.Audio;

/// <summary>Plays ticks while the user moves the slider on the same object, but never so many that they rattle.</summary>
public sealed class SliderSound : Component
{
    /// <summary>Movement between two ticks, as a share of the slider's length. Slightly less than the step of an arrow key.</summary>
    private const float Spacing = 0.095f;

    /// <summary>Shortest real time between two ticks, in seconds.</summary>
    private const float MinPause = 0.08f;

    private const float Volume = 0.5f;

    private Slider slider = null!;
    private bool hasMoved;
    private float valueAtTick;
    private double nextTick;

    protected override void OnWake()
    {
        slider = GetComponent<Slider>()!;
        slider.Changed.Add(_ => hasMoved = true);
    }

    protected override void OnFrame()
    {
        if (!hasMoved || Clock.RealTime < nextTick) return;
        hasMoved = false;
        if (MathF.Abs(slider.Value - valueAtTick) < Spacing * slider.Max) return;
        (valueAtTick, nextTick) = (slider.Value, Clock.RealTime + MinPause);
        AudioManager.instance?.PlaySFX("Toggle", Volume);
    }
}
