namespace Server;

/// <summary>
/// Championships: series of stages (matches, prizes and drafts) with a time limit. A defeat costs a life, and a win restores one. The user
/// gets new lives for free, but pays cash for more time.
/// </summary>
public sealed class Championships(RequestContext context)
{
    private const int Hour = 3600;

    /// <summary>
    /// Seconds after the end for which matches still count. The game begins none after the end, but a bad connection can delay the
    /// announcement of a match, or lose all messages before its result.
    /// </summary>
    private const int LateMatchTime = 10 * 60;

    private UserChampionship? Active => context.ChampionshipRows.FirstOrDefault(run => run.Active);

    public IEnumerable<UserChampionship> ChampionshipsToSend
    {
        get
        {
            if (Active is { } run)
            {
                var secondsLeft = context.Progress.ChampionshipEnds - context.Time.Now;
                run.RemainingTime = (int)Math.Max(0, (secondsLeft + Hour - 1) / Hour);
                run.EndTime = context.Time.ToGameTime(context.Progress.ChampionshipEnds);
            }
            return context.ChampionshipRows;
        }
    }

    /// <summary>
    /// Items that can be won in championships. Includes those that the user has won in the latest championship, whose screen still shows
    /// them.
    /// </summary>
    public IEnumerable<ChampionshipReward> Prizes => context.WonPrizes.Concat(OpenPrizes);

    /// <summary>Items that can be won in championships and that the user doesn't have yet.</summary>
    private IEnumerable<ChampionshipReward> OpenPrizes =>
        from prize in context.Catalogue.ChampionshipRewards
        where !context.Collection.Has(prize.RewardKind, ItemOf(prize))
        select new ChampionshipReward
        {
            ChampionshipId = prize.ChampionshipId,
            UserChampionshipId = Active is { } run && run.ChampionshipId == prize.ChampionshipId ? run.Id : 0,
            StageIndex = prize.StageIndex, RewardType = prize.RewardType, RewardId = prize.RewardId, RewardQuantity = prize.RewardQuantity,
        };

    /// <summary>Id of the current stage's stadium; 0 if no championship is running.</summary>
    public int Stadium => Active is { } run ? StageOf(run)?.LevelId ?? 0 : 0;

    /// <summary>True if the next match counts: there are lives and time left, and the user can pay the stake.</summary>
    public bool MayPlay => Active is { Lives: > 0 } run && context.Time.Now < context.Progress.ChampionshipEnds + LateMatchTime
        && StageOf(run) is { IsMatch: true } stage && stage.EntryFee <= context.Money.Coins;

    private bool TimeIsUp => context.Progress.ChampionshipEnds <= context.Time.Now;

    /// <summary>True if the user can begin the championship: it is the first, or the previous one is completed.</summary>
    private bool IsOpen(Championship championship) =>
        championship.Index == 0
        || context.ChampionshipRows.Any(done => done.Completed && Find(done.ChampionshipId)?.Index == championship.Index - 1);

    /// <summary>Begins a championship, for its entry fee.</summary>
    public void Begin(int id)
    {
        if (Active is not null || Find(id) is not { } championship) return;
        if (!IsOpen(championship) || !context.Wallet.Pay(championship.EntryFee)) return;
        var run = context.ChampionshipRows.FirstOrDefault(run => run.ChampionshipId == id)
            ?? context.ChampionshipRows.Add(new UserChampionship { ChampionshipId = id });
        (run.Active, run.CurrentStage, run.BowlProgress, run.Lives) = (true, 0, 0, UserChampionship.MaxLives);
        run.BowlId = BowlOf(championship).Id;
        context.WonPrizes.Clear();
        context.Progress.ChampionshipEnds = context.Time.Now + championship.ExpirationHours * Hour;
    }

    public void Quit()
    {
        if (Active is { } run) run.Active = false;
        context.Draft.End([]);
    }

    public void RefreshLives()
    {
        if (Active is { Lives: 0 } run) run.Lives = UserChampionship.MaxLives;
    }

