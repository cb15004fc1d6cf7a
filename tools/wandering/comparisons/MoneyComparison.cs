namespace Tools;

/// <summary>
/// Compares sums of money on the screen with the server's payments. A press may cost money only once, and only a price that was visible.
/// Income must be shown, rewards that were shown must be paid, and the balance must be the sum of all payments.
/// </summary>
public sealed class MoneyComparison : ServerComparison
{
    // Number of latest presses at which a paid price may have been visible. The user may press on before the server answers.
    private const int PriceLookback = 3;
    // A reward on the screen is final after this many equal readings in a row. Until then, an animation may be counting it up.
    private const int ReadingsUntilFinal = 3;

    /// <summary>A payment of cash or coins by the server; negative if the user pays.</summary>
    /// <param name="Request">Number of the session, and number of the request in this session; (0, 0) for all new levels.</param>
    private sealed record PaidAmount((int, int) Request, EventID For, int Amount, bool IsCoins)
    {
        /// <summary>
        /// True if the screen has shown the sum. Also true for expenses and after lost answers, as the screen needn't show these sums.
        /// </summary>
        public bool WasShown { get; set; } = Amount < 0;

        public override string ToString() => $"{Math.Abs(Amount)} {(IsCoins ? "coins" : "cash")} ({For})";
    }

    // The next three fields are cleared after each comparison on the home screen.
    private readonly List<List<DisplayedAmount>> sumsAtPresses = []; // sums that were visible at each press
    private readonly HashSet<DisplayedAmount> celebrated = []; // sums that were visible when a new level or season's end was celebrated
    private readonly List<PaidAmount> payments = [];

    /// <summary>
    /// Sums that were visible at presses in a draft, in this session. The user may visit the home screen between a pick and its payment.
    /// </summary>
    private readonly HashSet<DisplayedAmount> draftSums = [];

    private bool rewardMayBeUnseen; // true if the result of a match could not show the reward yet, or the user did not wait for it

    // The next two fields are reset at each press, unless the server still has to answer a request.
    private readonly Dictionary<EventID, HashSet<(int, int)>> paid = []; // requests that cost money, as numbers of session and request
    private int presses;

    private readonly Dictionary<string, int> unpaidRewards = []; // texts of rewards not paid yet, and in which session each was shown
    private Dictionary<Label, (string Text, int Readings)> visibleRewards = []; // shown rewards, and how often each was read unchanged
    private int sessions;
    private int userId; // id of the user whose balance was last read; 0 before that
    private (int Cash, int Coins) balance;

    /// <summary>True for stakes, which the user pays at the end of a match.</summary>
    private static bool IsStake(PaidAmount price) => price.For is EventID.MatchEnd or EventID.MatchAborted;

    /// <summary>True for a player picked in a draft. The user pays for all picks at the draft's end.</summary>
    private static bool IsDraftPick(PaidAmount price) => price is { For: EventID.ContinueChampionship, IsCoins: true };

    /// <summary>
    /// True for the rewards of matches and kicking games. The game repeats their results until the server answers, even in a later session.
    /// </summary>
    private static bool IsEnd(EventID payment) => payment is EventID.MatchEnd or EventID.MiniGame_End;

    /// <summary>
    /// True for rewards that may be shown long before they are paid: those for new levels and read news. If the server is unreachable, the
    /// game reports these events later.
    /// </summary>
    private static bool IsShownBefore(EventID payment) => payment is EventID.UserLevelUp or EventID.NotificationAcknowledged;

    protected override void OnBegin()
    {
        sessions++;
        visibleRewards = [];
        draftSums.Clear();
    }

    public override void OnTick()
    {
        TakePayments();
        if (payments.Exists(static sum => !sum.WasShown)) Read(DisplayedAmount.FindAll(World));
        if (MenuPopupManager.UnpackingScreen is not null || IsMatchOver) RecordRewards();
        rewardMayBeUnseen |= IsResultLate;
        if (MenuPopupManager.instance?.TopPopup?.GetComponentInChildren<StepwisePopup>() is not null)
            celebrated.UnionWith(DisplayedAmount.FindAll(World));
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
        if (MiniMenuController.instance is { showingMenuAlias: nameof(DraftMenuController) }) draftSums.UnionWith(sumsAtPresses[^1]);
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
        // Leaves out newcomers, as the tutorial controls their first match and their first pack.
        if (CurrentUser.Instance.user is not { NewUserStage: >= User.IntroductionDone } user) return;
        if (Records.Find(user.Id)?.Currency is not { } file) return;
        if (userId == user.Id) Compare(file);
        else unpaidRewards.Clear();
        (userId, balance) = (user.Id, (file.Cash, file.Coins));
        sumsAtPresses.Clear();
        celebrated.Clear();
        payments.Clear();
        rewardMayBeUnseen = false;
    }

