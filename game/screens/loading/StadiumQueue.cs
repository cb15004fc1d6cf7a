namespace FumbleStar;

/// <summary>
/// Chooses a stadium if the user hasn't. A queue contains each stadium once, in random order. It is saved, so that users who play only one
/// match a day see all stadiums too.
/// </summary>
public static class StadiumQueue
{
    /// <summary>Returns the next stadium. If the queue is empty, refills it, and returns a random stadium.</summary>
    public static Level Next()
    {
        var all = ItemCollection.Instance.Levels;
        if (!LocalStore.Preferences.Has(FS2Settings.USER_LEVEL_QUEUE)) Fill(all);
        var ids = SavedIds;
        if (ids.Count > 0 && all.ById(ids[0]) is { } next)
        {
            ids.RemoveAt(0);
            Save(ids);
            return next;
        }
        Fill(all);
        return World.Current.GameRandom.Pick(all);
    }

    private static void Fill(Level[] all) => Save(all.Select(static level => level.Id).ToList().Shuffle());

    private static List<int> SavedIds
    {
        get
        {
            List<int> ids = [];
            foreach (var piece in LocalStore.Preferences.GetString(FS2Settings.USER_LEVEL_QUEUE).Split(','))
                if (int.TryParse(piece, out var id)) ids.Add(id);
            return ids;
        }
    }

    private static void Save(IEnumerable<int> ids) => LocalStore.Preferences.SetString(FS2Settings.USER_LEVEL_QUEUE, string.Join(',', ids));
}
