namespace Orvane.UI;

/// <summary>Scrolls two tiles through a window without end. A tile that has left is moved behind the other one.</summary>
public sealed class ScrollingImage : InterfaceComponent
{
    public enum ScrollDirection { Left = 0, Right = 1, Up = 2, Down = 3 }

    public float speed = 1; // canvas units that the tiles move per second
    public ScrollDirection direction;
    public RectTransform first = null!, second = null!; // two tiles of the same size; the first one moves ahead

    private Vector2 Heading => direction switch
    {
        ScrollDirection.Left => -Vector2.UnitX,
        ScrollDirection.Right => Vector2.UnitX,
        ScrollDirection.Up => Vector2.UnitY,
        _ => -Vector2.UnitY,
    };

    protected override void OnStart()
    {
        second.Anchored(first.AnchorMin, first.AnchorMax, by: first.Pivot);
        PlaceSecond();
    }

    /// <summary>Places the second tile right behind the first.</summary>
    private void PlaceSecond() => second.AnchoredPosition = first.AnchoredPosition - Heading * first.Size;

    protected override void OnFrame()
    {
        first.AnchoredPosition += Heading * speed * Clock.RealDelta;
        PlaceSecond();
        if (!HasLeft(first)) return;
        (first, second) = (second, first);
        PlaceSecond();
    }

    private bool HasLeft(RectTransform tile)
    {
        var away = RectTransform.OffsetTo(tile);
        return Vector2.Dot(away, Heading) > Vector2.Dot(Vector2.Abs(Heading), (RectTransform.Size + tile.Size) / 2);
    }
}
