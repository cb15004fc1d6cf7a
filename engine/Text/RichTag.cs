namespace Engine;

public enum RichTagKind { Color, Link }

/// <summary>
/// A tag inside a text: &lt;color=#RRGGBB&gt;, &lt;color=#RRGGBBAA&gt; or &lt;link=NAME&gt;. Each is closed by its name with a slash, as in
/// &lt;/color&gt;. Unknown tags are shown as text.
/// </summary>
/// <param name="Length">Characters from the opening to the closing angle bracket.</param>
public readonly record struct RichTag(RichTagKind Kind, bool IsEnd, int Length, Color Color = default, string? Link = null)
{
    /// <summary>Reads the tag at the start of a text. Returns false if there is none.</summary>
    public static bool TryRead(ReadOnlySpan<char> text, out RichTag tag)
    {
        tag = default;
        var end = text.IndexOf('>');
        if (end < 2 || text[0] != '<') return false;
        var inside = text[1..end];
        var length = end + 1;
        if (inside[0] == '/') return TryReadEnd(inside[1..], length, out tag);

        var equals = inside.IndexOf('=');
        if (equals < 0 || !TryReadKind(inside[..equals], out var kind)) return false;
        var value = inside[(equals + 1)..].Trim('"');
        if (kind == RichTagKind.Link) tag = new RichTag(kind, false, length, Link: value.ToString());
        else if (Color.TryParseHtml(value, out var color)) tag = new RichTag(kind, false, length, color);
        else return false;
        return true;
    }

    private static bool TryReadEnd(ReadOnlySpan<char> name, int length, out RichTag tag)
    {
        var isKnown = TryReadKind(name, out var kind);
        tag = new RichTag(kind, true, length);
        return isKnown;
    }

    private static bool TryReadKind(ReadOnlySpan<char> name, out RichTagKind kind)
    {
        kind = name is "color" ? RichTagKind.Color : RichTagKind.Link;
        return name is "color" or "link";
    }
}
