using Engine;
using FumbleStar;
using Orvane.Settings;

namespace Tests;

public sealed class GameSettingsTests : IDisposable
{
    private readonly World world = new();

    public void Dispose() => world.Dispose();

    [Fact]
    public void Settings_survive_a_scene_change_and_missing_ones_read_as_minus_one_or_null()
    {
        world.Scenes.Register("Menu", _ =>
        {
            GameSettings.Instance.SetInt("Shared", 4);
            GameSettings.Instance.SetString("Shared", "four");
            GameSettings.Instance.SetRecord(FS2Settings.USERTEAM_KEY, new Team { Id = 4 });
        });
        world.Scenes.Register("Match", _ => { });
        world.Scenes.Load("Menu");
        world.RunFrame(0);
        world.Scenes.Load("Match");
        world.RunFrame(0);

        var settings = GameSettings.Instance;
        Assert.Equal(
            (4, "four", 4),
            (settings.GetInt("Shared"), settings.GetString("Shared"), settings.GetRecord<Team>(FS2Settings.USERTEAM_KEY)?.Id));
        Assert.Equal((-1, -1f, null), (settings.GetInt("?"), settings.GetFloat("?"), settings.GetString("?")));
        Assert.Equal((null, null), (settings.GetRecord<Team>("?"), settings.GetTemplate("?")));
        Assert.Throws<KeyNotFoundException>(() => settings.GetBool("?"));
    }

    [Fact]
    public void A_second_GameSettings_object_is_destroyed_at_once()
    {
        var first = GameSettings.Instance;
        var second = new SceneObject("Late").AddComponent<GameSettings>();
        Assert.True(second.Object.Destroyed);
        Assert.Same(first, GameSettings.Instance);
        Assert.Same(first.Object, world.Find("GameSettings"));
    }

    [Fact]
    public void Plain_settings_can_be_serialized_and_read_back()
    {
        var settings = GameSettings.Instance;
        settings.SetBool("Open", true);
        settings.SetRecord("Team", new Team());
        var text = settings.Serialize();
        settings.SetBool("Open", false);
        Assert.True(settings.Deserialize(text));
        Assert.True(settings.GetBool("Open"));
        Assert.False(settings.Deserialize("nonsense"));
    }
}
