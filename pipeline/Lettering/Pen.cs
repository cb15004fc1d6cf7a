namespace Pipeline;

/// <summary>
/// Draws a letter's skeleton with a broad pen and returns the outlines, to be filled by the non-zero rule.
/// </summary>
/// <param name="Width">The pen's width. Its height differs, because horizontal strokes look heavier than vertical ones.</param>
/// <param name="Corner">Largest radius of rounded corners.</param>
/// <param name="CutsAcross">True to cut ends at right angles to the stroke, instead of horizontally or vertically.</param>
/// <param name="Joint">
/// Share of a curve's outer half that remains where the curve leaves another stroke. 1 keeps the curve's full width.
/// </param>
/// <param name="IsSolid">True to fill the inside of closed strokes.</param>
public sealed record Pen(double Width, double Height, double Corner, bool CutsAcross, double Joint, bool IsSolid)
{
    public IEnumerable<Point[]> Draw(IReadOnlyList<Stroke> strokes)
    {
        foreach (var stroke in strokes)
        {
            if (stroke.IsDot) yield return CornerRounding.Round(Dot(stroke.Segments[0].Start), Corner);
            else
                foreach (var ring in new PenLine(this, stroke, strokes).Rings())
                    yield return CornerRounding.Round(ring, Corner);
        }
    }

    private Edge[] Dot(Point middle)
    {
        var (left, right) = (middle.X - Width * .53, middle.X + Width * .53);
        var (top, bottom) = (middle.Y + Height / 2 - Height * 1.12, middle.Y + Height / 2);
        return [new(new(left, top), true), new(new(right, top), true), new(new(right, bottom), true), new(new(left, bottom), true)];
    }

    /// <summary>Converts to the grid on which the pen is a circle of diameter 1.</summary>
    public Point ToPenGrid(Point point) => new(point.X / Width, point.Y / Height);
    public Point FromPenGrid(Point point) => new(point.X * Width, point.Y * Height);
}
