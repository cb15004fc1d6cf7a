using Orvane.Audio;

namespace FumbleStar;

/// <summary>
/// Animates the stakes of a match. Before the match, both stakes fly into a pot. After it, the pot flies to the winner, perhaps with a
/// pack. Callers wait for <see cref="betLerpFinished"/> or <see cref="coinsDestroyed"/>.
/// </summary>
public sealed class CoinBurstController : InterfaceComponent
{
    // Seconds. After StartDelay, each coin is thrown up, stays in the air for HangTime, and flies to its target.
    // It fades in within FadeTime.
    private const float StartDelay = 1.3f, ThrowTime = 1, HangTime = 1, FlightTime = 1, FadeTime = 0.5f;

    private const float SpreadSideways = 200, SpreadUp = 75; // largest random changes to burstStrength, in canvas units
    private const float CoinSize = 76, PackSize = 128, PackScaleInMiddle = 4, PackScaleAtWinner = 0.5f;

    private static readonly (string Pack, Color Color)[] packGlows = [("Elite", Color.Html("#ffc531")), ("Pro", Color.Html("#b49af0"))];
    private static readonly Color usualGlow = Color.Html("#5fd3ff");

    // --- Settings, chosen by the screen ---

    public RectTransform leftOrigin = null!, rightOrigin = null!; // places of the user's and the opponent's stake
    public RectTransform pot = null!;
    public Label? userLabel, opponentLabel, betLabel;
    public float pace = 1;                              // speed factor of the animation
    public int maxCoins = 5;                            // number of coins that fly from each place
    public Vector2 burstStrength = new(240, 150);
    public float minLerpTime = 1.5f, maxLerpTime = 5;   // shortest and longest time in seconds in which a label counts to its new amount
    public int cashIncrement = 1000;                    // amount that a label counts in cashIncrementDuration seconds
    public float cashIncrementDuration = 0.3f;          // real seconds in which a label counts one cashIncrement

    // --- State ---

    public bool coinsDestroyed;  // true once all coins have reached their target
    public bool betLerpStarted;  // true once the first coin has arrived, and the amount at its target counts up
    public bool betLerpFinished; // true once that amount is complete, and all coins have arrived
    public bool firstGame; // true for the user's first match, which has no stake
    public int entryFee, rewardCoins;

    private readonly List<RectTransform> coins = [];
    private string coinSprite = "icon-coin";
    private string? chestName;
    private Transform coinLayer = null!;

    protected override void OnWake()
    {
        var order = GetComponentInParent<Canvas>()!.SortingOrder + 2000;
        var layer = new SceneObject("Coins", Transform).AddComponent<Canvas>(canvas => canvas.SortingOrder = order);
        coinLayer = layer.FillingParent().Transform;
    }

    // --- Stakes ---

    /// <summary>Sets the stakes for a match in a stadium.</summary>
    public void SetLevel(Level level)
    {
        SetStakes(level);
        ShowNumber(userLabel, entryFee);
        ShowNumber(opponentLabel, entryFee);
    }

    public void SetStage(ChampionshipStage stage)
    {
        (entryFee, rewardCoins, coinSprite) = (stage.EntryFee, 2 * stage.EntryFee, "icon-coin");
        ShowNumber(userLabel, entryFee);
        ShowNumber(opponentLabel, entryFee);
    }

    /// <summary>Fills the pot for the winner of a match in a stadium.</summary>
    public void SetLevelReward(Level level)
    {
        if (firstGame) (entryFee, rewardCoins) = (0, 0);
        else SetStakes(level);
        ShowNumber(betLabel, rewardCoins);
    }

    private void SetStakes(Level level)
    {
        var inCash = level.EntryFeeCoins == 0;
        (entryFee, coinSprite) = inCash ? (level.EntryFeeCash, "icon-cash") : (level.EntryFeeCoins, "icon-coin");
        rewardCoins = level.RewardId;
    }

    public void HideBets()
    {
        leftOrigin.Object.SetActive(false);
        rightOrigin.Object.SetActive(false);
        ShowNumber(betLabel, 0);
        ShowNumber(opponentLabel, 0);
    }

    /// <summary>Prepares for another animation. Without this, its coins would arrive, but no amount would count up.</summary>
    public void ResetController() => betLerpStarted = betLerpFinished = firstGame = false;

    /// <summary>Stops the animation and removes all coins.</summary>
    public void Abort()
    {
        StopRoutines();
        foreach (var coin in coins) coin.Object.Destroy();
        coins.Clear();
    }

    // --- Before the match ---

    /// <summary>Lets both stakes fly into the pot.</summary>
    public void StartBurst() => StartRoutine(BurstBets());

    private IEnumerator<Wait> BurstBets()
    {
        betLerpFinished = false;
        ShowNumber(betLabel, 0);
        yield return Wait.RealSeconds(StartDelay / pace);
        for (var i = 0; i < maxCoins; i++)
        {
            Throw(leftOrigin, left: true);
            Throw(rightOrigin, left: false);
            StartRoutine(Count(userLabel, entryFee, 0));
            StartRoutine(Count(opponentLabel, entryFee, 0));
            if (i % 2 == 1) PlaySound("coinSpawnSFX");
            yield return Wait.RealSeconds(World.CosmeticRandom.Range(0.05f, 0.1f) / pace);
        }
        if (coins.Count > 0) coinsDestroyed = false;

        void Throw(RectTransform origin, bool left)
        {
            var chance = World.CosmeticRandom;
            var aside = burstStrength.X + chance.Range(-SpreadSideways, SpreadSideways);
            var way = new Vector2(left ? -aside : aside, burstStrength.Y + chance.Range(-SpreadUp, SpreadUp));
            Fly(Spawn(coinSprite, CoinSize, origin), way, pot, betLabel);
        }
    }

