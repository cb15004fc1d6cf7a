namespace FumbleStar;

/// <summary>One or more people drawn as a single sprite. They move and cheer with the crowd.</summary>
public sealed class SpriteCrowdRow : Component
{
    public CrowdGroup.CrowdState currentState;
    public IReadOnlyList<Sprite> normal = [], cheering = [];
    public CrowdBeat normalBeat = new(), cheeringBeat = new();

    private SpriteRenderer spriteRenderer = null!;
    private CrowdAnimation animation = null!;
    private CrowdGroup.CrowdState prevState;
    private int normalFrame, cheeringFrame;

    protected override void OnWake()
    {
        spriteRenderer = GetComponent<SpriteRenderer>()!;
        if (normal.Count > 0) spriteRenderer.Sprite = normal[0];
        animation = new CrowdAnimation(Transform, normalBeat, cheeringBeat);
        normalBeat.PickTimes(World.CosmeticRandom);
        cheeringBeat.PickTimes(World.CosmeticRandom);
    }

    protected override void OnFrame()
    {
        var changed = currentState != prevState;
        prevState = currentState;
        if (!animation.Advance(currentState, Clock.Delta, World.CosmeticRandom) && !changed) return;
        if (currentState == CrowdGroup.CrowdState.Cheering) Show(cheering, ref cheeringFrame);
        else Show(normal, ref normalFrame);
    }

    private void Show(IReadOnlyList<Sprite> sprites, ref int frame)
    {
        if (sprites.Count == 0) return;
        frame = (frame + 1) % sprites.Count;
        spriteRenderer.Sprite = sprites[frame];
    }
}
