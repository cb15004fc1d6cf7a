using System.Numerics;
using Engine;

namespace Desktop;

/// <summary>
/// Tests whether a view shows a picture so small that it needs mipmaps. Larger pictures are drawn without mipmaps, which saves 5 % of the
/// frame time in software rendering.
/// </summary>
internal readonly struct MipmapTest(in DrawView view, in Matrix4x4 worldToClip)
{
    /// <summary>
    /// Largest number of texture pixels per screen pixel that needs no mipmaps. Above 2^(0.5 + <see cref="TextureArray.Sharpness"/>), the
    /// GPU uses the half-size mipmap. This value is 4 % lower, to be safe.
    /// </summary>
    private static readonly float mostTexelsPerPixel = MathF.Pow(2, 0.5f + TextureArray.Sharpness) * 0.96f;

    private readonly Matrix4x4 worldToClip = worldToClip;
    private readonly Vector2 pixels = view.Pixels.Size / 2 * (view.Camera.AlwaysSharp ? 1 : view.Camera.World.ResolutionScale);

    public bool NeedsMipmaps(ReadOnlySpan<DrawVertex> vertices, TexturePage page)
    {
        var size = new Vector2(page.Width, page.Height);
        for (var quad = vertices; !quad.IsEmpty; quad = quad[4..])
        {
            var (from, place) = (quad[3].Uv, ToScreen(quad[3].Position));
            for (var corner = 0; corner < 4; corner++)
            {
                var (to, next) = (quad[corner].Uv, ToScreen(quad[corner].Position));
                var (texelsSquared, pixelsSquared) = (((to - from) * size).LengthSquared(), (next - place).LengthSquared());
                if (texelsSquared > mostTexelsPerPixel * mostTexelsPerPixel * pixelsSquared) return true;
                (from, place) = (to, next);
            }
        }
        return false;
    }

    private Vector2 ToScreen(Vector3 point)
    {
        var seen = Vector4.Transform(new Vector4(point, 1), worldToClip);
        return new Vector2(seen.X, seen.Y) / seen.W * pixels;
    }
}
