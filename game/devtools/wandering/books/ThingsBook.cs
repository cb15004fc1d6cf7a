namespace FumbleStar;

/// <summary>
/// What he has won, found and bought, and how far he has risen. The office's file grows by nothing that he wasn't shown since he was last at home,
/// also if the game was closed in between; whatever he was shown to get is there; and nothing goes.
/// </summary>
public sealed class ThingsBook : Book
{
    private const double LookAgain = 0.3; // seconds, as all that is told stands there for longer

    /// <param name="Words">That tell him of it.</param>
    /// <param name="Stays">It is never used up.</param>
    /// <param name="IsPrize">Of a match, whose result tells it, and nobody later.</param>
    /// <param name="IsBought">And nothing else brings it.</param>
    private sealed record Possession(string Words, int Amount, bool Stays = true, bool IsPrize = false, bool IsBought = false);

    // Since he was last at home.
    private readonly HashSet<string> told = [], unpacked = []; // all that he has read, and what stood on cards out of packs
    private readonly HashSet<string> wanted = []; // what stood on what he has pressed
    private bool answersGotLost;
    private bool answersWereLate; // and what he has bought is only celebrated where he has bought it
    private bool missedResult; // of a match: what he has won lies on its shelf

    private Dictionary<string, Possession> had = [];
    private int owner;
    private double next;

    protected override void Begins() => next = 0;

    public override void Pressed(Control? control)
    {
        foreach (var label in control?.GetComponentsInChildren<Label>() ?? []) wanted.Add(Reading.Plain(label.Text));
    }

    /// <summary>Nobody tells him of an answer that was still on its way.</summary>
    public override void Closes(bool cut)
    {
        answersGotLost = true;
        missedResult |= IsMatchOver;
    }

    public override void Follow()
    {
        answersGotLost |= World.Web.BadLine is { LosesAnswers: true };
        answersWereLate |= World.Web.BadLine is { Waiting: > 0 };
        if (World.Clock.RealTime < next || MatchHands.IsOn) return;
        next = World.Clock.RealTime + LookAgain;
        missedResult |= IsResultLate;
        foreach (var label in Reading.Of(World))
        {
            var words = Reading.Plain(label.Text);
            told.Add(words);
            if (label.GetComponentInParent<RewardCardController>() is not null) unpacked.Add(words);
        }
    }

    public override void AtRest()
    {
        if (CurrentUser.Instance.user is not { NewUserStage: >= User.KnowsTheGame } user || Office.Find(user.Id) is not { } file) return;
        var has = Read(file);
        if (owner == user.Id) Compare(has); // else he has begun anew
        CompareTeam(file);
        (owner, had) = (user.Id, has);
        told.Clear();
        unpacked.Clear();
        wanted.Clear();
        answersGotLost = answersWereLate = missedResult = false;
    }

    // --- What the office says he has ---

    private static Dictionary<string, Possession> Read(User file)
    {
        var has = new Dictionary<string, Possession>();
        foreach (var thing in Catalogue)
            if (Array.Find(file.Unlocked!.Like(thing), owned => owned.Equals(thing)) is { } owned)
                has[$"{thing.GetType().Name} {thing.Called()}"] = new Possession(NameOf(thing), thing is Player ? owned.Quantity + 1 : 1); // the first card is the player himself
        foreach (var pack in file.UserChests) has[$"pack {pack.Id}"] = new Possession(ItemCollection.Instance.Chests.ById(pack.ChestId)!.Title, 1, Stays: false, IsPrize: true);
        foreach (var cup in file.TournamentStatus?.TrophiesBowl ?? []) has[$"the trophy of cup {cup}"] = new Possession("THE CUP IS YOURS!", 1, IsPrize: true);
        foreach (var team in file.userTeams.Where(static team => team.TeamLevel > 1)) has[$"the level of team {team.TeamIndex}"] = new Possession($"LEVEL {team.TeamLevel}", team.TeamLevel, IsBought: true);
        foreach (var run in file.Championships.Where(static run => run.Completed)) has[$"championship {run.ChampionshipId}"] = new Possession("CHAMPIONS!", 1);
        if (file.Stats is { UserLevel: var level }) has["the level"] = new Possession($"LEVEL {level}!", level);
        if (League.Of(file) is { } league) has["the league"] = new Possession(Reading.Plain(league.LeagueName), league.Number);
        return has;
    }

    private static IEnumerable<Item> Catalogue
    {
        get
        {
            var all = ItemCollection.Instance;
            return [.. all.Players, .. all.Helmets, .. all.Jerseys, .. all.Pants, .. all.Boots, .. all.Emblems, .. all.Levels, .. all.OfflineTeams];
        }
    }

    private static string NameOf(Item thing) => Reading.Plain(thing.ShortName());

    private void Compare(Dictionary<string, Possession> has)
    {
        foreach (var (thing, now) in has)
            if (now.Amount > (had.GetValueOrDefault(thing)?.Amount ?? 0) && !IsTold(now) && !(now.IsPrize && missedResult)) Tell($"{thing} came without a word: the office has {now.Amount}, and had {had.GetValueOrDefault(thing)?.Amount ?? 0}");
        foreach (var (thing, before) in had)
            if (!has.ContainsKey(thing) && (before.Stays || !IsTold(before))) Tell($"{thing} went without a word");
        var names = has.Values.Select(static thing => thing.Words).ToHashSet();
        foreach (var missing in Catalogue.Select(NameOf).Where(unpacked.Contains).Except(names)) Tell($"{missing} was unpacked, and the office hasn't got it");
    }

    /// <summary>Whoever has bought something knows it, also if nobody could tell him that it is his; and whoever hears that a suit is his knows what is in it.</summary>
    private bool IsTold(Possession thing)
    {
        string[] heard = [.. told, .. answersGotLost ? wanted : []];
        return thing.IsBought && (answersGotLost || answersWereLate) || Names(thing.Words) || ItemCollection.Instance.Bundles.Any(bundle => IsAmong(thing, bundle.BundleItems) && Names(Reading.Plain(bundle.Name)));

        bool Names(string what) => Array.Exists(heard, words => words.Contains(what));
    }

    private static bool IsAmong(Possession thing, BundleItem[] several) => several.Length > 1 && Array.Exists(several, item => item.Words().Contains(thing.Words));

    /// <summary>Who stands on the team's page, and in what.</summary>
    private void CompareTeam(User file)
    {
        if (file.userTeams.Find(team => team.TeamIndex == file.ActiveTeam)?.userTeam is not { } team || World.FindComponent<TeamPage>() is not { } page) return;
        foreach (var figure in page.GetComponentsInChildren<PlayerCharacterSpriteController>().Where(static figure => figure.team is { alternateKit: false }))
        {
            if (figure.player!.Id != team.Player1 && figure.player.Id != team.Player2 && figure.player.Id != team.Player3) Tell($"{figure.player.Called()} stands in his team, and the office has others there");
            foreach (var worn in ((Item?[])[figure.helmet, figure.jersey, figure.pants, figure.boots]).OfType<Item>().Where(worn => !team.Wears(worn))) Tell($"{worn.Called()} is worn, and the office knows nothing of it");
        }
    }
}
