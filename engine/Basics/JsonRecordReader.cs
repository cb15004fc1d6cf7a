using System.Collections;
using System.Globalization;
using System.Numerics;
using System.Text;
using System.Text.Json;

namespace Engine;

/// <summary>The reading half of <see cref="JsonRecords"/>.</summary>
internal static class JsonRecordReader
{
    public static object? Read(string json, Type type, object? current, bool relaxed)
    {
        // The reader itself refuses texts that are nested deeper than 64 levels, so reading by recursion is safe.
        var reader = new Utf8JsonReader(Encoding.UTF8.GetBytes(json), new JsonReaderOptions
        {
            CommentHandling = relaxed ? JsonCommentHandling.Skip : JsonCommentHandling.Disallow,
            AllowTrailingCommas = relaxed,
        });
        try
        {
            reader.Read();
            var value = ReadValue(ref reader, type, current);
            reader.Read(); // Nothing may follow.
            return value;
        }
        catch (Exception fault) when (IsUnreadable(fault))
        {
            var path = (fault as JsonException)?.Path;
            throw new JsonException(path is null ? fault.Message : $"{path}: {fault.Message}", path, null, null, fault);
        }
    }

    private static object? ReadValue(ref Utf8JsonReader reader, Type type, object? current)
    {
        if (reader.TokenType == JsonTokenType.Null) return type.IsValueType ? Activator.CreateInstance(type) : null;
        switch (Type.GetTypeCode(type))
        {
            case TypeCode.String: return reader.GetString();
            case TypeCode.Boolean: return ReadBool(ref reader);
            case TypeCode.Single: return RequireFinite(reader.GetSingle());
            case TypeCode.Double: return RequireFinite(reader.GetDouble());
            case TypeCode.Decimal: return reader.GetDecimal();
            case TypeCode.Object: return ReadComposite(ref reader, type, current);
            default: return ReadWhole(ref reader, type);
        }
    }

    /// <summary>Rejects numbers too large for their type. They would be read as infinity, which cannot be written as JSON.</summary>
    private static T RequireFinite<T>(T number) where T : INumberBase<T> => T.IsFinite(number) ? number : throw new JsonException("The number is too large.");

    private static bool ReadBool(ref Utf8JsonReader reader)
    {
        if (reader.TokenType != JsonTokenType.Number) return reader.GetBoolean();
        return reader.GetDecimal() switch
        {
            0 => false,
            1 => true,
            _ => throw new JsonException("Only 0 and 1 can stand for false and true."),
        };
    }

    /// <summary>Whole numbers of every width, and enumerations by number or name.</summary>
    private static object ReadWhole(ref Utf8JsonReader reader, Type type)
    {
        if (type.IsEnum && reader.TokenType == JsonTokenType.String)
            return Enum.TryParse(type, reader.GetString(), out var named) ? named : throw new JsonException($"There is no {type.Name} \"{reader.GetString()}\".");
        var number = reader.GetDecimal();
        if (!decimal.IsInteger(number)) throw new JsonException("A whole number is expected.");
        var whole = Convert.ChangeType(number, Type.GetTypeCode(type), CultureInfo.InvariantCulture);
        return type.IsEnum ? Enum.ToObject(type, whole) : whole;
    }

    private static object ReadComposite(ref Utf8JsonReader reader, Type type, object? current)
    {
        if (type.IsArray) return ReadArray(ref reader, type.GetElementType()!);
        if (type.IsGenericType)
        {
            var generic = type.GetGenericTypeDefinition();
            if (generic == typeof(List<>)) return Activator.CreateInstance(type, ReadArray(ref reader, type.GenericTypeArguments[0]))!;
            if (generic == typeof(Dictionary<,>)) return ReadDictionary(ref reader, type);
        }
        current ??= Activator.CreateInstance(type)!;
        switch (current)
        {
            case Color color: return ReadColor(ref reader, color);
            case Vector2 vector: return new Vector2(ReadParts(ref reader, "xy", [vector.X, vector.Y]));
            case Vector3 vector: return new Vector3(ReadParts(ref reader, "xyz", [vector.X, vector.Y, vector.Z]));
            case Vector4 vector: return new Vector4(ReadParts(ref reader, "xyzw", [vector.X, vector.Y, vector.Z, vector.W]));
        }
        ReadRecord(ref reader, current);
        return current;
    }

    private static bool IsRelaxed(in Utf8JsonReader reader) => reader.CurrentState.Options.AllowTrailingCommas;

