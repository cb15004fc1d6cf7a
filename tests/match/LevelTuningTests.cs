using System.Text.Json;
using Engine;
using FumbleStar;

namespace Tests;

/// <summary>The settings files of matches.</summary>
public sealed class LevelTuningTests : IDisposable
{
    private readonly World world = new();

    public LevelTuningTests() => BuiltInTables.Load();

    public void Dispose() => world.Dispose();

    /// <summary>A misspelt setting would be ignored without an error.</summary>
    [Fact]
    public void Every_setting_in_the_files_exists()
    {
        var folder = Path.Combine(Resources.ContentFolder, "settings");
        var files = Directory.GetFiles(Path.Combine(folder, "levels")).Append(Path.Combine(folder, "level.json"));
        var options = new JsonDocumentOptions { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };
        foreach (var file in files)
        {
            using var settings = JsonDocument.Parse(File.ReadAllText(file), options);
            foreach (var setting in settings.RootElement.EnumerateObject())
                Assert.True(typeof(LevelSettings).GetField(setting.Name) is not null, $"{file}: {setting.Name}");
        }
    }

    [Fact]
    public void Settings_name_only_existing_stadiums_and_animations()
    {
        var settings = LevelTuning.For(null);
        var levels = ItemCollection.Instance.Levels;
        Assert.All(settings.levelWeatherSettings, weather => Assert.NotNull(levels.ByShortCode(weather.levelShortCode)));
        Assert.All(settings.weightedCelebrationClips, dance => Assert.NotNull(AnimationClips.Find("Celebration/" + dance.animationClip)));
        foreach (var file in Directory.GetFiles(Path.Combine(Resources.ContentFolder, "settings", "levels")))
            Assert.NotNull(levels.ByShortCode(Path.GetFileNameWithoutExtension(file)));
    }

    [Fact]
    public void A_stadium_changes_only_what_its_file_names()
    {
        var (usual, farm) = (LevelTuning.For(null), LevelTuning.For(ItemCollection.Instance.Levels.ByShortCode("farm")));
        Assert.NotEqual(usual.crowdFillPercentage, farm.crowdFillPercentage);
        farm.crowdFillPercentage = usual.crowdFillPercentage;
        Assert.Equal(JsonRecords.Write(usual), JsonRecords.Write(farm));
    }

    /// <summary>Weak kick-offs come down in the middle, where both teams can have them; the best ones are field goals.</summary>
    [Theory]
    [InlineData(46, 0, 9, 13, false)]
    [InlineData(46, 0.5f, 19, 24, false)]
    [InlineData(46, 1, 28.4f, 36, true)]
    [InlineData(15, 1, 14, 20, false)]
    public void Angle_and_power_decide_how_far_a_kick_off_carries(float angle, float power, float atLeast, float atMost, bool fieldGoal)
    {
        world.Dispose();
        var kick = KickMeasure.Take(angle, power);
        Assert.InRange(kick.Distance, atLeast, atMost);
        Assert.Equal(fieldGoal, kick.FieldGoal);
    }
}
