namespace FumbleStar;

/// <summary>What is counted of each player during a match.</summary>
public enum MatchStatistic { Touchdowns = 0, PassYards = 1, RushYards = 2, Tackles = 3, Interceptions = 4, FieldGoals = 5 }
