using System.Reflection;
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
        var names = Play(null);
        // After a match only; without one there is nothing to tell.
        foreach (var name in names.Except([MatchEndScene.Name])) Play(name);
        Assert.Empty(log.Errors);
        Assert.Empty(ListenersLeft());
    }

    private List<string> Play(string? scene)
    {
        using var world = new World { Painter = this };
        GameScenes.Register(world);
        if (scene is not null) world.Scenes.Load(scene);
        for (var i = 0; i < 10; i++) world.Frame(0.1);
        return [.. world.Scenes.Names];
    }

    /// <summary>Components that hang on static events. All worlds are over, so there should be none.</summary>
    private static IEnumerable<string> ListenersLeft() =>
        from type in new[] { typeof(World).Assembly, typeof(GameScenes).Assembly }.SelectMany(assembly => assembly.GetTypes())
        where !type.ContainsGenericParameters
        from field in type.GetFields(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic)
        where typeof(Delegate).IsAssignableFrom(field.FieldType)
        from listener in (field.GetValue(null) as Delegate)?.GetInvocationList() ?? []
        where listener.Target is Component
        select $"{type.Name}.{field.Name} still calls {listener.Method.DeclaringType!.Name}.{listener.Method.Name}";
}
