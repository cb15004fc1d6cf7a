namespace Engine;

/// <summary>Those who asked to be told of something. Unlike with an event, one that fails stops no other.</summary>
public abstract class ListenerList<TAction> where TAction : Delegate
{
    // Replaced at every change, never changed: whoever walks it may add and remove some meanwhile.
    private protected TAction[] actions = [];

    public void Add(TAction action) => actions = [.. actions, action];

    public void Remove(TAction action)
    {
        var at = Array.IndexOf(actions, action);
        if (at >= 0) actions = [.. actions[..at], .. actions[(at + 1)..]];
    }

    private protected static void Report(Exception fault, Delegate action) =>
        World.Report(fault, action.Target as Component, $"{action.Method.DeclaringType?.Name}.{action.Method.Name}");
}

public sealed class Listeners : ListenerList<Action>
{
    public void Invoke()
    {
        foreach (var action in actions)
        {
            try { action(); }
            catch (Exception fault) { Report(fault, action); }
        }
    }
}

public sealed class Listeners<T> : ListenerList<Action<T>>
{
    public void Invoke(T value)
    {
        foreach (var action in actions)
        {
            try { action(value); }
            catch (Exception fault) { Report(fault, action); }
        }
    }
}

public sealed class Listeners<T1, T2> : ListenerList<Action<T1, T2>>
{
    public void Invoke(T1 value1, T2 value2)
    {
        foreach (var action in actions)
        {
            try { action(value1, value2); }
            catch (Exception fault) { Report(fault, action); }
        }
    }
}

public sealed class Listeners<T1, T2, T3> : ListenerList<Action<T1, T2, T3>>
{
    public void Invoke(T1 value1, T2 value2, T3 value3)
    {
        foreach (var action in actions)
        {
            try { action(value1, value2, value3); }
            catch (Exception fault) { Report(fault, action); }
        }
    }
}
