namespace FumbleStar;

/// <summary>
/// A service with a single instance that survives scene changes. The instance is found among the loaded objects, or created at the first
/// access. A second instance from a later scene is destroyed before <see cref="OnCreated"/>.
/// </summary>
public abstract class Singleton<T> : Component where T : Singleton<T>, new()
{
    private static T? current;

    // Full type name, but without "FumbleStar." for the game's own services.
    private static readonly string Name = typeof(T).FullName!.Replace($"{nameof(FumbleStar)}.", "");

    /// <summary>The single instance, created when needed. While the game ends, no instance is created, and this can be null.</summary>
    public static T Instance => current.OrNull() ?? (World.Current.Ending ? WarnDestroyed() : current = FindOrCreate());

    private static T FindOrCreate() => World.Current.FindComponent<T>(includeInactive: true) ?? Create();

    private static T WarnDestroyed()
    {
        EngineLog.Warning($"{Name} instance already destroyed on application quit - returning null.");
        return null!;
    }

    private static T Create()
    {
        var owner = new SceneObject($"(singleton) {Name}");
        owner.KeepAcrossScenes();
        return owner.AddComponent<T>();
    }

    /// <summary>Called once when the single instance wakes, in place of OnWake.</summary>
    protected virtual void OnCreated() { }

    protected sealed override void OnWake()
    {
        if (current.OrNull() is { } first && first != this)
        {
            Object.Destroy();
            return;
        }
        current = (T)this;
        Object.KeepAcrossScenes();
        OnCreated();
    }
}
