namespace FumbleStar;

/// <summary>Shows pictures one after another, the next whenever it is told to.</summary>
public sealed class ImageSwitcher : Component
{
    public Sprite[] sprites = [];
    public int currentIndex;

    public void Switch()
    {
        currentIndex = (currentIndex + 1) % sprites.Length;
        GetComponent<Image>()!.Sprite = sprites[currentIndex];
    }
}
