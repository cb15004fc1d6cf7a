namespace FumbleStar;

/// <summary>What both teams did in a match: X is team 1's, Y team 2's.</summary>
public record struct TeamMatchStats
{
    public Vector2 Touchdowns, FieldGoals, PassYards, RushYards, Tackles, Interceptions, CompletedPasses, CollectedBall;
}
