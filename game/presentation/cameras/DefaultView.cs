namespace FumbleStar;

/// <summary>Default camera position and angle, at midfield. The stadiums are drawn to be seen from there.</summary>
public static class DefaultView
{
    public static readonly Vector3 Position = new(0, 3, -30);

    /// <summary>How far the camera looks down, and its vertical field of view, in degrees.</summary>
    public const float Tilt = 4.16f, FieldOfView = 20;

    public static Camera AddCamera(SceneObject thing)
    {
        (thing.Transform.Position, thing.Transform.EulerAngles) = (Position, new Vector3(Tilt, 0, 0));
        return thing.AddComponent<Camera>(camera => camera.FieldOfView = FieldOfView);
    }
}
