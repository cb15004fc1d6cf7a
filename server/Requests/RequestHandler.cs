using System.Globalization;
using Microsoft.Data.Sqlite;

namespace Server;

/// <summary>The stored answer to the end of a match or kicking game, which the game may request again.</summary>
public sealed class StoredAnswer { public string Request = "", Answer = ""; }

/// <param name="Session">A new session cookie after a login, else null.</param>
public sealed record Reply(string Text, string? Session = null);

/// <summary>
/// Handles requests one after another, each in a database transaction. The rules change the user's records; all changes are saved and sent
/// to the game.
/// </summary>
public sealed class RequestHandler : IDisposable
{
    /// <summary>Path that the game requests every few seconds to check the connection.</summary>
    public const string CheckPath = "Check.php";

    private const int AnswersKept = 12; // answers stored for each user; must exceed UnconfirmedMatchEnds.MaxCount in the game

    private readonly Lock requestLock = new();
    private readonly Catalogue catalogue = new();
    private readonly SettingsFile<Rules> rules = new("economy");
    private readonly Database database;
    private readonly Accounts accounts;
    private readonly ServerClock clock;
    private readonly bool development;
    private readonly TimeProvider timeProvider;
    private RequestContext? requestContext;
    private int requestCount;
    private volatile bool isDatabaseFailing; // true after an error of the database, until a transaction succeeds

    /// <param name="folder">The folder of the database.</param>
    /// <param name="development">True to accept the developers' cheat events.</param>
    /// <param name="timeProvider">Wall-clock time, the same as the game's.</param>
    public RequestHandler(string folder, bool development, TimeProvider timeProvider)
    {
        (this.development, this.timeProvider) = (development, timeProvider);
        database = new Database(folder);
        accounts = new Accounts(database);
        clock = new ServerClock(timeProvider, database, rules.Value.Day.BeginsAtHour);
    }

    /// <summary>
    /// Replaces the lost password of a device, and returns the new one. Returns null if the known password is valid, or if there is no
    /// account.
    /// </summary>
    public string? RenewPassword(string device, string known)
    {
        lock (requestLock) return database.Transact(() => accounts.RenewPassword(device, known));
    }

    /// <summary>Called for each change of a user's cash or coins, while no other request can be handled.</summary>
    public Action<Payment>? OnPayment { get; set; }

    /// <summary>Reads a user from the database without a login. Returns null if there is no such user.</summary>
    public User? Find(int user)
    {
        lock (requestLock) return database.Transact(() => new UserReader(database).Find(user));
    }

    public Reply Serve(string path, Form form, string? session)
    {
        if (path == CheckPath) return new Reply(IsDatabaseWorking() ? "a" : "Error: the database can't be used");
        lock (requestLock)
        {
            requestContext = null;
            requestCount++;
            var reply = Transact(() => path switch
            {
                "Authenticate.php" => new Reply(Answer.WriteTable("AuthenticationResult", [new AuthenticationResult()])),
                "Login.php" => Login(form),
                "SetEventData.php" => new Reply(HandleEvent(form, session)),
                "ChangeTeamName.php" => new Reply(Rename(form, session)),
                _ => new Reply("Error: unknown path"),
            });
            if (OnPayment is not null && requestContext is not null) ReportPayments(form);
            return reply;
        }
    }

    /// <summary>Runs a request as a transaction, and stores whether the database has failed.</summary>
    private T Transact<T>(Func<T> request)
    {
        try
        {
            var result = database.Transact(request);
            isDatabaseFailing = false;
            return result;
        }
        catch (SqliteException)
        {
            isDatabaseFailing = true;
            throw;
        }
    }

    /// <summary>
    /// Returns false while the database fails, for example because another program has locked it. The game then goes offline, as if the
    /// server didn't answer.
    /// </summary>
    private bool IsDatabaseWorking()
    {
        if (!isDatabaseFailing) return true;
        lock (requestLock)
            try { return Transact(static () => true); }
            catch (SqliteException) { return false; }
    }

    private void ReportPayments(Form form)
    {
        _ = Enum.TryParse(form["eventIDPOST"], out EventID asked);
        foreach (var (cash, coins) in requestContext!.Payments)
            OnPayment!(new Payment(requestContext.Id, requestCount, asked, cash, coins));
    }

    public void Dispose()
    {
        lock (requestLock) database.Dispose();
    }

    // --- Login and session ---

