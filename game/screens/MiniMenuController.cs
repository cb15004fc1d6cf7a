using Orvane.Audio;

namespace FumbleStar;

/// <summary>
/// Shows one screen at a time, and remembers the way back. The first screen, "menu", contains the five pages and always exists. The others
/// are built when the user opens them, and destroyed when the user leaves them.
/// </summary>
public sealed class MiniMenuController : Component
{
    public const string Home = "menu";

    internal const float LeaveTime = 0.15f; // duration of the closing animation in seconds
    private const float RefocusDelay = 0.3f; // seconds without a focused control until one gets the focus

    public sealed class MenuPanel
    {
        public string alias = "";
        public SceneObject? screen;
        public Func<SceneObject>? Build; // creates the screen; null for a screen that always exists
        public bool showing;
        public string exitButton = ""; // path of the button that has opened the next screen; it gets the focus when the user returns
        public int? chosenItem; // index of the item that was chosen on the screen; it is chosen again when the user returns
        internal Routine? Leaving;
    }

    public static MiniMenuController? instance { get => field.OrNull(); private set; }

    /// <summary>True if nothing covers the menu: no popup, reward, waiting panel, loading scene or scene transition.</summary>
    public static bool IsUncovered => !MenuTransitionController.IsBallRolling && IsUncoveredBehindBall;

    /// <summary>Like <see cref="IsUncovered"/>, but also true while the ball of a scene transition still rolls across the menu.</summary>
    internal static bool IsUncoveredBehindBall =>
        !LoadingManager.Instance.loading && MenuPopupManager.instance?.TopPopup is null && MenuPopupManager.UnpackingScreen is null
        && WaitingPanelController.instance is not { waiting: true };

    /// <summary>Invoked when the user goes back from the first screen.</summary>
    public readonly Listeners OnBackAtHome = new();

    /// <summary>Routine that shows what the last match has changed. News waits until it ends.</summary>
    public Routine? ShowingChanges;

    public string showingMenuAlias = "";
    public TopBarButtonController? topBarButtonController;
    public readonly List<MenuPanel> menuPanels = [];

    private readonly Stack<string> wayBack = new();
    private float unfocusedTime; // seconds for which no control has had the focus

    protected override void OnWake()
    {
        instance = this;
        Subscribe(World.Interface.UnhandledCancel, CancelFront);
    }

    /// <summary>Sets the first screen's animator to "visible". Otherwise, the screen couldn't play its closing animation.</summary>
    protected override void OnStart() => ShownPanel?.screen!.GetComponent<Animator>()?.Play("OnShow");

    private MenuPanel? ShownPanel => menuPanels.Find(static panel => panel.showing);

    private ScreenView? ShownView => ShownPanel?.screen?.GetComponentInChildren<ScreenView>();

    /// <summary>True if a screen is the current one, or a part of it.</summary>
    public bool IsShowing(ScreenView view) => ShownPanel is { screen: { } screen } && view.Transform.IsWithin(screen.Transform);

    /// <summary>The topmost popup; the current screen if there is none.</summary>
    public ScreenView? TopScreen =>
        (MenuPopupManager.instance?.TopPopup?.Object ?? ShownPanel?.screen)?.GetComponentInChildren<ScreenView>();

    /// <summary>
    /// Called for Escape if neither the focused control nor an object around it handles that key. Cancels the topmost popup. If no popup is
    /// open, cancels whatever is drawn in the middle of the window, or else the current screen.
    /// </summary>
    private void CancelFront()
    {
        if (MenuPopupManager.CancelTopPopup()) return;
        var target = World.Interface.TopmostAt(World.Screen / 2)?.GetComponentInParent<ICancelTarget>() ?? ShownView;
        target?.OnCancel();
    }

    /// <summary>
    /// Gives the focus to another control if the focused one has disappeared, as at the end of a list. A page gets the focus when it stops.
    /// </summary>
    protected override void OnFrame()
    {
        var isTurning = topBarButtonController is { pages.IsMoving: true };
        if (isTurning || World.Interface is not { ShowsSelection: true, Selected: null }) unfocusedTime = 0;
        else if ((unfocusedTime += Clock.RealDelta) > RefocusDelay) World.Interface.SelectAgain();
    }

    /// <summary>Leaves the current screen. The screen may have something to finish first.</summary>
    public void GoBack()
    {
        if (ShownView is { } view) view.OnCancel();
        else ShowMenu("");
    }

