namespace FumbleStar;

public sealed class Emote : Item
{
    public string SpriteName = "";

    public Sprite? GetSprite() => Resources.Sprites("Emojis").GetValueOrDefault(SpriteName);
}
