namespace FumbleStar;

/// <summary>Statistics of both teams in a match. X is the value of team 1, Y that of team 2.</summary>
public record struct TeamMatchStats
{
    public Vector2 Touchdowns, FieldGoals, PassYards, RushYards, Tackles, Interceptions, CompletedPasses, CollectedBall;
}
