using System.Collections;
using System.Globalization;
using System.Numerics;
using System.Runtime.InteropServices;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;

namespace Engine;

/// <summary>
/// Reads JSON into records by the exact names of their <see cref="RecordMember"/>s, and writes them back. A member keeps its value if its
/// key is missing, or if the JSON has null and the member can't be null. Unknown keys are skipped. Nested records are merged in the same
/// way, but arrays, lists and dictionaries are replaced. Invalid text throws a <see cref="JsonException"/> that names field and line.
/// </summary>
public static class JsonRecords
{
    private static readonly JsonSerializerOptions Options = new()
    {
        AllowTrailingCommas = true,
        ReadCommentHandling = JsonCommentHandling.Skip,
        IncludeFields = true,
        PreferredObjectCreationHandling = JsonObjectCreationHandling.Populate,
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping, // writes "é" instead of "\u00e9"; the text is never part of a web page
        TypeInfoResolver = new RecordResolver(),
        Converters =
        {
            new BoolConverter(), new EnumConverters(), new ColorConverter(),
            new NumberConverter<int>(), new NumberConverter<long>(), new NumberConverter<float>(), new NumberConverter<double>(),
            new FloatsConverter<Vector2>("xy"), new FloatsConverter<Vector3>("xyz"), new FloatsConverter<Vector4>("xyzw"),
        },
    };

    /// <summary>The record that receives the values. The serializer uses it instead of creating one.</summary>
    [ThreadStatic] private static object? target;

    /// <param name="json">The text. It may contain comments and trailing commas.</param>
    /// <param name="record">Receives the values. After an exception it holds those that were read before.</param>
    /// <param name="handWritten">Logs unknown keys: in a file written by hand, they are typing errors.</param>
    public static void Read(string json, object record, bool handWritten = false)
    {
        target = record;
        try { Read(json, record.GetType(), handWritten); }
        finally { target = null; }
    }

    /// <summary>Reads a new record, array, list or dictionary.</summary>
    public static T Read<T>(string json, bool handWritten = false) =>
        (T)(Read(json, typeof(T), handWritten) ?? throw new JsonException("The JSON text is null."));

    public static string Write(object value) => JsonSerializer.Serialize(value, value.GetType(), Options);

    private static object? Read(string json, Type type, bool handWritten)
    {
        var utf8 = Encoding.UTF8.GetBytes(json); // replaces broken surrogate pairs, which the serializer would refuse
        var value = JsonSerializer.Deserialize(utf8, type, Options);
        if (handWritten) LogUnknownKeys(JsonSerializer.Deserialize<JsonElement>(utf8, Options), type);
        return value;
    }

    private static void LogUnknownKeys(JsonElement json, Type type)
    {
        var info = Options.GetTypeInfo(type = Nullable.GetUnderlyingType(type) ?? type);
        if (json.ValueKind == JsonValueKind.Array && info.Kind == JsonTypeInfoKind.Enumerable)
            foreach (var element in json.EnumerateArray()) LogUnknownKeys(element, info.ElementType!);
        if (json.ValueKind != JsonValueKind.Object || info.Kind == JsonTypeInfoKind.None) return;
        foreach (var entry in json.EnumerateObject())
            if (info.Kind == JsonTypeInfoKind.Dictionary) LogUnknownKeys(entry.Value, info.ElementType!);
            else if (info.Properties.FirstOrDefault(member => member.Name == entry.Name) is { } member)
                LogUnknownKeys(entry.Value, member.PropertyType);
            else EngineLog.Warning($"{type.Name} has no setting \"{entry.Name}\".");
    }

    /// <summary>Describes the members of records to the serializer.</summary>
    private sealed class RecordResolver : DefaultJsonTypeInfoResolver
    {
        public override JsonTypeInfo GetTypeInfo(Type type, JsonSerializerOptions options)
        {
            var info = JsonTypeInfo.CreateJsonTypeInfo(type, options);
            if (info.Kind != JsonTypeInfoKind.Object || Nullable.GetUnderlyingType(type) is not null)
                return base.GetTypeInfo(type, options);
            info.CreateObject = () => Interlocked.Exchange(ref target, null) ?? Activator.CreateInstance(type)!;
            foreach (var member in RecordMember.GetMembers(type).Values)
                if (!member.Type.IsAssignableTo(typeof(EngineObject))) // a reference to an object can't be read from JSON
                    info.Properties.Add(PropertyFor(member, info));
            return info;
        }

