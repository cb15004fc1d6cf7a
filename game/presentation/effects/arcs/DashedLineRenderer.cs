namespace FumbleStar;

/// <summary>
/// Draws a dashed line through points in the plane of the field. The number of dashes is the distance between the first two points in world
/// units. If the object has a <see cref="Line"/>, its two ends replace the points.
/// </summary>
public sealed class DashedLineRenderer : Component
{
    public LineRenderer lR = null!;

    /// <summary>Points of the line, at least two.</summary>
    public readonly List<Vector2> positions = [];

    private Line? line;

    protected override void OnStart() => line = GetComponent<Line>();

    protected override void OnFrame()
    {
        if (line is not null)
        {
            positions.Clear();
            positions.Add(line.p0.AsVector2());
            positions.Add(line.p1.AsVector2());
        }
        lR.PointCount = positions.Count;
        for (var i = 0; i < positions.Count; i++) lR[i] = new Vector3(positions[i], 0);
        lR.Dashes = (int)Vector2.Distance(positions[0], positions[1]);
    }
}

/// <summary>Start and end of a line, separate from the component that draws it.</summary>
public sealed class Line : Component
{
    public Vector3 p0, p1;
}
