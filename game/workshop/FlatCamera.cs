namespace FumbleStar;

/// <summary>The look at most scenes of the workshop: without perspective, before a colour.</summary>
internal static class FlatCamera
{
    /// <param name="y">What is in the middle of the picture.</param>
    /// <param name="reach">How much is seen above it.</param>
    public static Camera Add(string background, float y = 0, float reach = 5) => new SceneObject("Camera").At(0, y, -10).AddComponent<Camera>(camera =>
        (camera.Orthographic, camera.OrthographicSize, camera.Background) = (true, reach, Color.Html(background)));
}
