using Orvane.UI;

namespace FumbleStar;

/// <summary>
/// One of the five stats, drawn with a "value" and a "bar". Compared with another value, it shows a gain in green and a loss in red.
/// </summary>
public sealed class TeamStatBarController : InterfaceComponent
{
    public const float ChangeTime = 0.25f; // real seconds in which a bar fills to its new value

    private DrawnPart row = null!;
    private DynamicStatBar bar = null!;
    private Sprite? amount;
    private Color normalColor;
    private (int, int, int) shown;

    public static TeamStatBarController GetOrAddTo(DrawnPart row) =>
        row.Object.GetComponent<TeamStatBarController>()
        ?? row.Object.AddComponent<TeamStatBarController>(bar =>
        {
            (bar.row, bar.normalColor, bar.amount) = (row, row.Text("value").Color, row["bar"].Picture("amount").Sprite);
            foreach (var example in (ReadOnlySpan<string>)["amount", "difference"]) row["bar"].Picture(example).Object.Destroy();
            bar.bar = row["bar"].Object.AddComponent<DynamicStatBar>(static bar => bar.speed = 1 / ChangeTime);
        });

    /// <param name="comparedTo">Value to compare with; null for none.</param>
    /// <param name="more">Points that a training would add.</param>
    public void Show(int value, int? comparedTo = null, int more = 0)
    {
        var better = value - (comparedTo ?? value);
        row.Text("value").Text = $"{value:00}";
        row.Text("value").Color = better > 0 ? Palette.Gained : better < 0 ? Palette.Missing : normalColor;
        if (row.Has("change"))
        {
            row.Text("change").Text = better == 0 ? "" : $"{better:+0;-0}";
            row.Text("change").Color = better > 0 ? Palette.Gained : Palette.Missing;
        }
        if (shown == (value, better, more)) return;
        shown = (value, better, more);
        Draw(value - Math.Max(0, better), better, more);
    }

    /// <summary>
    /// Draws the part that both compared values have, their difference, and the gain by training. Only new parts are animated.
    /// </summary>
    private void Draw(int certain, int better, int more)
    {
        var filled = bar.Sections.Count > 0 ? Math.Min(certain, bar.Sections[0].percent) : 0;
        bar.ClearSections();
        bar.AddSection(certain, amount, filled);
        if (better != 0) bar.AddSection(Math.Abs(better), Widgets.Sprite(better > 0 ? "progress-fill-green" : "progress-fill-red"));
        if (more > 0) bar.AddSection(Math.Min(more, 100 - certain - Math.Abs(better)), Widgets.Sprite("progress-fill-green"));
        bar.DrawStatBar();
    }
}
