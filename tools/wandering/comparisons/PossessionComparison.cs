namespace Tools;

/// <summary>
/// Compares the user's items, packs, trophies and levels in the server's data with the screen. Each one that is new since the last visit to
/// the home screen must have been shown. Items that were shown must exist. Only opened packs may disappear.
/// </summary>
public sealed class PossessionComparison : ServerComparison
{
    private const double ReadingInterval = 0.3; // seconds between two readings of the screen; all announcements stay visible for longer

    /// <summary>An item, pack, trophy, level or the like.</summary>
    /// <param name="Words">Text by which the screen announces it.</param>
    /// <param name="Stays">False for packs, which disappear when they are opened.</param>
    /// <param name="IsPrize">True for a prize of a match, which only the match's result shows.</param>
    /// <param name="IsBought">True if it can only be bought.</param>
    private sealed record Possession(string Words, int Amount, bool Stays = true, bool IsPrize = false, bool IsBought = false);

    // The next fields hold what has happened since the last visit to the home screen. shownTexts has all texts that the screen
    // has shown, packTexts only those on reward cards.
    private readonly HashSet<string> shownTexts = [], packTexts = [];
    private readonly HashSet<string> pressedTexts = []; // texts on controls that were pressed
    private bool answersGotLost;
    private bool answersWereLate; // true if the server was late; a purchase is then announced only if its screen is still open
    private bool missedResult; // true if the user never saw the result of a match, the only screen that names its prize

    private Dictionary<string, Possession> lastPossessions = [];
    private int userId;
    private double nextReadingAt;

    protected override void OnBegin() => nextReadingAt = 0;

    public override void OnPressed(Control? control)
    {
        foreach (var label in control?.GetComponentsInChildren<Label>() ?? []) pressedTexts.Add(ScreenTexts.Normalize(label.Text));
    }

    public override void OnClose(bool cut)
    {
        answersGotLost = true; // answers that have not arrived yet are lost
        missedResult |= IsMatchOver;
    }

    public override void OnTick()
    {
        answersGotLost |= World.Web.BadConnection is { DropsAnswers: true };
        answersWereLate |= World.Web.BadConnection is { PendingCount: > 0 };
        if (World.Clock.RealTime < nextReadingAt || MatchBot.CanPlay) return;
        nextReadingAt = World.Clock.RealTime + ReadingInterval;
        missedResult |= IsResultLate;
        foreach (var label in ScreenTexts.Find(World))
        {
            var words = ScreenTexts.Normalize(label.Text);
            shownTexts.Add(words);
            if (label.GetComponentInParent<RewardCardController>() is not null) packTexts.Add(words);
        }
    }

    public override void OnHomeScreen()
    {
        if (CurrentUser.Instance.user is not { NewUserStage: >= User.IntroductionDone } user) return;
        if (Records.Find(user.Id) is not { } file) return;
        var has = Read(file);
        if (userId == user.Id) Compare(has); // no comparison at the first visit, or after the user has created a new account
        CompareTeam(file);
        (userId, lastPossessions) = (user.Id, has);
        shownTexts.Clear();
        packTexts.Clear();
        pressedTexts.Clear();
        answersGotLost = answersWereLate = missedResult = false;
    }

    // --- The server's data ---

