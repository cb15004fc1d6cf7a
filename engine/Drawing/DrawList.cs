using System.Numerics;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;

namespace Engine;

/// <summary>
/// All that is to be seen of one frame: for each camera the pictures from back to front. Renderers and canvases fill it,
/// the program that draws reads it, and so do tests. It keeps its memory from frame to frame.
/// </summary>
public sealed class DrawList
{
    // A sorting key holds, from the top: layer, order, phase (masks begin, pictures, masks end), place of the item.
    private const int IndexBits = 20;
    private const int PhaseBits = 2;
    private const int OrderBits = 30;
    private const long MiddleOrder = 1L << (OrderBits - 1);
    private enum Phase { MasksBegin, Pictures, MasksEnd }

    private DrawVertex[] vertices = new DrawVertex[16384];
    private DrawItem[] items = new DrawItem[4096];
    private long[] keys = new long[4096];
    private int vertexCount;
    private int itemCount;
    private readonly List<DrawView> views = [];
    private readonly List<DrawClip> clips = [default];
    private int clip;
    private DrawView view;
    private Vector4 leftEdge, rightEdge, lowerEdge, upperEdge;

    public ReadOnlySpan<DrawView> Views => CollectionsMarshal.AsSpan(views);
    public ReadOnlySpan<DrawClip> Clips => CollectionsMarshal.AsSpan(clips);
    public ReadOnlySpan<DrawVertex> Vertices => vertices.AsSpan(0, vertexCount);
    public int Count => itemCount;

    /// <summary>Seconds of game time, by which effects move.</summary>
    public float Time { get; internal set; }

    /// <summary>The item at a place of the drawing order, from back to front within each view.</summary>
    public ref readonly DrawItem this[int place] => ref items[keys[place] & (1L << IndexBits) - 1];

    /// <summary>The layer and order under which the item at a place was drawn.</summary>
    public DrawOrder OrderOf(int place)
    {
        var key = keys[place] >> (IndexBits + PhaseBits);
        return new DrawOrder((int)(key >> OrderBits), (int)((key & (1L << OrderBits) - 1) - MiddleOrder), this[place].Mask);
    }

    internal void Clear()
    {
        Array.Clear(items, 0, itemCount); // lets go of textures
        vertexCount = itemCount = 0;
        views.Clear();
        CollectionsMarshal.SetCount(clips, 1);
    }

    internal void BeginView(Camera camera)
    {
        view = new DrawView { Camera = camera, WorldToClip = camera.WorldToClip, Pixels = camera.PixelRect, FirstItem = itemCount };
        clip = 0;
        // What a plane through the eye and an edge of the picture holds off: with its normal, whatever lies beyond is below 0.
        var m = view.WorldToClip;
        var (x, y, w) = (new Vector4(m.M11, m.M21, m.M31, m.M41), new Vector4(m.M12, m.M22, m.M32, m.M42), new Vector4(m.M14, m.M24, m.M34, m.M44));
        (leftEdge, rightEdge, lowerEdge, upperEdge) = (Plane(w + x), Plane(w - x), Plane(w + y), Plane(w - y));

        static Vector4 Plane(Vector4 plane) => plane / new Vector3(plane.X, plane.Y, plane.Z).Length();
    }

    /// <summary>Whether a rectangle of a transform's space lies wholly beyond one edge of the picture.</summary>
    private bool IsOutOfSight(in Matrix4x4 toWorld, Rect place, float margin)
    {
        var middle = new Vector4(Vector3.Transform(new Vector3(place.Center, 0), toWorld), 1);
        var across = new Vector3(toWorld.M11, toWorld.M12, toWorld.M13).Length() * MathF.Abs(place.Width);
        var up = new Vector3(toWorld.M21, toWorld.M22, toWorld.M23).Length() * MathF.Abs(place.Height);
        var reach = -(across + up) * (0.5f + margin);
        return Vector4.Dot(leftEdge, middle) < reach || Vector4.Dot(rightEdge, middle) < reach ||
            Vector4.Dot(lowerEdge, middle) < reach || Vector4.Dot(upperEdge, middle) < reach;
    }

