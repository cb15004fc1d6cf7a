namespace FumbleStar;

/// <summary>
/// A player's progress to the next level: the cards collected and needed, its cost and XP, and the button to buy it. Spent cards are
/// counted down.
/// </summary>
public sealed class PlayerTrainingProgressController : InterfaceComponent
{
    private const float CountTime = 0.5f; // real seconds in which the number of cards counts to its new value

    private DrawnPart panel = null!;
    private Image progressBar = null!;
    private Player? player;
    private PlayerProgress progress;
    private float cards; // number of cards on the screen; between the old and the new one while it counts
    private ValueTween? counting;

    public Button Upgrade { get; private set; } = null!;

    /// <param name="panel">Must have texts "level", "cards", "xp" and "cost", a picture "amount" and a button "upgrade".</param>
    public static PlayerTrainingProgressController AddTo(DrawnPart panel) =>
        panel.Object.AddComponent<PlayerTrainingProgressController>(training =>
        {
            (training.panel, training.Upgrade) = (panel, panel.Button("upgrade"));
            training.progressBar = panel.Picture("amount").FillingParent();
            training.progressBar.Style = ImageStyle.FilledHorizontal;
        });

    /// <summary>True while the server hasn't answered the request for the next level.</summary>
    public bool Waiting
    {
        set
        {
            Upgrade.Interactable = !value;
            Move(value ? "Upgrading" : progress.CanLevelUp ? "Upgrade" : "Normal");
        }
    }

    private void Move(string trigger) => panel.Object.GetOrAddAnimator("training").SetTrigger(trigger);

    public void Draw(Player player)
    {
        progress = PlayerProgress.Of(player);
        if (this.player?.Id != player.Id) cards = progress.Cards;
        this.player = player;
        panel.Text("level").Text = $"LEVEL {progress.Level}";
        // At the highest level, this label shows "MAX LEVEL!", for which the label "level" has no room.
        panel.Text("xp").Text = progress.Next is { } next ? $"+{next.XPReward} XP" : progress.ProgressText;
        panel.Text("cost").Text = $"{progress.Next?.Cost}";
        panel.Text("cost").Color = Palette.ForPrice(MenuBarController.CheckBalance(0, progress.Next?.Cost ?? 0));
        panel.Show("upgrade", progress.CanLevelUp);
        progressBar.Sprite = Widgets.Sprite(progress.Next is null ? "progress-fill-gold"
            : progress.CanLevelUp ? "progress-fill-green"
            : "progress-fill-blue");
        Count();
        if (Upgrade.Interactable) Waiting = false;
    }

    private void Count()
    {
        counting?.Cancel();
        var (now, from, filled) = (progress, cards, progressBar.FillAmount);
        Show(0);
        counting = World.Tweens.Value(this, 0, 1, CountTime, Show).OnRealTime();

        void Show(float share)
        {
            (cards, progressBar.FillAmount) = (float.Lerp(from, now.Cards, share), float.Lerp(filled, now.BarFill, share));
            panel.Text("cards").Text = now.Next is null ? "" : (now with { Cards = (int)MathF.Round(cards) }).ProgressText;
        }
    }
}