    private static void ReadRecord(ref Utf8JsonReader reader, object record)
    {
        var members = RecordMember.GetMembers(record.GetType());
        Expect(ref reader, JsonTokenType.StartObject, "An object");
        while (ReadKey(ref reader) is { } key)
        {
            if (!members.TryGetValue(key, out var member))
            {
                if (IsRelaxed(reader)) EngineLog.Warning($"{record.GetType().Name} has no setting \"{key}\".");
                reader.Skip();
                continue;
            }
            if (reader.TokenType == JsonTokenType.Null && !member.TakesNull()) continue;
            try
            {
                var current = Type.GetTypeCode(member.Type) == TypeCode.Object ? member.Get(record) : null;
                member.Set(record, ReadValue(ref reader, member.Type, current));
            }
            catch (Exception fault) when (IsUnreadable(fault))
            {
                throw AddPath(key, fault);
            }
        }
    }

    private static Array ReadArray(ref Utf8JsonReader reader, Type elementType)
    {
        Expect(ref reader, JsonTokenType.StartArray, "An array");
        var elements = new List<object?>();
        while (reader.Read() && reader.TokenType != JsonTokenType.EndArray)
        {
            try
            {
                elements.Add(ReadValue(ref reader, elementType, null));
            }
            catch (Exception fault) when (IsUnreadable(fault))
            {
                throw AddPath($"[{elements.Count}]", fault);
            }
        }
        var array = Array.CreateInstance(elementType, elements.Count);
        ((ICollection)elements).CopyTo(array, 0);
        return array;
    }

    private static IDictionary ReadDictionary(ref Utf8JsonReader reader, Type type)
    {
        Expect(ref reader, JsonTokenType.StartObject, "An object");
        var dictionary = (IDictionary)Activator.CreateInstance(type)!;
        while (ReadKey(ref reader) is { } key)
        {
            try
            {
                var typedKey = Convert.ChangeType(key, type.GenericTypeArguments[0], CultureInfo.InvariantCulture);
                dictionary[typedKey] = ReadValue(ref reader, type.GenericTypeArguments[1], null);
            }
            catch (Exception fault) when (IsUnreadable(fault))
            {
                throw AddPath(key, fault);
            }
        }
        return dictionary;
    }

    private static Color ReadColor(ref Utf8JsonReader reader, Color current)
    {
        switch (reader.TokenType)
        {
            case JsonTokenType.Number:
                return Color.FromInt(reader.GetInt32());
            case JsonTokenType.String:
                return Color.TryParseHtml(reader.GetString(), out var color) ? color : throw new JsonException("The text is not a colour.");
            default:
                var parts = ReadParts(ref reader, "rgba", [current.R, current.G, current.B, current.A]);
                return new Color(parts[0], parts[1], parts[2], parts[3]);
        }
    }

    /// <summary>Reads an object with one-letter keys, {"x": 1, "y": 2}, or an array in the order of these letters, [1, 2].</summary>
    private static float[] ReadParts(ref Utf8JsonReader reader, string names, float[] parts)
    {
        if (reader.TokenType == JsonTokenType.StartArray)
        {
            var given = (float[])ReadArray(ref reader, typeof(float));
            if (given.Length != parts.Length) throw new JsonException($"{parts.Length} numbers are expected.");
            return given;
        }
        Expect(ref reader, JsonTokenType.StartObject, "An object or an array");
        while (ReadKey(ref reader) is { } key)
        {
            if (key.Length == 1 && names.IndexOf(key[0]) is >= 0 and var index) parts[index] = RequireFinite(reader.GetSingle());
            else reader.Skip();
        }
        return parts;
    }

    /// <summary>The next key of the object, with the reader on its value; null at the object's end.</summary>
    private static string? ReadKey(ref Utf8JsonReader reader)
    {
        reader.Read();
        if (reader.TokenType == JsonTokenType.EndObject) return null;
        var key = reader.GetString();
        reader.Read();
        return key;
    }

    private static void Expect(ref Utf8JsonReader reader, JsonTokenType token, string name)
    {
        if (reader.TokenType != token) throw new JsonException($"{name} is expected.");
    }

    /// <summary>What the reader and the conversions throw at a text that is no JSON or does not fit its field.</summary>
    private static bool IsUnreadable(Exception fault) =>
        fault is JsonException or InvalidOperationException or FormatException or OverflowException;

    private static JsonException AddPath(string place, Exception fault)
    {
        var rest = (fault as JsonException)?.Path;
        var path = rest is null ? place : rest.StartsWith('[') ? place + rest : $"{place}.{rest}";
        return new JsonException(fault.Message, path, null, null, fault);
    }
}
