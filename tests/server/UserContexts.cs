using Engine;
using FumbleStar;
using Server;

namespace Tests;

/// <summary>Lets tests call the server's rules directly, without a server and requests.</summary>
internal static class UserContexts
{
    /// <summary>Returns the context of a request by user 1, who is created if needed. By default, the game's own rules apply.</summary>
    /// <param name="now">Seconds since 1970.</param>
    public static RequestContext OpenUser(this Database database, Catalogue? catalogue = null, Rules? rules = null, long now = 1_000_000) =>
        new(database, catalogue ?? new Catalogue(), rules ?? new SettingsFile<Rules>("economy").Value,
            new RequestTime(now, Ahead: 0, DayBegins: 0), id: 1);
}
