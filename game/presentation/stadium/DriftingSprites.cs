namespace FumbleStar;

/// <summary>
/// Leaves, sand, snowflakes or mist that drift through the picture endlessly. A sprite that leaves the picture on one side comes back on
/// the other. The sprites have world positions, so they also move through the picture when the camera moves.
/// </summary>
public sealed class DriftingSprites : Renderer
{
    /// <summary>Area that the widest view shows at midfield, in units of the drawing.</summary>
    private const float ViewWidth = 1900, ViewTop = -120, ViewBottom = 860;

    /// <summary>Parallax factor. Above 1, because the sprites are a little closer to the camera than the players.</summary>
    private const float ParallaxFactor = 1.1f;

    public Sprite Sprite { get; set; } = null!;
    public int Count { get; set; } = 1;

    /// <summary>Velocity in units of the drawing per second, Y downwards.</summary>
    public Vector2 Velocity { get; set; }

    /// <summary>Upper limit of sprites that drift only sideways, as Y in the drawing.</summary>
    public float UpperLimit { get; set; }

    /// <summary>Start position in the drawing; null for random ones.</summary>
    public Vector2? StartPosition { get; set; }

    private Vector2[] startPositions = [];

    protected override void OnWake()
    {
        var chance = World.CosmeticRandom;
        startPositions = new Vector2[Count];
        for (var i = 0; i < Count; i++)
            startPositions[i] = StartPosition ?? new Vector2(chance.Range(0, ViewWidth), chance.Range(0, ViewBottom));
    }

    public override void Draw(DrawList list, Camera camera)
    {
        var width = ViewWidth + Sprite.TrimmedRect.Width;
        var (top, height) = Velocity.Y == 0 ? (UpperLimit, ViewBottom - UpperLimit) : (ViewTop, ViewBottom - ViewTop);
        var cameraOffset = camera.Transform.Position.X * StadiumDrawing.UnitsPerWorldUnit * ParallaxFactor;
        var (driftedX, driftedY) = ((float)(Clock.Time * Velocity.X % width), (float)(Clock.Time * Velocity.Y % height));
        foreach (var place in startPositions)
        {
            var x = Wrap(place.X + driftedX - cameraOffset + width / 2, width) - width / 2;
            var y = StartPosition is null ? top + Wrap(place.Y + driftedY - top, height) : place.Y;
            var point = new Vector3(camera.Transform.Position.X + x / StadiumDrawing.UnitsPerWorldUnit, StadiumDrawing.HeightOf(y), 0);
            list.Sprite(DrawOrder, Sprite, Matrix4x4.CreateTranslation(point), Color.White, Material);
        }
    }

    private static float Wrap(float value, float length) => value - MathF.Floor(value / length) * length;
}
