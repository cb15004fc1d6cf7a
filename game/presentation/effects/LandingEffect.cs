namespace FumbleStar;

/// <summary>
/// Dust, turf and a bare patch where a player or the ball lands. The effect's size depends on the speed; slow landings have no effect.
/// </summary>
public sealed class LandingEffect
{
    public enum ScaleByVelocityMode { None = 0, x = 1, y = 2, z = 3 }

    /// <summary>A body lands limb by limb. Landings within this time (in seconds) and distance belong to the same fall.</summary>
    private const float SameFallTime = 0.25f, SameFallDistance = 1.5f;

    private const string Effect = "Landed", Patch = "Patch", Clouds = "Clouds", Debris = "Debris";
    private const int PoolSize = 6;

    // --- Settings from content/settings/effects.json ---

    public bool EffectOn = true;
    public bool ShowPatch = true, ShowClouds = true, ShowDebris = true;
    public ScaleByVelocityMode ScaleByVelocity = ScaleByVelocityMode.y; // axis of the velocity that sets the size of the effect
    public Vector3 NegMinVelocity = new(0, -2, 0);                      // slower landings have no effect; only the chosen axis counts
    public float TargetVelocity = -6;                                   // downward velocity from which the effect has its full size
    public float MaxScale = 1.5f;
    public float DefaultScale = 0.5f;                                   // scale for ScaleByVelocityMode.None

    private EffectPool pool = null!;
    private readonly Queue<(double Time, Vector3 Place)> recent = []; // latest landings; several, because players can fall at the same time

    public void Prepare(Transform home) => pool = new EffectPool(home, Effect, PoolSize, system =>
        system.Emitting = system.Layer.Name switch { Patch => ShowPatch, Clouds => ShowClouds, Debris => ShowDebris, _ => true });

    /// <returns>True if the effect is played.</returns>
    public bool Play(Vector3 place, Vector3 velocity, double now)
    {
        var scale = ScaleAt(velocity);
        if (!EffectOn || scale <= 0 || IsSameFall(place, now)) return false;
        recent.Enqueue((now, place));
        pool.Play(place, scale);
        return true;
    }

    private bool IsSameFall(Vector3 place, double now)
    {
        while (recent.TryPeek(out var oldest) && now - oldest.Time >= SameFallTime) recent.Dequeue();
        foreach (var landing in recent)
            if (Vector3.Distance(place, landing.Place) < SameFallDistance) return true;
        return false;
    }

    /// <summary>Returns the scale of the effect, or 0 for a landing that is too slow.</summary>
    public float ScaleAt(Vector3 velocity)
    {
        if (ScaleByVelocity == ScaleByVelocityMode.None) return DefaultScale;
        var axis = (int)ScaleByVelocity - 1;
        return velocity[axis] > NegMinVelocity[axis] ? 0 : MaxScale * Math.Clamp(velocity[axis] / TargetVelocity, 0, 1);
    }
}
