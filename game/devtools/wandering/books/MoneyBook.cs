namespace FumbleStar;

/// <summary>
/// What he was shown to pay and to get, held against the office's statement and its file. A press pays once, and what could be read then; no money
/// comes without a word; what he is promised comes; and all of it adds up.
/// </summary>
public sealed class MoneyBook : Book
{
    private const int LatestPresses = 3; // a price tag is torn off before it is paid, and somebody may press on meanwhile
    private const int LooksUntilCounted = 3; // what he gets is counted up before his eyes

    /// <param name="Request">With the evening's number, as each evening's office counts anew.</param>
    private sealed record Sum((int, int) Request, EventID For, int Amount, bool IsCoins)
    {
        /// <summary>He could read it.</summary>
        public bool Told { get; set; } = Amount < 0;

        public override string ToString() => $"{Math.Abs(Amount)} {(IsCoins ? "coins" : "cash")} ({For})";
    }

    // Since he was last at rest.
    private readonly List<List<WrittenSum>> read = []; // at each press
    private readonly HashSet<WrittenSum> celebrated = []; // with new levels and seasons' ends
    private readonly List<Sum> statement = [];

    private bool isPaidUnseen; // a match was over, and its result couldn't say yet what it brings, or he didn't wait for that

    // Since the latest press that found nothing under way to the office.
    private readonly Dictionary<EventID, HashSet<(int, int)>> paid = [];
    private int presses;

    private readonly Dictionary<string, int> promised = []; // and hasn't come yet, by the evening
    private Dictionary<Label, (string Text, int Looks)> promises = []; // that he sees now
    private int evenings;
    private int owner; // 0 until he is at rest for the first time
    private (int Cash, int Coins) balance;

    /// <summary>What was staked on a match, and whoever was picked in a draft, is paid at its end.</summary>
    private static bool IsSettledLater(EventID payment) => payment is EventID.MatchEnd or EventID.MatchAborted or EventID.ContinueChampionship;

    /// <summary>The game tells the office of it until it is answered, also on another evening.</summary>
    private static bool IsEnd(EventID payment) => payment is EventID.MatchEnd or EventID.MiniGame_End;

    /// <summary>An office that was away hears only later of levels that were celebrated and news that was read, and pays then.</summary>
    private static bool IsShownBefore(EventID payment) => payment is EventID.UserLevelUp or EventID.NotificationAcknowledged;

    protected override void Begins()
    {
        evenings++;
        promises = [];
    }

    public override void Follow()
    {
        TakePayments();
        if (statement.Exists(static sum => !sum.Told)) Read(WrittenSum.On(World));
        if (ChestController.Covers || IsMatchOver) HearPromises();
        isPaidUnseen |= IsResultLate;
        if (MenuPopupManager.instance?.Front?.GetComponentInChildren<TellingView>() is not null) celebrated.UnionWith(WrittenSum.On(World));
    }

    public override void Pressed(Control? control)
    {
        TakePayments();
        if (World.Web.BadLine is not { Waiting: > 0 })
        {
            presses = 0;
            paid.Clear();
        }
        presses++;
        read.Add(WrittenSum.On(World));
        Read(read[^1]);
    }

    public override void Closes(bool cut)
    {
        TakePayments();
        isPaidUnseen |= IsMatchOver;
    }

    public override void AtRest()
    {
        TakePayments();
        // The coach leads newcomers through their first match, and from there to their first pack.
        if (CurrentUser.Instance.user is not { NewUserStage: >= User.KnowsTheGame } user || Office.Find(user.Id)?.Currency is not { } file) return;
        if (owner == user.Id) Compare(file);
        else promised.Clear();
        (owner, balance) = (user.Id, (file.Cash, file.Coins));
        read.Clear();
        celebrated.Clear();
        statement.Clear();
        isPaidUnseen = false;
    }

    private void Compare(Currency file)
    {
        foreach (var sum in statement.Where(sum => !sum.Told && !(isPaidUnseen && IsEnd(sum.For)))) Tell($"{sum} came without a word");
        foreach (var (promise, evening) in promised.ToList())
        {
            var isKept = WrittenSum.In(promise).All(IsKept);
            if (!isKept && evening == evenings) continue; // the office may not have heard that he takes it: then it comes when he signs in
            if (!isKept) Tell($"{promise} was promised, and never came");
            promised.Remove(promise);
        }
        if (balance != (file.Cash, file.Coins)) Tell($"the office's file says {file.Cash} cash and {file.Coins} coins, and its statement comes to {balance.Cash} and {balance.Coins}");
        if (MenuBarController.instance?.Shows(file) == false) Tell($"the menu doesn't show the {file.Cash} cash and {file.Coins} coins of the office's file");
    }

