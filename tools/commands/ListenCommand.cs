using System.Runtime.InteropServices;

namespace Tools;

/// <summary>Measures the loudness of a recording, to check the sound without speakers.</summary>
public sealed class ListenCommand : Command
{
    /// <summary>Length in seconds of each measured part of the recording. People get used to a loudness in about this time.</summary>
    private const float StretchSeconds = 3;

    private const float QuietLoudness = -45; // LUFS; quieter parts count as almost silent

    public override string Name => "listen";
    public override string Summary => "Measures how loud a recording is, and whether it clips or falls silent.";
    public override string Operands => "FILE.wav";
    public override string Notes => """
        FILE.wav must be a recording made with --record. For every three seconds, a line shows the start, the loudness in LUFS
        and a bar. Values closer to 0 are louder.
        """;

    public override int Run(Arguments arguments)
    {
        var meter = new LoudnessMeter();
        meter.AddSamples(Read(arguments.Operands[0]));

        var stretches = new List<float>();
        for (var from = 0f; from + StretchSeconds <= meter.Seconds; from += StretchSeconds)
        {
            stretches.Add(meter.LoudnessOf(from, StretchSeconds));
            Console.WriteLine($"{from,5:0} s {stretches[^1],6:0.0}  {new string('#', Math.Max(0, (int)(stretches[^1] - QuietLoudness)))}");
        }
        stretches.Sort();
        Console.WriteLine();

        var report = new Report();
        report.Add("seconds", meter.Seconds, "length of the recording in seconds");
        report.Add("loudness", meter.IntegratedLoudness,
            "loudness of the whole recording in LUFS; closer to 0 is louder", "near -18 for a match");
        var range = stretches.Count == 0 ? 0 : stretches[stretches.Count * 95 / 100] - stretches[stretches.Count / 10];
        report.Add("range", range, "difference between loud and quiet parts in LU", "8 at most");
        report.Add("peak", 20 * Math.Log10(Math.Max(1e-6, meter.Peak)),
            "highest peak in decibels; from -1.4 on, the limiter has reduced the volume", "-1.4 at most");
        report.Add("longestQuiet", meter.LongestBelow(QuietLoudness), "seconds: longest part that is almost silent");
        report.Finish();
        return 0;
    }

    private static float[] Read(string path)
    {
        try
        {
            var file = File.ReadAllBytes(path);
            if (file.Length < WavRecorder.HeaderLength || !file.AsSpan(0, 4).SequenceEqual("RIFF"u8))
                throw new UsageException($"{path} is not a recording made by the game.");
            var samples = MemoryMarshal.Cast<byte, short>(file.AsSpan(WavRecorder.HeaderLength)).ToArray();
            return Array.ConvertAll(samples, static sample => sample / 32768f);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            throw new UsageException(fault.Message);
        }
    }
}
