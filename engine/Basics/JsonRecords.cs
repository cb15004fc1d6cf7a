using System.Text;
using System.Text.Json;

namespace Engine;

/// <summary>
/// Reads JSON into records by the exact names of their public fields and settable properties, and writes them back.
/// A missing key leaves its field as it was, and so does null where the field can't hold it. An unknown key is skipped,
/// with a warning if the text is written by hand. Records within records are read into, too; arrays, lists and
/// dictionaries are replaced as a whole. Text that cannot be read throws a <see cref="JsonException"/> whose message and
/// Path name the field.
/// </summary>
public static class JsonRecords
{
    /// <param name="json">The text.</param>
    /// <param name="record">Receives the values. After an exception it holds those that were read before.</param>
    /// <param name="relaxed">Allows comments and trailing commas, as in the settings that we write by hand.</param>
    public static void Read(string json, object record, bool relaxed = false) =>
        JsonRecordReader.Read(json, record.GetType(), record, relaxed);

    /// <summary>Reads a new record, array, list or dictionary.</summary>
    public static T Read<T>(string json, bool relaxed = false) =>
        (T)(JsonRecordReader.Read(json, typeof(T), null, relaxed) ?? throw new JsonException("The text holds nothing but null."));

    public static string Write(object value) => Encoding.UTF8.GetString(JsonRecordWriter.Write(value));
}
