namespace FumbleStar;

/// <summary>
/// A service of which there is one, and which lives on when scenes change: found among the loaded objects, or created by the first who asks.
/// A second one that comes with a later scene goes again before it has done anything.
/// </summary>
public abstract class Singleton<T> : Component where T : Singleton<T>, new()
{
    private static T? held;

    public static T Instance => held.OrNull() ?? (held = World.Current.FindComponent<T>(includeInactive: true) ?? Create());

    private static T Create()
    {
        // Framework services go by their full name, the game's own by their plain one.
        var name = typeof(T).FullName!.Replace($"{nameof(FumbleStar)}.", "");
        var carrier = new SceneObject($"(singleton) {name}");
        carrier.KeepAcrossScenes();
        return carrier.AddComponent<T>();
    }

    /// <summary>Called once, on the one that stays. Here it subscribes; in OnDestroy it unsubscribes.</summary>
    protected virtual void OnCreated() { }

    protected sealed override void OnWake()
    {
        if (held.OrNull() is { } first && first != this)
        {
            Object.Destroy();
            return;
        }
        held = (T)this;
        Object.KeepAcrossScenes();
        OnCreated();
    }
}
