namespace FumbleStar;

/// <summary>
/// All places where the score and the clock are read: the scoreboard that is always there, and the panels of leagues, tournaments
/// and knockout games, which come and go. What a scene does not have is left out.
/// </summary>
public sealed class ScoreDisplays : Component
{
    /// <summary>Seconds after the ball has gone in which small scores still make way for it.</summary>
    private const float BallGone = 4.5f;

    private const float SubtitleDelay = 1;
    private const float FlashTime = 1;
    private const float TickDistance = 30, TickTime = 0.1f;
    private const string SuddenDeathClock = " E:T ";

    /// <summary>Colours brighter than this need dark letters.</summary>
    private const int BrightGround = 200;

    /// <summary>One team's half of the league's panel.</summary>
    public sealed class TeamLabels
    {
        public Label? user, name, code;
        public Label[] scores = [];
        public Graphic[] tints = [];
        public Image? flag;
    }

    // --- Wired where the scene is built ---

    public SceneObject? leagueScores, tournamentScores, koScores;
    public TeamLabels leagueTeam1 = new(), leagueTeam2 = new();
    public Label? leagueNameLabel, leagueNumberLabel;
    public Label[] guiTimerLabels = [], matchQuarterLabels = [];
    public Animator? guiTimerAnimator;                                  // "Appear"
    public Animator? leagueScoresAnimator, leagueMiniScoresAnimator;    // "Show", "Hide", "ShowSuddenDeath"
    public RectTransform? ballHideMiniScoresRect;                       // where the ball would be behind the small scores
    public Color lightBackgroundText = Color.Html("#1d2233");
    public Animator? fieldGoalCounterAnimator;                          // "Show", "Hide"
    public Label? fieldGoalCounterLabel;
    public Label? tournamentGameLabel, tournamentTeam1NameLabel, tournamentTeam2NameLabel;
    public TournamentScoreBarController? tournamentScoreBar1, tournamentScoreBar2;
    public SceneObject? tournamentEmblem;
    public Animator? matchWonAnimator, matchTiedAnimator, matchLostAnimator; // banners, hidden until the end

    // --- What is shown ---

    private bool showingScores, showingMiniScores;
    private bool ballHiddenScores; // the small scores have made way for the ball
    private bool flashing, flashColorState;
    private float flashTimer;
    private Routine? unhiding;

    private static CurrentGame Game => CurrentGame.Instance;
    private static LevelController Match => LevelController.instance!;
    private static LevelSettings Settings => Match.levelSetting;
    private static Scoreboard? Board => Scoreboard.instance;
    private static User? User => CurrentUser.Instance.user;

    private static bool IsLeague => Game.GameType is GameType.League or GameType.Championship;

    // --- Before the match ---

    public void Reset()
    {
        unhiding?.Stop();
        showingScores = showingMiniScores = ballHiddenScores = flashing = flashColorState = false;
        HideBanners();
        if (Board is { TimerTxt: { } clock } board) clock.Color = board.TimerNormalColor;
        StartRoutine(ShowSubtitle());
    }

    /// <summary>The clock first tells what kind of game this is.</summary>
    private IEnumerator<Wait> ShowSubtitle()
    {
        yield return Wait.Seconds(SubtitleDelay);
        var subtitle = Game.GameType switch
        {
            GameType.LocalMultiplayer => "2 PLAYER",
            GameType.Tournament => GameSettings.Instance.GetString(FS2Settings.GAME_DETAIL_KEY),
            GameType.MiniGame or GameType.Social => null,
            var type => type.ToString().ToUpperInvariant(),
        };
        if (subtitle is not null) Write(Board?.TimerTxt, subtitle);
    }

    public void ShowMatch()
    {
        var knockout = Game.GameType == GameType.Knockout;
        Write(Board?.Team1NameTxt, knockout ? "Score" : User?.SecondName ?? Match.team1?.SecondName);
        Write(Board?.Team2NameTxt, knockout ? "Best" : User?.opponent?.SecondName ?? Match.team2?.SecondName);
        if (knockout)
        {
            ShowHighScore();
            if (Board is { } board) board.showLerpScore = false;
        }
        ShowScore();
        ShowTournamentGame();
        if (!Settings.showScores) return;
        var inLeagueStyle = Game.GameType is GameType.LocalMultiplayer or GameType.Championship;
        if (inLeagueStyle || Game.GameType == GameType.Tournament) leagueScores?.SetActive(inLeagueStyle);
        if (inLeagueStyle) FillLeaguePanel();
        if (Game.GameType != GameType.Tournament) return;
        tournamentScores?.SetActive(true);
        Write(tournamentTeam1NameLabel, Match.team1?.SecondName.ToUpperInvariant());
        Write(tournamentTeam2NameLabel, Match.team2?.SecondName.ToUpperInvariant());
    }

