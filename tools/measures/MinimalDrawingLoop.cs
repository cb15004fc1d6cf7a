using Raylib_cs;

namespace Tools;

/// <summary>
/// A minimal drawing loop: passes the precomputed quads of <see cref="DriftingSprites"/> directly to the graphics library. Its speed is the
/// reference for frames of the game, so that results of different machines can be compared.
/// </summary>
internal sealed unsafe class MinimalDrawingLoop
{
    private readonly List<(Engine.Texture Texture, DrawVertex[] Corners)> quads = [];
    private readonly Dictionary<Engine.Texture, uint> textures = [];
    private Matrix4x4 worldToClip;

    public MinimalDrawingLoop()
    {
        using var world = DriftingSprites.Open(new QuadRecorder(this));
        world.RunFrame(1 / 60.0);
    }

    private sealed class QuadRecorder(MinimalDrawingLoop loop) : IPainter
    {
        public void Paint(DrawList list)
        {
            loop.worldToClip = Matrix4x4.Transpose(list.Views[0].WorldToClip);
            for (var place = 0; place < list.Count; place++)
                loop.quads.Add((list[place].Texture, list.Vertices.Slice(list[place].FirstVertex, 4).ToArray()));
        }
    }

    /// <summary>Draws and presents a frame.</summary>
    public void Frame()
    {
        Rlgl.Viewport(0, 0, (int)DriftingSprites.ScreenSize.X, (int)DriftingSprites.ScreenSize.Y);
        Rlgl.ClearColor(0, 0, 0, 255);
        Rlgl.ClearScreenBuffers();
        Rlgl.SetBlendMode(BlendMode.AlphaPremultiply);
        Rlgl.DisableBackfaceCulling();
        Rlgl.SetMatrixProjection(worldToClip);
        foreach (var (texture, corners) in quads)
        {
            Rlgl.SetTexture(TextureIdOf(texture));
            Rlgl.Begin(DrawMode.Quads);
            foreach (ref readonly var vertex in corners.AsSpan())
            {
                Rlgl.Color4ub(255, 255, 255, 255);
                Rlgl.TexCoord2f(vertex.Uv.X, vertex.Uv.Y);
                Rlgl.Vertex3f(vertex.Position.X, vertex.Position.Y, vertex.Position.Z);
            }
            Rlgl.End();
        }
        Rlgl.SetTexture(0);
        GameWindow.PresentFrame();
    }

    private uint TextureIdOf(Engine.Texture texture)
    {
        if (textures.TryGetValue(texture, out var id)) return id;
        using var read = PagePixels.Read(texture);
        fixed (byte* pixels = read[0]) id = Rlgl.LoadTexture(pixels, texture.Width, texture.Height, PixelFormat.UncompressedR8G8B8A8, 1);
        int mipmaps;
        Rlgl.GenTextureMipmaps(id, texture.Width, texture.Height, PixelFormat.UncompressedR8G8B8A8, &mipmaps);
        Rlgl.TextureParameters(id, (int)Gl.MinFilter, Gl.LinearMipmapNearest);
        Rlgl.TextureParameters(id, (int)Gl.MagFilter, Gl.Linear);
        Rlgl.TextureParameters(id, (int)Rlgl.TEXTURE_MIPMAP_BIAS_RATIO, (int)(-TextureArray.Sharpness * 100));
        textures.Add(texture, id);
        return id;
    }
}
