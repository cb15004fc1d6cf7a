using Engine;

namespace Tests;

public sealed class PlaneOcclusionTests : IPainter, IDisposable
{
    private readonly World world = new();
    private (float Bottom, float Top)? drawnRows; // null if nothing was drawn

    public void Dispose() => world.Dispose();

    void IPainter.Paint(DrawList list)
    {
        var heights = list.Vertices.ToArray().Select(corner => MathF.Round(corner.Position.Y, 3)).ToList();
        drawnRows = heights is [] ? null : (heights.Min(), heights.Max());
    }

    [Fact]
    public void Sprites_are_drawn_without_rows_that_a_nearer_plane_hides()
    {
        world.Painter = this;
        var camera = new SceneObject("Camera").At(0, 0, -10);
        camera.AddComponent<Camera>();
        var occlusion = new PlaneOcclusion();
        occlusion.Add(new SceneObject("Near").Transform, bottom: -1, top: 1);
        var far = new SceneObject("Far").At(0, 0.5f, 10);
        far.AddSprite(Sprite.From(new Texture("Far", 500, 500)), 0).Occlusion = occlusion; // from -2 to 3

        Assert.Equal((2, 3), RowsSeenFrom(height: 0));
        Assert.Equal((1, 3), RowsSeenFrom(height: 1));
        Assert.Equal((-2, 1), RowsSeenFrom(height: -3));
        far.Transform.Position = new(0, 0.5f, -1); // now the nearer one
        Assert.Equal((-2, 3), RowsSeenFrom(height: 0));
        far.Transform.Position = new(0, 0, 50);
        Assert.Null(RowsSeenFrom(height: 0));

        (float, float)? RowsSeenFrom(float height)
        {
            camera.Transform.Position = new(0, height, -10);
            world.RunFrame(0.01);
            return drawnRows;
        }
    }
}
