namespace Orvane.UI;

/// <summary>
/// A layer that scrolls without end, such as clouds. A part that has left the window is moved to the far end. Several layers with different
/// speeds look deep. All parts of a layer together have to be wider than the window.
/// </summary>
public sealed class ParallaxScroller : InterfaceComponent
{
    public Vector2 speed = new(10, 10);     // units per second along each axis
    public Vector2 direction = new(-1, 0);

    private readonly List<RectTransform> backgroundPart = []; // the part that leaves first is at the front of the list
    private Vector2 repeatableSize;         // distance between the first and the last part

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
        Span<Vector3> corners = stackalloc Vector3[4];
        part.GetWorldCorners(corners);
        var (low, high) = (corners[0], corners[2]);
        return direction.X < 0 && high.X < 0 || direction.X > 0 && low.X > World.Screen.X || direction.Y < 0 && high.Y < 0 || direction.Y > 0 && low.Y > World.Screen.Y;
    }
}
