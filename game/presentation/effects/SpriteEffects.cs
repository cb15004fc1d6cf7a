namespace FumbleStar;

/// <summary>
/// Changes the look of a whole object for a while, for example to fire, ice or gold. A new value of <see cref="currentEffect"/> applies
/// from the next frame on. Sprites that are added to the object later keep their look.
/// </summary>
public sealed class SpriteEffects : Component
{
    private const float LightningAmount = 2, WaveSpeed = 2.5f;

    /// <summary>Objects on the ground, to which the effects don't apply.</summary>
    private static readonly string[] unaffectedObjects = ["CircleMarker", "BlobShadow"];

    private static readonly Color goldenCol = new(0.8f, 0.8f, 0.8f);

    public SpriteEffect currentEffect;
    public float effectAmount;        // height of the flames; a change applies only while the object burns

    private SpriteEffect prevEffect;
    private float prevEffectAmount;
    private Material? material;       // shared by all sprites of the object
    private readonly List<SpriteRenderer> spriteRenderers = [];
    private readonly List<Color> colors = []; // original colours of the sprites while they are gold

    protected override void OnWake()
    {
        foreach (var picture in GetComponentsInChildren<SpriteRenderer>())
            if (!unaffectedObjects.Contains(picture.Object.Name)) spriteRenderers.Add(picture);
    }

    /// <param name="duration">Seconds until the effect that was shown before returns; 0 to keep the new one.</param>
    public void SetEffect(SpriteEffect effect, float duration)
    {
        var before = currentEffect;
        if (duration > 0) StartRoutine(Wait.Seconds(duration).Then(() => currentEffect = before));
        currentEffect = effect;
    }

    protected override void OnFrame()
    {
        if (effectAmount != prevEffectAmount)
        {
            prevEffectAmount = effectAmount;
            if (currentEffect == SpriteEffect.Fire && material is { Effect: SpriteEffect.Fire }) material.Amount = effectAmount;
        }
        if (currentEffect != prevEffect) Show(prevEffect = currentEffect);
    }

    private void Show(SpriteEffect effect)
    {
        material = effect == SpriteEffect.None ? null : new Material(effect);
        if (effect == SpriteEffect.Lightning) material!.Amount = LightningAmount;
        if (effect == SpriteEffect.Distortion) material!.Speed = WaveSpeed;
        foreach (var picture in spriteRenderers) picture.Material = material;
        TintGold(effect == SpriteEffect.Golden);
    }

    /// <summary>Gives all sprites the same colour while they are gold, and restores their own colours afterwards.</summary>
    private void TintGold(bool golden)
    {
        for (var i = 0; i < colors.Count; i++) spriteRenderers[i].Color = colors[i];
        colors.Clear();
        if (!golden) return;
        foreach (var picture in spriteRenderers)
        {
            colors.Add(picture.Color);
            picture.Color = goldenCol;
        }
    }
}
