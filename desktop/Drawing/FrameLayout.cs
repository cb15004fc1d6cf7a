using System.Numerics;
using System.Runtime.InteropServices;
using Engine;

namespace Desktop;

/// <summary>A vertex as the shaders read it.</summary>
[StructLayout(LayoutKind.Sequential)]
internal struct Corner
{
    public Vector3 Position;
    public Vector2 Uv;
    public uint Color;
    public float Layer;
    public Vector2 Local;
}

/// <summary>The covers that act on a picture, four at most: numbers for <see cref="FrameLayout.Cover"/> from 1 on, 0 for none.</summary>
internal readonly record struct CoverSet(int First, int Second, int Third, int Fourth)
{
    public int Count => First == 0 ? 0 : Second == 0 ? 1 : Third == 0 ? 2 : Fourth == 0 ? 3 : 4;
    public int this[int index] => index switch { 0 => First, 1 => Second, 2 => Third, _ => Fourth };

    /// <summary>Returns the set with one more cover. A fifth one is ignored.</summary>
    public CoverSet With(int cover) => Count switch
    {
        0 => this with { First = cover },
        1 => this with { Second = cover },
        2 => this with { Third = cover },
        3 => this with { Fourth = cover },
        _ => this,
    };
}

/// <summary>Consecutive quads that are drawn in one call.</summary>
internal struct Run
{
    /// <summary>The texture array of these quads; null if all are plain surfaces without a texture.</summary>
    public Shelf? Shelf;
    public Material? Material;
    public MaskInteraction Mask;
    public CoverSet Covers;
    public int Clip;
    public bool Shrinks;
    public int FirstQuad;
    public int QuadCount;
}

/// <summary>Writes the vertices of a frame one after another, and groups quads into the longest runs that share all settings.</summary>
internal sealed class FrameLayout(TextureStore textures)
{
    private Corner[] corners = new Corner[16384];
    private readonly List<Run> runs = [];
    private readonly List<int> endOfViews = [];
    private readonly List<Cover> covers = [];
    private readonly List<CoverSet?> clipShapes = [];
    private readonly List<(int FirstVertex, int Cover)> masks = [];
    private Run run;
    private Matrix4x4 worldToClip;
    private Shrinking shrinking;

    public ReadOnlySpan<Corner> Corners => corners.AsSpan(0, QuadCount * 4);
    public int QuadCount { get; private set; }

    public ReadOnlySpan<Run> RunsOf(int view)
    {
        var first = view == 0 ? 0 : endOfViews[view - 1];
        return CollectionsMarshal.AsSpan(runs)[first..endOfViews[view]];
    }

    public ref readonly Cover Cover(int number) => ref CollectionsMarshal.AsSpan(covers)[number - 1];

    public void Lay(DrawList list)
    {
        QuadCount = 0;
        runs.Clear();
        endOfViews.Clear();
        covers.Clear();
        clipShapes.Clear();
        foreach (var _ in list.Clips) clipShapes.Add(null);
        foreach (ref readonly var view in list.Views)
        {
            worldToClip = WorldToClip(view);
            shrinking = new Shrinking(view, worldToClip);
            masks.Clear();
            run = new Run { FirstQuad = QuadCount };
            for (var place = view.FirstItem; place < view.FirstItem + view.ItemCount; place++) Lay(list, list[place]);
            EndRun();
            endOfViews.Add(runs.Count);
        }
    }

    /// <summary>The view's matrix. It is flipped vertically for render textures, whose rows begin at the top.</summary>
    public static Matrix4x4 WorldToClip(in DrawView view) =>
        view.Camera.Target is null ? view.WorldToClip : view.WorldToClip * Matrix4x4.CreateScale(1, -1, 1);

