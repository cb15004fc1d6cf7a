using Engine;
using FumbleStar;
using Orvane.Badwords;

namespace Tests;

public sealed class BadwordFilterTests : IDisposable
{
    private static readonly string[] NameLists = ["CoachFirstNames", "CoachSecondNames", "TeamFirstNames", "TeamSecondNames"];

    private readonly World world = new();
    private readonly BadwordFilter filter = BadwordFilter.Instance;

    public void Dispose() => world.Dispose();

    private void UseOnly(params (string Word, string Language)[] words)
    {
        var badwords = words.Select(entry => new Badword { word = entry.Word, language = entry.Language });
        filter.badwords = new BadwordList { Words = [.. badwords] };
        filter.filterLanguages = ["en", "de"];
        filter.allowedWords = null;
    }

    [Theory]
    [InlineData("So Bad team", "So *** team", "bad")]
    [InlineData("BADbad", "***bad", "bad")]
    [InlineData("bad  sad", "***  ***", "bad sad")]
    [InlineData("badbad", "******", "bad")]
    [InlineData("badges", "badges", "")]
    [InlineData("poor bad", "**** ***", "poor bad")]
    [InlineData("poorbad", "****bad", "poor")]
    [InlineData("egal", "egal", "")]
    public void Bad_parts_of_words_are_masked(string input, string result, string found)
    {
        UseOnly(("bad", "en"), ("sad", "de"), ("ega", "fr"), ("", "en"));
        filter.allowList.AddRange(["", "Badge"]);
        filter.blocklist.AddRange(["", "poor"]);
        Assert.Equal(found == "", filter.FilterText(input, out var words, out var filtered, null));
        Assert.Equal((result, found), (filtered, string.Join(' ', words)));
    }

    [Fact]
    public void Only_bad_words_of_the_requested_languages_are_masked()
    {
        UseOnly(("bad", "en"), ("sad", "de"));
        filter.FilterText("bad sad", out _, out var result, ["de"]);
        Assert.Equal("bad ***", result);
    }

    [Theory]
    [InlineData("Scunthorpe Assassins")]
    [InlineData("Classic Grass Pass")]
    [InlineData("Harshita Yamashita")]
    [InlineData("Captain Saltwater")]
    [InlineData("Marsch nach Warschau")]
    [InlineData("Disputa de Computadores")]
    [InlineData("Stade Saputo Montréal")]
    [InlineData("Merdeka Jakarta")]
    [InlineData("Slutspel Försiktig")]
    [InlineData("Учёба Команда Барсуки")]
    public void Harmless_names_pass_the_filter(string name) => Assert.Equal(name, filter.FilterText(name));

    /// <summary>
    /// The filter allows every word that contains an entry of the exception list. So an entry that is too short could allow a bad word.
    /// </summary>
    [Fact]
    public void No_exception_lets_a_bad_word_pass() => Assert.All(
        [.. filter.badwords!.Words.Select(static entry => entry.word), "Bitching", "Slutface"],
        word => Assert.NotEqual(word, filter.FilterText(word)));

    [Fact]
    public void The_games_own_names_pass_and_exempt_no_bad_word()
    {
        foreach (var list in NameLists)
        {
            var names = Resources.Text($"words/{list}")!.Split('\n');
            Assert.All(names, name => Assert.Equal(name.Trim(), name));
            Assert.All(names, name => Assert.Equal(name, filter.FilterText(name)));
            // The game's names are exceptions of the filter. So none may be a part of a bad word, which would then be allowed.
            Assert.All(names, name => Assert.DoesNotContain(filter.badwords!.Words, entry => entry.word.Contains(name.ToLowerInvariant())));
            Assert.Equal(names.Length, names.Distinct().Count());
        }
    }

    [Fact]
    public void A_random_coach_name_comes_from_the_name_lists_and_passes_the_filter()
    {
        var field = Widgets.Field(Canvas.Create("Names").Transform);
        var generator = new SceneObject("Names").AddComponent<CoachNameGenerator>(names => names.bothNamesInputField = field);
        generator.InsertNewRandomName();
        var parts = field.Text.Split(' ');
        Assert.Contains(parts[0], generator.firstNames);
        Assert.Contains(parts[1], generator.secondNames);
        world.RunFrame(0);
        Assert.Contains(parts[1], filter.allowList);
    }
}
