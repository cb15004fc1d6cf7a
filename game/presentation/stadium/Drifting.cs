namespace FumbleStar;

/// <summary>
/// Leaves, sand, flakes or mist that drift through the picture without end: what leaves it on one side comes back on the
/// other. They hang in the world, so the camera passes them.
/// </summary>
public sealed class Drifting : Renderer
{
    /// <summary>What the widest view shows, in units of the drawing, before the field's middle.</summary>
    private const float ViewWidth = 1900, ViewTop = -120, ViewBottom = 860;

    /// <summary>They pass a little before the players, and so faster.</summary>
    private const float Nearness = 1.1f;

    public Sprite Sprite { get; set; } = null!;
    public int Count { get; set; } = 1;

    /// <summary>Units of the drawing a second, downwards.</summary>
    public Vector2 Velocity { get; set; }

    /// <summary>Nothing drifts above this height.</summary>
    public float Top { get; set; }

    /// <summary>Where it begins; null for anywhere.</summary>
    public Vector2? Home { get; set; }

    private Vector2[] places = [];

    protected override void OnWake()
    {
        var chance = World.ShowChance;
        places = new Vector2[Count];
        for (var i = 0; i < Count; i++) places[i] = Home ?? new Vector2(chance.Range(0, ViewWidth), chance.Range(0, ViewBottom));
    }

    public override void Draw(DrawList list, Camera camera)
    {
        var width = ViewWidth + Sprite.Inked.Width;
        var (top, height) = Velocity.Y == 0 ? (Top, ViewBottom - Top) : (ViewTop, ViewBottom - ViewTop);
        var passed = camera.Transform.Position.X * StadiumDrawing.WorldUnit * Nearness;
        var way = Velocity * (float)Clock.Time;
        foreach (var place in places)
        {
            var x = Wrap(place.X + way.X - passed + width / 2, width) - width / 2;
            var y = Home is null ? top + Wrap(place.Y + way.Y - top, height) : place.Y;
            var point = new Vector3(camera.Transform.Position.X + x / StadiumDrawing.WorldUnit, StadiumDrawing.HeightOf(y), 0);
            list.Sprite(DrawOrder, Sprite, Matrix4x4.CreateTranslation(point), Color.White, Material);
        }
    }

    private static float Wrap(float value, float length) => value - MathF.Floor(value / length) * length;
}
