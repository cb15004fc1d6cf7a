namespace Tools;

/// <summary>Checks the references between records of the catalogue. A reference is an id or a short code.</summary>
internal sealed class CatalogueLinks
{
    private readonly ItemCollection items;
    private readonly List<string> broken = [];

    public CatalogueLinks(ItemCollection items)
    {
        this.items = items;
        foreach (var team in items.OfflineTeams) Check(team);
        foreach (var kit in items.Kits) Check(kit);
        foreach (var player in items.Players) Check(player);
        foreach (var league in items.Leagues) Check(league);
        foreach (var variant in items.EmblemVariants) CheckIds($"Emblem variant {variant.Id}", items.Emblems, variant.EmblemId);
        foreach (var game in items.MiniGames) CheckCodes(game, items.Levels, game.LevelShortCode);
        foreach (var difficulty in items.LeagueDifficultyProbabilities) CheckLeague("League difficulties", difficulty.leagueShortcode);
    }

    /// <summary>A line for each reference to a missing record.</summary>
    public IReadOnlyList<string> Broken => broken;

    private void Check(Team team)
    {
        CheckIds(team, items.Players, team.Player1, team.Player2, team.Player3);
        CheckIds(team, items.Jerseys, team.Jersey, team.AltJersey);
        CheckIds(team, items.Helmets, team.Helmet, team.AltHelmet);
        CheckIds(team, items.Pants, team.Pants, team.AltPants);
        CheckIds(team, items.Boots, team.Boots, team.AltBoots);
        CheckIds(team, items.Emblems, team.Emblem);
    }

    private void Check(Kit kit)
    {
        CheckIds(kit.ShortCode, items.Helmets, kit.Helmet);
        CheckIds(kit.ShortCode, items.Jerseys, kit.Jersey);
        CheckIds(kit.ShortCode, items.Pants, kit.Pants);
        CheckIds(kit.ShortCode, items.Boots, kit.Boots);
    }

    private void Check(Player player)
    {
        if (player.Boots != 0) CheckIds(player, items.Boots, player.Boots);
        CheckCodes(player, items.Jerseys, player.CardJerseyShortCode);
        CheckCodes(player, items.Helmets, player.CardHelmetShortCode);
    }

    private void Check(League league)
    {
        CheckCodes(league.ShortCode, items.Levels, league.Level1, league.Level2, league.Level3);
        CheckCodes(league.ShortCode, items.Players, league.DraftPick1, league.DraftPick2, league.DraftPick3, league.DraftPick4);
        if (league.NextLeagueShortCode != "") CheckLeague(league.ShortCode, league.NextLeagueShortCode);
    }

    private void CheckIds<T>(object owner, T[] table, params ReadOnlySpan<int> ids) where T : Item
    {
        foreach (var id in ids)
            if (table.ById(id) is null) broken.Add($"{owner}: there is no {typeof(T).Name} {id}.");
    }

    private void CheckCodes<T>(object owner, T[] table, params ReadOnlySpan<string> codes) where T : Item
    {
        foreach (var code in codes)
            if (table.ByShortCode(code) is null) broken.Add($"{owner}: there is no {typeof(T).Name} '{code}'.");
    }

    /// <summary>
    /// Checks the short code of a league. Leagues need a check of their own, because they are not of type <see cref="Item"/>.
    /// </summary>
    private void CheckLeague(string owner, string code)
    {
        if (!Array.Exists(items.Leagues, league => league.ShortCode == code)) broken.Add($"{owner}: there is no League '{code}'.");
    }
}
