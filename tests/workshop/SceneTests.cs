using Engine;
using FumbleStar;

namespace Tests;

/// <summary>Every scene of the game by itself, as "./play --scene NAME" shows it.</summary>
public sealed class SceneTests : IPainter
{
    void IPainter.Paint(DrawList list) { }

    [Fact]
    public void Each_opens_and_leaves_nobody_behind_who_still_listens()
    {
        using var log = new LogListener();
        var ghosts = new GhostWatch();
        var names = Play(null);
        // After a match only; without one there is nothing to tell.
        foreach (var name in names.Except([MatchEndScene.Name])) Play(name);
        Assert.Empty(log.Errors);
        Assert.Null(ghosts.Follow(0)); // all worlds are over
    }

    private List<string> Play(string? scene)
    {
        using var world = new World { Painter = this };
        GameScenes.Register(world);
        if (scene is not null) world.Scenes.Load(scene);
        for (var i = 0; i < 10; i++) world.Frame(0.1);
        return [.. world.Scenes.Names];
    }
}