    private Reply Login(Form form)
    {
        var (device, password) = (form["DeviceId"], form["Password"]);
        int? wanted = int.TryParse(form["UserId"], out var number) && number > 0 ? number : null;
        if (device == "" && wanted is null) return new Reply("Error: no device");
        var known = accounts.Find(wanted, device, password);
        if (known is null && wanted is not null) return new Reply("Error: wrong password");
        var (id, newPassword) = known is { } old ? (old, "") : accounts.Create(device);

        var context = LoadUser(id, isLogin: true);
        context.Achievements.AddMissing();
        if (context.Progress.FirstDay == 0) context.Progress.FirstDay = context.Time.Day; // Earlier versions didn't store the first day.
        if (known is null) NewUserSetup.SetUp(context);
        else NewUserSetup.AddMissingItems(context);
        UpdateOverdue(context);
        context.Season.ForgetUnseenEnd();
        context.Cups.ForgetEnded();
        context.Knockouts.ReleaseStake();
        context.Packs.NotifyOwedPacks();
        context.SendRecord("User", context.Account.CopyForGame(newPassword));
        context.Save();
        return new Reply(Answer.ForLogin(context, form["ModelTimestamps"]), accounts.BeginSession(id));
    }

    private RequestContext LoadUser(int user, bool isLogin = false) =>
        requestContext = new(database, catalogue, rules.Value, clock.Read(), user, isLogin);

    /// <summary>Returns the user of the session; null if there is none, or if the form names another user.</summary>
    private int? AuthenticatedUser(Form form, string? session) =>
        accounts.UserOf(session) is { } user && form["userIDPOST"] == $"{user}" ? user : null;

    // --- Events ---

    private string HandleEvent(Form form, string? session)
    {
        if (!int.TryParse(form["eventIDPOST"], out var number)) return "Error: no event";
        if (number == (int)EventID.Login) return ""; // The game sends this event before it knows the user's Id.
        if (AuthenticatedUser(form, session) is not { } user) return AuthenticationResult.Needed;
        if (number == (int)EventID.RequestUserDelete)
        {
            database.DeleteOwner(user);
            return "";
        }

        var id = (EventID)number;
        string[] values = [form["eventDataPOST"], form["eventData2POST"], form["eventData3POST"]];
        var time = TimeOf(form["ClientDateTime"]);
        if (id is not (EventID.MatchEnd or EventID.MiniGame_End)) return AnswerEvent(LoadUser(user), id, values, time);

        // The game repeats the result of a match or kicking game until it gets an answer. Each result counts once, and its answer is
        // stored.
        var storedAnswers = new Rows<StoredAnswer>(database, "Receipt", user);
        var request = string.Join('|', [$"{number}", .. values, form["ClientDateTime"]]);
        if (storedAnswers.FirstOrDefault(stored => stored.Request == request) is { } known)
            return Answer.Refresh(known.Answer, LoadUser(user));
        var answer = AnswerEvent(LoadUser(user), id, values, time);
        storedAnswers.Add(new StoredAnswer { Request = request, Answer = answer });
        foreach (var old in storedAnswers.SkipLast(AnswersKept).ToList()) storedAnswers.Remove(old);
        return answer;
    }

    /// <summary>Converts the time that the game has sent to Unix seconds. Returns the current time if the text is invalid.</summary>
    private long TimeOf(string text) =>
        (DateTimeOffset.TryParse(text, CultureInfo.InvariantCulture, out var time) ? time : timeProvider.GetUtcNow()).ToUnixTimeSeconds();

    private string AnswerEvent(RequestContext context, EventID id, string[] values, long time)
    {
        UpdateOverdue(context);
        if (!new Events(context, time).Handle(id, values, development)) return "Error: only a development server accepts this event";
        context.Save();
        return Answer.ForEvent(context);
    }

    private string Rename(Form form, string? session)
    {
        if (AuthenticatedUser(form, session) is not { } user) return AuthenticationResult.Needed;
        var context = LoadUser(user);
        context.Teams.Rename(form["firstNamePOST"], form["secondNamePOST"], int.TryParse(form["iconIndexPOST"], out var icon) ? icon : 0);
        context.SendTables("UserTeamStatus");
        context.Save();
        return Answer.ForEvent(context);
    }

    /// <summary>Updates seasons, challenges and deals that have run out since the last request.</summary>
    private static void UpdateOverdue(RequestContext context)
    {
        context.Season.EndIfOver();
        context.Challenges.Renew();
        context.DailyDeals.DrawIfNewDay();
    }
}
