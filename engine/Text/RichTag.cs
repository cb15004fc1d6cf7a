using System.Globalization;

namespace Engine;

public enum RichTagKind { Color, Size, Link }

/// <summary>
/// A tag inside a text: &lt;color=#RRGGBB&gt; or &lt;color=#RRGGBBAA&gt;, &lt;size=30&gt; or &lt;size=150%&gt;,
/// &lt;link=NAME&gt;. Each is closed by its name with a slash, as in &lt;/color&gt;. Unknown tags are shown as text.
/// </summary>
/// <param name="Length">Characters from the opening to the closing angle bracket.</param>
/// <param name="Size">Height of the capitals or, if <paramref name="IsShare"/> is true, a factor for the normal height.</param>
public readonly record struct RichTag(RichTagKind Kind, bool IsEnd, int Length,
    Color Color = default, float Size = 0, bool IsShare = false, string? Link = null)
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
        tag = new RichTag(kind, false, length);
        switch (kind)
        {
            case RichTagKind.Color:
                if (!Color.TryParseHtml(value, out var color)) return false;
                tag = tag with { Color = color };
                return true;
            case RichTagKind.Size:
                var isShare = value.EndsWith("%");
                if (!float.TryParse(isShare ? value[..^1] : value, CultureInfo.InvariantCulture, out var size) || size <= 0) return false;
                tag = tag with { Size = isShare ? size / 100 : size, IsShare = isShare };
                return true;
            default:
                tag = tag with { Link = value.ToString() };
                return true;
        }
    }

    private static bool TryReadEnd(ReadOnlySpan<char> name, int length, out RichTag tag)
    {
        var isKnown = TryReadKind(name, out var kind);
        tag = new RichTag(kind, true, length);
        return isKnown;
    }

    private static bool TryReadKind(ReadOnlySpan<char> name, out RichTagKind kind)
    {
        kind = name is "color" ? RichTagKind.Color : name is "size" ? RichTagKind.Size : RichTagKind.Link;
        return name is "color" or "size" or "link";
    }
}
