using Orvane.UI;

namespace FumbleStar;

/// <summary>
/// A special move that turns the ball into a bomb. The explosion throws all opponents to the ground, and a new ball replaces the bomb.
/// </summary>
public sealed class BallBomb : Component, ISpecialEffect
{
    private const float BlastSpeed = 9, DownTime = 2.5f, CollectionPause = 0.1f;
    private const float ShortestBlink = 0.16f; // seconds of a blink just before the explosion
    private const int CountdownSeconds = 3;

    /// <summary>Position of the countdown relative to the ball.</summary>
    private static readonly Vector3 CountdownOffset = new(0.5f, 0.45f, 0);

    private Ball ball = null!;
    private bool team2;
    private float seconds;
    private int shownSeconds = CountdownSeconds;
    private SpriteRenderer countdownSign = null!;
    private SpriteFlash glow = null!;
    private Sprite[] normalFrames = [];

    /// <param name="team2">True if team 2 uses the bomb. The explosion hits the other team.</param>
    public static BallBomb Arm(Ball ball, bool team2, float seconds)
    {
        var place = new SceneObject("Bomb", ball.rb.Transform);
        return place.AddComponent<BallBomb>(bomb => (bomb.ball, bomb.team2, bomb.seconds) = (ball, team2, seconds));
    }

    protected override void OnWake()
    {
        glow = Picture("bomb-glow", Ball.LooseOrder - 1).Object.AddComponent<SpriteFlash>(static glow =>
            (glow.minScale, glow.minAlpha, glow.maxAlpha) = (new Vector3(0.8f), 1, 0));
        countdownSign = Picture("bomb-count-3", Ball.LooseOrder + 1);
        normalFrames = ball.ballRotationController.frames;
        ball.ballRotationController.SetFrames(BallRotationController.FramesOf("ball-bomb"));
        SoundController.instance?.BombCharge();
    }

    private SpriteRenderer Picture(string name, int order) =>
        new SceneObject(name, Transform).AddSprite(Resources.Sprite("Effects", name), order);

    /// <summary>Counts down, and makes the bomb blink faster and faster.</summary>
    protected override void OnFrame()
    {
        seconds -= Clock.Delta;
        var secondsLeft = (int)Math.Clamp(MathF.Ceiling(seconds), 0, CountdownSeconds);
        if (secondsLeft != shownSeconds)
        {
            shownSeconds = secondsLeft;
            countdownSign.Sprite = Resources.Sprite("Effects", $"bomb-count-{secondsLeft}");
        }
        glow.flashTime = ShortestBlink * MathF.Pow(1 + MathF.Max(0, seconds), 2);
    }

    protected override void OnLateFrame()
    {
        countdownSign.Transform.Position = ball.rb.Transform.Position + CountdownOffset;
        countdownSign.Transform.Rotation = Quaternion.Identity;
    }

    public void Cancel()
    {
        if (Destroyed) return;
        ball.ballRotationController.SetFrames(normalFrames);
        Object.Destroy();
    }

    // --- The end ---

    public void End()
    {
        if (Destroyed || LevelController.instance is not { } match) return;
        var place = ball.rb.Transform.Position;
        match.preventBallCollection = true;
        ball.ballEffects.ExplodeBall();
        match.Shake(match.levelSetting.cameraShakeOnTouchdown);
        foreach (var victim in match.CharactersOf(!team2)) Blast(victim, place);

        var next = match.SpawnBall(place.X, place.Y);
        next.UnhideBall();
        next.ForceBallPlayable();
        next.rb.Velocity = new Vector3(0, 2, 0);
        match.StartRoutine(Wait.Seconds(CollectionPause).Then(() => match.preventBallCollection = false));
    }

    private static void Blast(PlayerController victim, Vector3 place)
    {
        var away = place.X > victim.X ? -1 : 1;
        if (victim.allowHelmetKnockOff) victim.helmetController?.BlowOff();
        victim.KillPlayer(DownTime);
        victim.KnockBack(new Vector3(away, 1, 0) * BlastSpeed, place);
        victim.CharacterTackledCallback();
    }
}
