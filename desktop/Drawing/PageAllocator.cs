using Engine;

namespace Desktop;

/// <summary>Position of an atlas page on a texture array: the layer, and the upper left corner in pixels.</summary>
public readonly record struct PagePosition(int Layer, int X = 0, int Y = 0);

/// <summary>
/// Reserves positions for atlas pages on a texture array. Layers are divided into cells of 64 x 64 pixels, so that pages of all sizes fit
/// beside each other.
/// </summary>
public sealed class PageAllocator
{
    /// <summary>A layer's width and height in pixels.</summary>
    public const int LayerSize = Side * Cell;

    private const int Cell = 64, Side = 16;

    /// <summary>Reserved cells of each layer: its rows from the top, with one bit per cell.</summary>
    private readonly List<ushort[]> layers = [];

    public int Layers => layers.Count;
    public int ReservedCells { get; private set; }
    public int Cells => layers.Count * Side * Side;

    public static bool Fits(Texture texture) => texture.Width <= LayerSize && texture.Height <= LayerSize;

    /// <summary>Reserves a position for a page. Returns null if there is no room.</summary>
    public PagePosition? Reserve(int width, int height)
    {
        var (across, down) = (CellsOf(width), CellsOf(height));
        for (var layer = 0; layer < layers.Count; layer++)
            for (var y = 0; y <= Side - down; y++)
                for (var x = 0; x <= Side - across; x++)
                {
                    var rows = layers[layer].AsSpan(y, down);
                    var cells = (ushort)((1 << across) - 1 << x);
                    if (IsReserved(rows, cells)) continue;
                    foreach (ref var row in rows) row |= cells;
                    ReservedCells += across * down;
                    return new PagePosition(layer, x * Cell, y * Cell);
                }
        return null;
    }

    /// <summary>Reserves a position for a page, on a new layer if needed. Possible only before the texture array is created.</summary>
    public PagePosition ReserveOrGrow(int width, int height)
    {
        if (Reserve(width, height) is { } place) return place;
        layers.Add(new ushort[Side]);
        return Reserve(width, height)!.Value;
    }

    public void Free(PagePosition place, int width, int height)
    {
        var (across, down) = (CellsOf(width), CellsOf(height));
        foreach (ref var row in layers[place.Layer].AsSpan(place.Y / Cell, down)) row &= (ushort)~((1 << across) - 1 << place.X / Cell);
        ReservedCells -= across * down;
    }

    private static bool IsReserved(ReadOnlySpan<ushort> rows, ushort cells)
    {
        foreach (var row in rows)
            if ((row & cells) != 0) return true;
        return false;
    }

    private static int CellsOf(int length) => (length + Cell - 1) / Cell;
}
