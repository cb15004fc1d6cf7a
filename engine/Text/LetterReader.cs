namespace Engine;

/// <summary>Splits a text into letters and runs. A run is a part with the same colour and link, which tags set.</summary>
internal sealed class LetterReader
{
    /// <summary>A character of the text. Lengths are in capital heights, except X, which is in the units of the layout.</summary>
    public struct Letter
    {
        public int Index;
        public char Character;
        public Letterform Form;
        public int Run;
        public float Kerning;
        public float Advance;
        public float X;
    }

    public readonly record struct Run(Color? Color, string? Link);

    private const char Missing = '?', NonBreakingSpace = '\u00a0';

    private readonly List<(RichTagKind Kind, int RunBefore)> openTags = [];

    public List<Letter> Letters { get; } = [];
    public List<Run> Runs { get; } = [];

    public void Read(TextLayout text, Typeface typeface)
    {
        Letters.Clear();
        Runs.Clear();
        openTags.Clear();
        Runs.Add(default);
        var (run, before) = (0, '\0');
        for (var i = 0; i < text.Text.Length; i++)
        {
            if (text.IsRich && text.Text[i] == '<' && RichTag.TryRead(text.Text.AsSpan(i), out var tag))
            {
                run = ApplyTag(tag, run);
                i += tag.Length - 1;
                continue;
            }
            before = Add(text, typeface, i, run, before);
        }
    }

    /// <summary>Applies a tag, and returns the index of the run to which the text after it belongs.</summary>
    private int ApplyTag(RichTag tag, int run)
    {
        if (tag.IsEnd)
        {
            var opened = openTags.FindLastIndex(open => open.Kind == tag.Kind);
            if (opened < 0) return run;
            run = openTags[opened].RunBefore;
            openTags.RemoveRange(opened, openTags.Count - opened);
            return run;
        }
        openTags.Add((tag.Kind, run));
        Runs.Add(tag.Kind == RichTagKind.Color ? Runs[run] with { Color = tag.Color } : Runs[run] with { Link = tag.Link });
        return Runs.Count - 1;
    }

    /// <summary>Adds a letter, and returns it without accents, as the kerning of the next letter requires.</summary>
    private char Add(TextLayout text, Typeface typeface, int index, int run, char before)
    {
        var character = typeface.ToShownLetter(text.Text[index]);
        var form = default(Letterform);
        if (character is ' ' or NonBreakingSpace) form = new Letterform(default, default, typeface.Space * text.WordGap, ' ');
        else if (!char.IsControl(character) && !typeface.Letters.TryGetValue(character, out form)) form = typeface.Letters[Missing];

        var kerning = text.HasTabularDigits ? 0 : typeface.Kerning.GetValueOrDefault((before, form.PlainLetter));
        Letters.Add(new Letter { Index = index, Character = character, Run = run, Form = form, Kerning = kerning, Advance = form.Advance });
        return form.PlainLetter;
    }
}
