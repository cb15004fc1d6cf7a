using System.Numerics;
using Engine;

namespace Tests;

public sealed class CameraTests : IDisposable
{
    private readonly World world = new() { Screen = new Vector2(1000, 500) };

    public void Dispose() => world.Dispose();

    private static Camera New(bool orthographic) => new SceneObject("Camera").At(2, 1, -10).AddComponent<Camera>(camera =>
    {
        camera.Orthographic = orthographic;
        camera.FieldOfView = 90;
    });

    [Theory]
    [InlineData(true, 0, 650, 300)]
    [InlineData(true, 30, 650, 300)]
    [InlineData(false, 0, 575, 275)]
    [InlineData(false, 30, 518.75, 256.25)]
    public void World_positions_are_projected_to_the_screen_and_back(bool orthographic, float z, float x, float y)
    {
        var camera = New(orthographic);
        var seen = camera.WorldToScreen(new Vector3(5, 2, z));
        Assert.Equal(new Vector2(x, y), new Vector2(MathF.Round(seen.X, 2), MathF.Round(seen.Y, 2)));
        Assert.True(Vector3.Distance(new Vector3(5, 2, z), camera.ScreenToWorld(seen, z)) < 0.001f);
    }

    [Fact]
    public void A_camera_with_a_viewport_projects_into_its_part_of_the_screen()
    {
        var camera = New(orthographic: true);
        camera.Viewport = new Rect(0.5f, 0, 0.5f, 1);
        Assert.Equal(new Vector2(750, 250), camera.WorldToScreen(new Vector3(2, 1, 0)));
    }
}
