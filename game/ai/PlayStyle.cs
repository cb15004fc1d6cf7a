namespace FumbleStar;

/// <summary>How a computer team prefers to play the ball.</summary>
public enum PlayStyle { Inactive = 0, Standard = 1, LongPasser = 2, ShortPasser = 3, Jumper = 4, Kicker = 5 }

public sealed class PlayStyleProbability
{
    public PlayStyle playStyle;
    public float probability; // chance of this play style, 0 to 1
}

/// <summary>Attitude of a team, chosen by the score. Dead is never chosen.</summary>
public enum Mentality { Dead = 0, Neutral = 1, Offensive = 2, Defensive = 3 }
