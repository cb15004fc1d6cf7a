namespace Tools;

/// <summary>
/// Checks that each championship match that was won or lost counts. The game must not begin a match that the server ignores.
/// </summary>
public sealed class ChampionshipComparison : ServerComparison
{
    private LevelController? lastEnded; // the last match that was counted here
    private int played;                 // matches won or lost since the last visit to the home screen
    private int userId, lastCount;      // matches that the server had counted for this user at the last visit to the home screen

    public override void OnTick()
    {
        if (!IsMatchOver || ReferenceEquals(lastEnded, SimulatedSession.Match)) return;
        lastEnded = SimulatedSession.Match;
        if (lastEnded!.GameType == GameType.Championship && CurrentGame.Instance.winners is not null) played++;
    }

    public override void OnClose(bool cut)
    {
        if (cut) played = 0; // results that were not saved are lost
    }

    public override void OnHomeScreen()
    {
        if (CurrentUser.Instance.user is not { } user || Records.Find(user.Id) is not { } file) return;
        var count = file.Championships.Sum(static run => run.Wins + run.Losses);
        if (userId == user.Id && count < lastCount + played)
            Report($"{played} championship matches were won or lost, but the server has counted {count - lastCount}");
        (userId, lastCount, played) = (user.Id, count, 0);
    }
}