    internal void EndView()
    {
        view.ItemCount = itemCount - view.FirstItem;
        keys.AsSpan(view.FirstItem, view.ItemCount).Sort();
        views.Add(view);
    }

    // --- Pictures ---

    /// <summary>Adds quads of one texture and gives their corners to be filled, four each, round the quad. Keep the span no longer than that.</summary>
    public Span<DrawVertex> Quads(in DrawOrder order, Texture texture, int count, Material? material = null) =>
        Add(order, Phase.Pictures, DrawKind.Picture, texture, count, material);

    /// <summary>Draws a piece of a texture, in pixels from the upper left, into an upright rectangle of the transform's space.</summary>
    public void Quad(in DrawOrder order, Texture texture, Rect source, in Matrix4x4 toWorld, Rect place, Color tint, Material? material = null) =>
        FillPart(Quads(order, texture, 1, material), toWorld, place, Uv(texture, source), new Rect(0, 0, 1, 1), Pack(tint), material?.Margin ?? 0);

    /// <summary>Draws a sprite with its pivot at the transform's origin.</summary>
    /// <param name="size">World units of the whole picture; null for its natural size. One with cuts keeps its edges.</param>
    public void Sprite(in DrawOrder order, Sprite sprite, in Matrix4x4 toWorld, Color tint, Material? material = null,
        Vector2? size = null, bool flipX = false, bool flipY = false) =>
        Sprite(order, Phase.Pictures, DrawKind.Picture, sprite, toWorld, tint, material, size, flipX, flipY);

    private void Sprite(in DrawOrder order, Phase phase, DrawKind kind, Sprite sprite, in Matrix4x4 toWorld, Color tint, Material? material,
        Vector2? size, bool flipX, bool flipY)
    {
        var whole = size ?? sprite.Size / sprite.UnitsPerWorldUnit;
        var pivot = sprite.Pivot / sprite.Size * whole;
        var place = new Rect(-pivot.X, pivot.Y - whole.Y, whole.X, whole.Y);
        if (flipX) place = place with { X = -place.X, Width = -place.Width };
        if (flipY) place = place with { Y = -place.Y, Height = -place.Height };
        if (phase == Phase.Pictures && IsOutOfSight(toWorld, place, material?.Margin ?? 0)) return;
        Place(Add(order, phase, kind, sprite.Texture, QuadsOf(sprite), material), sprite, toWorld, place, Pack(tint), 1 / sprite.UnitsPerWorldUnit, material?.Margin ?? 0);
    }

    /// <summary>Draws a whole sprite into a rectangle of the transform's space; a negative width or height mirrors it.</summary>
    /// <param name="edgeScale">How large a drawing unit of the edges becomes, for a sprite with cuts.</param>
    public void SpriteInto(in DrawOrder order, Sprite sprite, in Matrix4x4 toWorld, Rect place, Color tint, Material? material = null, float edgeScale = 1) =>
        Place(Add(order, Phase.Pictures, DrawKind.Picture, sprite.Texture, QuadsOf(sprite), material), sprite, toWorld, place, Pack(tint), edgeScale, material?.Margin ?? 0);

