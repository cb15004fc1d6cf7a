namespace FumbleStar;

/// <summary>The user whom the next match is against.</summary>
public sealed class Opponent
{
    private Team? ownTeam;

    public int UserId;
    public string SocialId = "", DisplayName = "", Flag = "";
    public int ActiveTeam;
    public string FirstName = "", SecondName = "";
    public int IconIndex, TeamLevel;

    /// <summary>The opponent's own: a team that the catalogue or the signed-in user also holds must be copied first.</summary>
    public Team? team
    {
        get => ownTeam;
        set
        {
            ownTeam = value;
            if (value is null) return;
            value.ofOpponent = true;
            foreach (var player in value.players) player.ofOpponent = true;
        }
    }
}

/// <summary>A user's name and flag.</summary>
public sealed class UserName
{
    public string DisplayName = "", Flag = "", SocialId = "";
}

/// <summary>A friend on the users' leaderboard.</summary>
public sealed class SocialUser
{
    public string SocialId = "", SocialDisplayName = "";
    public int Rating; // the best stands first
}
