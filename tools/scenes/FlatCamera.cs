namespace Tools;

/// <summary>The camera of most scenes for development: orthographic, with a plain background.</summary>
internal static class FlatCamera
{
    /// <param name="y">Height that is in the middle of the picture.</param>
    /// <param name="reach">Half the height of the picture, in units of the world.</param>
    public static Camera Add(string background, float y = 0, float reach = 5) =>
        new SceneObject("Camera").At(0, y, -10).AddComponent<Camera>(camera =>
            (camera.Orthographic, camera.OrthographicSize, camera.Background) = (true, reach, Color.Html(background)));
}
