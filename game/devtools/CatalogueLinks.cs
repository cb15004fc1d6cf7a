namespace FumbleStar;

/// <summary>Checks all ids and short codes by which the catalogue's records refer to each other.</summary>
internal sealed class CatalogueLinks
{
    private readonly ItemCollection items;
    private readonly List<string> broken = [];

    public CatalogueLinks(ItemCollection items)
    {
        this.items = items;
        foreach (var team in items.OfflineTeams) Follow(team);
        foreach (var kit in items.Kits) Follow(kit);
        foreach (var player in items.Players) Follow(player);
        foreach (var league in items.Leagues) Follow(league);
        foreach (var variant in items.EmblemVariants) Ids($"Emblem variant {variant.Id}", items.Emblems, variant.EmblemId);
        foreach (var game in items.MiniGames) Codes(game, items.Levels, game.LevelShortCode);
        foreach (var difficulty in items.LeagueDifficultyProbabilities) League("League difficulties", difficulty.leagueShortcode);
    }

    /// <summary>A line for each reference to a missing record.</summary>
    public IReadOnlyList<string> Broken => broken;

    private void Follow(Team team)
    {
        Ids(team, items.Players, team.Player1, team.Player2, team.Player3);
        Ids(team, items.Jerseys, team.Jersey, team.AltJersey);
        Ids(team, items.Helmets, team.Helmet, team.AltHelmet);
        Ids(team, items.Pants, team.Pants, team.AltPants);
        Ids(team, items.Boots, team.Boots, team.AltBoots);
        Ids(team, items.Emblems, team.Emblem);
    }

    private void Follow(Kit kit)
    {
        Ids(kit.ShortCode, items.Helmets, kit.Helmet);
        Ids(kit.ShortCode, items.Jerseys, kit.Jersey);
        Ids(kit.ShortCode, items.Pants, kit.Pants);
        Ids(kit.ShortCode, items.Boots, kit.Boots);
    }

    private void Follow(Player player)
    {
        if (player.Boots != 0) Ids(player, items.Boots, player.Boots);
        Codes(player, items.Jerseys, player.CardJerseyShortCode);
        Codes(player, items.Helmets, player.CardHelmetShortCode);
    }

    private void Follow(League league)
    {
        Codes(league.ShortCode, items.Levels, league.Level1, league.Level2, league.Level3);
        Codes(league.ShortCode, items.Players, league.DraftPick1, league.DraftPick2, league.DraftPick3, league.DraftPick4);
        if (league.NextLeagueShortCode != "") League(league.ShortCode, league.NextLeagueShortCode);
    }

    private void Ids<T>(object owner, T[] table, params ReadOnlySpan<int> ids) where T : Item
    {
        foreach (var id in ids)
            if (table.ById(id) is null) broken.Add($"{owner}: there is no {typeof(T).Name} {id}.");
    }

    private void Codes<T>(object owner, T[] table, params ReadOnlySpan<string> codes) where T : Item
    {
        foreach (var code in codes)
            if (table.ByShortCode(code) is null) broken.Add($"{owner}: there is no {typeof(T).Name} '{code}'.");
    }

    /// <summary>Checks the short code of a league. Leagues are not of type <see cref="Item"/>, as all other records are.</summary>
    private void League(string owner, string code)
    {
        if (!Array.Exists(items.Leagues, league => league.ShortCode == code)) broken.Add($"{owner}: there is no League '{code}'.");
    }
}
