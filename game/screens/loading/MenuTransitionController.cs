using Orvane.Audio;

namespace FumbleStar;

/// <summary>
/// Covers the screen with a huge ball while scenes change. Before a match, the two halves of the ball close over the loading screen. The
/// match scene has a transition of its own, which is closed at first and opens when the field is ready. During other changes, such as a
/// rematch or the return to the menu, the ball rolls across the screen.
/// </summary>
public sealed class MenuTransitionController : Component
{
    private const string Drawing = "board";

    /// <summary>
    /// Size of the central area of the drawing that fills the window. The drawing is larger, because the ball shrinks for a moment when its
    /// halves meet. The window would otherwise show gaps at the edges.
    /// </summary>
    private static readonly Vector2 visibleSize = new(1860, 1040);

    // Seconds. Before a match, the halves of a huge ball close within ClosingTime. The title is shown until ReadingTime has passed since
    // the start. After a match, the ball rolls past within RollTime. It covers the screen after CoveredAfter.
    private const float ReadingTime = 2, ClosingTime = 0.9f, CoveredAfter = 0.46f, RollTime = 0.95f;

    private const float CaptionRise = 48; // units by which the title moves up if there is no emblem
    private const float MessageDistance = 8; // canvas units between the sign with the match's title and the tip below it

    public MatchMakingScreenController? matchmakingController;
    public LoadingSceneController? loadingSceneController;
    public bool fadeOut;                    // true for the transition of the match scene, which is closed at first
    public float fadeOutDuration = 0.6f;    // seconds until the transition is open

    /// <summary>True while a huge ball rolls across the screen, to hide a change of scenes.</summary>
    public static bool IsBallRolling => rollingBall.OrNull() is not null;

    private static MenuTransitionController? rollingBall;

    /// <summary>Scene transition of the match scene, which hides the field until it is ready. Null outside matches.</summary>
    public static MenuTransitionController? OfMatch { get => field.OrNull(); private set; }

    private DrawnPart drawn = null!;
    private MOTDController message = null!;
    private float captionHeight;
    private Animator ball = null!;
    private ScreenTextures? pictures;
    private Routine? transition;

    /// <param name="prepare">Sets the transition's properties before it is built.</param>
    public static MenuTransitionController Create(Action<MenuTransitionController>? prepare = null)
    {
        var canvas = Canvas.Create("Board", CanvasStack.HugeBall);
        return canvas.Object.AddComponent<MenuTransitionController>(board =>
        {
            board.drawn = Widgets.DrawnPart(canvas.Transform, Drawing);
            board.drawn.Object.AddComponent<WindowCover>(static covers => covers.CentralAreaSize = visibleSize);
            var tip = Widgets.DrawnPart(board.drawn["Sign"].Box, MOTDController.Drawing);
            board.message = MOTDController.AddTo(tip);
            var plate = tip.Box;
            plate.Anchored(Anchors.Bottom, by: Anchors.Top).AnchoredPosition = new Vector2(0, -MessageDistance);
            prepare?.Invoke(board);
        });
    }

    protected override void OnWake()
    {
        ball = drawn.Object.GetOrAddAnimator("board");
        captionHeight = drawn["caption"].Box.AnchoredY;
        if (fadeOut) OfMatch = this;
        else Object.KeepAcrossScenes();
        Subscribe(matchmakingController?.OnFinishedAnimating, FadeIn);
        Subscribe(matchmakingController?.OnAbort, Abort);
        Subscribe(CurrentUser.OnUserChanged, HandleUserChanged);
        UpdateTitle();
        SetVisible(fadeOut);
        if (fadeOut) ball.SetTrigger("FadeOutStart");
    }

    /// <summary>Shows or hides the transition. Its textures are only loaded while it is visible.</summary>
    private void SetVisible(bool shown)
    {
        drawn.Object.SetActive(shown);
        if (shown) pictures ??= ScreenTextures.KeepLoaded(Object, Drawing);
        else
        {
            pictures?.Destroy();
            pictures = null;
        }
    }

