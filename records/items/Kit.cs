namespace FumbleStar;

/// <summary>
/// Set of kit in one design. Fields such as Helmet hold Ids. Fields with a small first letter, such as helmet, hold the loaded records.
/// </summary>
public sealed class Kit
{
    public int Id;
    public string ShortCode = "";
    public string Name = "";
    public int Helmet;
    public int Jersey;
    public int Pants;
    public int Boots;

    [JsonIgnore] public Helmet? helmet;
    [JsonIgnore] public Jersey? jersey;
    [JsonIgnore] public Pants? pants;
    [JsonIgnore] public Boots? boots;

    public int GetKitRarity() => (helmet?.Rarity ?? 0) + (jersey?.Rarity ?? 0) + (pants?.Rarity ?? 0) + (boots?.Rarity ?? 0);
}
