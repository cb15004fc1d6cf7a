namespace FumbleStar;

/// <summary>Panel with the details of a stage: its name, entry fee and prize.</summary>
internal sealed class ChampionshipStageInfo
{
    private static readonly Color lostTint = new(0.75f, 0.75f, 0.75f, 0.75f);

    private readonly DrawnPart info;

    public ChampionshipStageInfo(DrawnPart info)
    {
        this.info = info;
        var lost = info.Text("lost").Sized(290, 112).Placed(192, 18);
        (lost.Wraps, lost.Vertical) = (true, VerticalAlignment.Middle);
    }

    public void Show(ChampionshipStageController card, UserChampionship? run)
    {
        var (stage, isMatch, isLost) = (card.championshipStage, card.championshipStage.IsMatch, IsLost(card, run));
        info.Object.SetActive(true);
        info.Show(["number", "name"], !isLost);
        info.Show("lost", isLost);
        info.Picture("view").Sprite = SpriteManager.Instance.GetLevelSprite(card.Level?.ThumbnailName);
        info.Picture("view").Color = isLost ? lostTint : Color.White;
        info.Text("number").Text = isMatch ? $"{card.Name} OF {card.stageCount}" : stage.Name.ToUpperInvariant();
        info.Text("name").Text = stage.EntryFee > 0 ? $"ENTRY FEE: {stage.EntryFee}\nPRIZE: {2 * stage.EntryFee}"
            : isMatch ? NameOf(stage)
            : PrizeOf(card);
    }

    /// <param name="coins">Coins that the trophy has brought. 0 hides the panel, for a trophy that was won before.</param>
    public void ShowTrophy(Championship championship, int coins)
    {
        info.Object.SetActive(coins > 0);
        info.Show(["number", "name"]);
        info.Show("lost", false);
        var view = info.Picture("view");
        view.Sprite = SpriteManager.Instance.GetChampionshipSprite(championship.ShortCode);
        (view.KeepAspect, view.Color) = (true, Color.White);
        (info.Text("number").Text, info.Text("name").Text) = ("YOUR TROPHY", $"+{coins} COINS");
    }

    /// <summary>True for a bowl game that the user can't reach any more, as the time ran out before the previous one was won.</summary>
    private static bool IsLost(ChampionshipStageController card, UserChampionship? run) =>
        card.Type == StageType.Cup && run is { Active: true, RemainingTime: <= 0 } && run.BowlProgress < card.stageIndex - 1;

    private static string NameOf(ChampionshipStage stage)
    {
        const int oneLine = 11; // letters that fit on one line
        var name = stage.Name.ToUpperInvariant();
        return name.Length > oneLine ? name.InTwoLines() : name;
    }

    private static string PrizeOf(ChampionshipStageController card)
    {
        var stage = card.championshipStage;
        return (stage.RewardKind, stage.RewardQuantity) switch
        {
            _ when card.Type == StageType.Draft => "NEW PLAYERS\nFOR YOUR TEAM",
            _ when card.PrizeItem is { } item => $"{item.FirstName}\n{item.SecondName}".ToUpperInvariant(),
            (Kind.Cash, var cash) => $"{cash} CASH",
            (Kind.Coins, var coins) => $"{coins} COINS",
            (_, > 1 and var packs) => $"{packs} PACKS FULL\nOF THINGS",
            _ => "A PACK FULL\nOF THINGS",
        };
    }
}
