namespace FumbleStar;

/// <summary>Shows pictures one after the other, by the clock.</summary>
public sealed class SpriteAnimator : Component
{
    public int framesPerSecond;
    public IReadOnlyList<Sprite> frames = [];

    private SpriteRenderer? spriteRenderer;
    private Image? image;

    /// <summary>The picture that is shown.</summary>
    public int index { get; private set; }

    protected override void OnWake() => (spriteRenderer, image) = (GetComponent<SpriteRenderer>(), GetComponent<Image>());

    protected override void OnFrame()
    {
        if (frames.Count == 0) return;
        // The first picture begins half a turn early, the last one ends so much sooner.
        index = Math.Clamp((int)Math.Round(Clock.Time * framesPerSecond % frames.Count) - 1, 0, frames.Count - 1);
        if (spriteRenderer is not null) spriteRenderer.Sprite = frames[index];
        else image?.Sprite = frames[index];
    }
}
