namespace FumbleStar;

/// <summary>
/// Shows a bouncing ball on a button while the server has not answered its request. If the answer comes at once, nothing is shown:
/// <c>ButtonResponseIndicator.AddTo(train, ServerResponse.PlayerTrained).StartWaitingForResponse()</c>.
/// </summary>
public sealed class ButtonResponseIndicator : Component
{
    /// <summary>Answers that can end the wait. Each is named like an event of <see cref="DataManager"/>, without "On".</summary>
    public enum ServerResponse
    {
        UserChestsUpdated = 0,
        UserDailyGiftUpdated = 1,
        UserFreeGiftsUpdated = 2,
        UserGoalsUpdated = 3,
        UserOpenedDailyGift = 4,
        UserOpenedDailyPack = 5,
        UserNotificationsUpdated = 6,
        UserStatsUpdated = 7,
        UserStatusUpdated = 8,
        UserOpenedTDBox = 9,
        UserBalanceChange = 10,
        TeamStatusUpdated = 11,
        TeamChanged = 12,
        ItemsUpgraded = 13,
        PlayerTrained = 14,
        ChestOpened = 15,
    }

    private const float ShowDelay = 0.15f, AnswerTimeout = 8; // real seconds until a ball bounces, and for which it bounces at most
    private const float BallSize = 0.55f; // share of the button's height

    private static readonly Vector2 bouncePoint = new(0.86f, 1); // where the ball bounces during the wait, as a share of the button's size

    public ServerResponse serverResponse;
    public bool startWaitingOnButtonClick;
    public Animator? animator;
    public string animatorStartWaitingTrigger = "StartWaiting", animatorResponseReceivedTrigger = "ResponseReceived";
    public SceneObject[] enableObjectsWhenWaiting = [];

    public readonly Listeners OnStartedWaiting = new(), OnResponseReceived = new();

    private Routine? waitRoutine;

    public bool awaitingResponse { get; private set; }

    /// <summary>Adds an indicator to a button: a ball that bounces on its upper edge.</summary>
    public static ButtonResponseIndicator AddTo(Button button, ServerResponse response) =>
        button.Object.AddComponent<ButtonResponseIndicator>(indicator =>
        {
            var sign = Widgets.Box(button.Transform, "Waiting");
            sign.Anchored(bouncePoint);
            var size = button.RectTransform.Size.Y * BallSize;
            sign.AnchoredPosition = new Vector2(0, size / 3);
            Widgets.Icon(sign, "icon-ball", size).Object.Name = "Ball";
            (indicator.serverResponse, indicator.animator) = (response, sign.Object.GetOrAddAnimator("waiting"));
        });

    protected override void OnWake()
    {
        GetComponent<Button>()!.Clicked.Add(ButtonClicked);
        var answered = (IListenerList)typeof(DataManager).GetField($"On{serverResponse}")!.GetValue(null)!;
        Subscribe(answered, () => ResponseReceived(serverResponse));
    }

    public void ButtonClicked()
    {
        if (startWaitingOnButtonClick) StartWaitingForResponse();
    }

    public void StartWaitingForResponse()
    {
        awaitingResponse = true;
        OnStartedWaiting.Invoke();
        RestartRoutine(ref waitRoutine, ShowUntilTimeout());
    }

    private IEnumerator<Wait> ShowUntilTimeout()
    {
        yield return Wait.RealSeconds(ShowDelay);
        SetShown(true, animatorStartWaitingTrigger);
        yield return Wait.RealSeconds(AnswerTimeout);
        Stop(); // the server has not answered in time
    }

    public void ResponseReceived(ServerResponse response)
    {
        if (response != serverResponse || !awaitingResponse) return;
        Stop();
        OnResponseReceived.Invoke();
    }

    /// <summary>Ends the wait for the server, and hides the bouncing ball. Also called if the server has refused the request.</summary>
    public void Stop()
    {
        awaitingResponse = false;
        waitRoutine?.Stop();
        SetShown(false, animatorResponseReceivedTrigger);
    }

    private void SetShown(bool seen, string trigger)
    {
        if (trigger != "") animator.OrNull()?.SetTrigger(trigger);
        foreach (var sign in enableObjectsWhenWaiting) sign.SetActive(seen);
    }
}
