namespace FumbleStar;

/// <summary>Quarters of the field as one team sees them: 1 at its own end, 4 at the end that it attacks.</summary>
public static class FieldQuarters
{
    /// <param name="teamNumber">2 for the team that attacks to the left.</param>
    /// <returns>Quarter 1 to 4. Behind the ends of the field, the number is lower than 1 or higher than 4.</returns>
    public static int Of(float x, float fieldLength, int teamNumber) =>
        (int)MathF.Floor((fieldLength / 2 + (teamNumber == 2 ? -x : x)) / (fieldLength / 4)) + 1;

    public static float LengthBetweenEnds(GameplayController match) =>
        match.touchDownP1 is { } left && match.touchDownP2 is { } right
            ? right.Position.X - left.Position.X
            : GameplayController.DefaultFieldLength;
}
