using Engine;
using FumbleStar;

namespace Tests;

/// <summary>The menu without a server.</summary>
public abstract class MenuFixture : IDisposable
{
    private readonly double step;

    private protected readonly LogListener Log = new();
    protected readonly World World = new();

    /// <param name="scene">The menu, or a sample menu of an experienced user.</param>
    protected MenuFixture(string scene, int framesASecond = 60)
    {
        step = 1.0 / framesASecond;
        GameScenes.Register(World);
        DevelopmentScenes.Register(World);
        World.Scenes.Load(scene);
        Frames(1);
    }

    public virtual void Dispose()
    {
        World.Dispose();
        Log.Dispose();
    }

    protected void Frames(double seconds)
    {
        for (var left = seconds; left > 1e-6; left -= step) World.RunFrame(step);
    }
}
