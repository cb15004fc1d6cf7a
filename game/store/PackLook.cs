namespace FumbleStar;

/// <summary>How a kind of pack is shown.</summary>
public static class PackLook
{
    private static readonly (string Pack, Color Color)[] colors =
    [
        ("Rookie", Color.Html("#a35f3a")), ("Pro", Color.Html("#3f74c7")), ("Elite", Color.Html("#7a45b8")), ("Touchdown", Color.Html("#c23a4c")), ("Starter", Color.Html("#2a9a63")),
    ];

    extension(Chest pack)
    {
        /// <summary>Of the rays behind it.</summary>
        public Color RayColor => Array.Find(colors, known => known.Pack == pack.Name) is { Pack: not null } known ? known.Color : colors[0].Color;

        public Sprite? GetPicture(string part = "") => SpriteManager.Instance.GetPackSprite(pack.Name + part);

        public string Title => $"{pack.Name.ToUpperInvariant()} PACK";
    }
}
