namespace FumbleStar;

/// <summary>What a player writes to the makers. The desktop's own mail program sends it.</summary>
/// <param name="Subject">One line.</param>
/// <param name="WithDiary">Adds the end of the game's log, and tells where all of it lies.</param>
public sealed record Letter(string To, string Subject, string Text, bool WithDiary)
{
    /// <summary>Some systems cut longer addresses off.</summary>
    private const int LongestAddress = 2000;

    /// <summary>The letter as an address: "mailto:...". Whatever was written stays text.</summary>
    public Uri Address
    {
        get
        {
            var address = $"mailto:{Uri.EscapeDataString(To).Replace("%40", "@")}?subject={Uri.EscapeDataString(Subject)}&body={Escaped(Text)}";
            if (!WithDiary) return new Uri(address);
            address += Escaped($"\n\n--\nThe game's diary lies here, if you want to add it:\n{GameLog.Path}\nIt ends like this:\n\n");
            return new Uri(address + Escaped(GameLog.Last(LongestAddress - address.Length, static text => Escaped(text).Length)));
        }
    }

    /// <summary>Letters end their lines in a way of their own.</summary>
    private static string Escaped(string text) => Uri.EscapeDataString(text.ReplaceLineEndings("\r\n"));
}
