namespace FumbleStar;

public sealed class Emote : Item
{
    public string SpriteName = "";

    public Sprite? GetSprite() => Resources.FindSprite("Emojis", SpriteName);
}
