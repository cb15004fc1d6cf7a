namespace FumbleStar;

public sealed class Emote : Item
{
    public string SpriteName = "";
}
