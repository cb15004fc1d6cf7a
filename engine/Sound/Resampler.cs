using System.Numerics;

namespace Engine;

/// <summary>
/// The audio frames of a recording that are played: from 0 to End and, if Loops is true, repeatedly from LoopStart to End.
/// </summary>
internal readonly record struct PlayRange(int LoopStart, int End, bool Loops)
{
    /// <summary>Converts a frame number that counts on through all repetitions of a loop to a frame of the recording.</summary>
    public long ToRecordedFrame(long frame) => Loops && frame >= End ? LoopStart + (frame - LoopStart) % (End - LoopStart) : frame;
}

/// <summary>Resamples a recording for any playback speed, without a gap when a loop repeats.</summary>
internal sealed class Resampler
{
    /// <summary>The fastest playback: frames of the recording for each frame of output.</summary>
    public const int FastestStep = 8;

    private const float OneFrame = 1L << 32;

    private readonly float[] source = new float[Mixer.Chunk * FastestStep + 4];
    private readonly float[] result = new float[Mixer.Chunk];

    /// <summary>
    /// Returns the next <paramref name="count"/> frames of output. The position can be between two frames of the recording.
    /// </summary>
    public ReadOnlySpan<float> Read(SoundSamples samples, int channel, in PlayRange range, double position, double step, int count)
    {
        var first = (long)Math.Floor(position);
        var offset = position - first;
        // A point between two frames is interpolated from two frames on each side.
        var around = source.AsSpan(0, (int)(offset + (count - 1) * step) + 4);
        samples.Read(channel, range, first - 1, around);
        if (step == 1 && offset == 0) return around.Slice(1, count);

        var heard = result.AsSpan(0, count);
        // Fixed point: whole frames in the upper 32 bits, the fraction in the lower ones. That is much faster than rounding.
        var at = (ulong)(offset * OneFrame);
        var stride = (ulong)(step * OneFrame);
        for (var i = 0; i < heard.Length; i++, at += stride)
            heard[i] = Interpolate(new Vector4(around.Slice((int)(at >> 32), 4)), (uint)at / OneFrame);
        return heard;
    }

    /// <summary>Interpolates between the second and the third of four points by Catmull-Rom; <paramref name="t"/> is 0 to 1.</summary>
    private static float Interpolate(Vector4 points, float t) => Vector4.Dot(points, Constant + t * (Linear + t * (Square + t * Cubic)));

    // Weights of the four points in a Catmull-Rom spline: one vector for each power of t, from t⁰ to t³.
    private static readonly Vector4 Constant = new(0, 1, 0, 0);
    private static readonly Vector4 Linear = new(-0.5f, 0, 0.5f, 0);
    private static readonly Vector4 Square = new(1, -2.5f, 2, -0.5f);
    private static readonly Vector4 Cubic = new(-0.5f, 1.5f, -1.5f, 0.5f);
}