    private void Lay(DrawList list, in DrawItem item)
    {
        var vertices = list.Vertices.Slice(item.FirstVertex, item.QuadCount * 4);
        switch (item.Kind)
        {
            case DrawKind.MaskBegin:
                covers.Add(new Cover(textures.Find(item.Texture), vertices, worldToClip, clips: false));
                masks.Add((item.FirstVertex, covers.Count));
                return;
            case DrawKind.MaskEnd:
                EndMask(item.FirstVertex);
                return;
        }
        if (vertices.IsEmpty) return;

        var wanted = new Run { Material = item.Material, Clip = item.Clip, Covers = ShapesOf(list, item.Clip) };
        if (item.Mask != MaskInteraction.None)
        {
            var clipped = wanted.Covers;
            wanted.Covers = WithMasks(clipped, vertices);
            if (wanted.Covers != clipped) wanted.Mask = item.Mask;
            else if (item.Mask == MaskInteraction.VisibleInsideMask) return;
        }

        var plain = item.Material is null;
        var page = plain && ReferenceEquals(item.Texture, Texture.White) ? null : textures.Find(item.Texture);
        wanted.Shrinks = page is not null && shrinking.Concerns(vertices, page);
        if (!Continues(wanted, page?.Shelf)) EndRun(wanted);
        run.Shrinks |= wanted.Shrinks;
        run.Shelf ??= page?.Shelf;
        run.QuadCount += item.QuadCount;
        // Without an effect, the shader scales and shifts texels by this: pictures stay as they are, plain surfaces get white.
        Copy(vertices, page, !plain || item.Kind == DrawKind.Text ? null : page is null ? Vector2.UnitY : Vector2.UnitX);
        if (item.Material?.Margin > 0) SplitIntoQuads();
    }

    private void EndMask(int firstVertex)
    {
        var at = 0;
        while (masks[at].FirstVertex != firstVertex) at++;
        masks.RemoveAt(at);
    }

    private bool Continues(in Run wanted, Shelf? shelf) =>
        run.Material == wanted.Material && run.Clip == wanted.Clip && run.Covers == wanted.Covers && run.Mask == wanted.Mask &&
        (shelf is null || run.Shelf is null || shelf == run.Shelf && run.Shrinks == wanted.Shrinks);

    private void EndRun(Run next = default)
    {
        if (run.QuadCount > 0) runs.Add(run);
        run = next;
        run.FirstQuad = QuadCount;
    }

    /// <summary>Ends a run, and splits it into one draw call per quad. Effects that distort a picture need to know its bounds.</summary>
    private void SplitIntoQuads()
    {
        for (var (quad, end) = (run.FirstQuad, run.FirstQuad + run.QuadCount); quad < end; quad++)
            runs.Add(run with { FirstQuad = quad, QuadCount = 1 });
        run.QuadCount = 0;
        run.FirstQuad = QuadCount;
    }

    /// <summary>Copies vertices, and adds what only the shaders need.</summary>
    private void Copy(ReadOnlySpan<DrawVertex> vertices, Page? page, Vector2? local)
    {
        var first = QuadCount * 4;
        QuadCount += vertices.Length / 4;
        if (QuadCount * 4 > corners.Length) Array.Resize(ref corners, Math.Max(QuadCount * 4, corners.Length * 2));
        var (share, from) = (page?.Share ?? Vector2.One, page?.Corner ?? Vector2.Zero);
        var layer = page?.Layer ?? 0;
        var target = corners.AsSpan(first, vertices.Length);
        for (var i = 0; i < target.Length; i++)
        {
            ref readonly var vertex = ref vertices[i];
            ref var corner = ref target[i];
            corner.Position = vertex.Position;
            corner.Uv = from + vertex.Uv * share;
            corner.Color = vertex.Color;
            corner.Layer = layer;
            corner.Local = local ?? vertex.Local;
        }
    }

    // --- Covers ---

    /// <summary>The shapes of a clipping and of all its parents.</summary>
    private CoverSet ShapesOf(DrawList list, int clip)
    {
        if (clip == 0) return default;
        if (clipShapes[clip] is { } known) return known;
        ref readonly var clipping = ref list.Clips[clip];
        var shapes = ShapesOf(list, clipping.Parent);
        if (clipping.Shape is not null)
        {
            covers.Add(new Cover(textures.Find(clipping.Shape), list.Vertices.Slice(clipping.FirstVertex, clipping.QuadCount * 4), worldToClip, clips: true));
            shapes = shapes.With(covers.Count);
        }
        clipShapes[clip] = shapes;
        return shapes;
    }

    /// <summary>Adds the active masks that touch the picture.</summary>
    private CoverSet WithMasks(CoverSet set, ReadOnlySpan<DrawVertex> vertices)
    {
        var (low, high) = Desktop.Cover.Bounds(vertices, worldToClip);
        foreach (var (_, cover) in masks)
            if (Cover(cover).Touches(low, high)) set = set.With(cover);
        return set;
    }
}
