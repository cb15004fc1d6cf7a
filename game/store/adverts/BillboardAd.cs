namespace Orvane.Monetization;

/// <summary>A poster: one picture, or several that follow each other.</summary>
/// <param name="FrameTime">Seconds for which each picture is shown.</param>
/// <param name="Link">Name of the cartoon to play, or address to open, when the user presses the button "more"; empty for none.</param>
public sealed record BillboardAd(string Name, Sprite[] SpriteFrames, float FrameTime = 0, string Link = "")
{
    /// <summary>Posters for the game's cartoons. Each link is the name of a cartoon.</summary>
    public static BillboardAd[] OfCartoons =>
    [
        new("Finley's Fresh Fish", [Picture("fish-1"), Picture("fish-2")], 0.16f, "fish"),
        new("Rocket Burger", [Picture("burger")], Link: "burger"),
    ];

    private static Sprite Picture(string name) => Widgets.Sprite($"Shapes/posters/{name}")!;
}

/// <summary>An image that displays a poster and plays its frames.</summary>
internal sealed class PosterImage(Image image)
{
    public readonly Image Image = image;
    private BillboardAd? advert;
    private int frame;
    private float timer;

    public void Show(BillboardAd next)
    {
        (advert, frame, timer) = (next, 0, 0);
        Image.Sprite = next.SpriteFrames[0];
    }

    /// <summary>Advances the poster's animation by a number of seconds.</summary>
    public void Advance(float delta)
    {
        if (advert is not { FrameTime: > 0, SpriteFrames.Length: > 1 } || (timer += delta) < advert.FrameTime) return;
        Image.Sprite = advert.SpriteFrames[frame];
        (timer, frame) = (0, (frame + 1) % advert.SpriteFrames.Length);
    }
}
