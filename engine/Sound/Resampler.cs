using System.Numerics;

namespace Engine;

/// <summary>The part of a wave that is played: once up to its end, or again and again between the loop points.</summary>
internal readonly record struct PlayRange(int LoopStart, int End, bool Loops)
{
    /// <summary>Converts a frame number that counts on when a loop repeats to the frame in the recording.</summary>
    public long Fold(long frame) => Loops && frame >= End ? LoopStart + (frame - LoopStart) % (End - LoopStart) : frame;
}

/// <summary>Resamples a wave for any speed, across the loop points without a seam.</summary>
internal sealed class Resampler
{
    /// <summary>The most frames of the wave for one frame of output.</summary>
    public const int FastestStep = 8;

    private const float OneFrame = 1L << 32;

    private readonly float[] source = new float[Mixer.Chunk * FastestStep + 4];
    private readonly float[] result = new float[Mixer.Chunk];

    /// <summary>The next <paramref name="count"/> frames as heard, beginning between two frames of the wave if need be.</summary>
    public ReadOnlySpan<float> Read(SoundSamples samples, int channel, in PlayRange range, double position, double step, int count)
    {
        var first = (long)position;
        var offset = position - first;
        // A point between two frames is interpolated from two frames on each side.
        var around = source.AsSpan(0, (int)(offset + (count - 1) * step) + 4);
        samples.Read(channel, range, first - 1, around);
        if (step == 1 && offset == 0) return around.Slice(1, count);

        var heard = result.AsSpan(0, count);
        // Fixed point: whole frames in the upper half, the fraction in the lower. That is much quicker than rounding.
        var at = (ulong)(offset * OneFrame);
        var stride = (ulong)(step * OneFrame);
        for (var i = 0; i < heard.Length; i++, at += stride)
            heard[i] = Interpolate(new Vector4(around.Slice((int)(at >> 32), 4)), (uint)at / OneFrame);
        return heard;
    }

    /// <summary>The point at <paramref name="t"/> between the second and the third of four, on a smooth curve through them.</summary>
    private static float Interpolate(Vector4 points, float t) => Vector4.Dot(points, Constant + t * (Linear + t * (Square + t * Cubic)));

    // Weights of the four points, as a polynomial of t (Catmull-Rom).
    private static readonly Vector4 Constant = new(0, 1, 0, 0);
    private static readonly Vector4 Linear = new(-0.5f, 0, 0.5f, 0);
    private static readonly Vector4 Square = new(1, -2.5f, 2, -0.5f);
    private static readonly Vector4 Cubic = new(-0.5f, 1.5f, -1.5f, 0.5f);
}
