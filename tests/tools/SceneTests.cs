using Engine;
using FumbleStar;

namespace Tests;

/// <summary>Every scene of the game by itself, as "./play --scene NAME" shows it.</summary>
public sealed class SceneTests : IPainter
{
    void IPainter.Paint(DrawList list) { }

    [Fact]
    public void Each_scene_opens_without_errors_and_leaves_no_listeners_behind()
    {
        using var log = new LogListener();
        var leaks = new ListenerLeakCheck();
        var names = Play(null);
        // This scene needs a match before it.
        foreach (var name in names.Except([SceneNames.Results])) Play(name);
        Assert.Empty(log.Errors);
        Assert.Null(leaks.FindFault(0)); // all worlds are disposed
    }

    private List<string> Play(string? scene)
    {
        using var world = new World { Painter = this };
        GameScenes.Register(world);
        DevelopmentScenes.Register(world);
        if (scene is not null) world.Scenes.Load(scene);
        for (var i = 0; i < 10; i++) world.RunFrame(0.1);
        return [.. world.Scenes.Names];
    }
}
