namespace Orvane.Character;

/// <summary>
/// Marks the character that the user steers: an arrow and a label above it, and a circle on the grass below. When a character catches
/// the ball, its marker plays a sound and shows a ball icon, even if no user steers it.
/// <list type="number">
/// <item>Wake: reads its original sizes</item>
/// <item>Start: hides everything</item>
/// <item>Frame: shows or hides the marker, shows catches, keeps the circle on the grass</item>
/// </list>
/// </summary>
public sealed class OVCharacterMarker : Component
{
    /// <summary>Height of a standing character's middle above the ground. At this height, the circle has its original size.</summary>
    private const float StandingHeight = 0.88f;

    /// <summary>Size of the arrow with its label. Two users' markers that are nearer to each other would overlap.</summary>
    private static readonly Vector2 arrowSize = new(0.75f, 0.95f);

    // --- How it looks ---

    /// <summary>Makes the marker pulse whenever it appears.</summary>
    public bool pulseOnActivation;
    /// <summary>
    /// In a pulse, the marker's scale grows by pulseScaleMod within pulseIncreaseTime, and shrinks back within pulseDecreaseTime. Both
    /// times are in real seconds.
    /// </summary>
    public float pulseScaleMod, pulseIncreaseTime, pulseDecreaseTime;

    /// <summary>
    /// The circle shrinks while the character is in the air: by the fraction CircleScaleFactor for each unit of height, down to the scale
    /// CircleMinScale.
    /// </summary>
    public float CircleScaleFactor, CircleMinScale = 0.1f;

    /// <summary>Always show or always hide the marker. Hiding takes precedence.</summary>
    public bool overrideDisplayOn, overrideDisplayOff;

    // --- Its parts, set by the template ---

    public Transform markerImage = null!, ballImage = null!;
    public SpriteRenderer circleImage = null!, badge = null!; // the badge is the background of the ball icon
    public TextRenderer playerText = null!;
    public OVCharacterController playerController = null!;
    public PlayerCharacterSpriteController playerSpriteController = null!;

    /// <summary>Transform on the grass below the character.</summary>
    public Transform ground = null!;

    private IconFlash ballFlash = null!;
    private Vector3 originalScale;
    private float CircleStartScale;
    private bool active;
    private bool holding = true;
    private Routine? pulse, restore;

    /// <summary>Sets the user's label and colour, and the team's colour.</summary>
    public void SetSide(string user, Color userColor, Color sideColor)
    {
        playerText.Text = user;
        playerText.Color = markerImage.Object.GetComponent<SpriteRenderer>()!.Color = userColor;
        circleImage.Color = badge.Color = sideColor;
    }

    protected override void OnWake()
    {
        CircleStartScale = circleImage.Transform.LocalScale.X;
        originalScale = Transform.LocalScale;
        ballFlash = ballImage.Object.GetComponent<IconFlash>()!;
        Subscribe(GameplayController.OnGameStateChanged, playerSpriteController.StopFlash);
    }

    protected override void OnStart()
    {
        ballImage.Object.SetActive(false);
        Show(false);
    }

    protected override void OnFrame()
    {
        var shown = !overrideDisplayOff && (overrideDisplayOn || IsSteeredInPlay);
        Show(shown);
        if (shown != active && shown && pulseOnActivation) RestartRoutine(ref pulse, Pulse());
        active = shown;
        if (!overrideDisplayOff) CheckForCatch();
        AvoidOtherMarker();
        KeepCircleOnGround();
    }

    private bool IsSteeredInPlay =>
        playerController.isUserControlling && LevelController.instance is { } match
        && (match.miniGameMode || match.gameState is GameState.playing or GameState.touchdown);

    private void Show(bool shown)
    {
        circleImage.Object.SetActive(shown);
        ShowArrow(shown);
    }

    private void ShowArrow(bool shown)
    {
        markerImage.Object.SetActive(shown);
        playerText.Object.SetActive(shown);
    }

    /// <summary>
    /// Raises the second user's marker while it would overlap the first user's. The height depends only on the distance between both
    /// characters, so that the marker moves up and down smoothly when they pass each other.
    /// </summary>
    private void AvoidOtherMarker()
    {
        var overlap = 0f;
        if (active && playerController.InTeam2
            && LevelController.instance?.ControlledCharacter(team2: false)?.characterMarker is { active: true } other)
        {
            var distance = Vector3.Abs(Transform.Parent!.Position - other.Transform.Position);
            overlap = Math.Clamp(2 - distance.X / arrowSize.X, 0, 1) * Math.Clamp(2 - distance.Y / arrowSize.Y, 0, 1);
        }
        Transform.LocalPosition = new Vector3(0, overlap * arrowSize.Y, 0);
    }

    private void KeepCircleOnGround()
    {
        if (!active) return;
        var circle = circleImage.Transform;
        var position = circle.Position with { Y = ground.Position.Y };
        var height = MathF.Abs(playerController.anchorRigidbody.Transform.Position.Y - position.Y) - StandingHeight;
        circle.Position = position;
        circle.LocalScale = new Vector3(MathF.Max(CircleMinScale, CircleStartScale * (1 - height * CircleScaleFactor)));
    }

    // --- Catches ---

    private void CheckForCatch()
    {
        var holds = playerController.attachments.Count > 0;
        if (holds == holding) return;
        holding = holds;
        ballImage.Object.SetActive(holds);
        if (holds) ShowCatch();
    }

    private void ShowCatch()
    {
        if (LevelController.instance is { levelSetting: { flashCharacterOutlineOnBallGrab: true } settings })
            playerSpriteController.FlashOutlineColor(settings.flashCharacterOutlineColor, settings.flashCharacterOutlineTime);
        SoundController.instance?.BallGrab();
        ShowArrow(false);
        ballFlash.Flash();
        RestartRoutine(ref restore, HideBallIcon());
    }

    private IEnumerator<Wait> HideBallIcon()
    {
        yield return Wait.Seconds(ballFlash.growTime + ballFlash.shrinkTime);
        ballImage.Object.SetActive(false);
        if (playerController.isUserControlling) ShowArrow(true);
    }

    // --- The pulse ---

    private IEnumerator<Wait> Pulse()
    {
        var top = originalScale + new Vector3(pulseScaleMod);
        for (var time = 0f; time < pulseIncreaseTime + pulseDecreaseTime;)
        {
            time += Clock.RealDelta;
            Transform.LocalScale = time < pulseIncreaseTime
                ? Vector3.Lerp(originalScale, top, time / pulseIncreaseTime)
                : Vector3.Lerp(top, originalScale, MathF.Min(1, (time - pulseIncreaseTime) / pulseDecreaseTime));
            yield return Wait.EndOfFrame;
        }
    }
}
