namespace Office;

/// <summary>The pictures of the promotions, which the game fetches when one runs.</summary>
public static class OfferPictures
{
    /// <summary>Files by their address. Whatever else somebody asks for isn't there.</summary>
    private static readonly Lazy<Dictionary<string, string>> all = new(static () => Directory.EnumerateDirectories(Resources.BuiltFolder, "offer-*")
        .ToDictionary(static folder => $"offers/{Path.GetFileName(folder)["offer-".Length..]}.png", static folder => Path.Combine(folder, "picture.png")));

    public static string? Find(string address) => all.Value.GetValueOrDefault(address);
}
