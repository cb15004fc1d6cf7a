namespace FumbleStar;

/// <summary>Items that the user has received since the game was started, and hasn't looked at yet.</summary>
public sealed class NewItems : Singleton<NewItems>
{
    private readonly HashSet<(Kind Kind, int Id)> known = [], unseen = [];
    // New players whom the user has seen on the team's screen. Their cards stay marked as new until the user opens them.
    private readonly HashSet<(Kind Kind, int Id)> introduced = [];
    private int userId = -1;

    public Listeners Changed { get; } = new();

    protected override void OnCreated()
    {
        Subscribe(DataManager.OnUnlockedItemChanged, FindNewItems);
        Subscribe(CurrentUser.OnUserChanged, OnUserChanged);
        if (CurrentUser.Instance.user is { } user) OnUserChanged(user);
    }

    public bool Contains(Item item) => unseen.Contains((Bundle.KindOf(item), item.Id));

    /// <summary>Number of new pieces of kit and emblems.</summary>
    public int Kit => unseen.Count(static item => IsKit(item.Kind));

    /// <summary>Number of new players whom the user hasn't seen on the team's screen yet.</summary>
    public int Players => unseen.Count(item => item.Kind == Kind.Player && !introduced.Contains(item));

    /// <summary>Number of new teams that the user hasn't looked at yet.</summary>
    public int Teams => unseen.Count(static item => item.Kind == Kind.Team);

    private static bool IsKit(Kind kind) => kind is >= Kind.Helmet and <= Kind.Boots or Kind.Emblem;

    /// <summary>
    /// Called when the team's screen opens: players no longer count as new. Each new player's card stays marked until the user opens it.
    /// </summary>
    public void MarkPlayersSeen()
    {
        introduced.UnionWith(unseen.Where(static item => item.Kind == Kind.Player));
        Changed.Invoke();
    }

    public void MarkSeen(Item item)
    {
        if (unseen.Remove((Bundle.KindOf(item), item.Id))) Changed.Invoke();
    }

    /// <summary>Marks all pieces of kit as seen. Called when the user leaves the kit screen.</summary>
    public void MarkKitSeen() => MarkSeen(IsKit);

    public void MarkTeamsSeen() => MarkSeen(static kind => kind == Kind.Team);

    private void MarkSeen(Func<Kind, bool> which)
    {
        if (unseen.RemoveWhere(item => which(item.Kind)) > 0) Changed.Invoke();
    }

    /// <summary>Resets the lists when another user has signed in. Items that this user already owns don't count as new.</summary>
    private void OnUserChanged(User user)
    {
        if (user.Id == userId) return;
        userId = user.Id;
        known.Clear();
        unseen.Clear();
        introduced.Clear();
        known.UnionWith(Owned(user));
        Changed.Invoke();
    }

    /// <summary>
    /// Finds new items by comparing everything that the user owns. The server's event names only one item, which may be an old one with a
    /// new level.
    /// </summary>
    private void FindNewItems()
    {
        if (CurrentUser.Instance.user is not { } user) return;
        var found = Owned(user).Where(known.Add).ToArray();
        if (found.Length == 0) return;
        unseen.UnionWith(found);
        Changed.Invoke();
    }

    private static IEnumerable<(Kind, int)> Owned(User user)
    {
        if (user.Unlocked is not { } all) return [];
        return
        [
            .. Of(Kind.Player, all.Players), .. Of(Kind.Helmet, all.Helmets), .. Of(Kind.Jersey, all.Jerseys),
            .. Of(Kind.Pants, all.Pants), .. Of(Kind.Boots, all.Boots), .. Of(Kind.Emblem, all.Emblems),
            .. Of(Kind.Team, all.Teams),
        ];

        static IEnumerable<(Kind, int)> Of(Kind kind, UserItem[] items) => items.Select(item => (kind, item.ItemId));
    }
}
