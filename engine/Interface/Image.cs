using System.Numerics;

namespace Engine;

public enum ImageStyle
{
    /// <summary>Fills the rectangle; a nine-slice sprite keeps its edges.</summary>
    Whole,

    /// <summary>Fills the rectangle with copies of the sprite in its own size.</summary>
    Tiled,

    /// <summary>Shows a share of the picture, from one edge on.</summary>
    FilledHorizontal,
    FilledVertical,

    /// <summary>Shows a sector of the picture, which grows clockwise.</summary>
    FilledRadial,
}

/// <summary>
/// Draws a sprite in its rectangle. If none was ever set, it fills the rectangle with its colour; after null was set, it draws nothing.
/// </summary>
public sealed class Image : Graphic, ILayoutContent
{
    private static readonly Rect wholePicture = new(0, 0, 1, 1);

    private Sprite? sprite;
    private bool isPlain = true;

    public Sprite? Sprite
    {
        get => sprite;
        set
        {
            isPlain = false;
            SetLayout(ref sprite, value);
        }
    }

    public ImageStyle Style { get; set; }

    /// <summary>The picture keeps its proportions and stands in the middle of the rectangle.</summary>
    public bool KeepAspect { get; set; }

    /// <summary>How much of a filled image is seen, 0 to 1.</summary>
    public float FillAmount { get; set; } = 1;

    /// <summary>Fills from the right, from the top, or counter-clockwise.</summary>
    public bool FillReversed { get; set; }

    /// <summary>Where a radial filling begins, in degrees clockwise from the top.</summary>
    public float FillStart { get; set; }

    /// <summary>Gives the rectangle the size of the drawing.</summary>
    public void SetNativeSize()
    {
        if (sprite is not null) RectTransform.SetSize(sprite.Size);
    }

    LayoutSize ILayoutContent.WantedSize(Axis axis)
    {
        if (sprite is null) return default;
        var edges = axis == Axis.Horizontal ? sprite.SliceBorders.X + sprite.SliceBorders.Z : sprite.SliceBorders.Y + sprite.SliceBorders.W;
        return new LayoutSize(0, edges > 0 ? edges : sprite.Size.Along(axis));
    }

    /// <summary>Where in the rectangle the whole picture lies, transparent edges included.</summary>
    internal Rect PictureArea
    {
        get
        {
            var rect = RectTransform.Rect;
            if (!KeepAspect || sprite is null) return rect;
            var size = sprite.Size * MathF.Min(rect.Width / sprite.Size.X, rect.Height / sprite.Size.Y);
            return new Rect(rect.Center.X - size.X / 2, rect.Center.Y - size.Y / 2, size.X, size.Y);
        }
    }

    private protected override void Draw(DrawList list, in DrawOrder order, in Matrix4x4 toWorld, Color tint)
    {
        if (sprite is null && !isPlain) return;
        var area = PictureArea;
        var filled = Math.Clamp(FillAmount, 0, 1);
        switch (Style)
        {
            case ImageStyle.Tiled when sprite is not null:
                DrawTiles(list, order, toWorld, area, sprite, tint);
                break;
            case ImageStyle.FilledHorizontal when filled < 1:
                DrawPart(list, order, toWorld, area, new Rect(FillReversed ? 1 - filled : 0, 0, filled, 1), tint);
                break;
            case ImageStyle.FilledVertical when filled < 1:
                DrawPart(list, order, toWorld, area, new Rect(0, FillReversed ? 1 - filled : 0, 1, filled), tint);
                break;
            case ImageStyle.FilledRadial when filled < 1:
                DrawSector(list, order, toWorld, area, filled, tint);
                break;
            default:
                if (sprite is null) list.Quad(order, Texture.White, wholePicture, toWorld, area, tint, Material);
                else list.SpriteInto(order, sprite, toWorld, area, tint, Material, EdgeScale(sprite, area));
                list.SoftenTilted(toWorld);
                break;
        }
    }

    /// <summary>
    /// Scale of a nine-slice sprite's edges. One whose borders cover the whole height stretches in width alone: its ends grow with the
    /// height.
    /// </summary>
    private static float EdgeScale(Sprite sprite, Rect area) => sprite.SliceBorders.Y + sprite.SliceBorders.W >= sprite.Size.Y ? area.Height / sprite.Size.Y : 1;

    /// <summary>Draws what lies within a part of the picture, given in shares from its lower left corner.</summary>
    private void DrawPart(DrawList list, in DrawOrder order, in Matrix4x4 toWorld, Rect area, Rect part, Color tint)
    {
        if (part.Width <= 0 || part.Height <= 0) return;
        var place = part.MapInto(area);
        if (sprite is null)
        {
            list.Quad(order, Texture.White, wholePicture, toWorld, place, tint, Material);
            list.SoftenTilted(toWorld);
        }
        else if (sprite.SliceBorders != Vector4.Zero)
        {
            // A nine-slice sprite keeps both its ends, however short it gets.
            list.SpriteInto(order, sprite, toWorld, place, tint, Material, EdgeScale(sprite, area));
            list.SoftenTilted(toWorld);
        }
        else
        {
            var inked = sprite.TrimmedShare;
            var seen = part.Overlap(inked);
            if (seen.Width > 0 && seen.Height > 0) list.Quad(order, sprite.Texture, SourceOf(sprite, inked, seen), toWorld, seen.MapInto(area), tint, Material);
        }
    }

