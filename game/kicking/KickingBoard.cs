namespace FumbleStar;

/// <summary>
/// HUD of a kicking game: its name, the points, the remaining balls, and the points of the last hit. A coin on the progress bar marks the
/// user's best score.
/// </summary>
public sealed class KickingBoard : Component
{
    private const float BarWidth = 344, CoinSize = 50, BallSize = 58, BallStep = 62;
    private const float CountTime = 0.4f, PopTime = 0.25f, ShowTime = 0.9f, PrizeSize = 130, PrizeTime = 2;

    /// <summary>World units between the hit and the label above it, which shows the points of the hit.</summary>
    private const float LabelRise = 1.2f;

    private Image fill = null!, coin = null!;
    private Label score = null!;
    private Image[] balls = [];
    private HeadlineText hitLabel = null!;
    private Routine? hitRoutine;
    private Vector3 hitPlace; // position of the last hit in the world
    private int maxScore, bestScore, shownPoints;

    public static KickingBoard Create(Transform screen, MiniGame game, int balls)
    {
        var place = Widgets.Layer(screen, "Kicking game");
        return place.Object.AddComponent<KickingBoard>(board => board.Build(place.Transform, game, balls));
    }

    private void Build(Transform place, MiniGame game, int number)
    {
        maxScore = game.MaxScore;
        var plate = Widgets.Picture(place, "score-ticker").Sized(636, 138).Pinned(Anchors.UpperLeft, 88, 34);
        Widgets.Icon(plate.Transform, $"Emblems/{game.EmblemName}", 164).Placed(-52, -14);
        Widgets.Caption(plate.Transform, game.FullName().ToUpperInvariant(), 30).Sized(340, 44).Placed(126, 14).Color = Palette.Gold;
        fill = Widgets.Progress(plate.Transform, "gold");
        var track = fill.Transform.Parent!.Object.GetComponent<Image>()!.Sized(BarWidth, 44).Placed(126, 68);
        coin = Widgets.Icon(track.Transform, "icon-coin", CoinSize);
        score = Widgets.Caption(plate.Transform, "0", 70).Sized(140, 110).Placed(482, 10);
        (score.TextStyle, score.Horizontal, score.SmallestSize) = (TextStyles.OnButton, HorizontalAlignment.Center, 40);
        balls =
        [
            .. Enumerable.Range(0, number).Select(ball =>
                Widgets.Icon(place, "icon-ball", BallSize).Pinned(Anchors.UpperLeft, 96 + ball * BallStep, 190)),
        ];

        hitLabel = HeadlineText.Create(place, "", 72);
        hitLabel.Object.SetActive(false);
        var pause = Widgets.IconButton(place, "MenuGameplay/control-pause").Pinned(Anchors.UpperRight, 28, 16).RemoveClickSound();
        pause.Clicked.Add(static () => LevelController.instance?.PauseGame());
        pause.IsSelectable = false;
    }

    protected override void OnStart() => MiniGameController.HideScores();

    /// <param name="bestScore">Score to beat; 0 if there is none.</param>
    /// <param name="points">Points at the start; 0 unless an interrupted game is continued.</param>
    public void Begin(int bestScore, int points, int ballsLeft)
    {
        this.bestScore = bestScore;
        UpdateScore(points);
        ShowBalls(ballsLeft);
        coin.Object.SetActive(bestScore >= Math.Max(points, 1) && bestScore < maxScore);
        coin.Pinned(Anchors.Left, BarWidth * bestScore / maxScore - CoinSize / 2, 0);
        coin.Transform.LocalScale = Vector3.One;
    }

    public void ShowBalls(int left)
    {
        foreach (var (number, ball) in balls.Index()) ball.Color = Color.White.WithAlpha(number < left ? 1 : 0.3f);
    }

    /// <param name="points">Points of this hit.</param>
    /// <param name="total">Points of all hits so far, including this one.</param>
    public void ShowPoints(int points, int total, Vector3 place)
    {
        World.Tweens.CancelAllOf(fill.Object);
        World.Tweens.Value(fill, shownPoints, total, CountTime, UpdateScore).OnRealTime();
        World.Tweens.Pulse(score.Transform, 0.25f, PopTime).OnRealTime();
        if (bestScore > 0 && total > bestScore && total - points <= bestScore) FlyPrizeCoin();
        if (total > bestScore) World.Tweens.Scale(coin.Transform, 0, PopTime).Ease(Curve.InBack).After(CountTime).OnRealTime();
        hitPlace = place;
        RestartRoutine(ref hitRoutine, ShowHitPoints($"+{points}"));
    }

    /// <summary>Keeps the points above the place of the hit while the camera moves.</summary>
    protected override void OnLateFrame()
    {
        if (LevelController.instance?.cameraFollow?.cam is not { } camera) return;
        var place = ((RectTransform)Transform).FromWorld(new Vector3(camera.WorldToScreen(hitPlace + new Vector3(0, LabelRise, 0)), 0));
        hitLabel.Transform.LocalPosition = place with { Z = 0 };
    }

    /// <summary>Celebrates a new best score: a big coin flies from the middle of the screen towards the upper left corner.</summary>
    private void FlyPrizeCoin()
    {
        var prize = Widgets.Icon(Transform, "icon-coin", PrizeSize).Pinned(Anchors.Center);
        prize.Object.AddComponent<WinEffect>().Move();
        prize.Object.Destroy(PrizeTime);
    }

    private void UpdateScore(float points)
    {
        shownPoints = (int)MathF.Round(points);
        score.Text = shownPoints.ToString();
        fill.FillAmount = points / maxScore;
        fill.Enabled = points > 0;
    }

    private IEnumerator<Wait> ShowHitPoints(string text)
    {
        hitLabel.Text = text;
        hitLabel.Object.SetActive(true);
        World.Tweens.PopUp(hitLabel.Transform, PopTime).OnRealTime();
        yield return Wait.RealSeconds(ShowTime);
        World.Tweens.Scale(hitLabel.Transform, 0, PopTime).Ease(Curve.InBack).OnRealTime();
        yield return Wait.RealSeconds(PopTime);
        hitLabel.Object.SetActive(false);
    }
}

/// <summary>Animates a won coin: it pulls back a little, then flies towards the upper left corner of its parent.</summary>
public sealed class WinEffect : Component
{
    private RectTransform? rectTransform; // parent of the coin; the larger it is, the farther the coin flies

    protected override void OnWake() => rectTransform = Transform.Parent as RectTransform;

    public void Move()
    {
        if (rectTransform is null) return;
        var (area, scale) = (rectTransform.Rect, rectTransform.LocalScale);
        var quarter = new Vector3(-area.Width * scale.X, area.Height * scale.Y, 0) / 4;
        Transform.LocalPosition = Vector3.Zero;
        World.Tweens.Sequence(this)
            .Append(World.Tweens.Move(Transform, quarter, 0.75f).Ease(Curve.InBack))
            .Append(World.Tweens.Move(Transform, quarter * 1.5f, 1.25f).Ease(Curve.Linear));
    }
}
