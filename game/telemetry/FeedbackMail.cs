namespace FumbleStar;

/// <summary>Message from the user to the developers, which the desktop's own mail program sends.</summary>
/// <param name="Subject">One line.</param>
/// <param name="WithLog">Adds the end of the log, and the path of the file with all of it.</param>
public sealed record FeedbackMail(string To, string Subject, string Text, bool WithLog)
{
    /// <summary>Longest "mailto:" address in characters. Some systems cut off longer ones.</summary>
    private const int MaxAddressLength = 2000;

    /// <summary>The message as a "mailto:" address. All text is escaped.</summary>
    public Uri Address
    {
        get
        {
            var recipient = Uri.EscapeDataString(To).Replace("%40", "@");
            var address = $"mailto:{recipient}?subject={Uri.EscapeDataString(Subject)}&body={Escaped(Text)}";
            if (!WithLog) return new Uri(address);
            address += Escaped($"\n\n--\nThe game's diary lies here, if you want to add it:\n{GameLog.Path}\nIt ends like this:\n\n");
            return new Uri(address + Escaped(GameLog.ReadEnd(MaxAddressLength - address.Length, static text => Escaped(text).Length)));
        }
    }

    /// <summary>Escapes a text for the address, with the CRLF line ends that mail requires.</summary>
    private static string Escaped(string text) => Uri.EscapeDataString(text.ReplaceLineEndings("\r\n"));
}
