namespace FumbleStar;

/// <summary>A table as it is stored in files and sent by the server. Each item is the JSON text of one record.</summary>
public sealed class JsonTableHeader
{
    public string TableName = "";
    public string[] Items = [];
}
