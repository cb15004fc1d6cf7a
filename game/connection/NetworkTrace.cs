using System.Text.Json.Nodes;

namespace FumbleStar;

/// <summary>Describes a request and its answer for a log, without passwords and tokens.</summary>
internal static class NetworkTrace
{
    private const string Password = "password";

    private static readonly string[] secretFields = ["Password", "GoogleId"];
    private static readonly string[] failureWords = ["warning", "error", "fatal"];

    /// <param name="arguments">Names and values of the form's fields, in turn.</param>
    public static string Describe(string method, string address, List<string> arguments, string answer)
    {
        var failed = !answer.Contains("TableName") && Array.Exists(failureWords, word => ContainsWord(answer, word));
        var fields = string.Concat(arguments.Chunk(2)
            .Select(static field => $"\n{field[0]}={(secretFields.Contains(field[0]) ? "" : field[1])}"));
        var sent = fields == "" ? "" : $"\n\tArgs:{fields}";
        var received = string.Join(';', answer.Split(';').Select(WithoutPasswords));
        return $"{method} {address}\n\tError: {failed}{sent}\n\tResult:\n{received}";
    }

    private static bool ContainsWord(string text, string word) => text.Contains(word, StringComparison.OrdinalIgnoreCase);

    private static string WithoutPasswords(string table)
    {
        if (!ContainsWord(table, Password)) return table;
        try
        {
            var envelope = JsonRecords.Read<JsonTableHeader>(table);
            envelope.Items = Array.ConvertAll(envelope.Items, WithoutPassword);
            return JsonRecords.Write(envelope);
        }
        catch (Exception) // The text is no table, so the password in it can't be located.
        {
            return "(something with a password)";
        }
    }

    private static string WithoutPassword(string row)
    {
        var record = JsonNode.Parse(row)!.AsObject();
        var secrets = record.Select(static field => field.Key).Where(static name => ContainsWord(name, Password)).ToList();
        foreach (var name in secrets) record[name] = "";
        return record.ToJsonString();
    }
}
