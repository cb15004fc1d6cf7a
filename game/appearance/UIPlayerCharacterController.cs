using Orvane.Audio;

namespace FumbleStar;

/// <summary>
/// An animated player in kit on a canvas. The figure is drawn over its canvas. Elements in front of it need a canvas of a higher order.
/// <list type="number">
/// <item>Start: varies the speed of the idle animation, so that a row of figures doesn't move in step</item>
/// <item>Enable: completes a change of helmet that was interrupted when the figure was hidden</item>
/// <item>Frame: plays a random idle animation now and then</item>
/// <item>Late frame: fades together with the canvas group around it</item>
/// </list>
/// </summary>
public sealed class UIPlayerCharacterController : Component
{
    public PlayerCharacterSpriteController Sprites { get; private set; } = null!;
    public Animator Animator { get; private set; } = null!;

    private const int IdleAnimationCount = 5; // their names are "Idle_1" to "Idle_5"
    private const float PutOnDelay = 0.4f, TakeOffDelay = 0.3f; // longest random delay of a change of helmet, in real seconds

    private const float StampSize = 4, StampTime = 0.45f; // scale at which a new emblem appears, and seconds until it has its usual size

    private static readonly Vector2 idleAnimationIntervalRange = new(5, 30); // least and greatest real seconds between two idle animations

    private float idleTimer;
    private bool wearsHelmet = true;
    private Routine? helmetRoutine;
    private SpriteMask? windowMask;
    private bool isPortrait; // true for a portrait that is clipped to its frame; all players then have the same size
    private float appliedScale = 1; // Scale of the player to whom the figure's size was last adapted
    private CanvasGroup? canvasGroup;
    private float shownAlpha = 1;

    /// <summary>Plays a random idle animation now and then while the figure stands.</summary>
    public bool idling = true;

    /// <summary>True during an animation that must not be interrupted.</summary>
    public bool animating { get; internal set; }

    /// <param name="size">Canvas units per world unit. Players are about three world units tall.</param>
    /// <param name="order">Lowest sorting order of the figure, which takes <see cref="CharacterRig.Height"/> orders.</param>
    public static UIPlayerCharacterController Create(Transform parent, float size, int order)
    {
        var place = new SceneObject("Figure", parent, new Transform());
        place.Transform.LocalScale = new Vector3(size);
        return place.AddComponent<UIPlayerCharacterController>(figure =>
        {
            figure.Sprites = PlayerCharacterSpriteController.AddTo(place);
            (figure.Sprites.SortingOrderOffset, figure.Sprites.DrawOnStart) = (order, false);
            figure.Animator = place.GetOrAddAnimator("figure");
            place.AddComponent<UIPlayerAnimationEvents>(events => events.controller = figure);
        });
    }

    public void Show(Player player, Team team, Expression expression = Expression.Normal, bool bareHead = false)
    {
        (Sprites.player, Sprites.expression) = (player, expression);
        Sprites.Wear(team, team.alternateKit);
        helmetRoutine?.Stop();
        ShowHelmet(wearsHelmet = !bareHead);
        var emblemBefore = Emblem.Sprite;
        Sprites.DrawCharacter();
        if (emblemBefore is not null && Emblem.Sprite is not null && Emblem.Sprite != emblemBefore) StampEmblem();
        if (!isPortrait) ScaleTo(player.Scale > 0 ? player.Scale : 1);
    }

    private void ScaleTo(float size)
    {
        Transform.LocalScale *= size / appliedScale;
        appliedScale = size;
    }

    // --- Helmet ---

    private bool hasHelmetOn => Sprites.helmetFaceMaskController.maskActive;
    private SpriteRenderer Emblem => Sprites.rig.Part("Helmet", "Emblem")!;

    /// <summary>Shows a new emblem at four times its size, and shrinks it onto the helmet.</summary>
    private void StampEmblem()
    {
        if (windowMask is not null) return; // a figure that is clipped by a window can't have another mask for its emblem
        var emblem = Emblem;
        Sprites.helmetEmblemMaskController ??= HelmetEmblemMaskController.AddTo(emblem);
        World.Tweens.Value(emblem, StampSize, 1, StampTime, size => emblem.Size = CharacterRig.EmblemSize * size)
            .Ease(Curve.OutBack).OnRealTime();
    }

    /// <summary>
    /// True if the figure wears its helmet, or will put it on. A change starts after a short random delay, and after the current animation.
    /// </summary>
    public bool wearingHelmet
    {
        get => wearsHelmet;
        set
        {
            if (wearsHelmet == value) return;
            wearsHelmet = value;
            RestartRoutine(ref helmetRoutine, ChangeHelmet());
        }
    }

