namespace Orvane.UI;

/// <summary>
/// A layer that scrolls without end, such as clouds. A part that has left the window is moved to the other end. Several layers with
/// different speeds give an impression of depth. All parts of a layer together have to be wider than the window.
/// </summary>
public sealed class ParallaxScroller : InterfaceComponent
{
    public Vector2 speed = new(10, 10);     // canvas units per second along each axis
    public Vector2 direction = new(-1, 0);

    private readonly List<RectTransform> backgroundPart = []; // the part that leaves first is at the front of the list
    private Vector2 repeatableSize;         // distance from the first part's position to the last part's

    protected override void OnStart()
    {
        for (var i = 0; i < Transform.ChildCount; i++) backgroundPart.Add((RectTransform)Transform.Child(i));
        if (backgroundPart.Count == 0)
        {
            EngineLog.Error("Nothing to scroll!");
            return;
        }
        backgroundPart.Sort((one, other) => Vector2.Dot(other.AnchoredPosition - one.AnchoredPosition, direction).CompareTo(0));
        repeatableSize = Vector2.Abs(backgroundPart[^1].AnchoredPosition - backgroundPart[0].AnchoredPosition);
    }

    protected override void OnFrame()
    {
        RectTransform.AnchoredPosition += speed * direction * Clock.Delta;
        if (backgroundPart.Count == 0 || !HasLeft(backgroundPart[0])) return;
        var leading = backgroundPart[0];
        leading.AnchoredPosition -= direction * (repeatableSize + leading.Size);
        backgroundPart.RemoveAt(0);
        backgroundPart.Add(leading);
    }

    private bool HasLeft(RectTransform part)
    {
        var bounds = part.WorldBounds();
        return direction.X < 0 && bounds.Right < 0 || direction.X > 0 && bounds.X > World.Screen.X
            || direction.Y < 0 && bounds.Top < 0 || direction.Y > 0 && bounds.Y > World.Screen.Y;
    }
}