    /// <summary>Draws letters: first all underlays, then all outlines, then all faces, so that none covers its neighbour.</summary>
    /// <param name="reach">How many capital heights the distances on the texture span, from black to white.</param>
    public void Text(in DrawOrder order, Texture letters, float reach, ReadOnlySpan<Glyph> glyphs, TextStyle style, in Matrix4x4 toWorld, Color tint)
    {
        if (glyphs.Length == 0) return;
        var underlaid = style.UnderlayColor.A > 0;
        var outlined = style.Outline > 0;
        var corners = Add(order, Phase.Pictures, DrawKind.Text, letters, glyphs.Length * (1 + (underlaid ? 1 : 0) + (outlined ? 1 : 0)), null);
        var pass = new TextPass(letters, toWorld, reach, PixelsPerUnit(toWorld), MathF.Tan(style.Slant * Angles.ToRadians));
        var behind = Color.White.WithAlpha(tint.A);
        if (underlaid)
            corners = pass.Fill(corners, glyphs, style.Weight + style.Outline, style.UnderlayColor * behind, style.UnderlayOffset, style.UnderlaySoftness);
        if (outlined) corners = pass.Fill(corners, glyphs, style.Weight + style.Outline, style.OutlineColor * behind);
        pass.Fill(corners, glyphs, style.Weight, tint, ownColors: true);
    }

