namespace FumbleStar;

/// <summary>
/// Changes the whole look of an object for a while: it burns, freezes, turns to gold. Whoever wants that sets
/// <see cref="currentEffect"/>; it shows in the next frame, on every picture that the object had when it woke.
/// </summary>
public sealed class SpriteEffects : Component
{
    private const float LightningAmount = 2, WaveSpeed = 2.5f;

    /// <summary>What lies on the ground does not burn.</summary>
    private static readonly string[] grounded = ["CircleMarker", "BlobShadow"];

    private static readonly Color goldenCol = new(0.8f, 0.8f, 0.8f);

    public SpriteEffect currentEffect;
    public float effectAmount;        // how high a fire burns; one that begins has its own height until this changes

    private SpriteEffect prevEffect;
    private float prevEffectAmount;
    private Material? material;       // shared by all pictures
    private readonly List<SpriteRenderer> spriteRenderers = [];
    private readonly List<Color> colors = []; // of the pictures, before they were gold

    protected override void OnWake()
    {
        foreach (var picture in GetComponentsInChildren<SpriteRenderer>())
            if (!grounded.Contains(picture.Object.Name)) spriteRenderers.Add(picture);
    }

    /// <summary>Shows an effect for so many seconds, or until somebody wants another when that is 0.</summary>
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
        Gild(effect == SpriteEffect.Golden);
    }

    /// <summary>Gold shines the same on every colour below.</summary>
    private void Gild(bool golden)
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
