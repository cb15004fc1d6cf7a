namespace FumbleStar;

/// <summary>Plays the sprites of a spinning ball.</summary>
public sealed class BallRotationController : Component
{
    private const int Frames = 16; // number of sprites for one full turn

    public SpriteRenderer spriteRenderer = null!;
    public Sprite[] frames = [];
    public int defaultFrame;             // sprite that is shown while the ball doesn't spin
    public bool enableRotation;
    public bool rotatingForward = true;
    public float frameInterval = 0.03f;  // seconds between two sprites

    private int currentFrame;
    private float timer;

    protected override void OnFrame()
    {
        var frame = enableRotation ? Next() : defaultFrame;
        if (frame == currentFrame) return;
        currentFrame = frame;
        spriteRenderer.Sprite = frames[frame];
    }

    /// <param name="ball">Name of the ball's sprites: "ball", "ball-fire" or "ball-bomb".</param>
    public static Sprite[] FramesOf(string ball) =>
        [.. Enumerable.Range(1, Frames).Select(frame => Resources.Sprite("Effects", $"{ball}-spin-{frame}")!)];

    /// <summary>Replaces the sprites of the ball, for example with those of a bomb.</summary>
    public void SetFrames(Sprite[] pictures)
    {
        frames = pictures;
        spriteRenderer.Sprite = frames[currentFrame];
    }

    private int Next()
    {
        timer += Clock.Delta;
        if (timer <= frameInterval) return currentFrame;
        timer = 0;
        return (currentFrame + (rotatingForward ? 1 : frames.Length - 1)) % frames.Length;
    }
}

/// <summary>Forwards contacts of the ball's rigid body to the ball.</summary>
public sealed class BallCollisionsController : Component
{
    public Ball ballController = null!;

    protected override void OnContactBegin(Contact contact) => ballController.Touch(contact);

    protected override void OnContactEnd(Contact contact)
    {
        if (contact.Other.Object.Tag == "Ground") ballController.LeaveGround();
    }

    protected override void OnTriggerBegin(Collider other) => ballController.Enter(other);
}
