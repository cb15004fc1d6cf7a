namespace FumbleStar;

/// <summary>Direction in which a character faces or runs, or a team attacks. Team 1 attacks to the right.</summary>
public enum Direction { Left = 0, Right = 1 }

public static class DirectionExtensions
{
    public static Direction Opposite(this Direction direction) => direction == Direction.Right ? Direction.Left : Direction.Right;

    /// <summary>1 for right, −1 for left.</summary>
    public static float Sign(this Direction direction) => direction == Direction.Right ? 1 : -1;
}
