using System.Security.Cryptography;
using System.Text;

namespace Server;

/// <summary>Sets up new users: all starter items, a team, some money and a pack.</summary>
public static class NewUserSetup
{
    /// <summary>Returns the seed with which a new user's random numbers begin.</summary>
    public static long SeedOf(string device, long user) =>
        BitConverter.ToInt64(SHA256.HashData(Encoding.UTF8.GetBytes($"{device} {user}")));

    public static void SetUp(RequestContext context)
    {
        var starter = context.Rules.Starter;
        context.Experience.Begin();
        context.Wallet.Add(starter.Cash, starter.Coins);
        context.Collection.GiveStarters();
        context.Teams.Choose(context.TeamRows.First().TeamIndex);
        context.Account.DisplayName = $"{context.Account.FirstName} {context.Account.SecondName}";
        context.Packs.PutInSlot(context.Catalogue.Chest(starter.Chest));
        context.Progress.GiftDay = context.Time.Day; // Today's gift counts as claimed, so that the first one comes tomorrow.
        context.Season.Begin();
        context.Challenges.Begin();
        context.Opponents.Choose(GameType.League, 0);
    }

    /// <summary>
    /// Adds the records and starter items that a returning user lacks. A newer version may have added some, and a repaired database may
    /// have lost some.
    /// </summary>
    public static void AddMissingItems(RequestContext context)
    {
        context.Teams.AddMissingRecords();
        context.Collection.GiveStarters();
        context.Collection.UpdateCompletion();
        if (context.TeamRows.All(team => team.TeamIndex != context.Account.ActiveTeam))
            context.Teams.Choose(context.TeamRows.First().TeamIndex);
        if (context.Progress.Challenge == 0) context.Challenges.Begin();
    }
}