    /// <summary>Opens a screen by its class.</summary>
    /// <param name="prepare">Sets the screen's properties before it is built, also when the user returns to it.</param>
    public void Open<T>(Action<T>? prepare = null) where T : ScreenView, new()
    {
        var alias = typeof(T).Name;
        var panel = menuPanels.Find(panel => panel.alias == alias);
        if (panel is null) menuPanels.Add(panel = new MenuPanel { alias = alias });
        panel.Build = () =>
        {
            var place = AddLayer(Transform, alias);
            place.AddComponent(prepare);
            return place;
        };
        if (ShownView is { } view) view.PrepareToLeave(() => ShowMenu(alias));
        else ShowMenu(alias);
    }

    /// <summary>Adds a layer for a screen, with the animations to open and close it.</summary>
    public static SceneObject AddLayer(Transform parent, string name)
    {
        var layer = Widgets.Layer(parent, name);
        layer.Object.GetOrAddAnimator("page");
        return layer.Object;
    }

    /// <summary>Goes to one of the five pages.</summary>
    public void GoToPage(MenuPage page)
    {
        ShowMenu(Home);
        topBarButtonController!.pages.JumpTo(page);
    }

    /// <param name="alias">Name of the screen; empty for the previous one.</param>
    public void ShowMenu(string alias)
    {
        var back = alias is "" or Home;
        alias = UpdateWayBack(alias);
        if (alias == showingMenuAlias || menuPanels.Find(panel => panel.alias == alias) is not { } wanted) return;
        if (!back && ShownPanel is { } left)
        {
            left.exitButton = World.Interface.Selected.OrNull()?.Path ?? "";
            left.chosenItem = ShownView?.ChosenItem;
        }
        HideShowingMenu(back);
        var view = BringIn(wanted, back);
        if (back && wanted.chosenItem is { } item) view?.ChosenItem = item;
        topBarButtonController?.UpdateButtonIcon(alias, view?.Title);
        MenuPromptController.instance?.OnMenuChanged(hide: false);
        // While a popup is open, it keeps the focus.
        if (MenuPopupManager.instance?.TopPopup is not { IsClosing: false }) FocusScreen(view, back ? wanted.exitButton : "");
    }

    /// <summary>Updates the list of previous screens before another one is shown.</summary>
    /// <returns>Name of the screen to show.</returns>
    private string UpdateWayBack(string alias)
    {
        if (alias == "") alias = wayBack.Count > 0 ? wayBack.Pop() : Home;
        else if (wayBack.Contains(alias)) while (wayBack.Pop() != alias) { } // removes loops between screens that lead to each other
        else if (showingMenuAlias != "" && showingMenuAlias != alias) wayBack.Push(showingMenuAlias);
        if (alias == Home) wayBack.Clear();
        return alias;
    }

    private ScreenView? BringIn(MenuPanel panel, bool back)
    {
        panel.Leaving?.Stop(); // keeps the screen if the user returns before it is destroyed
        panel.showing = true;
        showingMenuAlias = panel.alias;
        panel.screen ??= panel.Build!();
        panel.screen.SetActive(true);
        panel.screen.GetComponent<Animator>()?.SetTrigger(back ? "Return" : "Show");
        AudioManager.instance?.MenuSwish();
        return panel.screen.GetComponentInChildren<ScreenView>();
    }

    /// <param name="lastButton">Path of the button by which the user left this screen before. It gets the focus again.</param>
    private void FocusScreen(ScreenView? view, string lastButton)
    {
        World.Interface.Select(null);
        var buttons = lastButton != "" ? view?.GetComponentsInChildren<Button>() : null;
        if (buttons?.Find(button => button.Object.Path == lastButton && button.Interactable) is { } previous) previous.Select();
        else view?.Select();
        if (World.Interface.Selected is null) topBarButtonController?.Back.Select(); // for screens without a control of their own
    }

    /// <param name="back">True to play the animation for going back.</param>
    public void HideShowingMenu(bool back = false)
    {
        foreach (var panel in menuPanels)
        {
            if (!panel.showing) continue;
            panel.showing = false;
            panel.screen!.GetComponent<Animator>()?.SetTrigger(back ? "Leave" : "Hide");
            RestartRoutine(ref panel.Leaving, RemoveAfterAnimation(panel));
        }
    }

    private static IEnumerator<Wait> RemoveAfterAnimation(MenuPanel panel)
    {
        yield return Wait.RealSeconds(LeaveTime);
        if (panel.Build is null) panel.screen!.SetActive(false);
        else
        {
            panel.screen!.Destroy();
            panel.screen = null;
        }
    }
}
