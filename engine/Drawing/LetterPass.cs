using System.Numerics;

namespace Engine;

/// <summary>Fills the quads of a text, once for each coat of the letters.</summary>
/// <param name="reach">How many capital heights the distances on the texture span, from black to white.</param>
/// <param name="lean">How far letters lean to the right, per unit of height.</param>
internal readonly ref struct LetterPass(Texture letters, in Matrix4x4 toWorld, float reach, float pixelsPerUnit, float lean)
{
    private readonly ref readonly Matrix4x4 toWorld = ref toWorld;

    /// <param name="weight">How far beyond their edges the letters are filled.</param>
    /// <param name="ownColors">The colour only tints those that the letters have.</param>
    /// <returns>The corners that are left.</returns>
    public Span<DrawVertex> Fill(Span<DrawVertex> corners, ReadOnlySpan<Glyph> glyphs, float weight, Color color,
        Vector2 offset = default, float softness = 0, bool ownColors = false)
    {
        var right = new Vector3(toWorld.M11, toWorld.M12, toWorld.M13) * lean;
        foreach (ref readonly var glyph in glyphs)
        {
            var place = glyph.Box with { X = glyph.Pen.X + glyph.Box.X + offset.X * glyph.Size, Y = glyph.Pen.Y + glyph.Box.Y + offset.Y * glyph.Size };
            SpriteQuads.Fill(corners, toWorld, place, letters.Share(glyph.Source), default, DrawVertex.Pack(ownColors ? glyph.Color * color : color));
            // The edge is as soft as a pixel of the screen, or as the style wants it.
            var sharpness = 1 / (1 / Math.Max(1, glyph.Size * pixelsPerUnit) + softness);
            // The texture knows no larger distances: there must be nothing, however wide the outline.
            var shade = new Vector2(reach * sharpness, Math.Min(0, 0.5f + (weight - reach / 2) * sharpness));
            for (var i = 0; i < 4; i++)
            {
                corners[i].Position += right * (i < 2 ? glyph.Box.Y : glyph.Box.Top);
                corners[i].Local = shade;
            }
            corners = corners[4..];
        }
        return corners;
    }
}
