using Server;

namespace Tools;

/// <summary>
/// Simulates a user's progress by real requests to the local server, to check rewards and prices. Match results are random, but distributed
/// like measured ones. Packs are opened and money is spent as most people do.
/// </summary>
public sealed class UserProgressSimulation(string address, WallClock wall, int matchesADay, SeededRandom chance)
{
    private const int Hour = 3600, DaySeconds = 24 * Hour, MatchSeconds = 180;

    /// <summary>
    /// The user's skill, on the same scale as the computer's difficulty levels. It rises from SkillAtFirst to SkillLater within
    /// MatchesToLearn matches.
    /// </summary>
    private const float SkillAtFirst = 0.8f, SkillLater = 2.4f, MatchesToLearn = 400;

    private static readonly Kind[] Kinds = [Kind.Player, Kind.Helmet, Kind.Jersey, Kind.Pants, Kind.Boots, Kind.Emblem, Kind.Team];

    private readonly Catalogue catalogue = new();
    private readonly ServerClient client = new(address, $"life {chance.State}");
    private readonly LeagueDifficultyProbabilityEntry[] difficulties =
        BuiltInTable.Read<LeagueDifficultyProbabilityEntry>("LeagueDifficultyProbabilities");

    public int Matches { get; private set; }
    public int Wins { get; private set; }
    public int CashFromMatches { get; private set; }
    public int LongestWait { get; private set; } // most matches in a row without a new item, level or league, among the first 40 matches
    public int MatchesWithNews { get; private set; }

    private int lastNews, lastOwned;

    public Currency Money => client.Money;
    public int UserLevel => client.One<Stats>("UserStats").UserLevel;
    public League League => catalogue.Leagues.ById(client.One<UserLeague>("UserLeague").LeagueId)!;
    public float Collected => (float)Kinds.Sum(kind => Owned(kind).Count()) / Kinds.Sum(kind => catalogue.ItemsOf(kind).Length);

    private IEnumerable<UserItem> Owned(Kind kind) => client.All<UserItem>(Unlocks.TableOf(kind));
    private bool Has(Kind kind, Item item) => Owned(kind).Any(owned => owned.ItemId == item.Id);

    /// <summary>Simulates a day with two sessions: claims free gifts, plays matches and spends money.</summary>
    public void SimulateDay()
    {
        var morning = wall.GetUtcNow();
        client.Login();
        if (Matches == 0) client.SendEvent(EventID.StarterPackClaim);
        ClaimGifts();
        for (var match = 0; match < matchesADay; match++)
        {
            if (match == matchesADay / 2) wall.Advance(4 * Hour);
            OpenPacks();
            Play();
            Spend();
            CountNews();
            PickTeam();
            wall.Advance(MatchSeconds);
        }
        OpenPacks(leaving: true);
        wall.Advance((morning - wall.GetUtcNow()).TotalSeconds + DaySeconds);
    }

    private void ClaimGifts()
    {
        client.SendEvent(EventID.UserOpenedDailyGift, 1);
        for (var gift = 0; gift < 4; gift++) client.SendEvent(EventID.ClaimFreeGift);
        client.SendEvent(EventID.UserOpenedDailyPack);
        if (Matches == 0) return;
        client.SendEvent(EventID.RequestDailyDeals);
        foreach (var deal in client.All<DailyDeal>("DailyDeal").ToList())
        {
            var balance = deal.Currency == (int)Bundle.BundleCurrency.Coins ? Money.Coins : Money.Cash;
            if (deal.Cost * 2 > balance) continue;
            client.SendEvent(EventID.IAPSuccess, (int)Kind.DailyDeal, deal.Index);
            for (var pack = 0; pack < deal.Quantity && deal.Kind == Kind.Chest; pack++)
                client.SendEvent(EventID.ChestRewardRequest, deal.ItemId);
        }
    }

    // --- Matches ---

    private void Play()
    {
        var kind = chance.Value;
        if (kind < 0.72f || Matches < 8) Play(GameType.League, LeagueStadium(), Difficulty());
        else if (kind < 0.9f) PlayKnockout();
        else PlayCup();
    }

    private int LeagueStadium() => catalogue.Levels.ByShortCode(chance.Pick([League.Level1, League.Level2, League.Level3]))!.Id;

    private int Difficulty()
    {
        var form = client.One<Stats>("UserStats").Form;
        var possible = difficulties.Where(entry => entry.LeagueShortCode == League.ShortCode);
        var drawn = chance.PickByWeight([.. possible], entry => entry.ProbabilityWeight);
        return Math.Min(Cups.Hardest, form + drawn.DifficultyLevel);
    }

