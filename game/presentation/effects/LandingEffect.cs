namespace FumbleStar;

/// <summary>Dust, turf and a bare patch where something comes down: the harder, the larger. A soft landing leaves none.</summary>
public sealed class LandingEffect
{
    public enum ScaleByVelocityMode { None = 0, x = 1, y = 2, z = 3 }

    /// <summary>A body comes down limb by limb: what follows so soon (in seconds) and so near belongs to the same fall.</summary>
    private const float SameTime = 0.25f, SamePlace = 1.5f;

    private const string Effect = "Landed", Patch = "Patch", Clouds = "Clouds", Debris = "Debris";
    private const int PoolSize = 6;

    // --- Tuned in content/settings/effects.json ---

    public bool EffectOn = true;
    public bool ShowPatch = true, ShowClouds = true, ShowDebris = true;
    public ScaleByVelocityMode ScaleByVelocity = ScaleByVelocityMode.y; // the part of its velocity that counts
    public Vector3 NegMinVelocity = new(0, -2, 0);                      // slower ones leave nothing
    public float TargetVelocity = -6;                                   // this one, and all faster ones, get the greatest size
    public float MaxScale = 1.5f;
    public float DefaultScale = 0.5f;                                   // the size of all, where velocity does not count

    private EffectPool pool = null!;
    private readonly Queue<(double Time, Vector3 Place)> recent = []; // several bodies may come down at once

    public void Prepare(Transform home) => pool = new EffectPool(home, Effect, PoolSize, system =>
        system.Emitting = system.Layer.Name switch { Patch => ShowPatch, Clouds => ShowClouds, Debris => ShowDebris, _ => true });

    /// <returns>Whether there was anything to be seen.</returns>
    public bool Play(Vector3 place, Vector3 velocity, double now)
    {
        var scale = ScaleAt(velocity);
        if (!EffectOn || scale <= 0 || BelongsToAnother(place, now)) return false;
        recent.Enqueue((now, place));
        pool.Play(place, scale);
        return true;
    }

    private bool BelongsToAnother(Vector3 place, double now)
    {
        while (recent.TryPeek(out var oldest) && now - oldest.Time >= SameTime) recent.Dequeue();
        foreach (var landing in recent)
            if (Vector3.Distance(place, landing.Place) < SamePlace) return true;
        return false;
    }

    /// <summary>0 for a landing that nobody notices.</summary>
    public float ScaleAt(Vector3 velocity)
    {
        if (ScaleByVelocity == ScaleByVelocityMode.None) return DefaultScale;
        var axis = (int)ScaleByVelocity - 1;
        return velocity[axis] > NegMinVelocity[axis] ? 0 : MaxScale * Math.Clamp(velocity[axis] / TargetVelocity, 0, 1);
    }
}
