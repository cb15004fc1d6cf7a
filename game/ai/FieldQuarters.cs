namespace FumbleStar;

/// <summary>The field in four parts, as a team sees it: 1 is its own end, 4 the one that it attacks.</summary>
public static class FieldQuarters
{
    /// <param name="teamNumber">2 for the team that attacks to the left.</param>
    /// <returns>0 or 5 and further for places behind the ends.</returns>
    public static int Of(float x, float fieldLength, int teamNumber) =>
        (int)MathF.Floor((fieldLength / 2 + (teamNumber == 2 ? -x : x)) / (fieldLength / 4)) + 1;

    public static float LengthBetweenEnds(GameplayController match) =>
        match.touchDownP1 is { } left && match.touchDownP2 is { } right ? right.Position.X - left.Position.X : GameplayController.DefaultFieldLength;
}
