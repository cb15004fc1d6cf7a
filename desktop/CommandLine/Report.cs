using System.Globalization;
using System.Text.Json.Nodes;

namespace Desktop;

/// <summary>What a measuring command found: each figure is told to people at once, and all of them to scripts in one last line of JSON.</summary>
public sealed class Report
{
    private readonly JsonObject figures = [];

    /// <param name="meaning">What the figure says, and what it should be.</param>
    public void Add(string name, double value, string meaning)
    {
        var rounded = value == 0 ? 0 : Math.Round(value, Math.Clamp(3 - (int)Math.Floor(Math.Log10(Math.Abs(value))), 0, 15));
        figures[name] = rounded;
        Console.WriteLine($"{name,-16}{rounded.ToString(CultureInfo.InvariantCulture),10}   {meaning}");
    }

    /// <summary>Ends the output. Call it only when all was measured.</summary>
    public void Finish()
    {
        Console.WriteLine();
        Console.WriteLine(figures.ToJsonString());
    }
}
