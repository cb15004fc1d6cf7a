namespace Tools;

/// <summary>Sample data: four teams of the user, the prices of their next levels, and a draft that has just begun.</summary>
internal static class ClubSample
{
    public static void Add(User user)
    {
        var (items, teams) = (ItemCollection.Instance, CurrentUser.Instance.userTeams);
        items.TeamUpgradeCosts =
        [
            .. Enumerable.Range(1, 9).Select(static level =>
                new TeamUpgradeCost { Id = level, Level = level, Cash = 100 * level, Coins = level / 2 }),
        ];
        items.PlayerDraftDetails = [.. items.Players.Where(static (_, i) => i % 7 == 3).Take(12).Select(static (player, i) =>
            new PlayerDraftDetails { playerId = player.Id, draftPosition = i + 1, cost = 15 * player.Rarity })];
        teams[0].TeamLevel = 3;
        foreach (var stock in items.OfflineTeams.Skip(1).Take(3))
            teams.Add(new UserTeam { TeamIndex = stock.Id, TeamLevel = 3 * teams.Count + 1, userTeam = stock.CopyWithItems() });
    }

    /// <summary>Shows a team that has just reached a new level.</summary>
    public static void ShowUpgrade()
    {
        var team = CurrentUser.Instance.userTeams[0];
        var now = SkillStats.Of(team.userTeam!);
        TeamUpgradeAnimatorController.Show(team, new SkillStats(
            now.Speed - 3, now.Strength - 2, now.Agility - 4, now.Control - 3, now.Stamina - 2, now.Rating - 3));
    }
}