    private void PlayKnockout()
    {
        var open = catalogue.Levels.Where(level => Has(Kind.Level, level) && level.EntryFeeCash * 4 <= Money.Cash + 40).ToList();
        var level = chance.NextBool(0.6f) ? open.MaxBy(level => level.DisplayIndex)! : chance.Pick(open);
        client.SendEvent(EventID.ArcadeStart, level.Id);
        Play(GameType.Knockout, level.Id, Math.Min(Cups.Hardest, level.AILevel + client.One<Stats>("UserStats").Form / 2));
    }

    private void PlayCup()
    {
        if (catalogue.Cups.LastOrDefault(cup => cup.EntryFeeCash * 4 <= Money.Cash + 200) is not { } cup)
        {
            Play(GameType.League, LeagueStadium(), Difficulty());
            return;
        }
        client.SendEvent(EventID.TournamentStart, cup.Id);
        string[] stadiums = [cup.Level1, cup.Level2, cup.Level3, cup.Level4];
        for (var game = 0; game < 4; game++)
            // The computer plays cups at its best, but the server makes the teams of earlier rounds weaker.
            if (!Play(GameType.Tournament, catalogue.Levels.ByShortCode(stadiums[game])!.Id, Cups.Hardest)) break;
    }

    private bool Play(GameType type, int stadium, int computer)
    {
        client.SendEvent(EventID.GameType, (int)type, stadium);
        client.SendEvent(EventID.RequestOpponent, (int)type, 0);
        client.SendEvent(EventID.MatchStart, (int)type, stadium);
        var won = chance.NextBool(WinChance(computer));
        var touchdowns = won ? Math.Max(1, RandomNear(3.2f, 1.2f)) : Math.Max(0, RandomNear(1.2f, 0.9f));
        var fieldGoals = chance.NextBool(0.18f) ? 1 : 0;
        var rushYards = Math.Max(20, RandomNear(150, 45));
        var passYards = Math.Max(0, RandomNear(won ? 45 : 32, 25));
        var tackles = Math.Max(0, RandomNear(9, 3));
        var interceptions = Math.Max(0, RandomNear(1.7f, 1.1f));
        var statistics = $"{rushYards},0,{passYards},0,{tackles},0,{interceptions},0";
        client.SendEvent(EventID.MatchEnd, won ? 1 : 2, statistics, $"{touchdowns},{fieldGoals},{(won ? 0 : touchdowns + 1)},0,0");
        Matches++;
        if (won) Wins++;
        CashFromMatches += client.One<UserMatchStats>("UserMatchStats").TotalCash;
        AnswerPopups();
        CountNews();
        return won;
    }

    private float WinChance(int computer)
    {
        var skill = SkillAtFirst + (SkillLater - SkillAtFirst) * Math.Min(1, Matches / MatchesToLearn);
        var opponents = client.All<UserPlayer>("OpponentUserPlayers");
        var better = Best(Squad).Average(static player => player.MeanStat) - opponents.Average(static player => player.MeanStat);
        return 1 / (1 + MathF.Exp(-(0.1f + 0.5f * (skill - computer) + 0.04f * better)));
    }

    private IEnumerable<UserPlayer> Squad => client.All<UserPlayer>("UserPlayers")
        .Where(player => Owned(Kind.Player).Any(card => card.ItemId == player.PlayerId));

    private static IEnumerable<UserPlayer> Best(IEnumerable<UserPlayer> players) =>
        players.OrderByDescending(static player => player.MeanStat).Take(3);

    /// <summary>Puts the best players into the best team.</summary>
    private void PickTeam()
    {
        var team = client.All<UserTeamServer>("UserTeam").MaxBy(team => team.TeamLevel)!;
        if (Best(Squad).Select(player => player.PlayerId).ToList() is not [var first, var second, var third]) return;
        if ((team.Player1, team.Player2, team.Player3) == (first, second, third)) return;
        client.SendEvent(EventID.TeamSelectionRequest, team.TeamIndex);
        client.SendEvent(EventID.TeamChangeRequest, team.TeamIndex,
            string.Join(',', first, second, third, team.Helmet, team.Jersey, team.Pants, team.Boots, team.Emblem, team.EmblemVariant));
    }

    /// <summary>A random whole number, normally distributed around the mean.</summary>
    private int RandomNear(float mean, float spread) => (int)MathF.Round(mean + spread * chance.NextNormal());

