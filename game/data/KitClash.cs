namespace FumbleStar;

/// <summary>When two teams look too much alike to meet, and what is done about it.</summary>
public static class KitClash
{
    /// <summary>Colours no farther apart than this clash. Black and white are 1.7 apart.</summary>
    public const float HueThreshold = 0.3f;

    public static bool Between(Jersey one, Jersey other) =>
        ColorUtils.ColorFromInt(one.ColorBase).ColorComparison(ColorUtils.ColorFromInt(other.ColorBase), HueThreshold);

    /// <summary>Lets the guests change if they would be taken for the hosts: into their other kit, or, if that is no better, into any of the catalogue's.</summary>
    public static void Settle(Team guests, Team hosts, Chance chance)
    {
        guests.alternateKit = false;
        if (hosts.wornJersey is not { } worn || guests.jersey is not { } jersey || !Between(worn, jersey)) return;
        guests.alternateKit = guests.altJersey is { } other && !Between(worn, other);
        if (guests.alternateKit) return;
        var items = ItemCollection.Instance;
        var kits = items.Kits.Where(kit => items.Jerseys.ById(kit.Jersey) is { } found && !Between(worn, found)).ToArray();
        if (kits.Length == 0) return;
        var lent = chance.Pick(kits);
        (guests.Jersey, guests.jersey) = (lent.Jersey, items.Jerseys.ById(lent.Jersey));
        if (items.Helmets.ById(lent.Helmet) is { } helmet) (guests.Helmet, guests.helmet) = (helmet.Id, helmet);
        guests.Color1 = guests.jersey!.ColorBase;
    }
}
