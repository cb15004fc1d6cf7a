using System.Numerics;
using Engine;

namespace Tests;

public sealed class TweenTests : IDisposable
{
    private readonly World world = new();
    private readonly SceneObject card = new("Card");
    private readonly List<string> steps = [];

    public void Dispose() => world.Dispose();

    private void RunFrames(int frames, double seconds = 0.1)
    {
        for (var i = 0; i < frames; i++) world.RunFrame(seconds);
    }

    private float X => card.Transform.LocalPosition.X;

    [Fact]
    public void A_delayed_move_starts_at_the_current_position_and_ends_exactly_at_its_target()
    {
        world.Tweens.Move(card.Transform, new Vector3(0.3f, 7, 0), 0.5f).After(0.2f);
        RunFrames(1);
        card.Transform.LocalPosition = new Vector3(0, 5, 0);
        RunFrames(2);
        Assert.Equal(new Vector3(0.06f, 5.4f, 0), card.Transform.LocalPosition, (a, b) => Vector3.Distance(a, b) < 1e-4f);
        RunFrames(4);
        Assert.Equal(new Vector3(0.3f, 7, 0), card.Transform.LocalPosition);
    }

    [Fact]
    public void Parts_of_the_interface_move_grow_and_fade_from_their_current_state()
    {
        var part = new SceneObject("Part", Canvas.Create("Screen").Transform).AddComponent<Image>();
        var place = part.RectTransform;
        place.Anchored(Vector2.One, Vector2.One);
        (place.AnchoredPosition, place.LocalScale, part.Color) = (new Vector2(-40, -20), new Vector3(3), Color.White.WithAlpha(0.2f));
        world.Tweens.MoveAnchored(place, new Vector2(-80, -20), 1);
        world.Tweens.Scale(place, 5, 1);
        world.Tweens.Fade(part, 0.6f, 1);
        RunFrames(5);
        Assert.Equal((-60, -20), (MathF.Round(place.AnchoredPosition.X), MathF.Round(place.AnchoredPosition.Y)));
        Assert.Equal((4, 0.4f), (MathF.Round(place.LocalScale.X, 2), MathF.Round(part.Color.A, 2)));
    }

    [Fact]
    public void A_sequence_keeps_its_order_also_within_one_long_frame()
    {
        void Begin() => world.Tweens.Sequence(card)
            .Call(() => steps.Add("call"))
            .Append(world.Tweens.Move(card.Transform, new Vector3(1, 0, 0), 0.02f).Then(() => steps.Add("there")))
            .Join(world.Tweens.Scale(card.Transform, 2, 0.04f).Then(() => steps.Add("large")))
            .Pause(0.02)
            .Call(() => steps.Add($"at {X}"))
            .Append(world.Tweens.Move(card.Transform, new Vector3(5, 0, 0), 0.02f))
            .Then(() => steps.Add($"end {X}"));

        Begin();
        RunFrames(1, 0);
        Assert.Equal(["call"], steps);
        RunFrames(1);
        string[] all = ["call", "there", "large", "at 1", "end 5"];
        Assert.Equal(all, steps);

        steps.Clear();
        Begin();
        RunFrames(9, 0.01);
        Assert.Equal(all, steps);
    }

    [Theory]
    [InlineData("object off")]
    [InlineData("destroyed")]
    [InlineData("by handle")]
    [InlineData("by owner")]
    [InlineData("with its sequence")]
    public void A_cancelled_tween_stops_in_place_and_releases_waiting_routines(string how)
    {
        var tween = world.Tweens.Move(card.Transform, new Vector3(10, 0, 0), 1).Then(() => steps.Add("never"));
        var sequence = how == "with its sequence" ? world.Tweens.Sequence(card).Append(tween) : null;
        world.Routines.Start(Waiter());
        RunFrames(3);
        if (how == "object off")
        {
            card.SetActive(false);
            card.SetActive(true);
        }
        if (how == "destroyed") card.Destroy();
        if (how == "by handle") tween.Cancel();
        if (how == "by owner") world.Tweens.CancelAllOf(card);
        sequence?.Cancel();
        RunFrames(12);
        Assert.Equal(3, X, 1e-4f);
        Assert.Equal(["free"], steps);

        IEnumerator<Wait> Waiter()
        {
            yield return Wait.For(tween);
            steps.Add("free");
        }
    }

    [Fact]
    public void Only_real_time_tweens_run_while_the_game_is_paused()
    {
        world.Clock.SetScale(TimeReason.Pause, 0);
        var (game, real) = (0f, 0f);
        world.Tweens.Value(card, 0, 1, 0.5f, value => game = value);
        world.Tweens.Value(card, 0, 1, 0.5f, value => real = value).OnRealTime();
        RunFrames(5);
        Assert.Equal((0, 1), (game, real));
    }

    [Fact]
    public void Repeated_tweens_start_over_or_run_there_and_back()
    {
        var shown = new List<double>();
        void Show(float value) => shown.Add(Math.Round(value, 2));
        world.Tweens.Value(card, 0, 4, 0.25f, Show).Repeat(2);
        RunFrames(5);
        Assert.Equal([1.6, 3.2, 0.8, 2.4, 4], shown);
        shown.Clear();
        world.Tweens.Value(card, 0, 4, 0.25f, Show).Repeat(2, thereAndBack: true);
        RunFrames(5);
        Assert.Equal([1.6, 3.2, 3.2, 1.6, 0], shown);
    }

    [Fact]
    public void An_endless_tween_pauses_while_its_owner_is_inactive()
    {
        world.Tweens.Value(card, 0, 1, 1, value => card.Transform.LocalPosition = new Vector3(value, 0, 0)).Repeat();
        card.SetActive(false);
        RunFrames(3);
        Assert.Equal(0, X);
        card.SetActive(true);
        RunFrames(2);
        Assert.Equal(0.5f, X, 1e-4f);
        card.Destroy();
        RunFrames(2);
        Assert.Equal(0.5f, X, 1e-4f);
    }
}
