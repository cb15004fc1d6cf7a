using System.Globalization;
using System.Text.RegularExpressions;

namespace Tools;

/// <summary>An amount of money as the screen shows it, such as "1,240", "+50" or "12.3 K".</summary>
/// <param name="Unit">Value of the last digit. The exact amount differs by less than that, as the screen rounds it.</param>
public readonly partial record struct DisplayedAmount(double Amount, double Unit)
{
    /// <summary>True if the screen would show the given sum, or its negative, as this amount.</summary>
    public bool Matches(int sum) => Math.Abs(Math.Abs(sum) - Amount) < Unit;

    [GeneratedRegex(@"(?<whole>\d[\d,]*)(\.(?<part>\d+))?( (?<thousands>[KMB])\b)?")]
    private static partial Regex Pattern { get; }

    public static IEnumerable<DisplayedAmount> ParseAll(string text)
    {
        foreach (Match found in Pattern.Matches(text))
        {
            var (whole, part) = (found.Groups["whole"].Value.Replace(",", ""), found.Groups["part"].Value);
            var scale = Math.Pow(1000, " KMB".IndexOf(found.Groups["thousands"].Value, StringComparison.Ordinal));
            var value = double.Parse($"{whole}.{part}0", CultureInfo.InvariantCulture);
            yield return new DisplayedAmount(value * scale, Math.Pow(10, -part.Length) * scale);
        }
    }

    /// <summary>Finds all numbers that are visible now, except for the user's balance.</summary>
    public static List<DisplayedAmount> FindAll(World world)
    {
        var balance = MenuBarController.instance?.Transform;
        return [.. world.FindComponents<Label>().Where(ShowsNumber).SelectMany(static label => ParseAll(label.Text))];

        bool ShowsNumber(Label label) =>
            label.Text.AsSpan().ContainsAnyInRange('0', '9')
            && IsVisible(label)
            && !(balance is not null && label.Transform.IsWithin(balance));
    }

    private static bool IsVisible(Label label) =>
        label.Color.A > 0
        && label.GetComponentInParent<CanvasGroup>() is not { TotalAlpha: <= 0 }
        && SimulatedInput.IsInView(label);
}
