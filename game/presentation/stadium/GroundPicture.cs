namespace FumbleStar;

/// <summary>
/// A picture that lies on the ground. The field slopes a little towards the viewer, so that a low camera sees much of it. PointAt has the
/// formula for this.
/// </summary>
public sealed class GroundPicture : Renderer
{
    /// <summary>Height of the horizon above the upper edge of the drawing. The perspective of the ground converges there.</summary>
    private const float HorizonAbovePicture = 60;

    /// <summary>
    /// A picture is drawn in horizontal strips, because the perspective isn't linear. Each strip is at most this high, in units of the
    /// drawing, unless there would be more than MaxStrips.
    /// </summary>
    private const float MaxStripHeight = 40;

    private const int MaxStrips = 8;

    private const string MiddleName = "Middle";
    private const float MiddleOpacity = 0.5f;
    private static readonly Rect middlePlace = new(-122, 546, 244, 88);

    private readonly Vector3[] edges = new Vector3[2 * (MaxStrips + 1)];
    private int strips;

    public Sprite Sprite { get; set; } = null!;
    public Color Color { get; set; } = Color.White;

    /// <summary>
    /// Position and size of the whole picture in units of the drawing: X from midfield, Y down from the sky. Null to use the position and
    /// size of the sprite.
    /// </summary>
    public Rect? Place { get; set; }

    /// <summary>
    /// Returns the world position of a point on the ground. X is in world units from midfield, drawnHeight is Y in the drawing.
    /// </summary>
    public static Vector3 PointAt(float x, float drawnHeight)
    {
        // The distance from the camera is inversely proportional to the drawn size.
        var depthScale = (drawnHeight + HorizonAbovePicture) / (StadiumDrawing.GroundY + HorizonAbovePicture);
        var onField = new Vector3(0, StadiumDrawing.HeightOf(drawnHeight), 0);
        return (DefaultView.Position + (onField - DefaultView.Position) / depthScale) with { X = x };
    }

    /// <summary>
    /// Paints a picture on the ground at midfield, between the yard numbers of the middle line. Replaces the previous picture.
    /// </summary>
    public static void PaintMiddle(SceneObject field, Sprite sprite)
    {
        field.Find(MiddleName)?.Destroy();
        new SceneObject(MiddleName, field.Transform).AddComponent<GroundPicture>(picture =>
        {
            (picture.Sprite, picture.Place) = (sprite, middlePlace);
            (picture.Color, picture.SortingOrder) = (Color.White.WithAlpha(MiddleOpacity), StadiumBuilder.OnGround + 1);
        });
    }

    protected override void OnWake()
    {
        var whole = Place ?? new Rect(-Sprite.Pivot.X, StadiumDrawing.GroundY - Sprite.Pivot.Y, Sprite.Size.X, Sprite.Size.Y);
        var (drawn, scale) = (Sprite.TrimmedRect, whole.Size / Sprite.Size);
        var place = new Rect(whole.X + drawn.X * scale.X, whole.Y + drawn.Y * scale.Y, drawn.Width * scale.X, drawn.Height * scale.Y);
        strips = Math.Clamp((int)MathF.Ceiling(place.Height / MaxStripHeight), 1, MaxStrips);
        for (var i = 0; i <= strips; i++)
        {
            var height = place.Y + place.Height * i / strips;
            edges[2 * i] = PointAt(place.X / StadiumDrawing.UnitsPerWorldUnit, height);
            edges[2 * i + 1] = PointAt(place.Right / StadiumDrawing.UnitsPerWorldUnit, height);
        }
    }

    public override void Draw(DrawList list, Camera camera)
    {
        if (Color.A <= 0) return;
        var (page, source, color) = (Sprite.Texture, Sprite.Source, DrawVertex.Pack(Color));
        var corners = list.Quads(DrawOrder, page, strips, Material ?? FieldSurface.SurfaceMaterial);
        for (var i = 0; i < strips; i++)
        {
            var (top, bottom) = (RowAt(i), RowAt(i + 1));
            corners[4 * i] = Corner(edges[2 * i + 2], source.X, bottom);
            corners[4 * i + 1] = Corner(edges[2 * i + 3], source.Right, bottom);
            corners[4 * i + 2] = Corner(edges[2 * i + 1], source.Right, top);
            corners[4 * i + 3] = Corner(edges[2 * i], source.X, top);
        }

        float RowAt(int strip) => source.Y + source.Height * strip / strips;
        DrawVertex Corner(Vector3 point, float x, float y) =>
            new() { Position = point, Uv = new Vector2(x / page.Width, y / page.Height), Color = color, Local = Vector2.Zero };
    }
}
