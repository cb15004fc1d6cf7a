namespace FumbleStar;

/// <summary>Turns pages with the wheel or with a horizontal swipe.</summary>
public sealed class PageSwipe : Component, IDraggable, IWheelTarget
{
    private const float WheelRest = 0.2f; // real seconds that the wheel has to rest before it turns another page

    private Action previousPage = static () => { }, nextPage = static () => { };
    private double lastWheel = double.NegativeInfinity;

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
        var rested = Clock.RealTime - lastWheel > WheelRest;
        lastWheel = Clock.RealTime;
        if (rested) (pointer.Wheel.X + pointer.Wheel.Y > 0 ? previousPage : nextPage)();
    }
}
