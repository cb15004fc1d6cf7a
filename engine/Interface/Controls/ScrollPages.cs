using System.Numerics;

namespace Engine;

/// <summary>
/// Makes the scroll view on the same object stop with one child of its contents in the middle, as in a carousel of cards.
/// </summary>
public sealed class ScrollPages : InterfaceComponent
{
    /// <summary>Speed above which a flick turns at least one page, in canvas units per second.</summary>
    private const float FlickSpeed = 400;

    /// <summary>
    /// Seconds for which the contents are assumed to keep moving after a slow flick, to find the page at which they stop.
    /// </summary>
    private const float FlickReach = 0.15f;

    /// <summary>
    /// A fast flick can pass several pages: it scrolls by about (speed − SnapSpeed) × RollReach canvas units. SnapSpeed is in canvas units
    /// per second, RollReach in seconds.
    /// </summary>
    private const float SnapSpeed = 600, RollReach = 0.5f;

    /// <summary>The scroll view. Looked up when it is first needed, as a page can be chosen before OnWake.</summary>
    private ScrollView Scroll => field ??= GetComponent<ScrollView>()!;

    /// <summary>Index of the page in the middle, or of the one that is scrolling there.</summary>
    public int Page { get; private set; }

    /// <summary>Raised with the index of a page as soon as it is chosen.</summary>
    public Listeners<int> PageChanged { get; } = new();

    public int Count
    {
        get
        {
            var count = 0;
            for (var i = 0; i < Scroll.Content.ChildCount; i++)
                if (Scroll.Content.Child(i).Object.ActiveSelf) count++;
            return count;
        }
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        Scroll.Pages = this;
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        Scroll.Pages = null;
    }

    public void Next() => GoTo(Page + 1);
    public void Previous() => GoTo(Page - 1);

    public void GoTo(int page, bool atOnce = false)
    {
        StackLayout.UpdateAll(World);
        if (Count == 0) return;
        page = Math.Clamp(page, 0, Count - 1);
        Scroll.MoveTo(PlaceFor(page), atOnce);
        if (page == Page) return;
        Page = page;
        PageChanged.Invoke(page);
    }

    /// <summary>
    /// Scrolls to the page at which the contents stop after the user has released them. The velocity is in canvas units per second.
    /// </summary>
    internal void Settle(Vector2 velocity)
    {
        var speed = Scroll.Horizontal ? velocity.X : -velocity.Y;
        var page = NearestTo(Scroll.Place + velocity * MathF.Max(FlickReach, (1 - SnapSpeed / MathF.Abs(speed)) * RollReach));
        if (page == Page && MathF.Abs(speed) > FlickSpeed) page -= MathF.Sign(speed);
        GoTo(page);
    }

    private int NearestTo(Vector2 place)
    {
        var (nearest, distance) = (0, float.MaxValue);
        for (var page = 0; page < Count; page++)
        {
            var away = Vector2.Distance(PlaceFor(page), place);
            if (away < distance) (nearest, distance) = (page, away);
        }
        return nearest;
    }

    /// <summary>Returns the position of the contents at which a page is in the middle.</summary>
    private Vector2 PlaceFor(int page)
    {
        var content = Scroll.Content;
        for (var i = 0; i < content.ChildCount; i++)
        {
            if (content.Child(i) is not RectTransform { Object.ActiveSelf: true } child || page-- > 0) continue;
            var middle = new Vector2(child.LocalPosition.X, child.LocalPosition.Y) + child.Rect.Center;
            return Scroll.Viewport.Rect.Center - middle * new Vector2(content.LocalScale.X, content.LocalScale.Y);
        }
        return Scroll.Place;
    }
}
