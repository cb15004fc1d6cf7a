namespace Engine;

/// <summary>
/// Prevents clipping when many sounds play together. It lowers the gain immediately for a peak, and raises it again slowly.
/// </summary>
internal sealed class Limiter
{
    /// <summary>Highest sample. The signal between two samples can be higher, but stays below −1 dB.</summary>
    private const float Ceiling = 0.85f;

    private const float RecoverySeconds = 0.2f;
    private const float Recovery = 1 / (RecoverySeconds * Mixer.SampleRate);

    private float gain = 1;

    public void Apply(Span<float> left, Span<float> right)
    {
        for (var i = 0; i < left.Length; i++)
        {
            gain += (1 - gain) * Recovery;
            var peak = Math.Max(Math.Abs(left[i]), Math.Abs(right[i]));
            if (peak * gain > Ceiling) gain = Ceiling / peak;
            left[i] *= gain;
            right[i] *= gain;
        }
    }
}
