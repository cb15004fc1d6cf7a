namespace FumbleStar;

/// <summary>Position, rotation in degrees, and scale.</summary>
public readonly record struct TransformPreset(Vector3 position, Vector3 rotation, Vector3 scale)
{
    public TransformPreset(Transform transform) : this(transform.Position, transform.EulerAngles, transform.LocalScale) { }

    /// <param name="share">0 for the first preset, 1 for the second.</param>
    public static TransformPreset Lerp(TransformPreset from, TransformPreset to, float share) =>
        new(
            Vector3.Lerp(from.position, to.position, share),
            Vector3.Lerp(from.rotation, to.rotation, share),
            Vector3.Lerp(from.scale, to.scale, share));
}