    public void ShowHighScore()
    {
        if (Game.GameType == GameType.Knockout && User?.Stats is { } stats) Write(Board?.Team2ScoreTxt, stats.HighScore.ToString());
    }

    private void ShowTournamentGame()
    {
        if (tournamentGameLabel is null) return;
        tournamentGameLabel.Object.SetActive(Game.GameType == GameType.Tournament);
        var wins = User?.TournamentStatus?.ActiveBowlWins ?? 0;
        tournamentGameLabel.Text = wins == 3 ? "FINAL GAME" : $"GAME {wins + 1}";
    }

    private void FillLeaguePanel()
    {
        Fill(leagueTeam1, Match.team1Col1, User?.FirstName, User?.SecondName, User?.DisplayName, User?.Flag);
        var opponent = User?.opponent;
        Fill(leagueTeam2, Match.team2Col1, opponent?.FirstName, opponent?.SecondName, opponent?.DisplayName, opponent?.Flag);
        if (User?.League is { } league)
        {
            Write(leagueNameLabel, Array.Find(ItemCollection.Instance.Leagues, found => found.Id == league.LeagueId)?.LeagueName);
            Write(leagueNumberLabel, $"Game {league.Wins + league.Losses + league.Draws + 1}");
        }
        guiTimerAnimator?.SetTrigger("Appear");
    }

    private void Fill(TeamLabels team, Color color, string? firstName, string? secondName, string? user, string? flag)
    {
        foreach (var tint in team.tints) tint.Color = color;
        if (team.code is not null && color.GetBrightness() > BrightGround) team.code.Color = lightBackgroundText;
        if (firstName is null) return;
        Write(team.name, $"{firstName} {secondName}");
        Write(team.code, firstName[..Math.Min(3, firstName.Length)].ToUpperInvariant());
        Write(team.user, user);
        if (team.flag is not null && Resources.Sprites("Flags").GetValueOrDefault(flag ?? "") is { } picture) team.flag.Sprite = picture;
    }

    // --- Scores ---

    /// <param name="points">What it will add to the score that is shown now.</param>
    public void Announce(string what, Direction scoring, int points)
    {
        var team2 = scoring == Direction.Left;
        Board?.SetTicker($"    {what} ", TickDistance, TickTime);
        Board?.SetLerpScore(team2, Game.Team1Score, Game.Team2Score, (team2 ? Game.Team2Score : Game.Team1Score) + points);
        if (Settings.hideMiniScoresOnScore)
        {
            unhiding?.Stop();
            HideMiniScores();
        }
    }

    public void ShowScore()
    {
        Write(Board?.Team1ScoreTxt, Game.Team1Score.ToString());
        if (Game.GameType != GameType.Knockout) Write(Board?.Team2ScoreTxt, Game.Team2Score.ToString());
        tournamentScoreBar1?.SetPoints(Game.Team1Score);
        tournamentScoreBar2?.SetPoints(Game.Team2Score);
        if (!Settings.showScores) return;
        foreach (var label in leagueTeam1.scores) label.Text = Game.Team1Score.ToString();
        foreach (var label in leagueTeam2.scores) label.Text = Game.Team2Score.ToString();
    }

    public void ShowFieldGoalCounter(int goals)
    {
        Write(fieldGoalCounterLabel, goals.ToString());
        if (Settings.showFieldGoalCounter && fieldGoalCounterAnimator is not null) StartRoutine(ShowCounter(fieldGoalCounterAnimator));
    }

    private static IEnumerator<Wait> ShowCounter(Animator counter)
    {
        yield return Wait.Seconds(Settings.fieldGoalCounterShowDelay);
        counter.SetTrigger("Show");
        yield return Wait.Seconds(Settings.fieldGoalCounterShowTime);
        counter.SetTrigger("Hide");
    }

    // --- The clock ---

    /// <param name="left">Seconds as the clock counts them.</param>
    public void ShowClock(float left)
    {
        MakeWayForBall();
        if (Game.SuddenDeath) return;
        var seconds = (int)MathF.Max(0, left);
        var text = $"{seconds / 60 % 60:00}:{seconds % 60:00}";
        Write(Board?.TimerTxt, text);
        if (IsLeague)
            foreach (var label in guiTimerLabels) label.Text = text;
        Warn(seconds);
    }

    /// <summary>In the last seconds the clock changes its colour every second, and keeps it when they are over.</summary>
    private void Warn(int seconds)
    {
        if (Board is not { TimerTxt: { } clock } board) return;
        if (!flashing && seconds <= board.WarnRemainingTime) (flashing, flashColorState, flashTimer) = (true, true, 0);
        if (!flashing) return;
        flashTimer += Clock.Delta;
        if (flashTimer >= FlashTime) (flashTimer, flashColorState) = (0, !flashColorState);
        clock.Color = flashColorState || seconds == 0 ? board.TimerWarningColor : board.TimerNormalColor;
    }

