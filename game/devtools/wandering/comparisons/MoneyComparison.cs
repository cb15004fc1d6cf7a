namespace FumbleStar;

/// <summary>
/// Compares the payments that the user was shown with those of the server. Each press may pay only once, and only a price that was visible.
/// Income must be shown, promised money must come, and the balance must add up.
/// </summary>
public sealed class MoneyComparison : ServerComparison
{
    private const int PriceLookback = 3; // presses to look back for a price: its tag vanishes before the payment, and the user may press on
    private const int ReadingsUntilFinal = 3; // readings until a sum is taken as final, as it is counted up on the screen

    /// <param name="Request">Numbers of the session and the request, as the server counts requests anew in each session.</param>
    private sealed record Sum((int, int) Request, EventID For, int Amount, bool IsCoins)
    {
        /// <summary>True once the screen has shown the sum. Expenses need no notice.</summary>
        public bool WasShown { get; set; } = Amount < 0;

        public override string ToString() => $"{Math.Abs(Amount)} {(IsCoins ? "coins" : "cash")} ({For})";
    }

    // Since the last call of AtRest.
    private readonly List<List<DisplayedAmount>> sumsAtPresses = []; // sums that were visible at each press
    private readonly HashSet<DisplayedAmount> celebrated = []; // sums shown with new levels and at the end of seasons
    private readonly List<Sum> payments = [];

    private bool rewardMayBeUnseen; // a match has ended, but its result could not show the reward yet, or the user did not wait for it

    // Since the last press at which no request was on its way.
    private readonly Dictionary<EventID, HashSet<(int, int)>> paid = [];
    private int presses;

    private readonly Dictionary<string, int> unpaidPromises = []; // sums that were promised but not paid yet, with the number of the session
    private Dictionary<Label, (string Text, int Looks)> visiblePromises = []; // on the screen now
    private int evenings;
    private int owner; // id of the user; 0 until the first AtRest
    private (int Cash, int Coins) balance;

    /// <summary>True for payments that come at the end of something: stakes of a match, and players picked in a draft.</summary>
    private static bool IsSettledLater(EventID payment) => payment is EventID.MatchEnd or EventID.MatchAborted or EventID.ContinueChampionship;

    /// <summary>True for results that the game sends until they are answered, even in another session.</summary>
    private static bool IsEnd(EventID payment) => payment is EventID.MatchEnd or EventID.MiniGame_End;

    /// <summary>
    /// True for rewards that are shown before they are paid. A server that was unreachable hears only later of new levels and read news.
    /// </summary>
    private static bool IsShownBefore(EventID payment) => payment is EventID.UserLevelUp or EventID.NotificationAcknowledged;

    protected override void OnBegin()
    {
        evenings++;
        visiblePromises = [];
    }

    public override void OnTick()
    {
        TakePayments();
        if (payments.Exists(static sum => !sum.WasShown)) Read(DisplayedAmount.FindAll(World));
        if (ChestController.IsStageOpen || IsMatchOver) RecordPromises();
        rewardMayBeUnseen |= IsResultLate;
        if (MenuPopupManager.instance?.TopPopup?.GetComponentInChildren<StepwisePopup>() is not null) celebrated.UnionWith(DisplayedAmount.FindAll(World));
    }

    public override void OnPressed(Control? control)
    {
        TakePayments();
        if (World.Web.BadConnection is not { PendingCount: > 0 })
        {
            presses = 0;
            paid.Clear();
        }
        presses++;
        sumsAtPresses.Add(DisplayedAmount.FindAll(World));
        Read(sumsAtPresses[^1]);
    }

    public override void OnClose(bool cut)
    {
        TakePayments();
        rewardMayBeUnseen |= IsMatchOver;
    }

    public override void OnHomeScreen()
    {
        TakePayments();
        // Not for newcomers, whom the coach leads through their first match and to their first pack.
        if (CurrentUser.Instance.user is not { NewUserStage: >= User.KnowsTheGame } user || Office.Find(user.Id)?.Currency is not { } file) return;
        if (owner == user.Id) Compare(file);
        else unpaidPromises.Clear();
        (owner, balance) = (user.Id, (file.Cash, file.Coins));
        sumsAtPresses.Clear();
        celebrated.Clear();
        payments.Clear();
        rewardMayBeUnseen = false;
    }

