namespace FumbleStar;

/// <summary>Names, order and progress of leagues, as the menu shows them.</summary>
public static class LeagueLookup
{
    extension(League league)
    {
        /// <summary>All leagues, the lowest first.</summary>
        public static League[] Ladder => [.. ItemCollection.Instance.Leagues.OrderBy(static league => league.EntryRequirement)];

        /// <summary>Returns the league in which a user plays.</summary>
        public static League? Of(User? user) => ItemCollection.Instance.Leagues.ById(user?.League?.LeagueId);

        public League? Next => Array.Find(ItemCollection.Instance.Leagues, above => above.ShortCode == league.NextLeagueShortCode);

        /// <summary>Name with the word "league", such as "Golden Gigglers LEAGUE" or "Starter League".</summary>
        public string NameWithLeague =>
            league.LeagueName.Contains("league", StringComparison.OrdinalIgnoreCase) ? league.LeagueName : $"{league.LeagueName} LEAGUE";

        /// <summary>Number of leagues below this one.</summary>
        public int Number => Array.FindIndex(League.Ladder, other => other.Id == league.Id);

        /// <summary>Name by number, such as "LEAGUE 7". The lowest league is the "STARTER LEAGUE".</summary>
        public string NumberedName => league.Number == 0 ? "STARTER LEAGUE" : $"LEAGUE {league.Number}";

        /// <summary>
        /// Returns the user's points and those needed for the next league, such as "174 / 210". In the last league, returns only the
        /// points.
        /// </summary>
        public string PointsText(int points) => league.Next is { } next ? $"{points:N0} / {next.EntryRequirement:N0}" : $"{points:N0}";

        /// <summary>
        /// Returns the progress towards the next league with this many points, from 0 to 1. In the last league, returns 1 if the points
        /// reach its entry requirement, or else 0.
        /// </summary>
        public float ProgressAt(int points)
        {
            var length = league.Next is { } next ? next.EntryRequirement - league.EntryRequirement : 0;
            if (length <= 0) return points >= league.EntryRequirement ? 1 : 0;
            return Math.Clamp((points - league.EntryRequirement) / (float)length, 0, 1);
        }

        /// <summary>Elapsed part of the season, from 0 to 1.</summary>
        public float SeasonPassed
        {
            get
            {
                if (league.EndTime <= league.StartTime) return 0;
                var passed = World.Current.Clock.Now.ToUnixTimeSeconds() - league.StartTime;
                return Math.Clamp(passed / (float)(league.EndTime - league.StartTime), 0, 1);
            }
        }

        /// <summary>Returns the time left in the season, as a text for the menu.</summary>
        public string TimeLeft()
        {
            var left = DateTimeOffset.FromUnixTimeSeconds(league.EndTime) - World.Current.Clock.Now;
            return left.TotalMinutes > 1 ? left.ToDaysAndHours() : Math.Max(0, left.Seconds).WithUnit("SEC");
        }
    }

    extension(LeagueGroupMember member)
    {
        /// <summary>
        /// Returns the emblem of the member's team. If the team is unknown, the member's id selects another team's emblem.
        /// </summary>
        public Sprite? GetEmblem()
        {
            var teams = ItemCollection.Instance.OfflineTeams;
            var team = teams.ById(member.Team) ?? teams[Math.Abs(member.UserId) % teams.Length];
            return SpriteManager.Instance.GetTeamEmblemSprite(team.ShortCode);
        }
    }
}
