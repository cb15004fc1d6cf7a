namespace Tools;

/// <summary>Sample data: eleven players at different levels, eight of them on the bench, and two specials of the team.</summary>
internal static class TeamSample
{
    private static readonly (string Player, int Level, int Cards)[] squad =
    [
        ("otisrumble", 2, 3), ("ricoslick", 3, 4), ("tobyfizz", 1, 2), ("pippapickle", 3, 9),
        ("maevebramble", 2, 2), ("dezbonk", 1, 1), ("nicodoodle", 1, 2),
        ("dottiedomino", 1, 4), ("cleokazoo", 1, 0), ("archiewhoops", 1, 1), ("sidsnooze", 1, 2),
    ];

    public static void Add(User user)
    {
        var items = ItemCollection.Instance;
        user.Unlocked ??= new Unlocks();
        user.Unlocked.Players =
        [
            .. squad.Select(own =>
                new UserItem { ItemId = items.Players.ByShortCode(own.Player)!.Id, Level = own.Level, Quantity = own.Cards }),
        ];
        CurrentUser.Instance.Team?.CalculateAverageStats();
        user.Notifications.Add(new UserNotification { Type = NewsType.TrainPlayer });
        var specials = items.Specials.Where(static special => special.StarterItem || special.UnlockLevel == 2);
        user.Specials = [.. specials.Select(static special => new UserSpecial { ItemId = special.Id, Quantity = 1 })];
    }
}
