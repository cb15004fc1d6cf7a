using System.Numerics;
using System.Runtime.InteropServices;
using Engine;

namespace Desktop;

/// <summary>A vertex in the format of the shaders.</summary>
[StructLayout(LayoutKind.Sequential)]
internal struct GpuVertex
{
    public Vector3 Position;
    public Vector2 Uv;
    public uint Color;
    public float Layer;
    public Vector2 Local;
}

/// <summary>
/// Numbers of up to four masks that hide parts of a picture, from 1. Unused places are 0. <see cref="FrameBatcher.GetMask"/> finds a mask
/// by its number.
/// </summary>
internal readonly record struct MaskSet(int First, int Second, int Third, int Fourth)
{
    public int Count => First == 0 ? 0 : Second == 0 ? 1 : Third == 0 ? 2 : Fourth == 0 ? 3 : 4;
    public int this[int index] => index switch { 0 => First, 1 => Second, 2 => Third, _ => Fourth };

    /// <summary>Returns the set with a mask added, or unchanged if it already has four masks.</summary>
    public MaskSet With(int mask) => Count switch
    {
        0 => this with { First = mask },
        1 => this with { Second = mask },
        2 => this with { Third = mask },
        3 => this with { Fourth = mask },
        _ => this,
    };
}

/// <summary>Consecutive quads that are drawn in one call.</summary>
internal struct DrawBatch
{
    /// <summary>The texture array of these quads; null if all are plain surfaces without a texture.</summary>
    public TextureArray? Array;
    public Material? Material;
    public MaskInteraction Mask;
    public MaskSet Masks;
    public int Clip;
    public bool NeedsMipmaps;
    public int FirstQuad;
    public int QuadCount;
}

/// <summary>Collects the vertices of a frame, and groups consecutive quads with equal settings into one draw call.</summary>
internal sealed class FrameBatcher(TextureStore textures)
{
    private GpuVertex[] vertices = new GpuVertex[16384];
    private readonly List<DrawBatch> batches = [];
    private readonly List<int> batchEnds = []; // end of each view's range in the list of batches
    private readonly List<MaskShape> maskShapes = [];
    private readonly List<MaskSet?> clipShapes = []; // masks of each clipping area, by its index; null until they are needed
    private readonly List<(int FirstVertex, int Mask)> activeMasks = [];
    private DrawBatch batch;
    private Matrix4x4 worldToClip;
    private MipmapTest mipmapTest;

    public ReadOnlySpan<GpuVertex> Vertices => vertices.AsSpan(0, QuadCount * 4);
    public int QuadCount { get; private set; }

    public ReadOnlySpan<DrawBatch> BatchesOf(int view)
    {
        var first = view == 0 ? 0 : batchEnds[view - 1];
        return CollectionsMarshal.AsSpan(batches)[first..batchEnds[view]];
    }

    public ref readonly MaskShape GetMask(int number) => ref CollectionsMarshal.AsSpan(maskShapes)[number - 1];

    /// <summary>Computes the vertices and draw calls of a new frame. Those of the last frame are discarded.</summary>
    public void Build(DrawList list)
    {
        QuadCount = 0;
        batches.Clear();
        batchEnds.Clear();
        maskShapes.Clear();
        clipShapes.Clear();
        foreach (var _ in list.Clips) clipShapes.Add(null);
        foreach (ref readonly var view in list.Views)
        {
            worldToClip = WorldToClip(view);
            mipmapTest = new MipmapTest(view, worldToClip);
            activeMasks.Clear();
            batch = new DrawBatch { FirstQuad = QuadCount };
            for (var place = view.FirstItem; place < view.FirstItem + view.ItemCount; place++) Add(list, list[place]);
            EndBatch();
            batchEnds.Add(batches.Count);
        }
    }

    /// <summary>The view's matrix, flipped vertically for render textures, whose rows begin at the top.</summary>
    public static Matrix4x4 WorldToClip(in DrawView view) =>
        view.Camera.Target is null ? view.WorldToClip : view.WorldToClip * Matrix4x4.CreateScale(1, -1, 1);

