using Orvane.Audio;

namespace FumbleStar;

/// <summary>A television that shows a free gift. It is lit while its advert can be watched, and off once the gift is claimed.</summary>
public sealed class FreeRewardCardController : Component
{
    private const float Floor = 742;  // pixels from the top of the screen to the lower edge of the televisions that show the gifts
    private const float Height = 300; // height in pixels of a television with a gift, at scale 1

    private static readonly Color lit = Color.Html("#3f74c7"), dark = Color.Html("#2b3c66"), off = Color.Html("#14213f");

    private DrawnPart television = null!, tag = null!;

    /// <param name="tag">Plate below the television, for the name or the amount of the gift.</param>
    internal static FreeRewardCardController AddTo(DrawnPart set, DrawnPart tag) =>
        set.Object.AddComponent<FreeRewardCardController>(card => (card.television, card.tag) = (set, tag));

    public void Place(float middle, float size)
    {
        // Anchored positions count from the middle of the screen, whose layout has 1920 x 1080 pixels.
        television.Box.AnchoredPosition = new Vector2(middle - 960, 540 - Floor + Height * size / 2);
        television.Box.LocalScale = new Vector3(size);
        tag.Box.AnchoredX = middle - 960;
    }

    /// <param name="lightsUp">True to animate how the gift's television is switched on, as the gift has just become available.</param>
    public void Draw(FreeGift? gift, bool claimed, bool available, bool lightsUp)
    {
        television.Picture("light").Color = claimed ? off : available ? lit : dark;
        television.Show(["line", "tick"], claimed);
        television.Show("thing", !claimed);
        television.Show("padlock", !claimed && !available);
        SwitchScreen(claimed, available, lightsUp);
        var words = tag.Text("words");
        (words.Text, words.Color) = ("CLAIMED", claimed ? Palette.QuietText : Palette.Gold);
        if (!claimed && gift is not null) television["thing"].ShowGift(words, gift.RewardCash, gift.RewardCoins, gift.RewardChestId);
    }

    private void SwitchScreen(bool claimed, bool available, bool lightsUp)
    {
        television["Screen"].Object.GetOrAddComponent<CanvasGroup>();
        if (available) television.Object.GetOrAddAnimator("television").SetTrigger(lightsUp ? "LightUp" : "On");
        else if (claimed) television.Object.GetComponent<Animator>()?.SetTrigger("Off");
        if (available && lightsUp) AudioManager.instance?.PlayFromCollection("televisionOn");
    }
}
