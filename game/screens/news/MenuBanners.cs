using Orvane.UI;

namespace FumbleStar;

/// <summary>
/// Shows banners at the top of the menu, one after another, whenever the menu is idle. They cover nothing important, so popups don't wait
/// for them.
/// </summary>
public sealed class MenuBanners : InterfaceComponent
{
    // Positions of banners, relative to the top of the window. On the five pages, banners are between the club and the balance, where they
    // cover no player's head. Other screens have their title there, so banners are below it.
    private static readonly Vector2 besideClub = new(-109, 8), belowTitle = new(0, 136);

    public float displayTime = 4; // real seconds for the last banner of a series; the others are shown for half as long

    private readonly Queue<(string Drawing, Func<DrawnPart, float, IEnumerator<Wait>> Fill, Action OnSeen)> queue = new();
    private Routine? showing;

    /// <summary>True if no banner is visible or waiting.</summary>
    internal bool AllSeen => showing is null or { Done: true };

    internal static MenuBanners Create() => Canvas.Create("Banners", CanvasStack.Banners).Object.AddComponent<MenuBanners>();

    /// <param name="drawing">Path of the banner in the layout files, such as "reminder/reminder".</param>
    /// <param name="fill">Fills the banner, and runs as long as the banner is shown. The second argument is this time in seconds.</param>
    public void Show(string drawing, Func<DrawnPart, float, IEnumerator<Wait>> fill, Action onSeen)
    {
        queue.Enqueue((drawing, fill, onSeen));
        StartUnlessRunning(ref showing, ShowAll());
    }

    private IEnumerator<Wait> ShowAll()
    {
        while (queue.Count > 0)
        {
            yield return Wait.For(static () => UserNotificationManager.instance is { IsIdle: true });
            var (drawing, fill, onSeen) = queue.Dequeue();
            var banner = Widgets.DrawnPart(Transform, drawing);
            var place = MiniMenuController.instance?.TopScreen is { Title: not "" } ? belowTitle : besideClub;
            banner.Object.GetOrAddComponent<CanvasGroup>().Pinned(Anchors.Top, place.X, place.Y).CatchesPointers = false;
            var panel = banner.Object.GetOrAddAnimator("banner").Object
                .AddComponent<UIController>(static panel => panel.onHideAction = UIController.OnHideAction.Destroy);
            yield return Wait.For(StartRoutine(fill(banner, queue.Count == 0 ? displayTime : displayTime / 2)));
            panel.Hide(onSeen);
            yield return Wait.For(() => panel.Destroyed);
        }
    }
}
