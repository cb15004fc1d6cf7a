namespace Orvane.Extensions;

public static class IListExtensions
{
    /// <summary>Puts the list itself into any order, and gives it back.</summary>
    /// <param name="chance">Where the order comes from: the world's chance, unless it is for mere show.</param>
    public static IList<T> Shuffle<T>(this IList<T> list, Chance? chance = null)
    {
        for (var i = 0; i < list.Count - 1; i++)
        {
            var other = (chance ?? World.Current.Chance).Range(i, list.Count);
            (list[i], list[other]) = (list[other], list[i]);
        }
        return list;
    }
}
