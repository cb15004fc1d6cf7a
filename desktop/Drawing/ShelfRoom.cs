using Engine;

namespace Desktop;

/// <summary>Where a page begins on a shelf, in pixels.</summary>
public readonly record struct ShelfPlace(int Layer, int X = 0, int Y = 0);

/// <summary>Which places of a shelf are taken. Its layers are parted into small cells, so that pages of all sizes lie beside each other.</summary>
public sealed class ShelfRoom
{
    /// <summary>A layer's width and height in pixels.</summary>
    public const int LayerSize = Side * Cell;

    private const int Cell = 64, Side = 16;

    /// <summary>For each layer its rows of cells from the top, a bit for each that is taken.</summary>
    private readonly List<ushort[]> layers = [];

    public int Layers => layers.Count;
    public int TakenCells { get; private set; }
    public int Cells => layers.Count * Side * Side;

    public static bool Suits(Texture texture) => texture.Width <= LayerSize && texture.Height <= LayerSize;

    /// <summary>Takes room for a page, or gives null where there is none.</summary>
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

    /// <summary>Takes room for a page, on a further layer if need be. Only as long as the shelf is not on the card yet.</summary>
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
