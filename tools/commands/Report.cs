using System.Globalization;
using System.Text.Json.Nodes;

namespace Tools;

/// <summary>Prints measured figures: each on a line with its meaning, and all together as a last line of JSON for scripts.</summary>
public sealed class Report
{
    private readonly JsonObject figures = [];

    /// <param name="meaning">Unit of the figure, and what was measured.</param>
    /// <param name="target">Values that are good, such as "under 400"; null if there is no target.</param>
    public void Add(string name, double value, string meaning, string? target = null)
    {
        var rounded = value == 0 ? 0 : Math.Round(value, Math.Clamp(3 - (int)Math.Floor(Math.Log10(Math.Abs(value))), 0, 15));
        figures[name] = rounded;
        var goal = target is null ? "" : $"; target: {target}";
        Console.WriteLine($"{name,-16}{rounded.ToString(CultureInfo.InvariantCulture),10}   {meaning}{goal}");
    }

    /// <summary>Prints the line of JSON. Call it once, after the last figure.</summary>
    public void Finish()
    {
        Console.WriteLine();
        Console.WriteLine(figures.ToJsonString());
    }
}