    public void ShowQuarter(int quarter)
    {
        foreach (var label in matchQuarterLabels) label.Text = quarter switch { 1 => "1st", 2 => "2nd", 3 => "3rd", _ => $"{quarter}th" };
    }

    public void ShowSuddenDeath()
    {
        leagueMiniScoresAnimator?.SetTrigger("ShowSuddenDeath");
        if (Board is { TimerTxt: { } clock } board) (clock.Text, clock.Color) = (SuddenDeathClock, board.TimerWarningColor);
        foreach (var label in guiTimerLabels) label.Text = SuddenDeathClock;
    }

    // --- The end ---

    public void ShowWinner(CurrentGame.WinningTeam winner)
    {
        Write(Board?.TimerTxt, winner switch
        {
            CurrentGame.WinningTeam.Player1 => $"{User?.SecondName ?? Match.team1?.SecondName} WIN!",
            CurrentGame.WinningTeam.Player2 => $"{User?.opponent?.SecondName ?? Match.team2?.SecondName} WIN!",
            _ => "DRAW!",
        });
        BannerOf(winner)?.Object.SetActive(true);
    }

    private Animator? BannerOf(CurrentGame.WinningTeam winner) => winner switch
    {
        CurrentGame.WinningTeam.Player1 => matchWonAnimator,
        CurrentGame.WinningTeam.Player2 => matchLostAnimator,
        _ => matchTiedAnimator,
    };

    /// <summary>The banner makes way for the results.</summary>
    public void HideBanner()
    {
        foreach (var banner in (ReadOnlySpan<Animator?>)[matchWonAnimator, matchTiedAnimator, matchLostAnimator])
            if (banner is { ActiveAndEnabled: true }) banner.SetTrigger("Hide");
    }

    private void HideBanners()
    {
        foreach (var banner in (ReadOnlySpan<Animator?>)[matchWonAnimator, matchTiedAnimator, matchLostAnimator]) banner?.Object.SetActive(false);
    }

    // --- Big scores before the kick-off, small ones during play ---

    public void ShowScores()
    {
        if (!Settings.showBigScores) return;
        SetOthers(true);
        if (!IsLeague) return;
        leagueScoresAnimator?.SetTrigger("Show");
        showingScores = true;
        unhiding?.Stop();
        if (showingMiniScores) HideMiniScores();
    }

    public void HideScores()
    {
        SetOthers(false);
        if (!IsLeague || !showingScores) return;
        leagueScoresAnimator?.SetTrigger("Hide");
        showingScores = false;
    }

    private void SetOthers(bool shown)
    {
        if (Game.GameType == GameType.Knockout) koScores?.SetActive(shown);
        if (Game.GameType != GameType.Tournament) return;
        tournamentScores?.SetActive(shown);
        tournamentEmblem?.SetActive(shown);
    }

    public void Kickoff()
    {
        HideScores();
        RestartRoutine(ref unhiding, ShowMiniScoresLater(Wait.RealSeconds(Settings.showMiniScoresAfterSeconds)));
    }

    public void ShowMiniScores()
    {
        if (!IsLeague || leagueMiniScoresAnimator is null || showingScores || showingMiniScores) return;
        leagueMiniScoresAnimator.SetTrigger("Show");
        showingMiniScores = true;
    }

    public void HideMiniScores()
    {
        if (!IsLeague || leagueMiniScoresAnimator is null || !showingMiniScores) return;
        leagueMiniScoresAnimator.SetTrigger("Hide");
        showingMiniScores = false;
    }

    private IEnumerator<Wait> ShowMiniScoresLater(Wait delay)
    {
        yield return delay;
        unhiding = null;
        ballHiddenScores = false;
        ShowMiniScores();
    }

    /// <summary>Nobody should lose sight of a ball behind the small scores.</summary>
    private void MakeWayForBall()
    {
        if (!Settings.hideMiniScoresWhenBallMovesBehind || ballHideMiniScoresRect is null || Match.ball.OrNull() is not { } ball) return;
        if (Match.cameraFollow?.eye is not { } camera) return;
        if (Covers(ballHideMiniScoresRect, camera.WorldToScreen(ball.rb.Transform.Position)))
        {
            if (ballHiddenScores || !showingMiniScores) return;
            HideMiniScores();
            ballHiddenScores = true;
        }
        else if (ballHiddenScores && unhiding is null) RestartRoutine(ref unhiding, ShowMiniScoresLater(Wait.Seconds(BallGone)));
    }

    private static bool Covers(RectTransform place, Vector2 point)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        place.GetWorldCorners(corners);
        return point.X >= corners[0].X && point.X <= corners[2].X && point.Y >= corners[0].Y && point.Y <= corners[2].Y;
    }

    private static void Write(Label? label, string? text)
    {
        if (label is not null) label.Text = text ?? "";
    }
}
