namespace FumbleStar;

/// <summary>Which packs a win in a stadium may bring, and how likely.</summary>
public sealed class LevelRewardController : PopupView
{
    private static readonly string[] places = ["pack-rookie", "pack-pro", "pack-elite"];

    private VictoryReward[] levelRewards = [];

    protected override string Drawing => "arcade-packs";
    protected override Control First => Page.Button("got-it");

    public static void DrawPanel(IEnumerable<VictoryReward> victoryRewards) =>
        MenuPopupManager.instance!.Open<LevelRewardController>(panel => panel.levelRewards = [.. victoryRewards]);

    protected override void Build()
    {
        ClosedBy("got-it", "close");
        var level = ItemCollection.Instance.Levels.ById(levelRewards.FirstOrDefault()?.LevelId ?? 0);
        Page.Text("title").Text = level?.FirstName.ToUpperInvariant() ?? "PACKS";
        ShowPacks(Page, levelRewards, static (reward, chest) => $"{reward.Chance}% CHANCE OF\n{chest.Name.ToUpperInvariant()} PACK");
        // Fewer than three stand in the middle.
        var missing = places.Length - levelRewards.Length;
        foreach (var place in places) Page[place].Box.AnchoredPosition += new Vector2(missing * 190, 0);
    }

    /// <summary>Puts the packs into the three places of a drawing; those that are left over go.</summary>
    internal static void ShowPacks(Drawn around, VictoryReward[] rewards, Func<VictoryReward, Chest, string> words)
    {
        for (var i = 0; i < places.Length; i++)
        {
            var chest = i < rewards.Length ? Array.Find(ItemCollection.Instance.Chests, chest => chest.Id == rewards[i].ChestId) : null;
            around.Show(places[i], chest is not null);
            if (chest is null) continue;
            around[places[i]].Text("chance").Text = words(rewards[i], chest);
            var pack = around[places[i]].Picture("pack");
            pack.Sprite = Widgets.Sprite($"Store/{chest.Name}");
            pack.Object.MovesLike("pack").SetTrigger(chest.Name);
        }
    }

    internal static VictoryReward[] Of(Level level) => Array.FindAll(ItemCollection.Instance.VictoryRewards, reward => reward.LevelId == level.Id);
}
