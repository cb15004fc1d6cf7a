namespace FumbleStar;

/// <summary>Finds records in the arrays of the catalogue. ById and ByShortCode return null if there is no such record.</summary>
public static class ItemLookup
{
    public static T? ById<T>(this T[] items, int id) where T : Item
    {
        foreach (var item in items)
            if (item.Id == id) return item;
        return null;
    }

    public static T? ByShortCode<T>(this T[] items, string shortCode) where T : Item
    {
        foreach (var item in items)
            if (item.ShortCode == shortCode) return item;
        return null;
    }

    public static Chest? ById(this Chest[] chests, int? id) => Array.Find(chests, chest => chest.Id == id);

    public static Chest? ByShortCode(this Chest[] chests, string? shortCode) => Array.Find(chests, chest => chest.ShortCode == shortCode);

    public static Bundle? ById(this Bundle[] bundles, int id) => Array.Find(bundles, bundle => bundle.Id == id);

    public static Bundle? ByShortCode(this Bundle[] bundles, string? shortCode) =>
        Array.Find(bundles, bundle => bundle.ShortCode == shortCode);

    public static League? ById(this League[] leagues, int? id) => Array.Find(leagues, league => league.Id == id);

    public static Tournament? ById(this Tournament[] cups, int? id) => Array.Find(cups, cup => cup.Id == id);

    public static Championship? ById(this Championship[] championships, int? id) =>
        Array.Find(championships, championship => championship.Id == id);

    /// <summary>Returns the stages of one championship, in order.</summary>
    public static ChampionshipStage[] Of(this ChampionshipStage[] stages, int championshipId) =>
        [.. stages.Where(stage => stage.ChampionshipId == championshipId).OrderBy(static stage => stage.Index)];
}
