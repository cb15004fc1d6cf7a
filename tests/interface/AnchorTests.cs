using System.Numerics;
using Engine;

namespace Tests;

/// <summary>Anchors of interface elements at different window sizes.</summary>
public sealed class AnchorTests : InterfaceFixture
{
    [Theory]
    // A canvas keeps room for the whole reference size: it grows wider on wide screens, higher on narrow ones.
    [InlineData(1920, 1080, "0 0 1920 1080", "1700 20 200 60", "860 490 200 100", "0 980 1920 100")]
    [InlineData(1280, 720, "0 0 1920 1080", "1700 20 200 60", "860 490 200 100", "0 980 1920 100")]
    [InlineData(2560, 1080, "0 0 2560 1080", "2340 20 200 60", "1180 490 200 100", "0 980 2560 100")]
    [InlineData(1024, 768, "0 0 1920 1440", "1700 20 200 60", "860 670 200 100", "0 1340 1920 100")]
    public void Elements_keep_their_anchors_when_the_window_changes(
        int width, int height, string whole, string corner, string middle, string bar)
    {
        var inCorner = Box(Canvas.Transform, "corner", 0, 0, 10, 10).RectTransform;
        inCorner.AnchorMin = inCorner.AnchorMax = inCorner.Pivot = Anchors.UpperRight;
        inCorner.AnchoredPosition = new Vector2(-20, -20);
        inCorner.SizeDelta = new Vector2(200, 60);

        var inMiddle = Box(Canvas.Transform, "middle", 0, 0, 10, 10).RectTransform;
        inMiddle.AnchorMin = inMiddle.AnchorMax = Anchors.Center;
        inMiddle.AnchoredPosition = default;
        inMiddle.SizeDelta = new Vector2(200, 100);

        var atBottom = Box(Canvas.Transform, "bar", 0, 0, 10, 10).RectTransform;
        (atBottom.AnchorMin, atBottom.AnchorMax) = (Anchors.LowerLeft, Anchors.LowerRight);
        (atBottom.OffsetMin, atBottom.OffsetMax) = (Vector2.Zero, new Vector2(0, 100));

        World.Screen = new Vector2(width, height);
        World.RunFrame(0);
        Assert.Equal([whole, corner, middle, bar], new[] { Canvas.RectTransform, inCorner, inMiddle, atBottom }.Select(PlaceOf));

        // On the screen itself a unit of the world is a pixel.
        Assert.Equal(new Vector2(width, height) / 2, MiddleOf(inMiddle.Object.GetComponent<Image>()!));
    }

    [Theory]
    [InlineData(0f, 1920, 1440)]
    [InlineData(1f, 1440, 1080)]
    [InlineData(0.5f, 1662.8, 1247.1)]
    public void The_canvas_scale_can_follow_the_width_the_height_or_both(float match, double width, double height)
    {
        Canvas.Match = match;
        World.Screen = new Vector2(1024, 768); // takes effect at once, as a press may come in the next frame
        Assert.Equal(width, Canvas.RectTransform.Size.X, 0.1);
        Assert.Equal(height, Canvas.RectTransform.Size.Y, 0.1);
    }

    [Fact]
    public void Offsets_and_anchored_position_describe_the_same_rectangle()
    {
        var rect = Box(Canvas.Transform, "rect", 0, 0, 10, 10).RectTransform;
        (rect.AnchorMin, rect.AnchorMax, rect.Pivot) = (new Vector2(0.25f, 0), new Vector2(0.75f, 1), new Vector2(0.2f, 0.9f));
        rect.OffsetMin = new Vector2(10, 20);
        rect.OffsetMax = new Vector2(-30, -40);
        Assert.Equal("490 40 920 1020", PlaceOf(rect));

        // Setting LocalPosition changes the anchored position and nothing else.
        rect.LocalPosition += new Vector3(5, -7, 0);
        Assert.Equal("495 47 920 1020", PlaceOf(rect));
        Assert.Equal(15, rect.OffsetMin.X, 0.001);
        Assert.Equal(-47, rect.OffsetMax.Y, 0.001);
    }

    [Fact]
    public void An_element_stays_in_place_when_its_parent_changes()
    {
        var list = Box(Canvas.Transform, "list", 300, 200, 800, 300);
        var card = Box(list.Transform, "card", 50, 60, 100, 150);
        var layer = Box(Canvas.Transform, "layer", 0, 0, 1920, 1080);
        layer.Transform.LocalScale = new Vector3(0.5f);
        card.Transform.SetParent(layer.Transform);
        Assert.Equal("350 260 100 150", PlaceOf(card.RectTransform));
    }

    [Fact]
    public void An_animated_element_stays_at_its_anchor_while_the_window_grows()
    {
        var sign = Box(Canvas.Transform, "sign", 0, 0, 200, 100).Pinned(Anchors.UpperRight, 48, 48);
        var animator = sign.Object.AddComponent<Animator>(animator => animator.Machine = StateMachine.Parse("sign",
            """
            {
              "clips": [
                {"name": "Sway", "length": 1, "loop": 0, "tracks": {"x": [[0, 0], [0.5, 30], [1, 0]]}},
                {"name": "Rest", "length": 1, "tracks": {"x": [[0, 0]]}}
              ],
              "states": {"Sway": {}, "Rest": {}}
            }
            """));
        for (var i = 0; i < 40; i++)
        {
            World.Screen += new Vector2(16, 9);
            World.RunFrame(0.03);
        }
        animator.Play("Rest");
        World.RunFrame(0.03);
        Assert.Equal("1672 48 200 100", PlaceOf(sign.RectTransform));
    }
}