    /// <summary>Answers the popups that follow a match, such as a new level, rewards and news.</summary>
    private void AnswerPopups()
    {
        var stats = client.One<Stats>("UserStats");
        if (stats.NextLevelXP > 0 && stats.XP >= stats.NextLevelXP) client.SendEvent(EventID.UserLevelUp);
        if (stats.TouchdownBoxCounter >= Stats.TouchdownsForPack) client.SendEvent(EventID.TouchdownChestOpen);
        client.SendEvent(EventID.RequestLeagueStatus);
        foreach (var news in client.All<UserNotification>("UserNotifications").ToList())
        {
            if (news.Type == NewsType.NewChest) client.SendEvent(EventID.ChestRewardRequest, news.Data);
            client.SendEvent(EventID.NotificationAcknowledged, news.Id);
            if (news.Type == NewsType.LeagueResult && news.Data.Split(',') is [.., var pack, var count])
                for (var i = int.Parse(count); i > 0; i--) client.SendEvent(EventID.ChestRewardRequest, pack);
            if (news.Type == NewsType.GoalComplete) client.SendEvent(EventID.RequestGoalStatus);
        }
        client.Forget("UserNotifications");
    }

    // --- Packs and purchases ---

    /// <summary>
    /// Opens the packs that are ready. Then starts to unlock the pack that takes least time, or the one that takes most if the user is
    /// leaving.
    /// </summary>
    private void OpenPacks(bool leaving = false)
    {
        foreach (var pack in client.All<UserChest>("UserChest").Where(pack => pack.UnlockStartedAt > 0).ToList())
            client.SendEvent(EventID.ChestOpen, pack.Id);
        var waiting = client.All<UserChest>("UserChest").ToList();
        if (waiting.Count == 0 || waiting.Any(pack => pack.UnlockStartedAt != 0)) return;
        var next = leaving ? waiting.MaxBy(pack => pack.UnlockSeconds) : waiting.MinBy(pack => pack.UnlockSeconds);
        client.SendEvent(EventID.ChestUnlock, next!.Id);
    }

    private void Spend()
    {
        foreach (var player in Squad.OrderByDescending(static player => player.MeanStat).ToList())
        {
            var item = catalogue.FindItem(Kind.Player, player.PlayerId)!;
            var cards = Owned(Kind.Player).FirstOrDefault(card => card.ItemId == player.PlayerId)?.Quantity ?? -1;
            var step = Array.Find(catalogue.PlayerLevels, step => step.Rarity == item.Rarity && step.Level == player.TrainingLevel + 1);
            if (step is not null && cards >= step.Quantity && Money.Coins >= step.Cost)
                client.SendEvent(EventID.ItemUpgrade, (int)Kind.Player, item.ShortCode);
        }
        var team = client.All<UserTeamServer>("UserTeam").MaxBy(team => team.TeamLevel)!;
        if (Array.Find(catalogue.TeamLevels, price => price.Level == team.TeamLevel) is { } price
            && Money.Cash >= price.Cash * 1.5f && Money.Coins >= price.Coins)
        {
            client.SendEvent(EventID.TeamUpgradeRequest, team.ShortCode);
        }
        if (!BuySomething())
        {
            if (Money.Coins > 150) client.SendEvent(EventID.IAPSuccess, (int)Kind.Cash, "cash-sock");
            else if (Money.Coins < 20 && Money.Cash > 4000) client.SendEvent(EventID.IAPSuccess, (int)Kind.Coins, "coins-pocket");
        }
        if (Money.Cash <= 4000) return;
        foreach (var player in Best(Squad.Where(player => player.MeanStat < 98)).ToList())
            client.SendEvent(EventID.PlayerTrainRequest, 1, player.PlayerId);
    }

    /// <summary>Buys the cheapest missing item that the user can afford. Returns false if there is none.</summary>
    private bool BuySomething()
    {
        var (level, wins) = (UserLevel, client.One<Stats>("UserStats").KOWins);
        var wanted = Kinds.SelectMany(kind => catalogue.ItemsOf(kind).Where(item => MayBuy(kind, item)).Select(item => (kind, item)))
            .OrderBy(entry => entry.item.UnlockCash > 0 ? entry.item.UnlockCash : entry.item.UnlockCoins * 30).FirstOrDefault();
        if (wanted.item is null) return false;
        client.SendEvent(EventID.ItemCurrencyUnlockRequest, (int)wanted.kind, wanted.item.Id);
        return true;

        bool MayBuy(Kind kind, Item item) =>
            item.UnlockCash + item.UnlockCoins > 0 && item.UnlockCash <= Money.Cash && item.UnlockCoins <= Money.Coins
            && item.UnlockLevel <= level && item.UnlockWins <= wins && !Has(kind, item);
    }

    private void CountNews()
    {
        var playerLevels = client.All<UserPlayer>("UserPlayers").Sum(player => player.TrainingLevel);
        var owned = Kinds.Sum(kind => Owned(kind).Count()) + UserLevel + League.Id + playerLevels;
        if (owned == lastOwned) return;
        if (Matches <= 40) LongestWait = Math.Max(LongestWait, Matches - lastNews);
        if (Matches > lastNews) MatchesWithNews++;
        (lastOwned, lastNews) = (owned, Matches);
    }
}
