using Engine;

namespace Desktop;

/// <summary>Where a page begins on a shelf, in pixels.</summary>
public readonly record struct ShelfPlace(int Layer, int X = 0, int Y = 0);

/// <summary>
/// Allocates places on a shelf. Its layers are divided into small cells, so that pages of all sizes fit beside each other.
/// </summary>
public sealed class ShelfRoom
{
    /// <summary>A layer's width and height in pixels.</summary>
    public const int LayerSize = Side * Cell;

    private const int Cell = 64, Side = 16;

    /// <summary>Taken cells: for each layer its rows from the top, with one bit per cell.</summary>
    private readonly List<ushort[]> layers = [];

    public int Layers => layers.Count;
    public int TakenCells { get; private set; }
    public int Cells => layers.Count * Side * Side;

    public static bool Suits(Texture texture) => texture.Width <= LayerSize && texture.Height <= LayerSize;

    /// <summary>Reserves a place for a page; null if there is no room.</summary>
    public ShelfPlace? Take(int width, int height)
    {
        var (across, down) = (CellsOf(width), CellsOf(height));
        for (var layer = 0; layer < layers.Count; layer++)
            for (var y = 0; y <= Side - down; y++)
                for (var x = 0; x <= Side - across; x++)
                {
                    var rows = layers[layer].AsSpan(y, down);
                    var cells = (ushort)((1 << across) - 1 << x);
                    if (IsTaken(rows, cells)) continue;
                    foreach (ref var row in rows) row |= cells;
                    TakenCells += across * down;
                    return new ShelfPlace(layer, x * Cell, y * Cell);
                }
        return null;
    }

    /// <summary>Reserves a place for a page, on a new layer if needed. Possible only before the shelf's texture is created.</summary>
    public ShelfPlace TakeOrGrow(int width, int height)
    {
        if (Take(width, height) is { } place) return place;
        layers.Add(new ushort[Side]);
        return Take(width, height)!.Value;
    }

    public void GiveBack(ShelfPlace place, int width, int height)
    {
        var (across, down) = (CellsOf(width), CellsOf(height));
        foreach (ref var row in layers[place.Layer].AsSpan(place.Y / Cell, down)) row &= (ushort)~((1 << across) - 1 << place.X / Cell);
        TakenCells -= across * down;
    }

    private static bool IsTaken(ReadOnlySpan<ushort> rows, ushort cells)
    {
        foreach (var row in rows)
            if ((row & cells) != 0) return true;
        return false;
    }

    private static int CellsOf(int length) => (length + Cell - 1) / Cell;
}
