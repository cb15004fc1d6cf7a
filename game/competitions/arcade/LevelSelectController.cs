namespace FumbleStar;

/// <summary>
/// The row of arcade machines, one for each stadium. Machines unlocked since the user's last visit play their unlock animation.
/// </summary>
public sealed class LevelSelectController : Component
{
    /// <summary>Key of the preference that holds the user's level at the last visit.</summary>
    public const string SeenKey = "ArcadeLevelSeen";

    private Level[] levels = [];
    private LevelSelectCardController[] levelCards = [];

    public MinimalScrollViewController Row { get; private set; } = null!;

    /// <summary>Raised when another arcade machine comes to the middle of the row, and when the machines have been updated.</summary>
    public readonly Listeners OnLevelChanged = new();

    /// <summary>The arcade machine in the middle of the row.</summary>
    public LevelSelectCardController Card => levelCards[Row.Current];

    private static int UserLevel => CurrentUser.Instance.user?.Stats?.UserLevel ?? 1;

    public static LevelSelectController AddTo(DrawnPart row) =>
        row.Object.AddComponent<LevelSelectController>(select => select.Row = row.Carousel("machineRolls"));

    protected override void OnWake()
    {
        levels = [.. ItemCollection.Instance.Levels
            .Where(static level => !level.HideFromUsers)
            .OrderBy(static level => level.DisplayIndex)];
        levelCards = new LevelSelectCardController[levels.Length];
        var firstClosed = Array.FindIndex(levels, static level => level.DisplayIndex > UserLevel);
        Row.AssignContent(levels.Length, (place, i) =>
        {
            levelCards[i] = place.Object.AddComponent<LevelSelectCardController>(card =>
                (card.level, card.stuck) = (levels[i], i == firstClosed));
            return levelCards[i].Ring;
        }, FirstLevel());
        Row.onFocusChanged.Add(_ => ShowFocus());
    }

    /// <summary>Index of the machine played last. If that one is locked or unknown, the last unlocked one.</summary>
    private int FirstLevel()
    {
        var last = GameSettings.Instance.GetRecord<Level>(FS2Settings.ARCADE_LEVEL_KEY);
        // A league match can be in a stadium that is still locked in this menu.
        var known = Array.FindIndex(levels, level => level.Id == last?.Id && level.DisplayIndex <= UserLevel);
        return known >= 0 ? known : Array.FindLastIndex(levels, static level => level.DisplayIndex <= UserLevel);
    }

    protected override void OnStart()
    {
        Row.MoveSidesIn();
        var seen = LocalStore.Preferences.GetInt(SeenKey);
        LocalStore.Preferences.SetInt(SeenKey, UserLevel);
        if (seen > 0)
            foreach (var card in levelCards.Where(card => card.level.DisplayIndex > seen && card.level.DisplayIndex <= UserLevel))
                StartRoutine(Wait.For(card.StartRoutine(card.Unlock())).Then(ShowFocus));
    }

    /// <summary>Updates all machines to the stadiums' data and the user's level.</summary>
    public void DrawLevels()
    {
        foreach (var card in levelCards) card.DrawLevelCard();
        ShowFocus();
    }

    private void ShowFocus()
    {
        foreach (var card in levelCards)
        {
            if (card == Card) card.Grow();
            else card.Shrink();
        }
        OnLevelChanged.Invoke();
    }
}
