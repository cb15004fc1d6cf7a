using Server;

namespace Tools;

/// <summary>Finds mistakes in the tables of content/economy.</summary>
public static class EconomyCheck
{
    /// <summary>Tables that only the server reads, with the types of their rows.</summary>
    private static readonly Dictionary<string, Type> OwnTables = new()
    {
        ["DealPool"] = typeof(DealRow), ["Rival"] = typeof(Rival),
    };

    /// <summary>What goals of challenges can require: the conditions that the server passes to <see cref="Challenges.Count"/>.</summary>
    private static readonly Goal.Condition[] CountedForChallenges =
    [
        Goal.Condition.Touchdowns, Goal.Condition.FieldGoals, Goal.Condition.RushYards, Goal.Condition.PassYards,
        Goal.Condition.Tackles, Goal.Condition.Interceptions, Goal.Condition.KOWins, Goal.Condition.LeagueWins,
        Goal.Condition.TrainPlayers, Goal.Condition.UpgradeTeamLevel, Goal.Condition.GainXP, Goal.Condition.UnlockPlayer,
        Goal.Condition.PlayLeagueGames, Goal.Condition.WinTournament,
    ];

    public static IEnumerable<string> All(Catalogue catalogue) =>
        UnknownColumns().Concat(BrokenLinks(catalogue)).Concat(MissingRanks(catalogue)).Concat(ImpossibleChallenges(catalogue))
            .Concat(UnevenMedals(catalogue));

    private static IEnumerable<string> UnknownColumns() =>
        from file in ContentCheck.FilesIn("economy", "*.txt")
        let table = Path.GetFileNameWithoutExtension(file)
        let record = OwnTables.GetValueOrDefault(table) ?? ItemTable.Named(table)!.Record
        from problem in ContentCheck.UnknownColumns(table, record, Resources.Text($"JSONData/{table}")!)
        select problem;

    /// <summary>Finds references to missing bundles, items, teams, stadiums, leagues and pictures.</summary>
    private static IEnumerable<string> BrokenLinks(Catalogue catalogue)
    {
        var (leagues, sprites) = (catalogue.Leagues.Select(league => league.ShortCode), SpriteManager.Instance);
        (string Owner, string Name, bool Found)[] links =
        [
            .. from league in catalogue.Leagues
               from name in league.BundleRewards
               select (league.ShortCode, name, catalogue.Bundle(name) is not null),
            .. from item in catalogue.BundleItems
               select ($"Bundle entry {item.Id}", item.BundleShortCode, catalogue.Bundle(item.BundleShortCode) is not null),
            .. from item in catalogue.BundleItems
               where item.ItemShortCode != ""
               select (item.BundleShortCode, item.ItemShortCode, Exists(item)),
            .. from challenge in catalogue.Challenges
               let name = challenge.RewardBundleShortCode
               select (challenge.ShortCode, name, catalogue.Bundle(name) is not null),
            .. from cup in catalogue.Cups
               from name in new[] { cup.Team1, cup.Team2, cup.Team3, cup.Team4 }
               select (cup.ShortCode, name, catalogue.Teams.ByShortCode(name) is not null),
            .. from cup in catalogue.Cups
               from name in new[] { cup.Level1, cup.Level2, cup.Level3, cup.Level4 }
               select (cup.ShortCode, name, catalogue.Levels.ByShortCode(name) is not null),
            .. from cup in catalogue.Cups
               from name in new[] { $"Emblems-{cup.Emblem}", $"Emblems-{cup.Trophy}" }
               select (cup.ShortCode, $"Badges/{name}", sprites.GetEmblemSprite(name) is not null),
            .. from championship in catalogue.Championships
               let name = championship.ShortCode
               select (name, $"Championship/{name}", sprites.GetChampionshipSprite(name) is not null),
            .. from prize in catalogue.ChampionshipRewards
               let found = catalogue.FindItem(prize.RewardKind, prize.RewardId) is not null
               select ($"Prize of championship {prize.ChampionshipId}", $"{prize.RewardKind} {prize.RewardId}", found),
            .. from rival in catalogue.Rivals select (rival.DisplayName, rival.Team, catalogue.Teams.ByShortCode(rival.Team) is not null),
            .. from rival in catalogue.Rivals select (rival.DisplayName, rival.League, leagues.Contains(rival.League)),
            .. from rival in catalogue.Rivals select (rival.DisplayName, rival.Flag, sprites.GetFlagSprite(rival.Flag) is not null),
            .. from medal in catalogue.Achievements
               let name = $"medal-{(Goal.Condition)medal.GoalCondition}"
               select (medal.Description, name, sprites.GetEmblemSprite(name) is not null),
            .. from offer in catalogue.Offers
               let name = $"art/offers/{Path.GetFileNameWithoutExtension(offer.ImageURL)}.svg"
               select (offer.Desc, name, File.Exists(Path.Combine(Resources.ContentFolder, name))),
            .. from product in catalogue.OfferProducts
               let name = product.BundleShortCode
               select ($"Promotion {product.BundleOfferId}", name, catalogue.Bundle(name) is not null),
        ];
        return links.Where(link => !link.Found).Select(link => $"{link.Owner}: there is no '{link.Name}'.");

        bool Exists(BundleItem item) => item.Kind == Kind.Chest
            ? catalogue.Chests.Any(chest => chest.ShortCode == item.ItemShortCode)
            : catalogue.FindItem(item.Kind, item.ItemShortCode) is not null;
    }

    /// <summary>Finds challenges without exactly three goals, for which the screen has room, and goals that can't be reached.</summary>
    private static IEnumerable<string> ImpossibleChallenges(Catalogue catalogue) =>
        from challenge in catalogue.Challenges
        let goals = catalogue.ChallengeGoals.Where(goal => goal.GoalBundleId == challenge.Id).ToArray()
        from problem in goals
            .Where(goal => !CountedForChallenges.Contains((Goal.Condition)goal.GoalCondition))
            .Select(goal => $"the server doesn't count {(Goal.Condition)goal.GoalCondition} for challenges. "
                + $"It counts {string.Join(", ", CountedForChallenges.Select(condition => $"{condition} ({(int)condition})"))}.")
            .Concat(goals.Length == 3 ? [] : [$"it has {goals.Length} goals instead of 3."])
        select $"{challenge.ShortCode}: {problem}";

    /// <summary>Finds medals that don't have one reward for each target. The server could not count them.</summary>
    private static IEnumerable<string> UnevenMedals(Catalogue catalogue) =>
        from medal in catalogue.Achievements
        let lists = new[] { medal.TargetList, medal.RewardList }.Select(static list => list.Split(',')).ToArray()
        where lists[0].Length != lists[1].Length || !lists.SelectMany(static list => list).All(static word => int.TryParse(word, out _))
        select $"{medal.Description}: TargetList and RewardList need the same number of whole numbers.";

    /// <summary>Finds leagues, except the first, in which a final rank has no reward, or more than one.</summary>
    private static IEnumerable<string> MissingRanks(Catalogue catalogue) =>
        from league in catalogue.Leagues.Skip(1)
        let ranks = catalogue.LeagueEndRewards
            .Where(reward => (reward.LeagueTier, reward.LeagueSubTier) == (league.LeagueTier, league.LeagueSubTier))
            .SelectMany(reward => Enumerable.Range(reward.StartRank, reward.EndRank - reward.StartRank + 1))
        where !ranks.Order().SequenceEqual(Enumerable.Range(1, League.GroupSize))
        select $"{league.ShortCode}: the ranks from 1 to {League.GroupSize} don't have one reward each.";
}
