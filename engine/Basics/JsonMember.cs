/*
 * Lists the members of a type that JSON may read and write, and gets or sets their values by
 * reflection. AllOf searches a type once, base class first, and keeps the result for later calls
 * from any thread. The dictionary it returns is shared, so callers must not change it.
 */
using System.Collections.Concurrent;
using System.Reflection;
using System.Text.Json.Serialization;

namespace Engine;

/// <summary>A public field or settable property of a record, as JSON sees it. Those marked [JsonIgnore] stay out of it.</summary>
internal sealed class JsonMember
{
    private static readonly ConcurrentDictionary<Type, OrderedDictionary<string, JsonMember>> Known = new();

    /// <summary>
    /// Exactly one of the two is set, by the constructor used, so a null field means that property
    /// isn't null.
    /// </summary>
    private readonly FieldInfo? field;
    private readonly PropertyInfo? property;

    public Type Type { get; }

    private JsonMember(FieldInfo field)
    {
        this.field = field;
        Type = field.FieldType;
    }

    private JsonMember(PropertyInfo property)
    {
        this.property = property;
        Type = property.PropertyType;
    }

    /// <summary>Whether the record declares that null may stand here.</summary>
    public bool TakesNull()
    {
        if (Type.IsValueType) return false;
        // The context isn't thread-safe, so each call creates its own.
        var context = new NullabilityInfoContext();
        var declared = field is null ? context.Create(property!) : context.Create(field);
        // Code without nullable annotations gives Unknown, which counts as taking null.
        return declared.WriteState != NullabilityState.NotNull;
    }

    public object? Get(object record) => field is null ? property!.GetValue(record) : field.GetValue(record);

    public void Set(object record, object? value)
    {
        if (field is null) property!.SetValue(record, value);
        else field.SetValue(record, value);
    }

    /// <summary>A record's members by name, in the order of their declaration, those of its base class first.</summary>
    public static OrderedDictionary<string, JsonMember> AllOf(Type record) => Known.GetOrAdd(record, Find);

    private static OrderedDictionary<string, JsonMember> Find(Type record)
    {
        const BindingFlags declaredHere = BindingFlags.Public | BindingFlags.Instance | BindingFlags.DeclaredOnly;
        // Copies the parent's members, because adding to its cached dictionary would change the
        // parent too.
        var members = record.BaseType is { } parent ? new OrderedDictionary<string, JsonMember>(AllOf(parent)) : [];
        foreach (var field in record.GetFields(declaredHere))
            if (!field.IsInitOnly && !IsIgnored(field))
                members[field.Name] = new JsonMember(field);
        // Indexers are left out by their getter's parameters; init-only properties count as
        // settable. A redeclared name replaces the inherited entry but keeps its place.
        foreach (var property in record.GetProperties(declaredHere))
            if (property.GetMethod is { IsPublic: true } getter && getter.GetParameters().Length == 0
                && property.SetMethod is { IsPublic: true } && !IsIgnored(property))
                members[property.Name] = new JsonMember(property);
        return members;
    }

    private static bool IsIgnored(MemberInfo member) => member.IsDefined(typeof(JsonIgnoreAttribute), inherit: true);
}
