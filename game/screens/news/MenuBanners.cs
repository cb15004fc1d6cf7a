using Orvane.UI;

namespace FumbleStar;

/// <summary>
/// Shows banners at the top of the menu's five pages, one after another, whenever the menu is idle. They cover nothing important there, so
/// popups don't wait for them. On other screens, they would cover names and hints.
/// </summary>
public sealed class MenuBanners : InterfaceComponent
{
    private static readonly Vector2 besideClub = new(-109, 8); // position relative to the top of the window; covers no player's head

    public float displayTime = 4; // least real seconds for the last banner of a series; the others close as soon as they can be read

    private sealed record Banner(
        string Drawing, Func<DrawnPart, float, IEnumerator<Wait>> Fill, Action OnSeen, Func<bool>? IsOutdated);

    private readonly Queue<Banner> queue = new();
    private Routine? showing;

    /// <summary>True if no banner is visible or waiting.</summary>
    internal bool AllSeen => showing is null or { Done: true };

    /// <summary>The last banner that closed early, as the user opened another screen. A new copy of it appears later.</summary>
    internal SceneObject? Interrupted { get; private set; }

    internal static MenuBanners Create() => Canvas.Create("Banners", CanvasStack.Banners).Object.AddComponent<MenuBanners>();

    /// <param name="drawing">Path of the banner in the layout files, such as "reminder/reminder".</param>
    /// <param name="fill">
    /// Fills the banner. The banner closes when this routine ends. The second argument is the least time in seconds for which the routine
    /// should run. It is 0 if other banners wait.
    /// </param>
    /// <param name="onSeen">Called when the user has seen the banner, or when it is dropped.</param>
    /// <param name="isOutdated">Called when it is the banner's turn. If it returns true, the banner is dropped.</param>
    public void Show(
        string drawing, Func<DrawnPart, float, IEnumerator<Wait>> fill, Action onSeen, Func<bool>? isOutdated = null)
    {
        queue.Enqueue(new Banner(drawing, fill, onSeen, isOutdated));
        StartUnlessRunning(ref showing, ShowAll());
    }

    private static bool IsPageOpen => MiniMenuController.instance is not { showingMenuAlias: not MiniMenuController.Home };

    private IEnumerator<Wait> ShowAll()
    {
        while (queue.Count > 0)
        {
            yield return Wait.For(static () => IsPageOpen && UserNotificationManager.instance is { IsIdle: true });
            var (drawing, fill, onSeen, isOutdated) = queue.Peek();
            if (isOutdated?.Invoke() == true)
            {
                queue.Dequeue();
                onSeen();
                continue;
            }
            var banner = Widgets.DrawnPart(Transform, drawing);
            banner.Object.GetOrAddComponent<CanvasGroup>().Pinned(Anchors.Top, besideClub.X, besideClub.Y).CatchesPointers = false;
            var panel = banner.Object.GetOrAddAnimator("banner").Object
                .AddComponent<UIController>(static panel => panel.onHideAction = UIController.OnHideAction.Destroy);
            var filling = StartRoutine(fill(banner, queue.Count == 1 ? displayTime : 0));
            yield return Wait.For(() => filling.Done || !IsPageOpen);
            if (filling.Done)
            {
                queue.Dequeue();
                panel.Hide(onSeen);
            }
            else // the user has opened another screen, so the banner appears again later
            {
                Interrupted = banner.Object;
                filling.Stop();
                panel.Hide();
            }
            yield return Wait.For(() => panel.Destroyed);
        }
    }
}
