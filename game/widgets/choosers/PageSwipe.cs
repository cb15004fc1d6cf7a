namespace FumbleStar;

/// <summary>Turns pages with the wheel or with a horizontal swipe.</summary>
public sealed class PageSwipe : Component, IDraggable, IWheelTarget
{
    private Action previousPage = static () => { }, nextPage = static () => { };

    public static void AddTo(SceneObject pages, Action previous, Action next)
    {
        Widgets.PointerCatcher(pages.Transform);
        pages.AddComponent<PageSwipe>(swipe => (swipe.previousPage, swipe.nextPage) = (previous, next));
    }

    public bool FollowsPointer => false;
    public void OnBeginDrag(Pointer pointer) { }
    public void OnDrag(Pointer pointer) { }

    public void OnEndDrag(Pointer pointer)
    {
        if (!pointer.IsReleased || !pointer.DragsAlong(Axis.Horizontal)) return;
        if (pointer.Position.X > pointer.PressPosition.X) previousPage();
        else nextPage();
    }

    public void OnWheel(Pointer pointer)
    {
        if (pointer.HasWheelRested) (pointer.Wheel.X + pointer.Wheel.Y > 0 ? previousPage : nextPage)();
    }
}
