using System.Numerics;

namespace Engine;

/// <summary>Draws a texture in its rectangle, such as a snapshot, a downloaded picture or a repeating pattern.</summary>
public sealed class RawImage : Graphic
{
    public Texture? Texture { get; set; }

    /// <summary>Visible part as shares of the texture, from its lower left corner. Outside 0 to 1, the texture repeats.</summary>
    public Rect Part { get; set; } = new(0, 0, 1, 1);

    private protected override void Draw(DrawList list, in DrawOrder order, in Matrix4x4 toWorld, Color tint)
    {
        if (Texture is null || Part.Width <= 0 || Part.Height <= 0) return;
        var area = RectTransform.Rect;
        for (var y = MathF.Floor(Part.Y); y < Part.Top; y++)
            for (var x = MathF.Floor(Part.X); x < Part.Right; x++)
            {
                var seen = new Rect(x, y, 1, 1).Overlap(Part);
                if (seen.Width <= 0 || seen.Height <= 0) continue;
                var source = new Rect(
                    (seen.X - x) * Texture.Width, (1 - (seen.Top - y)) * Texture.Height,
                    seen.Width * Texture.Width, seen.Height * Texture.Height);
                var place = new Rect(
                    (seen.X - Part.X) / Part.Width, (seen.Y - Part.Y) / Part.Height,
                    seen.Width / Part.Width, seen.Height / Part.Height);
                list.Quad(order, Texture, source, toWorld, place.MapInto(area), tint, Material);
            }
    }
}