    private void Compare(Currency file)
    {
        foreach (var sum in payments.Where(sum => !sum.WasShown && !(rewardMayBeUnseen && IsEnd(sum.For)))) Report($"{sum} came without a word");
        foreach (var (promise, evening) in unpaidPromises.ToList())
        {
            var isKept = DisplayedAmount.ParseAll(promise).All(IsKept);
            if (!isKept && evening == evenings) continue; // the server may have missed the request: then the money comes with the next login
            if (!isKept) Report($"{promise} was promised, and never came");
            unpaidPromises.Remove(promise);
        }
        if (balance != (file.Cash, file.Coins)) Report($"the office's file says {file.Cash} cash and {file.Coins} coins, and its statement comes to {balance.Cash} and {balance.Coins}");
        if (MenuBarController.instance?.IsShowing(file) == false) Report($"the menu doesn't show the {file.Cash} cash and {file.Coins} coins of the office's file");
    }

    // --- Payments of the server ---

    private void TakePayments()
    {
        World.Web.AwaitAnswers(); // otherwise the order of payments and presses would depend on the machine's speed
        var known = payments.Count;
        while (Office.TryTakePayment(out var payment))
        {
            if (payment.UserId != owner) continue;
            balance = (balance.Cash + payment.Cash, balance.Coins + payment.Coins);
            if (payment.For == EventID.UserBalanceChange) continue; // a developer's wish
            Note(payment, payment.Cash, isCoins: false);
            Note(payment, payment.Coins, isCoins: true);
        }
        if (payments.Count == known) return;
        foreach (var sums in SumsAtAnsweredPresses) Read(sums); // offers of money show the sum before it is paid
    }

    private void Note(Payment payment, int amount, bool isCoins)
    {
        if (amount == 0) return;
        var sum = new Sum((evenings, payment.Request), payment.For, amount, isCoins);
        if (World.Web.BadConnection is { DropsAnswers: true }) sum.WasShown = true; // without an answer, the game can't show the sum
        if (IsShownBefore(sum.For) && sumsAtPresses.SelectMany(static sums => sums).Concat(celebrated).Any(shown => shown.Matches(amount))) sum.WasShown = true;
        payments.Add(sum);
        if (amount < 0) CheckPrice(sum);
    }

    private void CheckPrice(Sum price)
    {
        if (!paid.TryGetValue(price.For, out var requests)) paid[price.For] = requests = [];
        if (requests.Add(price.Request) && requests.Count > presses) Report($"{price} was paid once more for one press");
        var agreed = IsSettledLater(price.For) ? sumsAtPresses : SumsAtAnsweredPresses;
        if (!agreed.Any(sums => sums.Exists(sum => sum.Matches(price.Amount)))) Report($"{price} was paid, and could be read nowhere when he pressed");
    }

    // --- Sums on the screen ---

    /// <summary>Sums that were visible at the presses that are answered now. These are many if the server is late.</summary>
    private IEnumerable<List<DisplayedAmount>> SumsAtAnsweredPresses => sumsAtPresses.TakeLast(Math.Max(PriceLookback, presses));

    private void Read(List<DisplayedAmount> sums)
    {
        foreach (var together in Requests().Where(static together => together.Any(static sum => !sum.WasShown)))
            foreach (var (some, total) in Selections([.. together]))
                if (total == 0 || sums.Exists(sum => sum.Matches(total))) some.ForEach(static sum => sum.WasShown = true);
    }

    /// <summary>Notes the sums that are promised while packs are opened, and in results of matches.</summary>
    private void RecordPromises()
    {
        var before = visiblePromises;
        visiblePromises = World.FindComponents<Label>()
            .Where(static label => label.Object.Name is "cash-value" or "coins-won" || label.Text.StartsWith('+') && label.GetComponentInParent<RewardCardController>() is not null)
            .ToDictionary(static label => label, label => (label.Text, before.TryGetValue(label, out var known) && known.Text == label.Text ? known.Looks + 1 : 1));
        foreach (var (text, looks) in visiblePromises.Values)
            if (looks == ReadingsUntilFinal) unpaidPromises[text] = evenings;
    }

    /// <summary>True if the promised money has come. After a match, an advert doubles the reward, and the result shows the total.</summary>
    private bool IsKept(DisplayedAmount promise) => promise.Matches(0) || payments.Exists(sum => sum.For == EventID.AdvertComplete && promise.Matches(2 * sum.Amount))
        || Requests().Any(together => Selections([.. together]).Any(some => promise.Matches(some.Total)));

    private List<IGrouping<((int, int), bool), Sum>> Requests() => [.. payments.GroupBy(static sum => (sum.Request, sum.IsCoins))];

    /// <summary>All combinations of payments with their totals, as screens may add up some of them.</summary>
    private static IEnumerable<(List<Sum> Some, int Total)> Selections(Sum[] sums) =>
        from choice in Enumerable.Range(1, (1 << sums.Length) - 1)
        let some = sums.Where((_, place) => (choice >> place & 1) == 1).ToList()
        select (some, some.Sum(static sum => sum.Amount));
}
