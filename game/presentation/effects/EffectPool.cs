namespace FumbleStar;

/// <summary>Reuses several copies of one effect, so that none has to be created during play.</summary>
public sealed class EffectPool
{
    private readonly ParticleSystem[] copies;
    private int nextIndex;

    public EffectPool(Transform home, string effect, int size, Action<ParticleSystem>? setup = null)
    {
        copies = new ParticleSystem[size];
        for (var i = 0; i < size; i++)
            copies[i] = ParticleEffect.Load(effect).AddTo(new SceneObject(effect, home), setup: system =>
            {
                system.PlayOnEnable = false;
                EffectOrder.Sort(system);
                FieldSurface.Tint(system);
                setup?.Invoke(system);
            });
    }

    /// <summary>Plays the effect at a position. If all copies are playing, the oldest one stops and plays at the new position.</summary>
    public void Play(Vector3 place, float scale = 1)
    {
        var effect = copies[nextIndex];
        nextIndex = (nextIndex + 1) % copies.Length;
        effect.Transform.Position = place;
        effect.Transform.LocalScale = new Vector3(scale);
        effect.Play();
    }
}

/// <summary>Sorting orders of effects on the field.</summary>
public static class EffectOrder
{
    /// <summary>Sorting order in front of all players, but behind a loose ball, which must stay visible.</summary>
    public const int InFrontOfPlayers = Ball.LooseOrder - 100;

    /// <summary>Sorting order on the grass, below the shadows.</summary>
    public const int OnGrass = SpriteLayerHelper.Shadows - 100;

    /// <summary>Puts a layer of an effect behind the players if its order is below 0, else in front of them.</summary>
    public static void Sort(ParticleSystem system) =>
        system.SortingOrder = (system.Layer.Order < 0 ? OnGrass : InFrontOfPlayers) + system.Layer.Order;
}
