using System.Collections.Concurrent;
using System.Reflection;
using System.Text.Json.Serialization;

namespace Engine;

/// <summary>
/// A public field or settable property of a record that is stored in files. Members marked [JsonIgnore] are left out. Members marked
/// [JsonIgnore(Condition = WhenWriting)], such as passwords, are read but never written.
/// </summary>
public sealed class RecordMember
{
    private static readonly ConcurrentDictionary<Type, OrderedDictionary<string, RecordMember>> MembersByType = new();

    private readonly FieldInfo? field;
    private readonly PropertyInfo? property;

    private RecordMember(FieldInfo field) : this(field, field.FieldType) => this.field = field;
    private RecordMember(PropertyInfo property) : this(property, property.PropertyType) => this.property = property;
    private RecordMember(MemberInfo member, Type type) => (Name, Type, IsWritten) = (member.Name, type, IgnoreConditionOf(member) is null);

    public string Name { get; }
    public Type Type { get; }
    public bool IsWritten { get; }

    /// <summary>
    /// True if a null in a file sets the member to null, as for nullable references. Value types, even nullable ones, keep their value.
    /// </summary>
    public bool TakesNull()
    {
        if (Type.IsValueType) return false;
        var context = new NullabilityInfoContext();
        var declared = field is null ? context.Create(property!) : context.Create(field);
        return declared.WriteState != NullabilityState.NotNull;
    }

    public object? Get(object record) => field is null ? property!.GetValue(record) : field.GetValue(record);

    public void Set(object record, object? value)
    {
        if (field is null) property!.SetValue(record, value);
        else field.SetValue(record, value);
    }

    /// <summary>Returns the members of a type by name: those of the base class first, fields before properties.</summary>
    public static OrderedDictionary<string, RecordMember> GetMembers(Type record) => MembersByType.GetOrAdd(record, FindMembers);

    private static OrderedDictionary<string, RecordMember> FindMembers(Type record)
    {
        const BindingFlags declaredHere = BindingFlags.Public | BindingFlags.Instance | BindingFlags.DeclaredOnly;
        var members = record.BaseType is { } parent ? new OrderedDictionary<string, RecordMember>(GetMembers(parent)) : [];
        foreach (var field in record.GetFields(declaredHere))
            if (!field.IsInitOnly && IgnoreConditionOf(field) != JsonIgnoreCondition.Always)
                members[field.Name] = new RecordMember(field);
        foreach (var property in record.GetProperties(declaredHere))
            if (property.GetMethod is { IsPublic: true } getter && getter.GetParameters().Length == 0
                && property.SetMethod is { IsPublic: true } && IgnoreConditionOf(property) != JsonIgnoreCondition.Always)
                members[property.Name] = new RecordMember(property);
        return members;
    }

    private static JsonIgnoreCondition? IgnoreConditionOf(MemberInfo member) =>
        member.GetCustomAttribute<JsonIgnoreAttribute>(inherit: true)?.Condition;
}
