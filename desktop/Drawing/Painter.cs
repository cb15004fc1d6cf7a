using System.Numerics;
using System.Runtime.InteropServices;
using Engine;
using Raylib_cs;
using Rect = Engine.Rect;

namespace Desktop;

/// <summary>
/// Draws the engine's lists with the graphics card. First it lays all corners of the frame one behind the other, and
/// notes the runs that can be drawn in one go; then it hands them over.
/// </summary>
public sealed unsafe class Painter : IPainter, IDisposable
{
    /// <summary>A corner as the shaders read it.</summary>
    [StructLayout(LayoutKind.Sequential)]
    private struct Corner
    {
        public Vector3 Position;
        public Vector2 Uv;
        public uint Color;
        public float Layer;
        public Vector2 Local;
    }

    /// <summary>Neighbouring quads that need the same settings of the card.</summary>
    private struct Run
    {
        public Shelf? Shelf;
        public int Clip;
        public int FirstQuad;
        public int QuadCount;
    }

    private readonly TextureStore textures = new();
    private readonly ShaderProgram pictures = new("picture.vert", "picture.frag");
    private readonly uint vertexArray = Rlgl.LoadVertexArray();
    private readonly uint cornerBuffer;
    private readonly uint indexBuffer;
    private int indexedQuads;

    private Corner[] corners = new Corner[16384];
    private int quadCount;
    private readonly List<Run> runs = [];
    private readonly List<int> runsOfViews = [];

    public Painter()
    {
        Rlgl.EnableVertexArray(vertexArray);
        cornerBuffer = Rlgl.LoadVertexBuffer(null, 0, true);
        Attribute(0, 3, Gl.Float, nameof(Corner.Position));
        Attribute(1, 2, Gl.Float, nameof(Corner.Uv));
        Attribute(2, 4, Gl.UnsignedByte, nameof(Corner.Color));
        Attribute(3, 1, Gl.Float, nameof(Corner.Layer));
        Attribute(4, 2, Gl.Float, nameof(Corner.Local));
        indexBuffer = Rlgl.LoadVertexBufferElement(null, 0, false);
        Rlgl.DisableVertexArray();

        static void Attribute(uint place, int count, uint type, string field)
        {
            Rlgl.SetVertexAttribute(place, count, (int)type, type == Gl.UnsignedByte, sizeof(Corner), (int)Marshal.OffsetOf<Corner>(field));
            Rlgl.EnableVertexAttribute(place);
        }
    }

    /// <summary>Starts to read a page that will soon be drawn, so that its first frame doesn't wait.</summary>
    public void Prepare(Texture texture) => textures.Prepare(texture);

    public void Paint(DrawList list)
    {
        Rlgl.DrawRenderBatchActive();
        PrepareTextures(list);
        quadCount = 0;
        runs.Clear();
        runsOfViews.Clear();
        foreach (ref readonly var view in list.Views)
        {
            Gather(list, view);
            runsOfViews.Add(runs.Count);
        }
        Upload();

        Rlgl.SetBlendMode(BlendMode.AlphaPremultiply);
        Rlgl.DisableBackfaceCulling();
        Rlgl.EnableVertexArray(vertexArray);
        for (var i = 0; i < list.Views.Length; i++) Draw(list, list.Views[i], i == 0 ? 0 : runsOfViews[i - 1], runsOfViews[i]);
        LeaveAsFound();
        textures.Tidy();
    }

    private void PrepareTextures(DrawList list)
    {
        Texture? last = null;
        for (var i = 0; i < list.Count; i++)
        {
            var texture = list[i].Texture;
            if (ReferenceEquals(texture, last)) continue;
            last = texture;
            textures.Prepare(texture);
        }
    }

    // --- Laying out ---

    private void Gather(DrawList list, in DrawView view)
    {
        var run = new Run { FirstQuad = quadCount };
        for (var place = view.FirstItem; place < view.FirstItem + view.ItemCount; place++)
        {
            ref readonly var item = ref list[place];
            if (item.Kind is DrawKind.MaskBegin or DrawKind.MaskEnd || item.QuadCount == 0) continue;
            var page = ReferenceEquals(item.Texture, Texture.White) ? null : textures.Find(item.Texture);
            if (item.Clip != run.Clip || page is not null && run.Shelf is not null && page.Shelf != run.Shelf)
            {
                End(run);
                run = new Run { FirstQuad = quadCount, Clip = item.Clip };
            }
            if (page is not null) run.Shelf = page.Shelf;
            run.QuadCount += item.QuadCount;
            Lay(list.Vertices.Slice(item.FirstVertex, item.QuadCount * 4), page, item.Kind);
        }
        End(run);
    }