    /// <summary>
    /// Buys more time if the game shows that the time is up. Otherwise continues the championship after a stage without a match: gives the
    /// prize or ends the draft, and enters the next stage.
    /// </summary>
    /// <param name="picks">Ids of the drafted players; only −1 if the request doesn't come from a draft.</param>
    /// <param name="shownHours">Remaining hours that the game shows; null if unknown. They may have run out since.</param>
    public void Continue(int[] picks, int? shownHours)
    {
        if (Active is not { } run || Find(run.ChampionshipId) is not { } championship || StageOf(run) is not { } stage) return;
        if (picks is [-1] && (shownHours is { } hours ? hours == 0 : TimeIsUp))
        {
            if (!TimeIsUp) return; // a repeated request: the first one has already bought more time
            if (context.Wallet.Pay(championship.ContinueCost))
                context.Progress.ChampionshipEnds = context.Time.Now + championship.ExpirationHours * Hour;
        }
        else if (!stage.IsMatch)
        {
            // A draft sends the user's picks. A request without picks only repeats the one for the previous stage's prize.
            if ((StageType)stage.StageType == StageType.Draft && picks is [-1]) return;
            GivePrize(stage);
            context.Draft.End(picks);
            EnterNextStage(run);
        }
    }

    /// <summary>
    /// Records the result of a match. After a win, the user gets the stage's entry fee in coins and a life, and enters the next stage.
    /// After a defeat, the user pays the fee and loses a life. A draw changes nothing.
    /// </summary>
    public void Record(MatchResult result)
    {
        if (Active is not { } run || StageOf(run) is not { IsMatch: true } stage || result.Outcome == Outcome.Draw) return;
        run.Touchdowns += result.Touchdowns;
        run.FieldGoals += result.FieldGoals;
        if (result.Outcome == Outcome.Defeat)
        {
            context.Wallet.Add(0, -stage.EntryFee);
            run.Losses++;
            run.Lives = Math.Max(0, run.Lives - 1);
            return;
        }
        context.Wallet.Add(0, stage.EntryFee);
        run.Wins++;
        run.Winnings += stage.EntryFee;
        run.Lives = Math.Min(UserChampionship.MaxLives, run.Lives + 1);
        if ((StageType)stage.StageType == StageType.Cup) run.BowlProgress++;
        EnterNextStage(run);
    }

    private void EnterNextStage(UserChampionship run)
    {
        run.CurrentStage++;
        if (StageOf(run) is { } next)
        {
            if ((StageType)next.StageType == StageType.Draft && !context.Draft.Begin()) EnterNextStage(run);
            return;
        }
        run.Active = false;
        if (run.Completed) return; // The user has won this championship before, and gets its coins only once.
        run.Completed = true;
        context.Wallet.Add(0, BowlOf(Find(run.ChampionshipId)!).RewardCoins);
    }

    private void GivePrize(ChampionshipStage stage)
    {
        if (OpenPrizes.FirstOrDefault(prize => (prize.ChampionshipId, prize.StageIndex) == (stage.ChampionshipId, stage.Index)) is { } own)
        {
            context.Store.Give(own.RewardKind, ItemOf(own), own.RewardQuantity);
            context.WonPrizes.Add(own);
            return;
        }
        switch (stage.RewardKind)
        {
            case Kind.Cash or Kind.Coins or Kind.DoubleCash: context.Store.Give(stage.RewardKind, null, stage.RewardQuantity); break;
            case Kind.Chest: // The first pack opens at once. The game requests the others one after another.
                for (var i = 0; i < stage.RewardQuantity; i++)
                {
                    var pack = DrawPack(stage.LevelId);
                    if (i == 0) context.Packs.Open(pack);
                    else context.Packs.AddOwedPack(pack, announce: true);
                }
                break;
        }
    }

    /// <summary>
    /// Picks a random pack of the stadium. If it is too common, returns the stadium's pack of the second-highest rarity instead. A
    /// championship must be worth more than a single match.
    /// </summary>
    private Chest DrawPack(int levelId)
    {
        var packs = context.Catalogue.VictoryRewards.Where(row => row.LevelId == levelId)
            .Select(row => context.Catalogue.Chest(row.ChestId));
        var least = packs.OrderByDescending(static pack => pack.Rarity).ElementAtOrDefault(1) ?? context.Catalogue.Chest("Rookie");
        return context.Packs.DrawForStadium(levelId) is { } drawn && drawn.Rarity > least.Rarity ? drawn : least;
    }

    private Item ItemOf(ChampionshipReward prize) => context.Catalogue.FindItem(prize.RewardKind, prize.RewardId)!;
    private Championship? Find(int id) => context.Catalogue.Championships.ById(id);
    private ChampionshipStage? StageOf(UserChampionship run) => Array.Find(context.Catalogue.ChampionshipStages,
        stage => stage.ChampionshipId == run.ChampionshipId && stage.Index == run.CurrentStage);
    private ChampionshipBowl BowlOf(Championship championship) =>
        context.Catalogue.ChampionshipBowls.First(bowl => bowl.Index == championship.Index);
}
