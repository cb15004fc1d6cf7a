using System.Globalization;
using System.Xml.Linq;

namespace Orvane.Badwords;

public sealed class Badword
{
    public string word = "";
    public string language = ""; // language code, such as "en"
}

public sealed class BadwordList
{
    public List<Badword> Words = [];
}

/// <summary>
/// Masks bad words in names that users type. An entry matches any part of a word, so that inflections need no entries of their own. A list
/// of allowed parts exempts innocent words that contain a bad word.
/// </summary>
public sealed class BadwordFilter : Singleton<BadwordFilter>
{
    public BadwordList? badwords;
    public BadwordList? allowedWords;

    // XML texts with the bad and the allowed words; null to read them from the resources.
    public string? badwordList;
    public string? allowedWordList;

    public char maskCharacter = '*';
    public bool caseSensitive;
    public string[] filterLanguages = []; // languages whose bad words are masked by default

    // Allowed and bad words from the server, for all languages. Names that the game suggests are allowed too.
    public List<string> allowList = [];
    public List<string> blocklist = [];

    public string badwordResourcesPath = "badwords";
    public string allowedWordResourcesPath = "allowedwords";

    protected override void OnCreated() => UpdateBadwordList();

    public void UpdateBadwordList(string path)
    {
        badwordResourcesPath = path;
        UpdateBadwordList();
    }

    /// <summary>Reloads the lists of bad and allowed words. If one list is missing, its present entries stay.</summary>
    public void UpdateBadwordList()
    {
        if (Read(badwordList, badwordResourcesPath, "Badwords") is { } bad)
        {
            badwords = bad;
            filterLanguages = [.. bad.Words.Select(entry => entry.language).Distinct()];
        }
        allowedWords = Read(allowedWordList, allowedWordResourcesPath, "Allowed words") ?? allowedWords;
    }

    private static BadwordList? Read(string? text, string path, string name)
    {
        if (text is null && path == "")
        {
            var file = $"{name.Replace(" ", "").ToLowerInvariant()}.xml";
            EngineLog.Warning($"{name} XML path is not specified. Default location is 'Assets/Resources/{file}'");
            return null;
        }
        text ??= Resources.Exists($"words/{path}.xml") ? Resources.Text($"words/{path}") : null;
        if (string.IsNullOrEmpty(text)) return null;
        var words = XDocument.Parse(text).Root!.Elements(nameof(BadwordList.Words)).Elements(nameof(Badword));
        var badwords = words.Select(entry => new Badword { word = Value(entry, "word"), language = Value(entry, "language") });
        return new BadwordList { Words = [.. badwords] };

        static string Value(XElement entry, string name) => entry.Attribute(name)?.Value ?? "";
    }

    public string FilterText(string input)
    {
        FilterText(input, out _, out var result, null);
        return result;
    }

    /// <summary>Masks bad words. Returns true if the text has none. Without a loaded list, returns false and masks nothing.</summary>
    /// <param name="input">The text. Only spaces separate its words.</param>
    /// <param name="filtered_words">The entries that matched, in the order of the text.</param>
    /// <param name="result">The text with the bad words masked.</param>
    /// <param name="languages">Languages whose entries apply; null for <see cref="filterLanguages"/>.</param>
    public bool FilterText(string input, out string[] filtered_words, out string result, string[]? languages)
    {
        filtered_words = [];
        result = input;
        if (badwords is null) return false;

        languages ??= filterLanguages;
        var bad = WordsOf(badwords, languages);
        var allowed = WordsOf(allowedWords, languages);
        var found = new List<string>();
        var words = input.Split(' ');
        for (var i = 0; i < words.Length; i++)
        {
            var normalized = Normalize(words[i]);
            if (allowList.Exists(IsFound) || allowed.Exists(IsFound)) continue;
            // The words that the server has sent come first. If one of them matches, the words of the other list are not tried.
            var matching = blocklist.FindAll(IsFound);
            if (matching.Count == 0) matching = bad.FindAll(IsFound);
            foreach (var entry in matching) words[i] = Mask(words[i], normalized, entry);
            found.AddRange(matching);

            bool IsFound(string entry) => entry != "" && normalized.Contains(Normalize(entry), StringComparison.Ordinal);
        }
        filtered_words = [.. found];
        result = string.Join(' ', words);
        return found.Count == 0;
    }

    private static List<string> WordsOf(BadwordList? list, string[] languages) =>
        list is null ? [] : [.. list.Words.Where(entry => languages.Contains(entry.language)).Select(entry => entry.word)];

    /// <summary>Converts a word to the form in which words are compared.</summary>
    private string Normalize(string word) => caseSensitive ? word : word.ToLower(CultureInfo.CurrentCulture);

    /// <summary>
    /// Masks an entry in a word. If the characters at its position occur elsewhere in the word too, they are masked there as well.
    /// </summary>
    private string Mask(string word, string normalized, string entry)
    {
        var index = normalized.IndexOf(entry, StringComparison.InvariantCultureIgnoreCase);
        if (index < 0 || index + entry.Length > word.Length) return word;
        return word.Replace(word.Substring(index, entry.Length), new string(maskCharacter, entry.Length), StringComparison.Ordinal);
    }
}
