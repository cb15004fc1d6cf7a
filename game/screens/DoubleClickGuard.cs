namespace FumbleStar;

/// <summary>
/// Protects against double clicks: on a screen that has just opened, the second press could pay a fee or start a match. An invisible cover
/// blocks the place of the first press for a moment. Presses elsewhere work, and moving the focus removes the cover.
/// </summary>
internal sealed class DoubleClickGuard : InterfaceComponent
{
    private const float ReadingTime = 0.4f;     // real seconds more until the user can have read a price
    private const float PressEffectTime = 0.5f; // real seconds in which a press has usually had its effect
    private const float LongBlock = 4;          // real seconds after which even rapid presses work again
    private const float BlockedSize = 160;      // pixels around the first press that are blocked

    private Image coverImage = null!; // the invisible cover, which catches the presses
    private double createdAt, readableHereAt = double.PositiveInfinity; // real time; from then on, a price at the pressed place can have been read
    private double readableAnywhereAt; // real time; from then on, a price anywhere else can have been read
    private bool closes, unasked;
    private float longestBlock; // real seconds for which rapid presses can be blocked

    private static DoubleClickGuard? Latest => World.Current.Interface.ClickBlocker?.GetComponent<DoubleClickGuard>();

    /// <summary>
    /// True if the last press was probably the second half of a double click. Such a press must not pay for anything, even if it isn't
    /// blocked any more.
    /// </summary>
    public static bool IsDoubleClick => Latest is { } latest && latest.World.Interface.LastClick is { } click && latest.IsRepeat(click);

    /// <summary>
    /// True if the user can't have read the price of what he has just pressed: it has only just appeared, or he presses without a pause.
    /// </summary>
    public static bool IsTooEarlyToPay => IsDoubleClick || Latest is { closes: false } latest && latest.World.Interface.LastClick is { } click && latest.IsTooEarly(click);

    /// <summary>Blocks presses until the user can have seen what has opened, and has stopped pressing rapidly.</summary>
    /// <param name="order">Sorting order of the cover, above everything that it blocks.</param>
    /// <param name="closes">True if something has closed, instead of opened.</param>
    /// <param name="unasked">True if it opened without a press. The whole window is blocked then, not only the place of the last
    /// press.</param>
    public static void Block(int order, bool closes = false, bool unasked = false)
    {
        var longestBlock = MathF.Max(PressDebouncer.DefaultMaxSeconds, Latest?.BlockTimeLeft ?? 0); // a longer block that still runs goes on
        Latest?.Object.Destroy();
        Canvas.Create("Arrival", order).Object.AddComponent<DoubleClickGuard>(cover => (cover.closes, cover.unasked, cover.longestBlock) = (closes, unasked, longestBlock));
    }

    /// <summary>
    /// Like <see cref="Block"/>, but blocks rapid presses for longer. A user who still presses after a match doesn't want to start another
    /// one.
    /// </summary>
    public static void BlockRapidPresses(int order)
    {
        Block(order);
        Latest!.longestBlock = LongBlock;
    }

    /// <summary>
    /// Like <see cref="Block"/>, for popups that open without a press. If the user closes several in a row, the next one can be pressed at
    /// once, but not to pay.
    /// </summary>
    public static void BlockForPopup(int order)
    {
        var (world, now) = (World.Current, World.Current.Clock.RealTime);
        var closesInARow = Latest is { closes: true, IsPressedRapidly: false } latest && latest.createdAt < now && now < latest.readableHereAt;
        Block(order, unasked: closesInARow || !(now - world.Interface.LastClick?.LastClickTime < PressEffectTime));
        if (closesInARow) Latest!.coverImage.CatchesPointers = false;
    }

    /// <summary>
    /// Blocks payments, but no other presses. For what appears after something that the user has skipped: he can't have read a price there
    /// yet.
    /// </summary>
    public static void BlockPayments(int order)
    {
        Block(order, unasked: !World.Current.Interface.ShowsSelection);
        Latest!.coverImage.CatchesPointers = false;
    }

    /// <summary>Like <see cref="Block"/>, but only for users of keys: their last press may have moved the focus to another button.</summary>
    public static void BlockKeys()
    {
        if (World.Current.Interface.ShowsSelection) Block(CanvasStack.ClickGuard);
    }

    /// <summary>Real seconds for which rapid presses can still be blocked.</summary>
    private float BlockTimeLeft => coverImage.CatchesPointers ? longestBlock - (float)(Clock.RealTime - createdAt) : 0;

    protected override void OnWake()
    {
        createdAt = Clock.RealTime;
        readableAnywhereAt = createdAt + ReadingTime;
        World.Interface.ClickBlocker = Object;
        coverImage = Widgets.PointerCatcher(Transform);
        if (!unasked && World.Interface.LastClick is { Id: not Pointer.Keys } click) coverImage.Pinned(Anchors.Center).Sized(BlockedSize, BlockedSize).Transform.Position = new Vector3(click.PressPosition, 0);
        StartRoutine(Unblock());
    }

    private bool IsRepeat(Pointer click) => click.LastClickTime > createdAt && click.LastClickTime < readableHereAt
        && (click.Id == Pointer.Keys || coverImage.RectTransform.Rect.Contains(click.PositionOn(coverImage.RectTransform)));

    private bool IsTooEarly(Pointer click) => click.LastClickTime > createdAt && click.LastClickTime < readableAnywhereAt;

    /// <summary>True while the user presses the same place without a pause.</summary>
    private bool IsPressedRapidly => World.Interface.LastClick is { } click && IsRepeat(click) && Clock.RealTime - click.LastClickTime < ReadingTime;

    protected override void OnFrame()
    {
        if (World.Input.AnythingPressed && Clock.RealTime < readableAnywhereAt) readableAnywhereAt = Clock.RealTime + ReadingTime;
        var keys = World.Input.Players[0];
        if (!unasked && (keys["UIHorizontal"].Pressed || keys["UIVertical"].Pressed)) Object.Destroy();
    }

    private IEnumerator<Wait> Unblock()
    {
        yield return Wait.NextFrame; // the frame that built the screen may have taken long
        var press = new PressDebouncer(this) { MaxSeconds = longestBlock };
        press.Begin();
        yield return Wait.For(() => !press.IsActive);
        coverImage.CatchesPointers = false;
        yield return Wait.RealSeconds(ReadingTime);
        while (IsPressedRapidly) yield return Wait.NextFrame;
        readableHereAt = Clock.RealTime;
        yield return Wait.RealSeconds(PressEffectTime); // big buttons act only after their animation
        Object.Destroy();
    }
}
