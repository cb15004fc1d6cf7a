using Engine;
using Orvane.Extensions;

namespace Tests;

public sealed class ExtensionTests
{
    [Theory]
    [InlineData(0xFF8000, 1, 128 / 255f, 0, 1)]
    [InlineData(0x0A0B0C, 0, 0, 0, 1)]
    [InlineData(0xABC, 0xAA / 255f, 0xBB / 255f, 0xCC / 255f, 1)]
    [InlineData(unchecked((int)0xFF000080), 1, 0, 0, 128 / 255f)]
    [InlineData(0, 0, 0, 0, 1)]
    public void A_number_becomes_the_colour_of_its_hex_digits(int number, float r, float g, float b, float a) =>
        Assert.Equal(new Color(r, g, b, a), ColorUtils.ColorFromInt(number));

    [Theory]
    [InlineData("#FF0000", 360)]
    [InlineData("#00FF00", 120)]
    [InlineData("#0000FF", 240)]
    [InlineData("#777777", 0)]
    [InlineData("#FFA500", 398.82f - 360)]
    public void GetHue_returns_degrees(string color, float hue) => Assert.Equal(hue, Color.Html(color).GetHue(), 0.01f);

    [Theory]
    [InlineData("#000000", "#FFFFFF", 21)]
    [InlineData("#FFFFFF", "#777777", 4.48f)]
    [InlineData("#FF0000", "#0000FF", 2.15f)]
    public void Contrast_is_calculated_as_in_WCAG(string color, string other, float ratio) =>
        Assert.Equal(ratio, Color.Html(color).GetContrast(Color.Html(other)), 0.01f);

    [Fact]
    public void Converting_a_colour_to_HSV_and_back_keeps_it()
    {
        foreach (var html in (string[])["#000000", "#FFFFFF", "#2C7A3F", "#C81E64", "#1EC8B4", "#0A14FF", "#FF0A00"])
            Assert.Equal(Color.Html(html).ToRgba(), Color.Html(html).AdjustHSV(0, 0, 0).ToRgba());
    }

    [Theory]
    [InlineData(9_999, 0, "9,999")]
    [InlineData(12_300, 0, "12.3 K")]
    [InlineData(1_500_000, 0, "1.5 M")]
    [InlineData(1_500_000, 1_500_000, "1,500,000")]
    public void Amounts_are_shortened(int value, int least, string text) => Assert.Equal(text, value.ToAbbreviatedString(least));

    [Theory]
    [InlineData(9_999, "9,999")]
    [InlineData(12_345, "12.3 K")]
    [InlineData(150_000, "150 K")]
    [InlineData(99_950_000, "100 M")]
    [InlineData(2_000_000_000, "2,000 M")]
    [InlineData(10_500_000_000, "10.5 B")]
    public void Large_amounts_are_shortened(long value, string text) => Assert.Equal(text, value.ToAbbreviatedString(0));

    [Theory]
    [InlineData(26 * 60 + 5, "26 HRS 5 MINS", "1 DAY 2 HRS", "26 : 05 : 00")]
    [InlineData(61, "1 HR 1 MIN", "1 HR 1 MIN", "01 : 01 : 00")]
    [InlineData(0, "0 HRS 0 MINS", "0 HRS 0 MINS", "00 : 00 : 00")]
    public void Time_spans_are_written_in_hours_in_days_or_as_a_clock(int minutes, string hours, string days, string clock)
    {
        var left = TimeSpan.FromMinutes(minutes);
        Assert.Equal((hours, days, clock), (left.ToHoursAndMinutes(), left.ToDaysAndHours(), left.ToClockText()));
    }

    [Fact]
    public void Ordinals_end_in_st_nd_rd_or_th() => Assert.Equal("0 1st 2nd 3rd 4th 11th 12th 13th 21st 111th 112th",
        string.Join(' ', new[] { 0, 1, 2, 3, 4, 11, 12, 13, 21, 111, 112 }.Select(value => value.AddOrdinal())));

    [Theory]
    [InlineData("THE LONG WAY ROUND", "THE LONG\nWAY ROUND")]
    [InlineData("SNACKS", "SNACKS")]
    [InlineData("", "")]
    public void A_text_breaks_near_its_middle(string text, string broken) => Assert.Equal(broken, text.InTwoLines());

    [Fact]
    public void Shuffling_keeps_all_items_and_makes_each_order_equally_likely()
    {
        var chance = new SeededRandom(1);
        var orders = Enumerable.Range(0, 6000)
            .Select(_ => string.Concat(new List<char>("abc").Shuffle(chance)))
            .CountBy(order => order)
            .ToList();
        Assert.Equal(6, orders.Count);
        Assert.All(orders, order => Assert.InRange(order.Value, 850, 1150));
    }

    [Fact]
    public void Items_are_picked_in_proportion_to_their_weights()
    {
        var collection = new FumbleStar.WeightedRandomCollection<string>(new SeededRandom(1));
        Assert.Null(collection.GetRandomItem());
        collection.AddItem("a", 1);
        collection.AddItem("never", 0);
        collection.AddItem("b", 3);
        var drawn = Enumerable.Range(0, 4000).CountBy(_ => collection.GetRandomItem()!).ToDictionary();
        Assert.Equal(2, drawn.Count);
        Assert.InRange(drawn["b"], 2850, 3150);
    }
}