    // --- After the match ---

    /// <summary>Lets the pot fly to the winner.</summary>
    /// <param name="chestName">Pack that the user gets for a win; null for none.</param>
    public void StartReward(bool userWon, string? chestName)
    {
        this.chestName = chestName is "" or "Starter" ? "Rookie" : chestName;
        StartRoutine(BurstReward(userWon));
    }

    private IEnumerator<Wait> BurstReward(bool userWon)
    {
        var (winner, label) = userWon ? (leftOrigin, userLabel) : (rightOrigin, opponentLabel);
        var chance = World.CosmeticRandom;
        ShowNumber(betLabel, rewardCoins);
        yield return Wait.RealSeconds(StartDelay / pace);
        for (var i = 0; i < maxCoins && !firstGame; i++)
        {
            var way = new Vector2(chance.Range(-50 - burstStrength.X, burstStrength.X + 50), burstStrength.Y + chance.Range(175f, 275f));
            Fly(Spawn(coinSprite, CoinSize, pot), way, winner, label);
            StartRoutine(Count(betLabel, rewardCoins, 0));
            if (i % 2 == 1) PlaySound("coinSpawnSFX");
            yield return Wait.RealSeconds(chance.Range(0.05f, 0.1f));
        }
        if (userWon && chestName is not null)
        {
            yield return Wait.RealSeconds(chance.Range(0.05f, 0.1f));
            FlyPack(winner, label);
        }
        if (coins.Count > 0) coinsDestroyed = false;
    }

    /// <summary>Shows the pack in the middle of the screen, then lets it fly to the winner.</summary>
    private void FlyPack(RectTransform winner, Label? label)
    {
        var light = Array.Find(packGlows, known => known.Pack == chestName) is { Pack: not null } known ? known.Color : usualGlow;
        var pack = Spawn("glow", 2 * PackSize, pot, light);
        var picture = new SceneObject("Pack", pack).AddComponent<Image>().Sized(PackSize, PackSize).Pinned(Anchors.Center);
        picture.Sprite = SpriteManager.Instance.GetPackSprite(chestName);
        (picture.Color, picture.CatchesPointers) = (Color.White.WithAlpha(0), false);
        World.Tweens.Fade(picture, 1, FadeTime).OnRealTime();
        World.Tweens.Sequence(this).OnRealTime()
            .Append(World.Tweens.MoveAnchored(pack, default, 1.5f).Ease(Curve.Out)).Join(World.Tweens.Scale(pack, PackScaleInMiddle, 1.5f))
            .Pause(2.5)
            .Append(World.Tweens.MoveAnchored(pack, RectTransform.OffsetTo(winner), 1)).Join(World.Tweens.Scale(pack, PackScaleAtWinner, 1))
            .Pause(1)
            .Then(() => Arrive(pack, label));
        PlaySound("coinSpawnSFX");
    }

    // --- Coins ---

    private RectTransform Spawn(string sprite, float size, RectTransform origin, Color? color = null)
    {
        var coin = Widgets.Icon(coinLayer, sprite, size).Pinned(Anchors.Center);
        coin.RectTransform.AnchoredPosition = RectTransform.OffsetTo(origin);
        coin.Color = (color ?? Color.White).WithAlpha(0);
        World.Tweens.Fade(coin, 1, FadeTime / pace).OnRealTime();
        coins.Add(coin.RectTransform);
        return coin.RectTransform;
    }

    private void Fly(RectTransform coin, Vector2 way, RectTransform destination, Label? label)
    {
        World.Tweens.Turn(coin, new Vector3(0, 1080, 0), 2 / pace).After(0.5 / pace).OnRealTime();
        World.Tweens.Sequence(this).OnRealTime()
            .Append(World.Tweens.MoveAnchored(coin, coin.AnchoredPosition + way, ThrowTime / pace).Ease(Curve.Out))
            .Pause(HangTime / pace)
            .Append(World.Tweens.MoveAnchored(coin, RectTransform.OffsetTo(destination), FlightTime / pace))
            .Then(() => Arrive(coin, label));
    }

    /// <summary>Removes a coin that has reached its target. When the first coin arrives, the label begins to count.</summary>
    private void Arrive(RectTransform coin, Label? label)
    {
        if (!coins.Remove(coin)) return; // removed by Abort
        AudioManager.instance?.PlayClip(World.PickVariant(Resources.Sounds("coinSFX")), 1);
        if (!betLerpStarted) StartRoutine(CountAll());
        betLerpStarted = true;
        coin.Object.Destroy();
        if (coins.Count == 0) coinsDestroyed = true;

        IEnumerator<Wait> CountAll()
        {
            yield return Wait.For(StartRoutine(Count(label, 0, firstGame ? 0 : rewardCoins)));
            yield return Wait.For(() => coins.Count == 0);
            betLerpFinished = true;
        }
    }

    private IEnumerator<Wait> Count(Label? label, int from, int to)
    {
        var duration = Math.Clamp(cashIncrementDuration * ((to - from) / cashIncrement), minLerpTime, maxLerpTime) / pace;
        for (var elapsed = 0f; elapsed < duration; elapsed += Clock.RealDelta)
        {
            ShowNumber(label, (int)MathF.Round(float.Lerp(from, to, elapsed / duration)));
            yield return Wait.NextFrame;
        }
        ShowNumber(label, to);
    }

    private static void ShowNumber(Label? label, int number)
    {
        if (label.OrNull() is { } known) known.Text = number.ToAbbreviatedString(10_000);
    }

    private static void PlaySound(string name) => AudioManager.instance?.PlayClip(Resources.Sound(name), 1);
}
