namespace FumbleStar;

/// <summary>The board that is always seen: names, score, clock, and a line for what has just happened.</summary>
public sealed class Scoreboard : Component
{
    private static Scoreboard? present;

    public static Scoreboard? instance => present.OrNull();

    public Label? Team1NameTxt, Team1ScoreTxt, Team2NameTxt, Team2ScoreTxt, TimerTxt;
    public Color TimerNormalColor = Color.White, TimerWarningColor = Color.Html("#ff5a3c");
    public int WarnRemainingTime = 3; // seconds of the shown clock
    public bool showLerpScore = true;
    public Orvane.UI.PopupPanelController? ScoreboardTickerPanel;

    protected override void OnWake()
    {
        instance?.Object.Destroy();
        present = this;
    }

    public void SetTicker(string text, float tickDistance, float tickTime) { }

    /// <summary>Counts the scoring team's points up to the new score.</summary>
    public void SetLerpScore(bool team2, int team1Score, int team2Score, int newScore) { }
}
