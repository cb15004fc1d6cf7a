using System.Numerics;

namespace Engine;

/// <summary>The part of a wave that is played: up to its end once, or round and round between the loop points.</summary>
internal readonly record struct PlayRange(int LoopStart, int End, bool Loops)
{
    /// <summary>The frame that is heard in place of one after the end.</summary>
    public long Fold(long frame) => Loops && frame >= End ? LoopStart + (frame - LoopStart) % (End - LoopStart) : frame;
}

/// <summary>Reads stretches of a wave at any speed, across the loop points without a seam.</summary>
internal sealed class WaveReader
{
    /// <summary>Frames of the wave to one that is heard, at most.</summary>
    public const int FastestStep = 8;

    private const float OneFrame = 1L << 32;

    private readonly float[] source = new float[Mixer.Chunk * FastestStep + 4];
    private readonly float[] result = new float[Mixer.Chunk];

    /// <summary>The next <paramref name="count"/> frames as heard, beginning between two frames of the wave if need be.</summary>
    public ReadOnlySpan<float> Read(SoundSamples samples, int channel, in PlayRange range, double position, double step, int count)
    {
        var first = (long)position;
        var offset = position - first;
        // Every point between two frames is drawn through the two on each side.
        var around = source.AsSpan(0, (int)(offset + (count - 1) * step) + 4);
        samples.Read(channel, range, first - 1, around);
        if (step == 1 && offset == 0) return around.Slice(1, count);

        var heard = result.AsSpan(0, count);
        // Whole frames in the upper half, the way to the next one in the lower: much quicker than rounding.
        var at = (ulong)(offset * OneFrame);
        var stride = (ulong)(step * OneFrame);
        for (var i = 0; i < heard.Length; i++, at += stride)
            heard[i] = Between(new Vector4(around.Slice((int)(at >> 32), 4)), (uint)at / OneFrame);
        return heard;
    }

    /// <summary>The point at <paramref name="t"/> between the second and the third of four, on a smooth curve through them.</summary>
    private static float Between(Vector4 points, float t) => Vector4.Dot(points, Constant + t * (Linear + t * (Square + t * Cubic)));

    // What each of the four points weighs, as a polynomial of t.
    private static readonly Vector4 Constant = new(0, 1, 0, 0);
    private static readonly Vector4 Linear = new(-0.5f, 0, 0.5f, 0);
    private static readonly Vector4 Square = new(1, -2.5f, 2, -0.5f);
    private static readonly Vector4 Cubic = new(-0.5f, 1.5f, -1.5f, 0.5f);
}