    private void DrawTiles(DrawList list, in DrawOrder order, in Matrix4x4 toWorld, Rect area, Sprite sprite, Color tint)
    {
        var inked = sprite.TrimmedShare;
        for (var y = area.Top; y > area.Y; y -= sprite.Size.Y)
            for (var x = area.X; x < area.Right; x += sprite.Size.X)
            {
                var tile = new Rect(x, y - sprite.Size.Y, sprite.Size.X, sprite.Size.Y);
                var place = inked.MapInto(tile).Overlap(area);
                if (place.Width <= 0 || place.Height <= 0) continue;
                var seen = new Rect((place.X - tile.X) / tile.Width, (place.Y - tile.Y) / tile.Height, place.Width / tile.Width, place.Height / tile.Height);
                list.Quad(order, sprite.Texture, SourceOf(sprite, inked, seen), toWorld, place, tint, Material);
            }
    }

    /// <summary>Draws the sector of a circle about the middle, as triangles to the picture's edges.</summary>
    private void DrawSector(DrawList list, in DrawOrder order, in Matrix4x4 toWorld, Rect area, float filled, Color tint)
    {
        if (filled <= 0) return;
        var inked = sprite is null ? wholePicture : sprite.TrimmedShare;
        var (from, to) = FillReversed ? (FillStart - 360 * filled, FillStart) : (FillStart, FillStart + 360 * filled);

        // The rim of the sector: its two ends, and the corners between them.
        Span<Vector2> rim = stackalloc Vector2[6];
        var count = 0;
        rim[count++] = EdgeAt(from, inked);
        for (var turn = MathF.Floor(from / 360) * 360; turn < to; turn += 360)
            foreach (var corner in (ReadOnlySpan<Vector2>)[new(inked.Right, inked.Top), new(inked.Right, inked.Y), new(inked.X, inked.Y), new(inked.X, inked.Top)])
            {
                var angle = turn + Angles.Wrap(MathF.Atan2(corner.X - 0.5f, corner.Y - 0.5f) * Angles.ToDegrees);
                if (angle > from && angle < to) rim[count++] = corner;
            }
        rim[count++] = EdgeAt(to, inked);

        var texture = sprite?.Texture ?? Texture.White;
        var color = DrawVertex.Pack(tint);
        var vertices = list.Quads(order, texture, count - 1, Material);
        for (var i = 0; i < count - 1; i++)
        {
            vertices[i * 4] = Corner(Anchors.Center, toWorld);
            vertices[i * 4 + 1] = Corner(rim[i], toWorld);
            vertices[i * 4 + 2] = vertices[i * 4 + 3] = Corner(rim[i + 1], toWorld);
        }

        DrawVertex Corner(Vector2 share, in Matrix4x4 toWorld)
        {
            var point = sprite is null ? default : SourceOf(sprite, inked, new Rect(share.X, share.Y, 0, 0));
            return new DrawVertex
            {
                Position = Vector3.Transform(new Vector3(area.X + share.X * area.Width, area.Y + share.Y * area.Height, 0), toWorld),
                Uv = new Vector2(point.X / texture.Width, point.Y / texture.Height),
                Color = color,
                Local = share,
            };
        }
    }

    /// <summary>The point where a line from the middle, at an angle clockwise from the top, leaves the inked part.</summary>
    private static Vector2 EdgeAt(float angle, Rect inked)
    {
        var (x, y) = MathF.SinCos(angle * Angles.ToRadians);
        var reachX = x > 0 ? (inked.Right - 0.5f) / x : x < 0 ? (inked.X - 0.5f) / x : float.MaxValue;
        var reachY = y > 0 ? (inked.Top - 0.5f) / y : y < 0 ? (inked.Y - 0.5f) / y : float.MaxValue;
        return Anchors.Center + new Vector2(x, y) * MathF.Min(reachX, reachY);
    }

    /// <summary>The cut-out on the texture of a part that lies within the inked one.</summary>
    private static Rect SourceOf(Sprite sprite, Rect inked, Rect part) => new(
        sprite.Source.X + (part.X - inked.X) / inked.Width * sprite.Source.Width,
        sprite.Source.Y + (inked.Top - part.Top) / inked.Height * sprite.Source.Height,
        part.Width / inked.Width * sprite.Source.Width,
        part.Height / inked.Height * sprite.Source.Height);
}