    private static Dictionary<string, Possession> Read(User file)
    {
        var has = new Dictionary<string, Possession>();
        foreach (var item in Catalogue)
            if (Array.Find(file.Unlocked!.OfSameKind(item), owned => owned.Equals(item)) is { } owned)
                // The first card unlocks the player, and is not counted in Quantity.
                has[$"{item.GetType().Name} {item.NameWithKind()}"] = new Possession(NameOf(item), item is Player ? owned.Quantity + 1 : 1);
        foreach (var pack in file.UserChests)
        {
            var title = ItemCollection.Instance.Chests.ById(pack.ChestId)!.Title;
            has[$"pack {pack.Id}"] = new Possession(title, 1, Stays: false, IsPrize: true);
        }
        foreach (var cup in file.TournamentStatus?.TrophiesBowl ?? [])
            has[$"the trophy of cup {cup}"] = new Possession("THE CUP IS YOURS!", 1, IsPrize: true);
        foreach (var team in file.userTeams.Where(static team => team.TeamLevel > 1))
            has[$"the level of team {team.TeamIndex}"] = new Possession($"LEVEL {team.TeamLevel}", team.TeamLevel, IsBought: true);
        foreach (var run in file.Championships.Where(static run => run.Completed))
            has[$"championship {run.ChampionshipId}"] = new Possession("CHAMPIONS!", 1);
        if (file.Stats is { UserLevel: var level }) has["the level"] = new Possession($"LEVEL {level}!", level);
        if (League.Of(file) is { } league) has["the league"] = new Possession(ScreenTexts.Normalize(league.LeagueName), league.Number);
        return has;
    }

    private static IEnumerable<Item> Catalogue
    {
        get
        {
            var all = ItemCollection.Instance;
            return
            [
                .. all.Players, .. all.Helmets, .. all.Jerseys, .. all.Pants, .. all.Boots,
                .. all.Emblems, .. all.Levels, .. all.OfflineTeams,
            ];
        }
    }

    private static string NameOf(Item item) => ScreenTexts.Normalize(item.ShortName());

    private void Compare(Dictionary<string, Possession> has)
    {
        foreach (var (name, now) in has)
        {
            var before = lastPossessions.GetValueOrDefault(name)?.Amount ?? 0;
            if (now.Amount > before && !WasShown(now) && !(now.IsPrize && missedResult))
                Report($"{name} was added, but never shown: the server has {now.Amount}, and had {before}");
        }
        foreach (var (name, before) in lastPossessions)
            if (!has.ContainsKey(name) && (before.Stays || !WasShown(before))) Report($"{name} disappeared, and no text announced it");
        var names = has.Values.Select(static possession => possession.Words).ToHashSet();
        foreach (var missing in Catalogue.Select(NameOf).Where(packTexts.Contains).Except(names))
            Report($"{missing} was shown as a reward, but is missing in the server's data");
    }

    /// <summary>
    /// True if the screen has announced a possession, or a bundle that contains it. After a lost answer, it is enough that the user has
    /// pressed a control with its name. After a late or lost answer, things that can only be bought always count as announced.
    /// </summary>
    private bool WasShown(Possession possession)
    {
        string[] texts = [.. shownTexts, .. answersGotLost ? pressedTexts : []];
        return possession.IsBought && (answersGotLost || answersWereLate) || Names(possession.Words)
            || ItemCollection.Instance.Bundles.Any(bundle =>
                IsAmong(possession, bundle.BundleItems) && Names(ScreenTexts.Normalize(bundle.Name)));

        bool Names(string what) => Array.Exists(texts, text => text.Contains(what));
    }

    private static bool IsAmong(Possession possession, BundleItem[] several) =>
        several.Length > 1 && Array.Exists(several, item => item.Describe().Contains(possession.Words));

    /// <summary>Compares players and kits on the team's page with the server's data.</summary>
    private void CompareTeam(User file)
    {
        if (file.userTeams.Find(team => team.TeamIndex == file.ActiveTeam)?.userTeam is not { } team) return;
        if (World.FindComponent<TeamPage>() is not { } page) return;
        var figures = page.GetComponentsInChildren<PlayerCharacterSpriteController>();
        foreach (var figure in figures.Where(static figure => figure.team is { alternateKit: false }))
        {
            if (figure.player!.Id != team.Player1 && figure.player.Id != team.Player2 && figure.player.Id != team.Player3)
                Report($"{figure.player.NameWithKind()} is in the team on the screen, but not in the server's data");
            Item?[] kit = [figure.helmet, figure.jersey, figure.pants, figure.boots];
            foreach (var worn in kit.OfType<Item>().Where(worn => !team.Wears(worn)))
                Report($"{worn.NameWithKind()} is worn on the screen, but not in the server's data");
        }
    }
}
