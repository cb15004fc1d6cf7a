namespace FumbleStar;

/// <summary>Copies of one effect that take turns, so that nothing has to be made while people play.</summary>
public sealed class EffectPool
{
    private readonly ParticleSystem[] copies;
    private int next;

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

    /// <summary>Plays the effect at a place. With more of them at a time than there are copies, the oldest one gives way.</summary>
    public void Play(Vector3 place, float scale = 1)
    {
        var effect = copies[next];
        next = (next + 1) % copies.Length;
        effect.Transform.Position = place;
        effect.Transform.LocalScale = new Vector3(scale);
        effect.Play();
    }
}

/// <summary>Where effects come between everything else on the field.</summary>
public static class EffectOrder
{
    /// <summary>Before all who play, but behind a loose ball: nothing may hide that.</summary>
    public const int Before = Ball.LooseOrder - 100;

    /// <summary>On the grass, where shadows fall on it.</summary>
    public const int Behind = SpriteLayerHelper.Shadows - 100;

    /// <summary>Puts a part of an effect behind or before everybody, as its layer asks for.</summary>
    public static void Sort(ParticleSystem system) => system.SortingOrder = (system.Layer.Order < 0 ? Behind : Before) + system.Layer.Order;
}