    /// <summary>One time through the letters of a text.</summary>
    private readonly ref struct TextPass(Texture letters, in Matrix4x4 toWorld, float reach, float pixelsPerUnit, float lean)
    {
        private readonly ref readonly Matrix4x4 toWorld = ref toWorld;

        /// <param name="weight">How far beyond their edges the letters are filled.</param>
        /// <returns>The corners that are left.</returns>
        public Span<DrawVertex> Fill(Span<DrawVertex> corners, ReadOnlySpan<Glyph> glyphs, float weight, Color color,
            Vector2 offset = default, float softness = 0, bool ownColors = false)
        {
            var right = new Vector3(toWorld.M11, toWorld.M12, toWorld.M13) * lean;
            foreach (ref readonly var glyph in glyphs)
            {
                var place = glyph.Box with { X = glyph.Pen.X + glyph.Box.X + offset.X * glyph.Size, Y = glyph.Pen.Y + glyph.Box.Y + offset.Y * glyph.Size };
                DrawList.Fill(corners, toWorld, place, Uv(letters, glyph.Source), default, Pack(ownColors ? glyph.Color * color : color));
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

    /// <summary>How many pixels high a unit of the transform's space is where it begins.</summary>
    internal float PixelsPerUnit(in Matrix4x4 toWorld)
    {
        var origin = toWorld.Translation;
        var up = new Vector3(toWorld.M21, toWorld.M22, toWorld.M23);
        return Vector2.Distance(ToPixels(origin), ToPixels(origin + up));
    }

    private Vector2 ToPixels(Vector3 point)
    {
        var seen = Vector4.Transform(new Vector4(point, 1), view.WorldToClip);
        return view.Pixels.Size * (new Vector2(seen.X, seen.Y) / seen.W + Vector2.One) / 2;
    }

    // --- Masks and clipping ---

    /// <summary>A shape that acts on the masked pictures from one order to another, both included; the others never notice it.</summary>
    public void Mask(DrawOrder from, DrawOrder to, Sprite sprite, in Matrix4x4 toWorld, bool flipX = false, bool flipY = false)
    {
        var first = vertexCount;
        Sprite(from, Phase.MasksBegin, DrawKind.MaskBegin, sprite, toWorld, Color.White, null, null, flipX, flipY);
        Add(to, Phase.MasksEnd, DrawKind.MaskEnd, sprite.Texture, 0, null);
        ref var end = ref items[itemCount - 1];
        end.FirstVertex = first;
        end.QuadCount = (vertexCount - first) / 4;
    }

    /// <summary>Until the matching <see cref="EndClip"/> nothing is drawn outside this rectangle of the transform's space.</summary>
    /// <param name="shape">Keeps only what lies on the inked parts of this sprite, which fills the rectangle.</param>
    public void BeginClip(in Matrix4x4 toWorld, Rect area, Sprite? shape = null, float edgeScale = 1)
    {
        var made = new DrawClip { Parent = clip, Pixels = OnScreen(toWorld, area) };
        if (clip > 0) made.Pixels = made.Pixels.Overlap(clips[clip].Pixels);
        if (shape is not null)
        {
            made.Shape = shape.Texture;
            made.FirstVertex = vertexCount;
            made.QuadCount = QuadsOf(shape);
            Place(Reserve(made.QuadCount), shape, toWorld, area, Pack(Color.White), edgeScale);
        }
        clip = clips.Count;
        clips.Add(made);
    }

    public void EndClip() => clip = clips[clip].Parent;

    private Rect OnScreen(in Matrix4x4 toWorld, Rect area)
    {
        var low = new Vector2(float.MaxValue);
        var high = new Vector2(float.MinValue);
        ReadOnlySpan<Vector2> corners = [new(area.X, area.Y), new(area.Right, area.Y), new(area.Right, area.Top), new(area.X, area.Top)];
        foreach (var corner in corners)
        {
            var pixel = ToPixels(Vector3.Transform(new Vector3(corner, 0), toWorld));
            low = Vector2.Min(low, pixel);
            high = Vector2.Max(high, pixel);
        }
        return new Rect(view.Pixels.X + low.X, view.Pixels.Y + low.Y, high.X - low.X, high.Y - low.Y);
    }

    // --- Corners ---

    private Span<DrawVertex> Add(in DrawOrder order, Phase phase, DrawKind kind, Texture texture, int quads, Material? material)
    {
        if (itemCount == items.Length)
        {
            Array.Resize(ref items, itemCount * 2);
            Array.Resize(ref keys, itemCount * 2);
        }
        ref var item = ref items[itemCount];
        item.Kind = kind;
        item.Mask = order.Mask;
        item.Texture = texture;
        item.Material = material;
        item.Clip = clip;
        item.FirstVertex = vertexCount;
        item.QuadCount = quads;
        var place = ((long)order.Layer << OrderBits) + order.Order + MiddleOrder;
        keys[itemCount] = (place << PhaseBits | (long)phase) << IndexBits | (long)itemCount;
        itemCount++;
        return Reserve(quads);
    }

    private Span<DrawVertex> Reserve(int quads)
    {
        var first = vertexCount;
        vertexCount += quads * 4;
        if (vertexCount > vertices.Length) Array.Resize(ref vertices, Math.Max(vertexCount, vertices.Length * 2));
        return vertices.AsSpan(first, quads * 4);
    }

    private static int QuadsOf(Sprite sprite) => sprite.Cut == Vector4.Zero ? 1 : 9;

    private static void Place(Span<DrawVertex> corners, Sprite sprite, in Matrix4x4 toWorld, Rect place, uint color, float edgeScale, float margin = 0)
    {
        var uv = Uv(sprite.Texture, sprite.Source);
        if (sprite.Cut == Vector4.Zero)
        {
            var part = new Rect(sprite.Inked.X / sprite.Size.X, 1 - sprite.Inked.Top / sprite.Size.Y, sprite.Inked.Width / sprite.Size.X, sprite.Inked.Height / sprite.Size.Y);
            FillPart(corners, toWorld, place, uv, part, color, margin);
            return;
        }

        // Columns from the left, rows from the top, each given by its four edges: in the drawing, and where they come to lie.
        Span<float> drawnX = stackalloc float[4], placedX = stackalloc float[4], drawnY = stackalloc float[4], placedY = stackalloc float[4];
        CutEdges(drawnX, placedX, sprite.Inked.X, sprite.Inked.Right, sprite.Size.X, sprite.Cut.X, sprite.Cut.Z, Math.Abs(place.Width), edgeScale);
        CutEdges(drawnY, placedY, sprite.Inked.Y, sprite.Inked.Top, sprite.Size.Y, sprite.Cut.Y, sprite.Cut.W, Math.Abs(place.Height), edgeScale);
        for (var row = 0; row < 3; row++)
            for (var column = 0; column < 3; column++)
            {
                var part = new Rect(placedX[column], 1 - placedY[row + 1], placedX[column + 1] - placedX[column], placedY[row + 1] - placedY[row]);
                var piece = new Rect(
                    (drawnX[column] - sprite.Inked.X) / sprite.Inked.Width, (drawnY[row] - sprite.Inked.Y) / sprite.Inked.Height,
                    (drawnX[column + 1] - drawnX[column]) / sprite.Inked.Width, (drawnY[row + 1] - drawnY[row]) / sprite.Inked.Height);
                Fill(corners[((row * 3 + column) * 4)..], toWorld, part.Within(place), piece.Within(uv), part, color);
            }
    }

    /// <summary>The edges of three runs along one side of a cut sprite; where they come to lie is given as shares of the whole length.</summary>
    private static void CutEdges(Span<float> drawn, Span<float> placed, float inkedFrom, float inkedTo, float size, float cutFrom, float cutTo, float length, float edgeScale)
    {
        drawn[0] = inkedFrom;
        drawn[1] = Math.Max(inkedFrom, cutFrom);
        drawn[2] = Math.Min(inkedTo, size - cutTo);
        drawn[3] = inkedTo;
        if (length <= 0) return;
        // Where there is no room for both edges, they shrink together.
        var scale = edgeScale * Math.Min(1, length / Math.Max(0.0001f, (cutFrom + cutTo) * edgeScale)) / length;
        placed[0] = drawn[0] * scale;
        placed[1] = drawn[1] * scale;
        placed[2] = 1 - (size - drawn[2]) * scale;
        placed[3] = 1 - (size - drawn[3]) * scale;
    }

    private static Rect Uv(Texture texture, Rect source) =>
        new(source.X / texture.Width, source.Y / texture.Height, source.Width / texture.Width, source.Height / texture.Height);

    /// <summary>Fills a part of a picture, and around it the margin that its effect wants.</summary>
    private static void FillPart(Span<DrawVertex> corners, in Matrix4x4 toWorld, Rect whole, Rect uv, Rect part, uint color, float margin)
    {
        if (margin > 0)
        {
            var (x, y) = (margin / part.Width, margin / part.Height);
            uv = new Rect(-x, -y, 1 + 2 * x, 1 + 2 * y).Within(uv);
            part = new Rect(part.X - margin, part.Y - margin, part.Width + 2 * margin, part.Height + 2 * margin);
        }
        Fill(corners, toWorld, part.Within(whole), uv, part, color);
    }

    /// <param name="uv">On the texture, from its upper left corner.</param>
    /// <param name="local">Within the picture, from its lower left corner.</param>
    private static void Fill(Span<DrawVertex> corners, in Matrix4x4 toWorld, Rect place, Rect uv, Rect local, uint color)
    {
        var corner = Vector3.Transform(new Vector3(place.X, place.Y, 0), toWorld);
        var across = new Vector3(toWorld.M11, toWorld.M12, toWorld.M13) * place.Width;
        var up = new Vector3(toWorld.M21, toWorld.M22, toWorld.M23) * place.Height;
        corners[0] = new DrawVertex { Position = corner, Uv = new(uv.X, uv.Top), Color = color, Local = new(local.X, local.Y) };
        corners[1] = new DrawVertex { Position = corner + across, Uv = new(uv.Right, uv.Top), Color = color, Local = new(local.Right, local.Y) };
        corners[2] = new DrawVertex { Position = corner + across + up, Uv = new(uv.Right, uv.Y), Color = color, Local = new(local.Right, local.Top) };
        corners[3] = new DrawVertex { Position = corner + up, Uv = new(uv.X, uv.Y), Color = color, Local = new(local.X, local.Top) };
    }

    /// <summary>The colour as <see cref="DrawVertex.Color"/> holds it.</summary>
    public static uint Pack(Color color)
    {
        var channels = Vector128.Create(color.R, color.G, color.B, color.A);
        var bytes = Vector128.ConvertToInt32(Vector128.Clamp(channels, Vector128<float>.Zero, Vector128<float>.One) * 255f + Vector128.Create(0.5f));
        return (uint)(bytes[0] | bytes[1] << 8 | bytes[2] << 16 | bytes[3] << 24);
    }
}
