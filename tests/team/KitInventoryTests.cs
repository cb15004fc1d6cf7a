using Engine;
using FumbleStar;

namespace Tests;

public sealed class KitInventoryTests : IDisposable
{
    private readonly World world = new();

    public KitInventoryTests() => BuiltInTables.Load();

    public void Dispose() => world.Dispose();

    private static UserItem Own(int id) => new() { ItemId = id };

    [Fact]
    public void Owned_items_are_sorted_first_and_locked_ones_follow_by_how_near_they_are()
    {
        Helmet[] helmets =
        [
            new() { Id = 1, SecondName = "Zip", Rarity = 1 },
            new() { Id = 2, SecondName = "apron", Rarity = 3 },
            new() { Id = 3, SecondName = "Moss", Rarity = 2 },
            new() { Id = 4, SecondName = "Late", UnlockLevel = 9, UnlockCash = 5 },
            new() { Id = 5, SecondName = "Dear", UnlockCash = 900 },
            new() { Id = 6, SecondName = "Cheap", UnlockCash = 100 },
            new() { Id = 7, SecondName = "Secret", UnlockCash = 1, HideFromUsers = true },
        ];
        var user = new User { Id = 5, Unlocked = new Unlocks { Helmets = [Own(1), Own(2)] } };
        CurrentUser.Instance.user = user;
        Assert.False(NewItems.Instance.Contains(helmets[0]));
        user.Unlocked.Helmets = [Own(1), Own(2), Own(3)];
        var wardrobe = new KitInventory(user);
        Assert.Equal("apron Moss Zip Cheap Dear Late", Names(SortMode.Alphabetical));
        Assert.Equal("Zip Moss apron Cheap Dear Late", Names(SortMode.Rarity));

        string Names(SortMode mode) => string.Join(' ', wardrobe.Sort(helmets, mode).Select(static helmet => helmet.SecondName));
    }

    [Fact]
    public void Kits_count_their_owned_pieces_and_starter_kits_are_sorted_first()
    {
        var items = ItemCollection.Instance;
        var (rookie, shark) = (Kit("RookieKit"), Kit("SharkKit"));
        var user = new User
        {
            Unlocked = new Unlocks
            {
                Helmets = [Own(rookie.Helmet), Own(shark.Helmet)], Jerseys = [Own(shark.Jersey)],
                Pants = [Own(shark.Pants)], Boots = [Own(shark.Boots)],
            },
        };
        CurrentUser.Instance.user = user;
        var wardrobe = new KitInventory(user);
        Assert.Equal((1, 4), (wardrobe.PiecesOwned(rookie), wardrobe.PiecesOwned(shark)));
        Assert.Equal([rookie, shark], wardrobe.Sort(items.Kits, SortMode.Owned));

        Kit Kit(string code) => Array.Find(items.Kits, kit => kit.ShortCode == code)!;
    }

    [Fact]
    public void Gear_that_came_with_an_owned_team_is_never_locked()
    {
        var items = ItemCollection.Instance;
        var eggs = items.OfflineTeams.ByShortCode("runny-eggs")!;
        var (helmet, user) = (items.Helmets.ById(eggs.Helmet)!, new User { Unlocked = new Unlocks() });
        Assert.Equal($"{helmet.UnlockCash}", new KitInventory(user).LockOf(helmet)!.Value.Words);
        // The team wears another helmet now.
        CurrentUser.Instance.userTeams = [new UserTeam { TeamIndex = eggs.Id, userTeam = new Team { Id = eggs.Id, Helmet = 1 } }];
        var wardrobe = new KitInventory(user);
        Assert.Null(wardrobe.LockOf(helmet));
        Assert.Same(helmet, wardrobe.Sort(items.Helmets, SortMode.Alphabetical)[0]);
        Assert.NotNull(wardrobe.LockOf(items.Helmets.ByShortCode("eyeball")!));
    }

    [Theory]
    [InlineData(0x7a4fcf, 0, 0xffffff, "#7A4FCF")]
    [InlineData(0xfafafa, 3, 0x1f8f8a, "#1F8F8A")] // a white jersey takes the colour of its overlay
    [InlineData(0xffffff, 0, 0x1f8f8a, "#808080")] // without an overlay its colour doesn't count
    public void The_kit_screen_takes_the_first_colour_of_the_jersey_that_is_not_white(
        int ground, int overlay, int overlayColor, string color)
    {
        var taken = KitTheme.ColorOf(new Jersey { ColorBase = ground, Overlay = overlay, ColorOverlay = overlayColor });
        Assert.Equal(Color.Html(color).ToRgba(), taken.ToRgba());
    }
}
