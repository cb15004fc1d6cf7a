using Engine;
using FumbleStar;
using Orvane.Settings;

namespace Tests;

/// <summary>What the announcer says, and when he holds his tongue.</summary>
public sealed class CommentaryTests : IDisposable
{
    private static readonly Player Waffle = new() { SecondName = "Waffle" };

    private readonly World world = new();
    private readonly List<string> heard = [];
    private readonly CommentaryController announcer;

    /// <summary>He has a match to look at, has said nothing yet and welcomes nobody.</summary>
    public CommentaryTests()
    {
        world.ShowChance.State = 3;
        world.Mixer.Begun += (clip, _, _) => heard.Add(clip.Name);
        CurrentGame.Instance.MatchTime = 100;
        announcer = new SceneObject("Commentary").AddComponent<CommentaryController>(commentary =>
        {
            commentary.stadiumAnnouncementOnStart = false;
            commentary.inactivityCommentaryCooldown = float.PositiveInfinity;
        });
        Pass(0.1);
    }

    public void Dispose() => world.Dispose();

    private void Pass(double seconds)
    {
        for (var left = (int)Math.Round(seconds * 20); left > 0; left--) world.Frame(0.05);
    }

    /// <summary>The occasion for which a line was recorded: "touchdown" for "touchdown_3".</summary>
    private static string OccasionOf(string line) => line.Split('_')[0];

    /// <summary>Lets something happen often enough for chance to show all that he can say to it, and gives the sentences.</summary>
    private List<string[]> SentencesAbout(Action happening)
    {
        var sentences = new List<string[]>();
        for (var i = 0; i < 25; i++)
        {
            heard.Clear();
            happening();
            Pass(12);
            sentences.Add([.. heard]);
        }
        return sentences;
    }

    [Theory]
    [InlineData(6, 0, 0.3f, "touchdown")]
    [InlineData(6, 0, 0.5f, "touchdown touchdownLowScoringGame")]
    [InlineData(6, 9, 0.5f, "touchdown")]
    [InlineData(12, 9, 0.5f, "touchdown touchdownHighScoringGame")]
    public void A_touchdown_is_told_by_its_name_and_by_how_many_there_were(int home, int away, float played, string lines)
    {
        var sentences = SentencesAbout(() =>
        {
            var game = CurrentGame.Instance;
            (game.Team1Score, game.Team2Score, game.ElapsedMatchTime) = (home, away, played * game.MatchTime);
            announcer.TouchDown(Waffle);
        });
        var named = sentences.Where(sentence => OccasionOf(sentence[0]) == "touchdownAppendByPlayer").ToList();
        Assert.InRange(named.Count, 3, 18);
        Assert.All(named, sentence => Assert.Equal(["touchdownAppendByPlayer", "byClips", "WAFFLE"], sentence.Select(OccasionOf)));
        Assert.Equal(lines.Split(' '), sentences.Except(named).SelectMany(sentence => sentence).Select(OccasionOf).Distinct().Order());
    }

    [Fact]
    public void A_new_sentence_replaces_the_running_one_to_its_last_word()
    {
        while (!heard.Exists(line => OccasionOf(line) == "tackleAppendByTackler"))
        {
            Pass(10);
            heard.Clear();
            announcer.Tackle(Waffle, null); // in one way or another
        }
        announcer.ThrowCaught(); // can wait, so it is never said
        Pass(0.2);
        announcer.Victory(20);
        Pass(10);
        Assert.Equal(["tackleAppendByTackler", "bigVictory"], heard.Select(OccasionOf));

        announcer.KickOff(); // all has been said
        Assert.Equal(2, heard.Count);
        announcer.Reset(); // until somebody wants to play again
        announcer.KickOff();
        Assert.Equal("kickoff", OccasionOf(heard[^1]));
    }

    [Theory]
    [InlineData("throwCaught", 2, false)] // the ordinary waits until he has drawn breath
    [InlineData("throwCaught", 4.2, true)]
    [InlineData("gameTime30SecondsLeft", -0.5, false)] // the clock only until he has finished his sentence
    [InlineData("gameTime30SecondsLeft", 0.1, true)]
    [InlineData("interception", -0.5, true)]
    public void The_more_urgent_a_line_is_the_sooner_it_follows_another(string occasion, double after, bool said)
    {
        announcer.SmallPunt();
        var length = Resources.Sound(heard[^1])!.Length;
        Pass(length + 0.1 + after);
        heard.Clear();
        if (occasion == "throwCaught") announcer.ThrowCaught();
        else if (occasion == "interception") announcer.Interception();
        else announcer.GameTime(29.5f, -1);
        Assert.Equal(said ? occasion : "", string.Join(' ', heard.Select(OccasionOf)));
    }

    [Theory]
    [InlineData(3, 3, 0.6f, "lowScoringGame")]
    [InlineData(12, 9, 0.3f, "highScoringGame")]
    [InlineData(0, 21, 0.3f, "losingGame")]
    public void When_nothing_happens_he_talks_about_the_game(int home, int away, float played, string occasion)
    {
        var game = CurrentGame.Instance;
        (game.Team1Score, game.Team2Score, game.ElapsedMatchTime) = (home, away, played * game.MatchTime);
        announcer.inactivityCommentaryCooldown = 20;
        Pass(15);
        Assert.Equal(occasion, OccasionOf(Assert.Single(heard)));
    }

    [Fact]
    public void Time_running_out_is_mentioned_once()
    {
        foreach (var left in new[] { 10.5f, 9.5f, 9.2f, 8 })
        {
            announcer.GameTime(left, -1);
            Pass(10);
        }
        Assert.Equal("gameTime10SecondsLeft", OccasionOf(Assert.Single(heard)));
    }

    [Theory]
    [InlineData(WeatherCondition.Snowy, Level.LevelConditions.Daytime, "snow")]
    [InlineData(WeatherCondition.Rainy, Level.LevelConditions.Night, "rain pouring")]
    [InlineData(WeatherCondition.Clear, Level.LevelConditions.Daytime, "sun beautiful good")]
    [InlineData(WeatherCondition.Clear, Level.LevelConditions.Night, "")]
    public void The_weather_is_as_he_says(WeatherCondition weather, Level.LevelConditions time, string words)
    {
        new SceneObject("Weather").AddComponent<WeatherController>().weatherCondition = weather;
        GameSettings.Instance.SetRecord(FS2Settings.GAMEPLAY_LEVEL_KEY, new Level { Conditions = time });
        for (var i = 0; i < 8; i++)
        {
            Assert.Equal(words != "", announcer.WeatherCommentary());
            Pass(12);
        }
        Assert.Equal(words.Split(' ', StringSplitOptions.RemoveEmptyEntries).Order(), heard.Select(line => line.Split('_')[1]).Distinct().Order());
    }

    [Theory]
    [InlineData(CommentarySelectionMethod.LeastPlayed, "c b a a b c")]
    [InlineData(CommentarySelectionMethod.RandomLeastPlayed, null)]
    public void No_line_comes_again_before_all_have_been_heard(CommentarySelectionMethod method, string? order)
    {
        SoundClip[] lines = [Line("a"), Line("b"), Line("c")];
        var choice = new LineChoice(new Chance(5));
        var said = Enumerable.Range(0, 6).Select(_ => choice.Choose(lines, method)!.Name).ToList();
        if (order is not null) Assert.Equal(order.Split(' '), said);
        Assert.Equal(3, said.Take(3).Distinct().Count());
        Assert.Equal(3, said.Skip(3).Distinct().Count());

        static SoundClip Line(string name) => new(name, 44100, new float[10]);
    }
}
