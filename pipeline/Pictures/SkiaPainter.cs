/*
 * Replays a draw list on a Skia canvas by doing in software what a graphics card would do. For
 * each view, the public Paint picks the picture items, and the private one projects their quads to
 * pixels and draws them as textured triangles. Page loads each texture once and keeps its shader
 * for later items.
 */
using System.Numerics;
using SkiaSharp;

namespace Pipeline;

/// <summary>Draws the scene of a game world into a picture, without a window. Text, masks and clipping are left out.</summary>
public sealed class SkiaPainter(SKCanvas canvas) : IPainter
{
    private readonly Dictionary<Texture, SKShader> pages = [];

    public void Paint(DrawList list)
    {
        foreach (var view in list.Views)
            for (var place = view.FirstItem; place < view.FirstItem + view.ItemCount; place++)
                if (list[place].Kind == DrawKind.Picture) Paint(list[place], list.Vertices, view);
    }

    private void Paint(in DrawItem item, ReadOnlySpan<DrawVertex> vertices, in DrawView view)
    {
        // Each quad has four vertices but needs six corners for two triangles. For i = 10, the
        // quad starts at vertex 4 and corners[4] is 2, so vertex 6 of the item is used.
        var count = item.QuadCount * 6;
        var (points, texels, colors) = (new SKPoint[count], new SKPoint[count], new SKColor[count]);
        ReadOnlySpan<int> corners = [0, 1, 2, 0, 2, 3];
        for (var i = 0; i < count; i++)
        {
            ref readonly var vertex = ref vertices[item.FirstVertex + i / 6 * 4 + corners[i % 6]];
            var seen = Vector4.Transform(new Vector4(vertex.Position, 1), view.WorldToClip);
            // After the division by W, the view spans -1 to 1. Y is flipped because it points up
            // there but down on the canvas: 1 becomes the top edge of the view.
            points[i] = new SKPoint(
                view.Pixels.X + (seen.X / seen.W + 1) / 2 * view.Pixels.Width,
                view.Pixels.Y + (1 - seen.Y / seen.W) / 2 * view.Pixels.Height);
            // Skia expects texture coordinates in pixels, not from 0 to 1.
            texels[i] = new SKPoint(vertex.Uv.X * item.Texture.Width, vertex.Uv.Y * item.Texture.Height);
            colors[i] = new SKColor((byte)vertex.Color, (byte)(vertex.Color >> 8), (byte)(vertex.Color >> 16), (byte)(vertex.Color >> 24));
        }
        using var paint = new SKPaint { Shader = Page(item.Texture), IsAntialias = true };
        // Modulate multiplies the page's colours by the vertex colours, so white leaves them
        // unchanged.
        canvas.DrawVertices(SKVertexMode.Triangles, points, texels, colors, SKBlendMode.Modulate, null, paint);
    }

    private SKShader Page(Texture texture)
    {
        if (pages.TryGetValue(texture, out var page)) return page;
        var image = SKImage.FromBitmap(Qoi.Load(Resources.FileOf(texture)).ToSkia());
        var sampling = new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear);
        return pages[texture] = image.ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, sampling);
    }
}