    /// <summary>Destroys the transition if the scene that it belongs to is gone.</summary>
    protected override void OnFrame()
    {
        if (matchmakingController is { Destroyed: true }) Object.Destroy();
    }

    // --- Title of the match ---

    private void HandleUserChanged() => UpdateTitle();

    private void UpdateTitle()
    {
        var (text, emblem) = MatchTitle.Current;
        drawn.Text("name").Text = text.ToUpperInvariant();
        ToggleEmblems(emblem is not null);
        if (emblem is not null) drawn.Picture("emblem").Sprite = emblem;
        message.Choose();
        // A match shows the tip until its kick-off. Kicking games begin too soon to read it.
        if (MatchConfig.GameType == GameType.MiniGame) message.Object.SetActive(false);
    }

    /// <summary>Shows the emblem, or the coach in its place. Without the emblem, the text moves to the middle of the sign.</summary>
    public void ToggleEmblems(bool active)
    {
        drawn.Show("emblem", active);
        drawn.Show("coach", !active);
        var caption = drawn["caption"].Box;
        caption.AnchoredY = captionHeight + (active ? 0 : CaptionRise);
    }

    // --- Before the match ---

    /// <summary>
    /// Closes the transition over the screen, and lets the match load behind it. Then the match scene's own transition replaces it.
    /// </summary>
    public void FadeIn()
    {
        UpdateTitle();
        RestartRoutine(ref transition, TransitionToScene());
    }

    private IEnumerator<Wait> TransitionToScene()
    {
        yield return WaitUnlessSkipped(loadingSceneController?.matchMakingConfirmationPause ?? 0);
        SetVisible(true);
        ball.SetTrigger("FadeIn");
        AudioManager.instance?.MenuSwish();
        yield return Wait.RealSeconds(ClosingTime);
        yield return WaitUnlessSkipped(ReadingTime - ClosingTime);
        if (loadingSceneController is { } loading) loading.preventLoadingGameplay = false;
        while (OfMatch is null) yield return Wait.EndOfFrame;
        Object.Destroy();
    }

    /// <summary>Waits for some seconds, unless the user has pressed PLAY.</summary>
    private Wait WaitUnlessSkipped(float seconds) => matchmakingController?.WaitUnlessSkipped(seconds) ?? Wait.RealSeconds(seconds);

    public void Abort() => Object.Destroy();

    /// <summary>Opens the transition, and shows the field.</summary>
    /// <returns>Seconds until the transition is open.</returns>
    public float FadeOut()
    {
        if (rollingBall == this) return 0; // the user has already left the match, and the ball destroys itself
        ball.SetTrigger("FadeOut");
        AudioManager.instance?.PlayClip(Resources.Sound("lacesOff"), 1);
        RestartRoutine(ref transition, Wait.RealSeconds(fadeOutDuration).Then(() => SetVisible(false)));
        return fadeOutDuration;
    }

    // --- After the match ---

    /// <summary>Rolls a huge ball across the screen, to hide a change of scenes. Then the transition is destroyed.</summary>
    /// <param name="text">Text on the ball.</param>
    /// <returns>Seconds until the ball covers the screen.</returns>
    public float Swipe(string text = "SHOWER TIME!")
    {
        rollingBall = this;
        Object.KeepAcrossScenes();
        RestartRoutine(ref transition, Wait.RealSeconds(RollTime).Then(() => Object.Destroy()));
        return RollIn(text);
    }

    /// <summary>Rolls a huge ball over the screen, to hide the restart of a match. <see cref="FadeOut"/> then removes the ball.</summary>
    /// <param name="text">Text on the ball.</param>
    /// <returns>Seconds until the ball covers the screen.</returns>
    public float RollIn(string text)
    {
        SetVisible(true);
        ToggleEmblems(false);
        message.Object.SetActive(false);
        drawn.Text("name").Text = text;
        ball.SetTrigger("Swipe");
        AudioManager.instance?.PlayClip(Resources.Sound("swoosh"), 1);
        return CoveredAfter;
    }
}
