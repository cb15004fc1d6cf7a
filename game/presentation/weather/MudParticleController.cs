namespace FumbleStar;

/// <summary>A blob of mud: it grows, stays a while, and shrinks away.</summary>
public sealed class MudParticleController : Component
{
    /// <summary>minMaxLifetime: least and most seconds at full size. minMaxScale: least and greatest scale at full size.</summary>
    public Vector2 minMaxLifetime, minMaxScale;

    public float growRate, shrinkRate; // change of scale per second
    public IReadOnlyList<Sprite> mudSprites = [];
    public SpriteRenderer spriteRenderer = null!;

    private float scale, maxScale, lifetime, lifeTimer;
    private bool maxScaleReached;

    protected override void OnWake()
    {
        var chance = World.CosmeticRandom;
        lifetime = chance.Range(minMaxLifetime);
        maxScale = chance.Range(minMaxScale);
        SetScale(0);
        if (mudSprites.Count > 0) spriteRenderer.Sprite = chance.Pick(mudSprites);
    }

    protected override void OnFrame()
    {
        if (maxScaleReached) lifeTimer += Clock.Delta;
        else if (scale < maxScale) SetScale(scale + growRate * Clock.Delta);
        else maxScaleReached = true;
        if (lifeTimer < lifetime) return;
        SetScale(scale - shrinkRate * Clock.Delta);
        if (scale <= 0) Object.Destroy();
    }

    private void SetScale(float size) => Transform.LocalScale = new Vector3(scale = size);
}
