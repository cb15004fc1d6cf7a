namespace FumbleStar;

/// <summary>
/// A picture that lies on the ground. The field slopes a little towards the viewer, so that much of it is seen from a
/// low camera; this is the only place that knows how.
/// </summary>
public sealed class GroundPicture : Renderer
{
    /// <summary>The eye for which the ground is drawn is so far above the picture's upper edge.</summary>
    private const float EyeAbovePicture = 60;

    /// <summary>The ground runs into the distance faster than a picture on it: so many drawn units are straight enough.</summary>
    private const float LongestStrip = 40;

    private const int MostStrips = 8;

    private const string MiddleName = "Middle";
    private const float MiddlePaint = 0.5f;
    private static readonly Rect middle = new(-122, 546, 244, 88);

    private readonly Vector3[] edges = new Vector3[2 * (MostStrips + 1)];
    private int strips;

    public Sprite Sprite { get; set; } = null!;
    public Color Color { get; set; } = Color.White;

    /// <summary>Where the whole picture lies, in units of the drawing: x from the middle of the field, y down from the sky. Null: where it was drawn.</summary>
    public Rect? Place { get; set; }

    /// <summary>The point of the world where something lies that is drawn at a height, so many units from the middle of the field.</summary>
    public static Vector3 PointAt(float x, float drawnHeight)
    {
        // As large as things are there, so near is it.
        var nearness = (drawnHeight + EyeAbovePicture) / (StadiumDrawing.StandingHeight + EyeAbovePicture);
        var onField = new Vector3(0, StadiumDrawing.HeightOf(drawnHeight), 0);
        return (HomeView.Position + (onField - HomeView.Position) / nearness) with { X = x };
    }

    /// <summary>Paints a picture between the numbers of the middle line, in place of any other.</summary>
    public static void PaintMiddle(SceneObject field, Sprite sprite)
    {
        field.Find(MiddleName)?.Destroy();
        new SceneObject(MiddleName, field.Transform).AddComponent<GroundPicture>(picture =>
        {
            (picture.Sprite, picture.Place) = (sprite, middle);
            (picture.Color, picture.SortingOrder) = (Color.White.WithAlpha(MiddlePaint), StageSetup.OnGround + 1);
        });
    }

    protected override void OnWake()
    {
        var whole = Place ?? new Rect(-Sprite.Pivot.X, StadiumDrawing.StandingHeight - Sprite.Pivot.Y, Sprite.Size.X, Sprite.Size.Y);
        var (drawn, scale) = (Sprite.Inked, whole.Size / Sprite.Size);
        var place = new Rect(whole.X + drawn.X * scale.X, whole.Y + drawn.Y * scale.Y, drawn.Width * scale.X, drawn.Height * scale.Y);
        strips = Math.Clamp((int)MathF.Ceiling(place.Height / LongestStrip), 1, MostStrips);
        for (var i = 0; i <= strips; i++)
        {
            var height = place.Y + place.Height * i / strips;
            edges[2 * i] = PointAt(place.X / StadiumDrawing.WorldUnit, height);
            edges[2 * i + 1] = PointAt(place.Right / StadiumDrawing.WorldUnit, height);
        }
    }

    public override void Draw(DrawList list, Camera camera)
    {
        if (Color.A <= 0) return;
        var (page, source, color) = (Sprite.Texture, Sprite.Source, DrawVertex.Pack(Color));
        var corners = list.Quads(DrawOrder, page, strips, Material ?? FieldSurface.Look);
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
