using Engine;

namespace Tests;

/// <summary>Double clicks and other quick presses, by mouse and by key.</summary>
public sealed class PressSeriesTests : InterfaceFixture
{
    private readonly Button open, pay, elsewhere; // the first two are at the same place
    private readonly List<string> clicks = [];

    public PressSeriesTests()
    {
        (open, pay, elsewhere) = (Add("open", 100), Add("pay", 100), Add("elsewhere", 900));
        pay.Object.SetActive(false);
        open.Select();
        Tap(Key.Up); // only shows the focus
        Frames(1);

        Button Add(string name, float x)
        {
            var button = Box<Button>(Canvas.Transform, name, x, 100, 200, 100);
            button.Clicked.Add(() => clicks.Add($"{name}{(World.Interface.IsPressDeliberate ? "" : "?")}"));
            return button;
        }
    }

    private void OpenPrice()
    {
        open.Object.SetActive(false);
        pay.Object.SetActive(true);
        pay.Select();
    }

    /// <param name="after">Seconds until the next press.</param>
    private void Press(bool byKey, double after)
    {
        if (byKey) Tap(Key.Enter);
        else Click(open);
        Frames(after);
    }

    private string Clicks => string.Join(' ', clicks);

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Quick_presses_do_not_reach_what_the_first_one_has_opened(bool byKey)
    {
        open.Clicked.Add(OpenPrice);
        for (var press = 0; press < 4; press++) Press(byKey, after: 0.3);
        Assert.Equal("open", Clicks);
        Frames(0.5);
        Press(byKey, after: 0);
        Assert.Equal("open pay", Clicks);
    }

    /// <summary>Otherwise, the menu seems to hang. But the user may not have read the price.</summary>
    /// <param name="missed">Number of presses that hit nothing, before the next control appears.</param>
    [Theory]
    [InlineData(false, 0)]
    [InlineData(true, 0)]
    [InlineData(false, 2)]
    [InlineData(true, 2)]
    public void The_next_control_reacts_after_a_second_of_quick_presses_but_takes_no_payment(bool byKey, int missed)
    {
        elsewhere.Object.SetActive(false);
        open.Clicked.Add(() => open.Object.SetActive(false));
        for (var press = 0; press < missed + 5; press++)
        {
            if (press == missed + 1) OpenPrice();
            Press(byKey, after: 0.3);
        }
        Assert.Equal("open pay?", Clicks);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Quick_presses_on_a_control_that_stays_all_count_but_only_the_first_is_deliberate(bool byKey)
    {
        for (var press = 0; press < 4; press++) Press(byKey, after: 0.3);
        Assert.Equal("open open? open? open?", Clicks);
    }

    /// <summary>The user has moved there on purpose, but can't have read a price that has just appeared.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_quick_press_elsewhere_counts(bool byKey)
    {
        open.Clicked.Add(OpenPrice);
        Press(byKey, after: 0.1);
        if (byKey) Tap(Key.Right);
        if (byKey) Tap(Key.Enter);
        else Click(elsewhere);
        Assert.Equal("open elsewhere?", Clicks);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_slow_double_press_is_not_deliberate(bool byKey)
    {
        open.Clicked.Add(OpenPrice);
        Press(byKey, after: 0.6);
        Press(byKey, after: 0);
        Assert.Equal("open pay?", Clicks);
    }

    /// <summary>The switches in the settings lie close together.</summary>
    [Fact]
    public void Neighbouring_controls_accept_quick_clicks()
    {
        var distance = 0.055f * World.Screen.Y;
        var switches = Array.ConvertAll((int[])[0, 1, 2], row =>
            Box<Button>(Canvas.Transform, "switch", 100, 300 + row * distance, 60, distance - 4));
        Frames(0.5);
        foreach (var button in switches)
        {
            button.Clicked.Add(() => clicks.Add("switch"));
            Click(button);
            Frames(0.2);
        }
        Assert.Equal("switch switch switch", Clicks);
    }

    [Theory]
    [InlineData(Key.X)]
    [InlineData(Key.Up)]
    public void Keys_pressed_in_a_match_do_not_reach_the_menu_after_it(Key last)
    {
        for (var press = 0; press < 5; press++)
        {
            Tap(press < 4 ? Key.X : last);
            Frames(0.2);
        }
        Press(byKey: true, after: 0.5);
        Assert.Equal("", Clicks);
        Press(byKey: true, after: 0);
        Assert.Equal("open?", Clicks);
    }

    [Theory]
    [InlineData(0.2, "")]
    [InlineData(0.5, "pay")]
    public void What_opens_without_a_press_ignores_presses_at_first(double after, string clicked)
    {
        OpenPrice();
        Frames(after);
        Press(byKey: false, after: 0.1);
        Press(byKey: false, after: 0);
        Assert.Equal(clicked, Clicks.Split(' ')[0]);
    }
}
