using System.Numerics;

namespace Engine;

/// <summary>Children in cells of one size, row by row from the upper left.</summary>
public sealed class GridLayout : LayoutGroup
{
    private Vector2 cellSize = new(100);
    private Vector2 spacing;
    private int columns;
    private int rows;
    private bool downFirst;

    public Vector2 CellSize { get => cellSize; set => SetLayout(ref cellSize, value); }
    public Vector2 Spacing { get => spacing; set => SetLayout(ref spacing, value); }

    /// <summary>How many cells stand side by side; 0 for as many as fit.</summary>
    public int Columns { get => columns; set => SetLayout(ref columns, value); }

    /// <summary>How many rows there are where <see cref="Columns"/> leaves it open; 0 for as many as are needed.</summary>
    public int Rows { get => rows; set => SetLayout(ref rows, value); }

    /// <summary>Fills the columns one after another in place of the rows.</summary>
    public bool DownFirst { get => downFirst; set => SetLayout(ref downFirst, value); }

    private protected override LayoutSize Measure(Axis axis)
    {
        var count = Arranged.Count;
        if (axis == Axis.Vertical) return Fixed(RowsFor(ColumnsThatFit()));
        if (columns > 0) return Fixed(columns);
        if (rows > 0) return Fixed(DivideUp(count, rows));
        // With nothing fixed the narrowest is one column; a square is what looks best.
        return new LayoutSize(Length(axis, Math.Min(1, count)), Length(axis, (int)MathF.Ceiling(MathF.Sqrt(count))));

        LayoutSize Fixed(int cells) => new(Length(axis, cells), Length(axis, cells));
    }

    private protected override void Place(Axis axis)
    {
        if (Arranged.Count == 0) return;
        var across = ColumnsThatFit();
        var down = RowsFor(across);
        var start = Padding.Before(axis) +
            (RectTransform.Size.Along(axis) - Length(axis, axis == Axis.Horizontal ? across : down)) * AlignmentAlong(axis);
        var step = cellSize.Along(axis) + spacing.Along(axis);
        for (var i = 0; i < Arranged.Count; i++)
        {
            var (column, row) = downFirst ? (i / down, i % down) : (i % across, i / across);
            Arranged[i].SetInset(axis, start + step * (axis == Axis.Horizontal ? column : row), cellSize.Along(axis));
        }
    }

    private int ColumnsThatFit()
    {
        var count = Math.Max(1, Arranged.Count);
        if (columns > 0) return Math.Min(columns, count);
        if (rows > 0) return DivideUp(count, rows);
        var room = RectTransform.Size.X - Padding.Both(Axis.Horizontal) + spacing.X;
        // A little more than nothing, so that cells which fit exactly are not lost to rounding.
        return Math.Clamp((int)(room / (cellSize.X + spacing.X) + 0.001f), 1, count);
    }

    private int RowsFor(int across) => DivideUp(Arranged.Count, across);

    private float Length(Axis axis, int cells) =>
        Padding.Both(axis) + cells * cellSize.Along(axis) + Math.Max(0, cells - 1) * spacing.Along(axis);

    private static int DivideUp(int count, int by) => (count + by - 1) / by;
}
