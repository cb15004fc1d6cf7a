using Orvane.Audio;

namespace FumbleStar;

/// <summary>
/// Base of the menu's screens. The drawing gives the layout, and the derived class adds the behaviour:
/// <code>
/// protected override string Drawing => "league-table";
/// protected override void Build()
/// {
///     Page.Button("prizes").Clicked.Add(TurnOver);
///     OpenOnClick&lt;LeaguePopupController&gt;("league-badge");
/// }
/// protected override void Show(User user) => Page.Text("league-name").Text = League.Of(user)?.LeagueName ?? "";
/// </code>
/// A screen is built when the user opens it. It is destroyed, with its textures, when the user leaves it.
/// </summary>
public abstract class ScreenView : InterfaceComponent, ICancelTarget
{
    /// <summary>Name of a file in content/screens.</summary>
    protected abstract string Drawing { get; }

    /// <summary>Title in the menu's header. Empty for popups and for the five pages, where the header shows the club instead.</summary>
    public virtual string Title => "";

    /// <summary>True while the screen animates what a match has changed. News and rewards wait until it is false.</summary>
    public virtual bool IsShowingResults => false;

    /// <summary>True while something is in progress, such as a purchase or the start of a match. News waits until it is false.</summary>
    internal virtual bool IsBusy => Request.Pending;

    /// <summary>True if a big prize is about to appear. The display of the user's money is only updated after that.</summary>
    public virtual bool IsPrizeComing => false;

    /// <summary>
    /// Real seconds until the controls are enabled. Used by screens that open by themselves, so that the user presses nothing by mistake.
    /// </summary>
    protected virtual float ControlsDelay => 0;

    /// <summary>True if the controls are enabled, after <see cref="ControlsDelay"/>.</summary>
    protected bool IsReady { get; private set; }

    /// <summary>The control that gets the focus first; null for the first one in the layout.</summary>
    protected virtual Control? InitialFocus => null;

    /// <summary>
    /// Index of the item that the user has chosen on the screen, by default in its carousel; null for none. It is chosen again when the
    /// user returns from another screen, such as the store.
    /// </summary>
    internal virtual int? ChosenItem
    {
        get => GetComponentInChildren<MinimalScrollViewController>()?.Current;
        set => GetComponentInChildren<MinimalScrollViewController>()?.JumpTo(value ?? 0);
    }

    protected DrawnPart Page { get; private set; } = null!;

    /// <summary>
    /// Sends requests of this screen to the server, one at a time. Further requests are ignored until the answer is there.
    /// </summary>
    private protected ServerRequest Request => field ??= new ServerRequest(this);

    protected override void OnWake()
    {
        ScreenTextures.KeepLoaded(Object, Drawing);
        Page = Widgets.DrawnPart(Transform, Drawing);
        if (Title != "") GetComponentInChildren<StadiumBackdrop>()?.DarkenTitle();
        ScreenSounds.Begin(Object, Drawing);
        Build();
        IsReady = ControlsDelay == 0;
    }

    private IEnumerator<Wait> EnableLater()
    {
        var controls = Page.Object.GetOrAddComponent<CanvasGroup>();
        controls.Interactable = false;
        yield return Wait.RealSeconds(ControlsDelay);
        controls.Interactable = IsReady = true;
        Select();
    }

    /// <summary>Sets up the drawn controls. Called once.</summary>
    protected abstract void Build();

    /// <summary>The current user, or an empty one before the sign-in.</summary>
    protected static User User => CurrentUser.Instance.user ?? new User();

    /// <summary>Displays the user's data. Called when the screen opens, and after every change.</summary>
    protected virtual void Show(User user) { }

    /// <summary>Plays a random variant of a sound in content/sounds.</summary>
    protected static void PlaySound(string name) => AudioManager.instance?.PlayFromCollection(name);

    /// <summary>Makes a button open another screen. The screen's textures are loaded as soon as the button is highlighted.</summary>
    protected void OpenOnClick<T>(string button) where T : ScreenView, new() =>
        OpenOnClick(button, new T().Drawing, static () => MiniMenuController.instance!.Open<T>());

    /// <summary>Makes a button open a popup.</summary>
    protected void OpenPopupOnClick<T>(string button) where T : PopupView, new() =>
        OpenOnClick(button, new T().Drawing, static () => MenuPopupManager.instance!.Open<T>());

    /// <summary>
    /// Makes a button run an action that opens a screen. The screen's textures are loaded as soon as the button is highlighted.
    /// </summary>
    protected void OpenOnClick(string button, string drawing, Action open)
    {
        var opener = Page.Button(button);
        opener.Looks.Add(new HighlightCallback(() => ScreenTextures.Preload(World, drawing)));
        opener.Clicked.Add(open);
    }

    /// <summary>
    /// Animator that opens and closes a popup. Animates the box "popup" of the layout, or the whole layout if it has no such box.
    /// </summary>
    internal Animator PopupAnimator
    {
        get
        {
            if (!Page.Has("popup")) return Page.Object.GetOrAddAnimator("whole-popup");
            Page["popup"].Object.GetOrAddComponent<CanvasGroup>();
            return Page.Object.GetOrAddAnimator("popup");
        }
    }

    /// <summary>
    /// Called for Escape or a controller's B button. Leaves the screen. On the home screen, invokes
    /// <see cref="MiniMenuController.OnBackAtHome"/> instead. Does nothing if the user has left the screen already.
    /// </summary>
    public virtual void OnCancel()
    {
        if (MiniMenuController.instance is not { } menu || !menu.IsShowing(this)) return;
        if (menu.showingMenuAlias == MiniMenuController.Home)
        {
            // A double press on the back button shouldn't ask whether to quit.
            if (World.Interface.IsPressDeliberate) menu.OnBackAtHome.Invoke();
        }
        else PrepareToLeave(() =>
        {
            if (menu.IsShowing(this)) menu.ShowMenu("");
        });
    }

    /// <summary>
    /// Called before the user leaves the screen. Overrides can finish something first, and must then call <paramref name="next"/>. If they
    /// don't call it, the screen stays open.
    /// </summary>
    public virtual void PrepareToLeave(Action next) => next();

    protected override void OnEnable()
    {
        base.OnEnable();
        if (!IsReady) StartRoutine(EnableLater()); // also starts the delay again if another popup has interrupted it
        Subscribe(CurrentUser.OnUserChanged, Show);
        Subscribe(DataManager.OnUserUpdated, ShowUser);
        ShowUser();
    }

    private void ShowUser() => Show(User);

    /// <summary>Gives the focus to this screen, unless a popup or the unpacking of rewards covers it.</summary>
    public void Select() => Select(FirstFocus);

    private protected Control? FirstFocus => InitialFocus ?? GetComponentInChildren<Control>();

    /// <param name="control">Control of this screen that gets the focus.</param>
    protected void Select(Control? control)
    {
        var isInFront = MenuPopupManager.instance?.TopPopup is { IsClosing: false } popup
            ? Transform.IsWithin(popup.Transform)
            : MenuPopupManager.UnpackingScreen is null;
        if (isInFront) control?.Select();
    }
}
