namespace Office;

/// <summary>The pictures of the promotions, which the game fetches when one runs.</summary>
public static class OfferPictures
{
    /// <summary>Picture files by request path. No other file can be requested.</summary>
    private static readonly Lazy<Dictionary<string, string>> files = new(static () => Directory.EnumerateDirectories(Resources.BuiltFolder, "offer-*")
        .ToDictionary(static folder => $"offers/{Path.GetFileName(folder)["offer-".Length..]}.png", static folder => Path.Combine(folder, "picture.png")));

    public static string? Find(string address) => files.Value.GetValueOrDefault(address);
}
