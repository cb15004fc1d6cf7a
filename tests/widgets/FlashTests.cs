using Engine;
using FumbleStar;
using Orvane.UI;

namespace Tests;

/// <summary>Flashing and shaking images, bars that fill section by section, and tickers.</summary>
public sealed class FlashTests : InterfaceFixture
{
    [Theory]
    [InlineData(3, EndAction.Disable, "1 2 3 end", false)]
    [InlineData(2, EndAction.Reset, "1 2 end 1 2 end", true)]
    [InlineData(-1, EndAction.Disable, "1 2 3 4 5", true)]
    [InlineData(0, EndAction.Disable, "", true)]
    public void An_image_flashes_as_often_as_set_and_then_runs_its_end_action(int most, EndAction then, string expected, bool stays)
    {
        var told = new List<string>();
        var flash = Box(Canvas.Transform, "picture", 0, 0, 100, 100).Object.AddComponent<ImageFlash>(flash =>
        {
            (flash.flashTime, flash.maxFlashes, flash.endAction) = (0.2f, most, then);
            (flash.minAlpha, flash.maxAlpha, flash.minScale, flash.maxScale) = (0, 1, 1, 2);
        });
        flash.OnImageFlash.Add(count => told.Add($"{count}"));
        flash.OnFlashingEnded.Add(() => told.Add("end"));
        Frames(0.1);
        if (most != 0)
        {
            Assert.Equal(1.5f, MathF.Round(flash.Transform.LocalScale.X, 1));
            Assert.Equal(0.5f, MathF.Round(flash.GetComponent<Image>()!.Color.A, 1));
        }
        var notes = expected.Split(' ', StringSplitOptions.RemoveEmptyEntries).Length;
        for (var passed = 0.1; told.Count < notes && passed < 2; passed += 1 / 60.0) World.RunFrame(1 / 60.0);
        Assert.Equal((expected, stays), (string.Join(" ", told), flash.Object.ActiveSelf));
    }

    [Fact]
    public void A_shaken_image_returns_to_its_place_even_if_the_shake_is_cut_short()
    {
        var picture = Box(Canvas.Transform, "picture", 200, 100, 100, 100);
        var shake = picture.Object.AddComponent<ShakeImage>();
        foreach (var seconds in (ReadOnlySpan<double>)[0.1, 1])
        {
            shake.StartShake();
            Frames(0.1);
            Assert.NotEqual("200 100 100 100", PlaceOf(picture.RectTransform));
            Frames(seconds - 0.1);
            shake.ResetPosition();
            Assert.Equal("200 100 100 100", PlaceOf(picture.RectTransform));
        }
    }

    [Fact]
    public void Sections_of_a_stat_bar_fill_one_after_another()
    {
        var bar = Box(Canvas.Transform, "bar", 0, 0, 200, 20).Object.AddComponent<DynamicStatBar>(static bar => bar.speed = 2);
        bar.AddSection(30, Sprite.White);
        bar.AddSection(20, Sprite.White);
        bar.DrawStatBar();
        Frames(0.25);
        Assert.Equal("15 0", Filled());
        Frames(0.5);
        Assert.Equal("30 40", Filled());
        bar.Object.SetActive(false); // hiding the bar fills it at once
        Assert.Equal("30 50", Filled());

        string Filled() => string.Join(" ", bar.Sections.Select(static section => MathF.Round(section.image.FillAmount * 20) * 5));
    }

    /// <summary>A text of spaces doesn't move the element.</summary>
    [Theory]
    [InlineData(HorizontalAlignment.Left, 1)]
    [InlineData(HorizontalAlignment.Center, 0.5f)]
    public void An_element_tied_to_a_text_stays_behind_its_end(HorizontalAlignment alignment, float share)
    {
        var text = Widgets.Caption(Canvas.Transform, "OWLS", 30).Sized(600, 40);
        text.Horizontal = alignment;
        var emblem = Box(Canvas.Transform, "emblem", 0, 0, 40, 40);
        AnchorToText.Attach(emblem, text).buffer = 10;
        Frames(0.1);
        var (place, width) = (emblem.Transform.LocalPosition.X, text.MeasuredSize.X);
        text.Text = "MIDNIGHT OWLS";
        Frames(0.1);
        Assert.Equal(place + share * (text.MeasuredSize.X - width), emblem.Transform.LocalPosition.X, 0.1f);
        place = emblem.Transform.LocalPosition.X;
        text.Text = "   ";
        Frames(0.1);
        Assert.Equal(place, emblem.Transform.LocalPosition.X);
    }

    [Theory]
    [InlineData(TickerText.TickDirection.Left, -1)]
    [InlineData(TickerText.TickDirection.Right, 1)]
    public void A_ticker_without_a_loop_runs_once_and_reports_its_end(TickerText.TickDirection direction, int way)
    {
        var ticker = TickerText.Create(Canvas.Transform, 400, 40);
        (ticker.direction, ticker.loop, ticker.tickDistance, ticker.tickTime) = (direction, false, 30, 0.1f);
        var rounds = 0;
        ticker.OnTextCycleFinished.Add(() => rounds++);
        ticker.SetText("ONE LAP ");
        var (letters, start) = (ticker.textObject.Transform, ticker.textObject.Transform.LocalPosition.X);
        Frames(0.1);
        Assert.Equal(way, MathF.Sign(letters.LocalPosition.X - start));
        Frames(3);
        Assert.Equal((1, false, start), (rounds, ticker.ticking, letters.LocalPosition.X));
    }
}
