using System.Buffers;
using System.Collections;
using System.Globalization;
using System.Numerics;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Engine;

/// <summary>The writing half of <see cref="JsonRecords"/>.</summary>
internal static class JsonRecordWriter
{
    public static ReadOnlySpan<byte> Write(object value)
    {
        var text = new ArrayBufferWriter<byte>();
        using var writer = new Utf8JsonWriter(text, new JsonWriterOptions
        {
            Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping, // Readable; the text never stands in a web page.
            MaxDepth = 64, // The reader's limit, too. Records that refer to each other fail here.
        });
        WriteValue(writer, value);
        writer.Flush();
        return text.WrittenSpan;
    }

    private static void WriteValue(Utf8JsonWriter writer, object? value)
    {
        switch (value)
        {
            case null: writer.WriteNullValue(); break;
            case string text: writer.WriteStringValue(text); break;
            case bool flag: writer.WriteBooleanValue(flag); break;
            case float number: writer.WriteNumberValue(number); break;
            case double number: writer.WriteNumberValue(number); break;
            case IConvertible number: writer.WriteNumberValue(number.ToDecimal(CultureInfo.InvariantCulture)); break;
            case Color color: WriteParts(writer, "rgba", [color.R, color.G, color.B, color.A]); break;
            case Vector2 vector: WriteParts(writer, "xy", [vector.X, vector.Y]); break;
            case Vector3 vector: WriteParts(writer, "xyz", [vector.X, vector.Y, vector.Z]); break;
            case Vector4 vector: WriteParts(writer, "xyzw", [vector.X, vector.Y, vector.Z, vector.W]); break;
            case IDictionary dictionary: WriteDictionary(writer, dictionary); break;
            case IEnumerable list: WriteList(writer, list); break;
            default: WriteRecord(writer, value); break;
        }
    }

    private static void WriteRecord(Utf8JsonWriter writer, object record)
    {
        writer.WriteStartObject();
        foreach (var (name, member) in RecordMember.GetMembers(record.GetType()))
        {
            if (!member.IsWritten) continue;
            writer.WritePropertyName(name);
            WriteValue(writer, member.Get(record));
        }
        writer.WriteEndObject();
    }

    private static void WriteDictionary(Utf8JsonWriter writer, IDictionary dictionary)
    {
        writer.WriteStartObject();
        foreach (DictionaryEntry entry in dictionary)
        {
            writer.WritePropertyName(Convert.ToString(entry.Key, CultureInfo.InvariantCulture)!);
            WriteValue(writer, entry.Value);
        }
        writer.WriteEndObject();
    }

    private static void WriteList(Utf8JsonWriter writer, IEnumerable list)
    {
        writer.WriteStartArray();
        foreach (var element in list) WriteValue(writer, element);
        writer.WriteEndArray();
    }

    private static void WriteParts(Utf8JsonWriter writer, string names, ReadOnlySpan<float> parts)
    {
        writer.WriteStartObject();
        for (var i = 0; i < parts.Length; i++) writer.WriteNumber(names.AsSpan(i, 1), parts[i]);
        writer.WriteEndObject();
    }
}
