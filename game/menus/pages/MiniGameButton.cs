namespace FumbleStar;

/// <summary>The button for the kicking game that every third league match unlocks. It says how many matches are missing.</summary>
internal sealed class MiniGameButton(DrawnPart button)
{
    private static readonly Color lockedTint = Color.Html("#9298ad"); // tint of the blue button while the game is locked
    private static readonly Color openColor = Color.Html("#ef4b4b"); // colour of the badge while the game is unlocked

    private readonly TooltipController hint = button.Object.AddComponent<TooltipController>();

    private static int MatchesMissing(User user) => UserLeague.GamesForMiniGame - (user.League?.GetMiniGameProgress() ?? 0);

    public void Show(User user)
    {
        var open = KickingProgress.PaidGameWaits;
        // The user may have finished the game on another machine. Otherwise the next paid game would continue this one.
        if (user.Stats is { MiniGameWaits: false }) KickingProgress.Delete();
        button.Picture().Color = open ? Color.White : lockedTint;
        button["count"].Picture().Color = open ? openColor : Palette.Ink;
        button.Text("count").Text = open ? "PLAY IT!"
            : MatchesMissing(user) is var missing and > 1 ? $"IN {missing} MATCHES"
            : "IN 1 MATCH";
        button.Object.GetOrAddComponent<MenuButtonController>().AnimationFX =
            open ? MenuButtonController.ButtonAnimationFX.Wobble : MenuButtonController.ButtonAnimationFX.None;
    }

    /// <summary>Starts or continues the kicking game, or says how many more matches unlock it.</summary>
    public void Play()
    {
        if (CurrentUser.Instance.user is not { } user) return;
        var paidGames = Array.FindAll(ItemCollection.Instance.MiniGames, static game => game.Type == MiniGame.MiniGameType.Bonus);
        if (KickingProgress.PaidGameWaits) KickingGames.Load(paidGames.ById(KickingProgress.Saved?.GameId ?? 0) ?? paidGames[0]);
        else
            hint.ShowTooltip(MatchesMissing(user) is var missing and > 1 ? $"{missing} MORE MATCHES" : "ONE MORE MATCH");
    }
}