        private static JsonPropertyInfo PropertyFor(RecordMember member, JsonTypeInfo record)
        {
            // Value types are described as nullable, so that the serializer accepts null. The setter then keeps the old value.
            var isPlainValue = member.Type.IsValueType && Nullable.GetUnderlyingType(member.Type) is null;
            var describedType = isPlainValue ? typeof(Nullable<>).MakeGenericType(member.Type) : member.Type;
            var property = record.CreateJsonPropertyInfo(describedType, member.Name);
            property.Get = member.Get;
            property.Set = (record, value) => { if (value is not null || member.TakesNull()) member.Set(record, value); };
            property.ShouldSerialize = (_, _) => member.IsWritten;
            if (member.Type.IsAssignableTo(typeof(IEnumerable))) property.ObjectCreationHandling = JsonObjectCreationHandling.Replace;
            return property;
        }
    }

    /// <summary>Reads true, false, 0 and 1.</summary>
    private sealed class BoolConverter : JsonConverter<bool>
    {
        public override bool Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            reader.TokenType != JsonTokenType.Number ? reader.GetBoolean()
            : reader.GetDouble() switch { 0 => false, 1 => true, _ => throw new JsonException() };

        public override void Write(Utf8JsonWriter writer, bool value, JsonSerializerOptions options) => writer.WriteBooleanValue(value);
    }

    /// <summary>Also reads 12.0 as a whole number. Refuses numbers that are too large: infinity couldn't be written back.</summary>
    private sealed class NumberConverter<T> : JsonConverter<T> where T : INumber<T>
    {
        public override T Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            reader.TokenType == JsonTokenType.Number
                && T.TryParse(reader.ValueSpan, NumberStyles.Float, CultureInfo.InvariantCulture, out var number) && T.IsFinite(number)
                ? number
                : throw new JsonException();

        public override void Write(Utf8JsonWriter writer, T value, JsonSerializerOptions options) =>
            writer.WriteRawValue(value.ToString(null, CultureInfo.InvariantCulture));
    }

    /// <summary>Reads enum values as numbers or names, and writes them as numbers.</summary>
    private sealed class EnumConverters : JsonConverterFactory
    {
        public override bool CanConvert(Type type) => type.IsEnum;

        public override JsonConverter CreateConverter(Type type, JsonSerializerOptions options) =>
            (JsonConverter)Activator.CreateInstance(typeof(EnumConverter<>).MakeGenericType(type))!;
    }

    private sealed class EnumConverter<T> : JsonConverter<T> where T : struct, Enum
    {
        public override T Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            reader.TokenType == JsonTokenType.Number ? (T)Enum.ToObject(type, reader.GetInt32())
            : Enum.TryParse<T>(reader.GetString(), out var value) ? value : throw new JsonException();

        public override void Write(Utf8JsonWriter writer, T value, JsonSerializerOptions options) =>
            writer.WriteNumberValue(Convert.ToInt64(value));
    }

    /// <summary>
    /// Reads structs of floats as an array, [1, 2], or as an object with a letter for each float, {"x": 1, "y": 2}. Writes them as objects.
    /// </summary>
    private class FloatsConverter<T>(string letters) : JsonConverter<T> where T : struct
    {
        public override T Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
        {
            if (reader.TokenType is not (JsonTokenType.StartArray or JsonTokenType.StartObject)) throw new JsonException();
            var floats = new float[letters.Length];
            var count = 0;
            while (reader.Read() && reader.TokenType is not (JsonTokenType.EndArray or JsonTokenType.EndObject))
            {
                var index = count++;
                if (reader.TokenType == JsonTokenType.PropertyName)
                {
                    index = letters.IndexOf(reader.GetString()!, StringComparison.Ordinal);
                    reader.Read();
                }
                if (index < 0 || index >= floats.Length || !float.IsFinite(floats[index] = reader.GetSingle())) throw new JsonException();
            }
            return count == floats.Length ? MemoryMarshal.Cast<float, T>(floats)[0] : throw new JsonException();
        }

        public override void Write(Utf8JsonWriter writer, T value, JsonSerializerOptions options)
        {
            var floats = MemoryMarshal.Cast<T, float>(new ReadOnlySpan<T>(ref value));
            writer.WriteStartObject();
            for (var i = 0; i < floats.Length; i++) writer.WriteNumber(letters.AsSpan(i, 1), floats[i]);
            writer.WriteEndObject();
        }
    }

    /// <summary>Also reads colours from HTML text such as "#FF0000", and from numbers as in <see cref="Color.FromInt"/>.</summary>
    private sealed class ColorConverter() : FloatsConverter<Color>("rgba")
    {
        public override Color Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) => reader.TokenType switch
        {
            JsonTokenType.Number => Color.FromInt(reader.GetInt32()),
            JsonTokenType.String => Color.TryParseHtml(reader.GetString(), out var color) ? color : throw new JsonException(),
            _ => base.Read(ref reader, type, options),
        };
    }
}
