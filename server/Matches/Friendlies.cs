namespace Server;

/// <summary>
/// Matches against friends. On this server, friends are the rivals in the user's league group, who accept every invitation. Times come from
/// the game, as Windows file times: units of 100 nanoseconds since 1601.
/// </summary>
public sealed class Friendlies(RequestContext context)
{
    /// <summary>The only TeamIndex that the game accepts for a friend's team.</summary>
    private const int FirstTeam = 1;

    public Opponents Opponent => new(context, context.FriendlyOpponent);

    /// <summary>The rivals in the user's group, the best team first.</summary>
    public IEnumerable<SocialUser> RivalsInGroup => context.Season.Rivals
        .Select(rival => new SocialUser
        {
            SocialId = $"{rival.Id}", SocialDisplayName = rival.DisplayName,
            Rating = (int)MathF.Round(context.Season.TeamOf(rival).Rating),
        })
        .OrderByDescending(static friend => friend.Rating);

    public UserTeamServer Team
    {
        get
        {
            var team = Opponent.Team;
            team.TeamIndex = FirstTeam;
            return team;
        }
    }

    /// <summary>Sends the user an invitation from a random rival after every few matches, and removes earlier invitations.</summary>
    public void SendInvitationIfDue()
    {
        const NotificationType invitation = NotificationType.FriendChallenged;
        if (context.Progress.Matches % context.Rules.Friendly.MatchesBetweenInvitations != 0) return;
        foreach (var older in context.Notifications.Where(notification => notification.Type == invitation).ToList())
            context.Notifications.Remove(older);
        context.Progress.InvitedBy = context.Random.Pick(context.Season.Rivals).Id;
        context.Notify(invitation, $"{context.Progress.InvitedBy}");
    }

    public void Accept()
    {
        if (context.Progress.InvitedBy > 0) ArrangeMatch(context.Progress.InvitedBy);
        context.Progress.InvitedBy = 0;
    }

    public void Refuse() => context.Progress.InvitedBy = 0;

    /// <summary>Arranges a match against a rival in one of the user's stadiums.</summary>
    public void ArrangeMatch(int rival)
    {
        Opponent.ChooseFriend(rival);
        var (match, stadiums) = (context.SocialMatch, context.Owned(Kind.Level).ToArray());
        (match.UserAId, match.UserAName) = (context.Id, context.Account.DisplayName);
        (match.UserBId, match.UserBName) = (context.FriendlyOpponent.Rival, Opponent.Name.DisplayName);
        match.LevelId = stadiums.Length > 0 ? context.Random.Pick(stadiums).ItemId : 0;
        match.MatchState = (int)SocialMatchStatus.State.Agreed;
        (match.A1Score, match.A2Score, match.B1Score, match.B2Score) = (0, 0, 0, 0);
        (match.CurrentTime, match.StartTime, match.EndTime) = (0, 0, 0);
    }

    public void Begin(long time)
    {
        time = Math.Max(0, time);
        var match = context.SocialMatch;
        if (match.MatchState != (int)SocialMatchStatus.State.Agreed) return;
        (match.MatchState, match.StartTime, match.CurrentTime) = ((int)SocialMatchStatus.State.Running, time, time);
        match.EndTime = time + context.Catalogue.MatchSettings.MatchTime * TimeSpan.TicksPerSecond;
    }

    /// <summary>Stores the score of the running match, and when the game has sent it.</summary>
    public void UpdateStatus(long time)
    {
        var (match, score) = (context.SocialMatch, context.Status);
        match.CurrentTime = Math.Max(time, match.StartTime);
        if (match.MatchState != (int)SocialMatchStatus.State.Running) return;
        (match.A1Score, match.A2Score) = (score.Touchdowns, score.FieldGoals);
        (match.B1Score, match.B2Score) = (score.OpponentTouchdowns, score.OpponentFieldGoals);
    }

    public void End() => context.SocialMatch.MatchState = (int)SocialMatchStatus.State.Over;
}