    private void Add(DrawList list, in DrawItem item)
    {
        var vertices = list.Vertices.Slice(item.FirstVertex, item.QuadCount * 4);
        switch (item.Kind)
        {
            case DrawKind.MaskBegin:
                maskShapes.Add(new MaskShape(textures.Find(item.Texture), vertices, worldToClip, clips: false));
                activeMasks.Add((item.FirstVertex, maskShapes.Count));
                return;
            case DrawKind.MaskEnd:
                EndMask(item.FirstVertex);
                return;
        }
        if (vertices.IsEmpty) return;

        var wanted = new DrawBatch { Material = item.Material, Clip = item.Clip, Masks = ShapesOf(list, item.Clip) };
        if (item.Mask != MaskInteraction.None)
        {
            var clipped = wanted.Masks;
            wanted.Masks = WithMasks(clipped, vertices);
            if (wanted.Masks != clipped) wanted.Mask = item.Mask;
            else if (item.Mask == MaskInteraction.VisibleInsideMask) return;
        }

        var plain = item.Material is null;
        var page = plain && ReferenceEquals(item.Texture, Texture.White) ? null : textures.Find(item.Texture);
        wanted.NeedsMipmaps = page is not null && mipmapTest.NeedsMipmaps(vertices, page);
        if (!FitsBatch(wanted, page?.Array)) EndBatch(wanted);
        batch.NeedsMipmaps |= wanted.NeedsMipmaps;
        batch.Array ??= page?.Array;
        batch.QuadCount += item.QuadCount;
        // Without an effect, the shader multiplies each texel by the vertex attribute Local.X, and adds Local.Y.
        // So (1, 0) keeps a picture, and (0, 1) makes a white surface.
        Copy(vertices, page, !plain || item.Kind == DrawKind.Text ? null : page is null ? Vector2.UnitY : Vector2.UnitX);
        if (item.Material?.Margin > 0) SplitIntoQuads();
    }

    private void EndMask(int firstVertex)
    {
        var at = 0;
        while (activeMasks[at].FirstVertex != firstVertex) at++;
        activeMasks.RemoveAt(at);
    }

    private bool FitsBatch(in DrawBatch wanted, TextureArray? array) =>
        batch.Material == wanted.Material && batch.Clip == wanted.Clip && batch.Masks == wanted.Masks && batch.Mask == wanted.Mask &&
        (array is null || batch.Array is null || array == batch.Array && batch.NeedsMipmaps == wanted.NeedsMipmaps);

    private void EndBatch(DrawBatch next = default)
    {
        if (batch.QuadCount > 0) batches.Add(batch);
        batch = next;
        batch.FirstQuad = QuadCount;
    }

    /// <summary>Ends a batch, and splits it into one draw call per quad. Effects that distort a picture need to know its bounds.</summary>
    private void SplitIntoQuads()
    {
        for (var (quad, end) = (batch.FirstQuad, batch.FirstQuad + batch.QuadCount); quad < end; quad++)
            batches.Add(batch with { FirstQuad = quad, QuadCount = 1 });
        batch.QuadCount = 0;
        batch.FirstQuad = QuadCount;
    }

    /// <summary>Appends vertices to the frame. Converts their texture coordinates to those of the page's texture array.</summary>
    /// <param name="local">Value for the attribute Local of all vertices; null to keep their own values.</param>
    private void Copy(ReadOnlySpan<DrawVertex> source, TexturePage? page, Vector2? local)
    {
        var first = QuadCount * 4;
        QuadCount += source.Length / 4;
        if (QuadCount * 4 > vertices.Length) Array.Resize(ref vertices, Math.Max(QuadCount * 4, vertices.Length * 2));
        var (uvSize, uvOrigin) = (page?.UvSize ?? Vector2.One, page?.UvOrigin ?? Vector2.Zero);
        var layer = page?.Layer ?? 0;
        var target = vertices.AsSpan(first, source.Length);
        for (var i = 0; i < target.Length; i++)
        {
            ref readonly var from = ref source[i];
            ref var to = ref target[i];
            to.Position = from.Position;
            to.Uv = uvOrigin + from.Uv * uvSize;
            to.Color = from.Color;
            to.Layer = layer;
            to.Local = local ?? from.Local;
        }
    }

    // --- Masks ---

    /// <summary>Returns the mask shapes of a clipping area and of all its parents.</summary>
    private MaskSet ShapesOf(DrawList list, int clip)
    {
        if (clip == 0) return default;
        if (clipShapes[clip] is { } known) return known;
        ref readonly var clipping = ref list.Clips[clip];
        var shapes = ShapesOf(list, clipping.Parent);
        if (clipping.Shape is not null)
        {
            var corners = list.Vertices.Slice(clipping.FirstVertex, clipping.QuadCount * 4);
            maskShapes.Add(new MaskShape(textures.Find(clipping.Shape), corners, worldToClip, clips: true));
            shapes = shapes.With(maskShapes.Count);
        }
        clipShapes[clip] = shapes;
        return shapes;
    }

    /// <summary>Adds the active masks that overlap the picture with these vertices, and returns the new set.</summary>
    private MaskSet WithMasks(MaskSet set, ReadOnlySpan<DrawVertex> vertices)
    {
        var (low, high) = Desktop.MaskShape.Bounds(vertices, worldToClip);
        foreach (var (_, mask) in activeMasks)
            if (GetMask(mask).Overlaps(low, high)) set = set.With(mask);
        return set;
    }
}
