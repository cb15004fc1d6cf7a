namespace FumbleStar;

/// <summary>Shows the next of several sprites with each call of <see cref="Switch"/>.</summary>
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