    private IEnumerator<Wait> ChangeHelmet()
    {
        yield return Wait.RealSeconds(World.CosmeticRandom.Range(0, wearsHelmet ? PutOnDelay : TakeOffDelay));
        while (animating) yield return Wait.NextFrame;
        if (hasHelmetOn == wearsHelmet) yield break;
        Animator.SetTrigger(wearsHelmet ? "PutOnHelmet" : "TakeOffHelmet");
        AudioManager.instance?.PlayFromCollection("helmetOff");
    }

    /// <summary>Called at the moment of the animation in which the helmet is put on or taken off.</summary>
    internal void ShowHelmet(bool on)
    {
        if (hasHelmetOn != on) Sprites.helmetFaceMaskController.ChangeMask();
        // Changes the helmet back if that was requested during the animation.
        if (on != wearsHelmet) StartUnlessRunning(ref helmetRoutine, ChangeHelmet());
    }

    protected override void OnEnable()
    {
        (animating, idleTimer) = (false, NextIdleTime);
        if (hasHelmetOn != wearsHelmet) ShowHelmet(wearsHelmet);
    }

    // --- Idle animations ---

    private float NextIdleTime => World.CosmeticRandom.Range(idleAnimationIntervalRange);

    private bool IsIdle =>
        idling && !animating && Animator.CurrentState.Name is ("WearingHelmet" or "NotWearingHelmet" or "NotWearingHelmetHidden");

    protected override void OnFrame()
    {
        idleTimer -= Clock.RealDelta;
        if (idleTimer > 0) return;
        idleTimer = NextIdleTime;
        if (IsIdle) Animator.SetTrigger($"Idle_{World.CosmeticRandom.Range(1, IdleAnimationCount + 1)}");
    }

    // --- On the screen ---

    /// <summary>Shows only the part of the figure inside its parent's rectangle, without idle animations.</summary>
    public UIPlayerCharacterController ClipToParent()
    {
        (idling, isPortrait) = (false, true); // idle animations would reach beyond the rectangle
        return ClipTo((RectTransform)Transform.Parent!);
    }

    /// <summary>Shows only the part of the figure inside a rectangle.</summary>
    public UIPlayerCharacterController ClipTo(RectTransform place)
    {
        var shape = new SceneObject("Window", place, new Transform());
        shape.Transform.LocalPosition = new Vector3(place.Rect.Center, 0);
        shape.Transform.LocalScale = new Vector3(place.Size, 1);
        Sprites.maskInteraction = MaskInteraction.VisibleInsideMask;
        windowMask = shape.AddComponent<SpriteMask>(mask =>
        {
            (mask.Sprite, mask.CustomRange) = (Sprite.White, true);
            mask.BackSortingOrder = Sprites.SortingOrderOffset;
            mask.FrontSortingOrder = Sprites.SortingOrderOffset + CharacterRig.Height;
        });
        return this;
    }

    protected override void OnLateFrame()
    {
        var alpha = canvasGroup?.TotalAlpha ?? 1;
        if (alpha == shownAlpha) return;
        shownAlpha = alpha;
        foreach (var part in GetComponentsInChildren<SpriteRenderer>(includeInactive: true)) part.AlphaFactor = shownAlpha;
    }

    protected override void OnStart()
    {
        // Different speeds, so that a row of figures doesn't move in step.
        Animator.SetFloat("OffSync", World.CosmeticRandom.Range(0.9f, 1.1f));
        Animator.SetFloat("IdleSpeed", World.CosmeticRandom.Range(0.85f, 1.1f));
        canvasGroup = GetComponentInParent<CanvasGroup>();
        // The figure is rendered by the cameras that render its canvas.
        if (GetComponentInParent<Canvas>() is not { } canvas) return;
        foreach (var part in GetComponentsInChildren<Renderer>(includeInactive: true)) part.Object.Layer = canvas.Object.Layer;
        if (windowMask is not null) windowMask.Object.Layer = canvas.Object.Layer;
    }
}

/// <summary>Animation events of figures on screens. The clips call these methods by name.</summary>
public sealed class UIPlayerAnimationEvents : Component
{
    public UIPlayerCharacterController controller = null!;

    public void SetAnimatingTrue() => controller.animating = true;
    public void SetAnimatingFalse() => controller.animating = false;

    public void HideHelmet() => controller.ShowHelmet(false);
    public void ShowHelmet() => controller.ShowHelmet(true);
}