    private void Compare(Currency file)
    {
        foreach (var sum in payments.Where(sum => !sum.WasShown && !(rewardMayBeUnseen && IsEnd(sum.For))))
            Report($"{sum} was paid, but never shown");
        foreach (var (reward, session) in unpaidRewards.ToList())
        {
            var isPaid = DisplayedAmount.ParseAll(reward).All(IsPaid);
            if (!isPaid && session == sessions) continue; // if the request was lost, the reward is paid after the next login
            if (!isPaid) Report($"the reward {reward} was shown, but never paid");
            unpaidRewards.Remove(reward);
        }
        if (balance != (file.Cash, file.Coins))
        {
            Report($"the server's balance is {file.Cash} cash and {file.Coins} coins, "
                + $"but the sum of its payments is {balance.Cash} and {balance.Coins}");
        }
        if (MenuBarController.instance?.IsShowing(file) == false)
            Report($"the menu doesn't show the {file.Cash} cash and {file.Coins} coins of the server's balance");
    }

    // --- Payments of the server ---

    private void TakePayments()
    {
        World.Web.AwaitAnswers(); // makes the order of payments and presses independent of the machine's speed
        var known = payments.Count;
        while (Records.TryTakePayment(out var payment))
        {
            if (payment.UserId != userId) continue;
            balance = (balance.Cash + payment.Cash, balance.Coins + payment.Coins);
            if (payment.For == EventID.UserBalanceChange) continue; // requested by the test itself, so no text announces it
            Record(payment, payment.Cash, isCoins: false);
            Record(payment, payment.Coins, isCoins: true);
        }
        if (payments.Count == known) return;
        foreach (var sums in SumsAtRecentPresses) Read(sums); // counts income as shown if it was visible before it was paid, as in an offer
    }

    private void Record(Payment payment, int amount, bool isCoins)
    {
        if (amount == 0) return;
        // One popup shows the coins for all new levels together, also for those of an earlier session.
        var request = payment.For == EventID.UserLevelUp ? default : (sessions, payment.Request);
        var sum = new PaidAmount(request, payment.For, amount, isCoins);
        // If answers get lost, the screen can't show all sums. So this sum counts as shown.
        if (World.Web.BadConnection is { DropsAnswers: true }) sum.WasShown = true;
        var visibleSums = sumsAtPresses.SelectMany(static sums => sums).Concat(celebrated);
        if (IsShownBefore(sum.For) && visibleSums.Any(shown => shown.Matches(amount))) sum.WasShown = true;
        payments.Add(sum);
        if (amount < 0) CheckPrice(sum);
    }

    private void CheckPrice(PaidAmount price)
    {
        if (!paid.TryGetValue(price.For, out var requests)) paid[price.For] = requests = [];
        if (requests.Add(price.Request) && requests.Count > presses) Report($"{price} was paid more often than a control was pressed");
        var sumsAtPress = (IsStake(price) ? sumsAtPresses : SumsAtRecentPresses).SelectMany(static sums => sums);
        if (!(IsDraftPick(price) ? draftSums : sumsAtPress).Any(sum => sum.Matches(price.Amount)))
            Report($"{price} was paid, but no such price was visible at the press");
    }

    // --- Sums on the screen ---

    /// <summary>
    /// Sums that were visible at each recent press: at the last three, or at more if the server may not have answered them all.
    /// </summary>
    private IEnumerable<List<DisplayedAmount>> SumsAtRecentPresses => sumsAtPresses.TakeLast(Math.Max(PriceLookback, presses));

    private void Read(List<DisplayedAmount> sums)
    {
        foreach (var together in Requests().Where(static together => together.Any(static sum => !sum.WasShown)))
            foreach (var (some, total) in Selections([.. together]))
                if (total == 0 || sums.Exists(sum => sum.Matches(total))) some.ForEach(static sum => sum.WasShown = true);
    }

    /// <summary>Records the rewards that are shown while packs are opened, and in the results of matches.</summary>
    private void RecordRewards()
    {
        var before = visibleRewards;
        visibleRewards = World.FindComponents<Label>().Where(ShowsReward)
            .ToDictionary(static label => label, label => (label.Text, CountReadings(label)));
        foreach (var (text, readings) in visibleRewards.Values)
            if (readings == ReadingsUntilFinal) unpaidRewards[text] = sessions;

        static bool ShowsReward(Label label) =>
            label.Object.Name is "cash-value" or "coins-won"
            || label.Text.StartsWith('+') && label.GetComponentInParent<RewardCardController>() is not null;

        int CountReadings(Label label) =>
            before.TryGetValue(label, out var known) && known.Text == label.Text ? known.Readings + 1 : 1;
    }

    /// <summary>
    /// True if the server has paid a reward. An advert doubles the reward of a match, and the result then shows the total.
    /// </summary>
    private bool IsPaid(DisplayedAmount reward) =>
        reward.Matches(0)
        || payments.Exists(sum => sum.For == EventID.AdvertComplete && reward.Matches(2 * sum.Amount))
        || Requests().Any(together => Selections([.. together]).Any(some => reward.Matches(some.Total)));

    private List<IGrouping<((int, int), bool), PaidAmount>> Requests() => [.. payments.GroupBy(static sum => (sum.Request, sum.IsCoins))];

    /// <summary>Returns all combinations of payments, each with its total. A screen may show several payments as one sum.</summary>
    private static IEnumerable<(List<PaidAmount> Some, int Total)> Selections(PaidAmount[] sums) =>
        from choice in Enumerable.Range(1, (1 << sums.Length) - 1)
        let some = sums.Where((_, place) => (choice >> place & 1) == 1).ToList()
        select (some, some.Sum(static sum => sum.Amount));
}
