namespace FumbleStar;

/// <summary>Where a line begins and ends. Whoever moves these points needs to know nothing of how it is drawn.</summary>
public sealed class Line : Component
{
    public Vector3 p0, p1;
}
