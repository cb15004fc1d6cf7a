namespace FumbleStar;

/// <summary>Start and end of a line. Code that moves them doesn't depend on how the line is drawn.</summary>
public sealed class Line : Component
{
    public Vector3 p0, p1;
}