    private void End(in Run run)
    {
        if (run.QuadCount > 0) runs.Add(run);
    }

    /// <summary>Copies corners and adds what only the card needs to know.</summary>
    private void Lay(ReadOnlySpan<DrawVertex> vertices, Page? page, DrawKind kind)
    {
        var first = quadCount * 4;
        quadCount += vertices.Length / 4;
        if (quadCount * 4 > corners.Length) Array.Resize(ref corners, Math.Max(quadCount * 4, corners.Length * 2));
        var share = page?.Share ?? Vector2.One;
        var layer = page?.Layer ?? 0;
        // Pictures are taken as they are; plain surfaces need no texture, they are white wherever they look.
        var shade = page is null ? Vector2.UnitY : Vector2.UnitX;
        var laid = corners.AsSpan(first, vertices.Length);
        for (var i = 0; i < laid.Length; i++)
        {
            ref readonly var vertex = ref vertices[i];
            ref var corner = ref laid[i];
            corner.Position = vertex.Position;
            corner.Uv = vertex.Uv * share;
            corner.Color = vertex.Color;
            corner.Layer = layer;
            corner.Local = kind == DrawKind.Text ? vertex.Local : shade;
        }
    }

    private void Upload()
    {
        Gl.BindBuffer(Gl.ArrayBuffer, cornerBuffer);
        fixed (Corner* data = corners) Gl.BufferData(Gl.ArrayBuffer, quadCount * 4 * sizeof(Corner), data, Gl.StreamDraw);
        if (quadCount <= indexedQuads) return;

        indexedQuads = corners.Length / 4;
        var indices = new uint[indexedQuads * 6];
        for (uint quad = 0; quad < indexedQuads; quad++)
        {
            ReadOnlySpan<uint> two = [0, 1, 2, 0, 2, 3];
            for (var i = 0; i < 6; i++) indices[quad * 6 + i] = quad * 4 + two[i];
        }
        Rlgl.EnableVertexArray(vertexArray);
        Gl.BindBuffer(Gl.ElementBuffer, indexBuffer);
        fixed (uint* data = indices) Gl.BufferData(Gl.ElementBuffer, indices.Length * sizeof(uint), data, Gl.StaticDraw);
    }

    // --- Handing over ---

    private void Draw(DrawList list, in DrawView view, int firstRun, int endRun)
    {
        SetArea(view.Pixels);
        if (view.Camera.Background is { } background) Wipe(view, background);
        pictures.Use();
        Rlgl.SetUniformMatrix(pictures.WorldToClip, view.WorldToClip);
        for (var i = firstRun; i < endRun; i++)
        {
            var run = runs[i];
            if (run.Shelf is not null) Gl.BindTexture(Gl.Texture2DArray, run.Shelf.Id);
            if (run.Clip > 0)
            {
                SetScissor(list.Clips[run.Clip].Pixels);
            }
            else SetScissor(view.Pixels);
            Gl.DrawElements(Gl.Triangles, run.QuadCount * 6, Gl.UnsignedInt, (void*)(run.FirstQuad * 6 * sizeof(uint)));
        }
    }

    private static void SetArea(Rect pixels)
    {
        Rlgl.Viewport((int)pixels.X, (int)pixels.Y, (int)pixels.Width, (int)pixels.Height);
        SetScissor(pixels);
    }

    private static void SetScissor(Rect pixels)
    {
        var (left, bottom) = ((int)MathF.Round(pixels.X), (int)MathF.Round(pixels.Y));
        Rlgl.EnableScissorTest();
        Rlgl.Scissor(left, bottom, Math.Max(0, (int)MathF.Round(pixels.Right) - left), Math.Max(0, (int)MathF.Round(pixels.Top) - bottom));
    }

    private static void Wipe(in DrawView view, Engine.Color background)
    {
        var (red, green, blue, alpha) = (background.R * background.A, background.G * background.A, background.B * background.A, background.A);
        Rlgl.ClearColor((byte)(red * 255), (byte)(green * 255), (byte)(blue * 255), (byte)(alpha * 255));
        Rlgl.ClearScreenBuffers();
    }

    /// <summary>Raylib draws nothing of the game, but expects its own settings when it does.</summary>
    private static void LeaveAsFound()
    {
        Rlgl.DisableScissorTest();
        Rlgl.EnableBackfaceCulling();
        Rlgl.DisableVertexArray();
        Rlgl.DisableShader();
        Rlgl.SetBlendMode(BlendMode.Alpha);
    }

    public void Dispose() => pictures.Dispose();
}
