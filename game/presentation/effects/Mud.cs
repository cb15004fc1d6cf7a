namespace FumbleStar;

/// <summary>Mud where bodies fall on wet ground: flying clods, and blobs that stay for a while.</summary>
public sealed class Mud
{
    /// <summary>Shortest time between two splashes. A body lands limb by limb, but gets only one.</summary>
    private const float SplashInterval = 0.3f; // seconds

    private const float AboveGround = 0.2f;
    private const int BlobSpriteCount = 5;

    private static readonly Template blob = new("Mud", thing => thing.AddComponent<MudParticleController>(blob =>
    {
        (blob.minMaxLifetime, blob.minMaxScale) = (new Vector2(0.5f, 1.1f), new Vector2(0.7f, 1.25f));
        (blob.growRate, blob.shrinkRate) = (9, 3.5f);
        blob.mudSprites = [.. Enumerable.Range(1, BlobSpriteCount).Select(picture => Resources.Sprite("Effects", $"mud-{picture}")!)];
        blob.spriteRenderer = thing.AddComponent<SpriteRenderer>(picture => picture.SortingOrder = EffectOrder.OnGrass);
    }));

    private readonly Transform home;
    private readonly EffectPool clods;
    private double last = double.NegativeInfinity;

    public Mud(Transform home) => (this.home, clods) = (home, new EffectPool(home, "Mud", 4));

    public void Splash(Vector3 place, double now)
    {
        if (now - last < SplashInterval) return;
        last = now;
        clods.Play(place);
        blob.Spawn(place + new Vector3(0, AboveGround, 0), parent: home);
    }
}
