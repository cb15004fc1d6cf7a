namespace FumbleStar;

/// <summary>A table on its way: each of its rows is the JSON text of one record.</summary>
public sealed class JsonTableHeader
{
    public string TableName = "";
    public string[] Items = [];
}
