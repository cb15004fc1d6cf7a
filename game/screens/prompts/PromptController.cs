namespace FumbleStar;

/// <summary>Speech bubble with a hint about a part of the menu. It grows out of its tip, and can disappear after a while.</summary>
public sealed class PromptController : InterfaceComponent
{
    private const float GrowTime = 0.2f, ShrinkTime = 0.4f, ShortestTime = 0.25f; // seconds to grow, to shrink, and to show a brief bubble
    private const float TextMargin = 38, LetterSize = 26, WindowMargin = 24, TipOffset = 18;

    /// <summary>Invoked when the bubble destroys itself, but not when other code destroys it.</summary>
    public readonly Listeners OnDestroyPrompt = new();

    public bool skipWait;           // true to hide the bubble after ShortestTime instead of its usual time
    public Curve hideCurve = Curve.In;

    private Label hintText = null!;
    private RectTransform tip = null!;
    private Transform anchor = null!;
    private Vector2 offset;         // offset from the centre of the part that the hint is about
    private float onScreenDuration, timer, startScale;
    private bool autoHide, startedDestroy;

    public string key { get; private set; } = "";

    public static PromptController Create(Transform parent, Transform anchor)
    {
        var bubble = Widgets.Picture(parent, "question");
        bubble.CatchesPointers = false;
        var text = Widgets.Caption(bubble.Transform, "", LetterSize).FillingParent(new Padding(TextMargin, 0));
        (text.Color, text.Horizontal) = (Palette.Ink, HorizontalAlignment.Center);
        var tip = Widgets.Picture(bubble.Transform, "question-tip");
        tip.CatchesPointers = false;
        return bubble.Object.AddComponent<PromptController>(prompt =>
            (prompt.anchor, prompt.hintText, prompt.tip) = (anchor, text, tip.RectTransform));
    }

    /// <param name="hint">"/n" begins a new line.</param>
    /// <param name="autoHide">True to hide the bubble after <paramref name="onScreenDuration"/> seconds.</param>
    /// <param name="textWidth">Width at which the text wraps; 0 for no wrapping.</param>
    public void SetPrompt(string key, string hint, float onScreenDuration, bool autoHide,
        Vector3 offset, float textWidth, float scaleFactor)
    {
        (this.key, this.onScreenDuration, this.autoHide, this.offset) = (key, onScreenDuration, autoHide, new Vector2(offset.X, offset.Y));
        hintText.Text = hint.Replace("/n", "\n");
        hintText.Wraps = textWidth > 0;
        var room = hintText.MeasuredSize;
        RectTransform.SetSize(new Vector2((textWidth > 0 ? textWidth : room.X) + 2 * TextMargin, room.Y + 1.4f * TextMargin));
        if (scaleFactor > 0) Transform.LocalScale *= scaleFactor;
        startScale = Transform.LocalScale.X;
        PlaceTip();
        FollowAnchor();
        World.Tweens.Value(this, 0, 1, GrowTime, UpdateScale).Ease(Curve.OutBack).OnRealTime();
    }

    /// <summary>
    /// Puts the tip on the edge of the bubble that faces the button which the hint explains. The bubble grows and shrinks from this edge.
    /// </summary>
    private void PlaceTip()
    {
        var aside = MathF.Abs(offset.X) > MathF.Abs(offset.Y);
        RectTransform.Pivot = new Vector2(SideOf(offset.X), SideOf(offset.Y));
        tip.Anchored(aside ? RectTransform.Pivot with { Y = 0.5f } : RectTransform.Pivot with { X = 0.5f });
        tip.AnchoredPosition = TipOffset * (tip.AnchorMin * 2 - Vector2.One);
        tip.SetAsFirstSibling(); // behind the text
        tip.LocalRotation = Angles.AroundZ(aside ? offset.X > 0 ? 180 : 0 : offset.Y > 0 ? -90 : 90);

        static float SideOf(float offset) => offset > 0 ? 0 : offset < 0 ? 1 : 0.5f;
    }

    private void FollowAnchor()
    {
        Transform.Position = anchor.WorldCenter;
        RectTransform.AnchoredPosition += offset;
        if (offset.X != 0) return;
        // Keeps the bubble inside the window, and its tip above or below the button that the hint explains.
        // If the button leaves the window, as when the user turns the page, the bubble leaves with it.
        var room = (((RectTransform)Transform.Parent!).Size.X - RectTransform.Size.X) / 2 - WindowMargin;
        var x = RectTransform.AnchoredX;
        var tipRoom = RectTransform.Size.X / 2 - TextMargin;
        tip.AnchoredX = Math.Clamp(x - Math.Clamp(x, -room, room), -tipRoom, tipRoom);
        RectTransform.AnchoredX = x - tip.AnchoredX;
    }

    protected override void OnFrame()
    {
        if (anchor.Object.Destroyed || !anchor.Object.ActiveInHierarchy)
        {
            DestroySelf();
            return;
        }
        FollowAnchor();
        if (!autoHide) return;
        timer += Clock.Delta;
        // The bubble is drawn above popups, as these can have hints too. So a hint about something that a popup covers must be hidden.
        if (timer > onScreenDuration || skipWait && timer > ShortestTime || MenuPopupManager.IsCovered(anchor)) StartDestroySequence();
    }

    public void StartDestroySequence()
    {
        if (startedDestroy) return;
        startedDestroy = true;
        World.Tweens.Value(this, 1, 0, ShrinkTime, UpdateScale).Ease(hideCurve).OnRealTime().Then(DestroySelf);
    }

    private void UpdateScale(float value) => Transform.LocalScale = new Vector3(startScale * value, startScale * value, 1);

    private void DestroySelf()
    {
        OnDestroyPrompt.Invoke();
        Object.Destroy();
    }
}
