using System.Numerics;
using Engine;

namespace Tests;

/// <summary>Memory that a screen allocates while nothing changes.</summary>
public sealed class IdleScreenTests : InterfaceFixture
{
    private sealed class CountingPainter : IPainter
    {
        public int Seen;
        public void Paint(DrawList list) => Seen = list.Count;
    }

    [Fact]
    public void An_unchanged_screen_of_many_elements_allocates_no_memory()
    {
        var painter = new CountingPainter();
        World.Painter = painter;
        var list = Box<RectMask>(Canvas.Transform, "list", 0, 0, 1920, 1080);
        for (var i = 0; i < 250; i++)
        {
            var button = Box(list.Transform, "button", i % 20 * 90, i / 20 * 60, 90, 60).Object.AddComponent<Button>();
            new SceneObject("text", button.Transform).AddComponent<Label>().FillingParent().Text = $"{i}";
        }
        Do(InputEvent.PointerMove(new Vector2(1900, 1010)));
        Frames(0.2);
        Assert.Equal(501, painter.Seen);
        Assert.Equal(0, Garbage.Of(() =>
        {
            for (var i = 0; i < 60; i++)
            {
                World.Input.Push(InputEvent.PointerMove(new Vector2(1900, 1000 - i * 0.1f)));
                World.RunFrame(1 / 60.0);
            }
        }));
    }
}
