using System.Numerics;
using Engine;

namespace Tests;

/// <summary>A world with an empty canvas on a screen of the reference size, and simulated input.</summary>
public abstract class InterfaceFixture : IDisposable
{
    protected readonly World World = new();
    protected readonly Canvas Canvas;

    protected InterfaceFixture()
    {
        World.Input.SetControls(Controls.Read());
        Canvas = Canvas.Create("Canvas");
        World.RunFrame(0);
    }

    public void Dispose() => World.Dispose();

    /// <summary>Creates a white rectangle. Its position counts from its parent's upper left corner.</summary>
    protected static Image Box(Transform parent, string name, float x, float y, float width, float height)
    {
        var image = new SceneObject(name, parent).AddComponent<Image>();
        image.RectTransform.SetInset(Axis.Horizontal, x, width);
        image.RectTransform.SetInset(Axis.Vertical, y, height);
        return image;
    }

    protected static T Box<T>(Transform parent, string name, float x, float y, float width, float height) where T : Component, new() =>
        Box(parent, name, x, y, width, height).Object.AddComponent<T>();

    protected void Frames(double seconds)
    {
        for (var left = seconds; left > 1e-6; left -= 1 / 60.0) World.RunFrame(1 / 60.0);
    }

    /// <summary>Sends input events, then advances the world by one frame.</summary>
    protected void Do(params ReadOnlySpan<InputEvent> events)
    {
        foreach (var input in events) World.Input.Push(input);
        World.RunFrame(1 / 60.0);
    }

    protected static Vector2 MiddleOf(Component element)
    {
        var rect = (RectTransform)element.Transform;
        var middle = rect.ToWorldPoint(new Vector3(rect.Rect.Center, 0));
        return new Vector2(middle.X, middle.Y);
    }

    protected void Click(Component element, int finger = 0)
    {
        Do(InputEvent.PointerDown(MiddleOf(element), finger));
        Do(InputEvent.PointerUp(MiddleOf(element), finger));
    }

    /// <summary>Presses, moves in even steps and releases.</summary>
    protected void Drag(Vector2 from, Vector2 by, double seconds = 0.3, int finger = 0)
    {
        Do(InputEvent.PointerDown(from, finger));
        var steps = (int)Math.Ceiling(seconds * 60);
        for (var i = 1; i <= steps; i++) Do(InputEvent.PointerMove(from + by * i / steps, finger));
        Do(InputEvent.PointerUp(from + by, finger));
    }

    protected void Tap(Key key)
    {
        Do(InputEvent.Press(key));
        Do(InputEvent.Release(key));
    }

    /// <summary>Returns left, top, width and height in canvas units, from the canvas's upper left corner.</summary>
    protected string PlaceOf(RectTransform rect)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        rect.GetWorldCorners(corners);
        var canvas = Canvas.RectTransform;
        var (upperLeft, lowerRight) = (canvas.FromWorld(corners[1]), canvas.FromWorld(corners[3]));
        var (left, top) = (upperLeft.X - canvas.Rect.X, canvas.Rect.Top - upperLeft.Y);
        var (width, height) = (lowerRight.X - upperLeft.X, upperLeft.Y - lowerRight.Y);
        return FormattableString.Invariant($"{Short(left)} {Short(top)} {Short(width)} {Short(height)}");

        static float Short(float length) => MathF.Round(length, 1) + 0f; // turns -0 into 0
    }
}
