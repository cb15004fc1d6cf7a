namespace FumbleStar;

/// <summary>Shows sprites one after another, in game time.</summary>
public sealed class SpriteAnimator : Component
{
    public int framesPerSecond;
    public IReadOnlyList<Sprite> frames = [];

    private SpriteRenderer? spriteRenderer;
    private Image? image;

    /// <summary>Index of the current sprite.</summary>
    public int index { get; private set; }

    protected override void OnWake() => (spriteRenderer, image) = (GetComponent<SpriteRenderer>(), GetComponent<Image>());

    protected override void OnFrame()
    {
        if (frames.Count == 0) return;
        // Rounding shows the first sprite for half a frame longer than the others, and the last one for half a frame less.
        index = Math.Clamp((int)Math.Round(Clock.Time * framesPerSecond % frames.Count) - 1, 0, frames.Count - 1);
        if (spriteRenderer is not null) spriteRenderer.Sprite = frames[index];
        else image?.Sprite = frames[index];
    }
}
