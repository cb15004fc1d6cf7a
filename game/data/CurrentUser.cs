namespace FumbleStar;

/// <summary>Who is signed in, and what the screens work out from that.</summary>
public sealed class CurrentUser : Singleton<CurrentUser>
{
    public User? user; // none before the first login
    public List<UserTeam> userTeams = [];
    public List<UserPlayer> userPlayers = []; // what training has made of the catalogue's players
}
