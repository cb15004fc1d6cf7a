namespace FumbleStar;

/// <summary>A line through points in the plane of the field, with a dash for each unit of its first piece.</summary>
public sealed class DashedLineRenderer : Component
{
    public LineRenderer lR = null!;

    /// <summary>At least two.</summary>
    public readonly List<Vector2> positions = [];

    protected override void OnFrame()
    {
        lR.PointCount = positions.Count;
        for (var i = 0; i < positions.Count; i++) lR[i] = new Vector3(positions[i], 0);
        lR.Dashes = (int)Vector2.Distance(positions[0], positions[1]);
    }
}
