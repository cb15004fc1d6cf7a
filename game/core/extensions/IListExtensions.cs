namespace Orvane.Extensions;

public static class IListExtensions
{
    /// <summary>Shuffles the list in place and returns it.</summary>
    /// <param name="random">Random source; null for the world's seeded one. Cosmetic effects pass <c>World.CosmeticRandom</c>.</param>
    public static IList<T> Shuffle<T>(this IList<T> list, SeededRandom? random = null)
    {
        for (var i = 0; i < list.Count - 1; i++)
        {
            var other = (random ?? World.Current.GameRandom).Range(i, list.Count);
            (list[i], list[other]) = (list[other], list[i]);
        }
        return list;
    }
}
