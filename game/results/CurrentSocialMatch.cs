namespace FumbleStar;

/// <summary>The match against a friend, as the server runs it.</summary>
public sealed class CurrentSocialMatch : Singleton<CurrentSocialMatch>
{
    public int userScore, opponentScore;
    public bool matchStarted;
    public float matchTimeRemaining; // seconds

    public void MatchEnded() => matchStarted = false;
}
