namespace FumbleStar;

/// <summary>Where something stands, how it is turned, in degrees, and how large it is.</summary>
public sealed class TransformPreset
{
    public Vector3 position, rotation, scale;

    public TransformPreset() { }

    public TransformPreset(Transform transform) => (position, rotation, scale) = (transform.Position, transform.EulerAngles, transform.LocalScale);
}
