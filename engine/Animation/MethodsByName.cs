using System.Reflection;

namespace Engine;

/// <summary>Calls public methods by their name, without arguments, on all components of an object that have them.</summary>
internal sealed class MethodsByName
{
    private readonly Dictionary<string, List<(Component Component, Action Method)>> found = [];

    public void Call(SceneObject thing, string name)
    {
        if (!found.TryGetValue(name, out var methods)) found[name] = methods = Find(thing, name);
        foreach (var (component, method) in methods)
            if (!component.Destroyed) method();
    }

    private static List<(Component, Action)> Find(SceneObject thing, string name)
    {
        var methods = new List<(Component, Action)>();
        foreach (var component in thing.Components)
        {
            var method = component.GetType().GetMethod(name, BindingFlags.Public | BindingFlags.Instance, []);
            if (method is not null && method.ReturnType == typeof(void))
                methods.Add((component, method.CreateDelegate<Action>(component)));
        }
        return methods;
    }
}
