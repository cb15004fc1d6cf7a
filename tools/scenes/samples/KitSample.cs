namespace Tools;

/// <summary>Sample data: two thirds of the kit items, emblems and stadiums, eleven teams, and a saved kit.</summary>
internal static class KitSample
{
    public static void Add(User user)
    {
        var items = ItemCollection.Instance;
        user.Unlocked = new Unlocks
        {
            Players = Some(items.Players),
            Helmets = Some(items.Helmets), Jerseys = Some(items.Jerseys), Pants = Some(items.Pants), Boots = Some(items.Boots),
            Emblems = Some(items.Emblems), Levels = Some(items.Levels), Teams = [.. items.OfflineTeams.Take(11).Select(Own)],
        };
        user.UserKits =
        [
            new UserKit
            {
                Index = 0,
                Helmet = items.Helmets[2].Id, Jersey = items.Jerseys[2].Id, Pants = items.Pants[2].Id, Boots = items.Boots[2].Id,
            },
        ];

        static UserItem[] Some(Item[] all) => [.. all.Where(static (_, i) => i % 3 != 2).Select(Own)];
        static UserItem Own(Item item) => new() { ItemId = item.Id, Quantity = 1, Level = 1 };
    }
}