    // --- What the office says ---

    private void TakePayments()
    {
        World.Web.AwaitAnswers(); // else it would depend on the machine whether a payment comes before a press
        var known = statement.Count;
        while (Office.TryTakePayment(out var payment))
        {
            if (payment.UserId != owner) continue;
            balance = (balance.Cash + payment.Cash, balance.Coins + payment.Coins);
            if (payment.For == EventID.UserBalanceChange) continue; // a wish of those who build the game
            Note(payment, payment.Cash, isCoins: false);
            Note(payment, payment.Coins, isCoins: true);
        }
        if (statement.Count == known) return;
        foreach (var sums in WhenAsked) Read(sums); // who sells money says how much
    }

    private void Note(Payment payment, int amount, bool isCoins)
    {
        if (amount == 0) return;
        var sum = new Sum((evenings, payment.Request), payment.For, amount, isCoins);
        if (World.Web.BadLine is { LosesAnswers: true }) sum.Told = true; // the game can only say that something has been paid
        if (IsShownBefore(sum.For) && read.SelectMany(static sums => sums).Concat(celebrated).Any(shown => shown.Means(amount))) sum.Told = true;
        statement.Add(sum);
        if (amount < 0) CheckPrice(sum);
    }

    private void CheckPrice(Sum price)
    {
        if (!paid.TryGetValue(price.For, out var requests)) paid[price.For] = requests = [];
        if (requests.Add(price.Request) && requests.Count > presses) Tell($"{price} was paid once more for one press");
        var agreed = IsSettledLater(price.For) ? read : WhenAsked;
        if (!agreed.Any(sums => sums.Exists(sum => sum.Means(price.Amount)))) Tell($"{price} was paid, and could be read nowhere when he pressed");
    }

    // --- What he reads ---

    /// <summary>What he could read as he pressed what is answered now. He may have pressed a lot since, if the office is late.</summary>
    private IEnumerable<List<WrittenSum>> WhenAsked => read.TakeLast(Math.Max(LatestPresses, presses));

    private void Read(List<WrittenSum> sums)
    {
        foreach (var together in Requests().Where(static together => together.Any(static sum => !sum.Told)))
            foreach (var (some, total) in Selections([.. together]))
                if (total == 0 || sums.Exists(sum => sum.Means(total))) some.ForEach(static sum => sum.Told = true);
    }

    /// <summary>Money on the stage where all is unpacked, and in results.</summary>
    private void HearPromises()
    {
        var before = promises;
        promises = World.FindComponents<Label>()
            .Where(static label => label.Object.Name is "cash-value" or "coins-won" || label.Text.StartsWith('+') && label.GetComponentInParent<RewardCardController>() is not null)
            .ToDictionary(static label => label, label => (label.Text, before.TryGetValue(label, out var known) && known.Text == label.Text ? known.Looks + 1 : 1));
        foreach (var (text, looks) in promises.Values)
            if (looks == LooksUntilCounted) promised[text] = evenings;
    }

    /// <summary>After a match, a cartoon brings as much again, and the result shows both.</summary>
    private bool IsKept(WrittenSum promise) => promise.Means(0) || statement.Exists(sum => sum.For == EventID.AdvertComplete && promise.Means(2 * sum.Amount))
        || Requests().Any(together => Selections([.. together]).Any(some => promise.Means(some.Total)));

    private List<IGrouping<((int, int), bool), Sum>> Requests() => [.. statement.GroupBy(static sum => (sum.Request, sum.IsCoins))];

    /// <summary>Screens add up some of what a request has brought.</summary>
    private static IEnumerable<(List<Sum> Some, int Total)> Selections(Sum[] sums) =>
        from choice in Enumerable.Range(1, (1 << sums.Length) - 1)
        let some = sums.Where((_, place) => (choice >> place & 1) == 1).ToList()
        select (some, some.Sum(static sum => sum.Amount));
}
