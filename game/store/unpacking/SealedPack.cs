using Orvane.Audio;

namespace FumbleStar;

/// <summary>A pack that drops onto the unpacking screen and is torn open. Its animation is named "pack-opening".</summary>
public sealed class SealedPack : InterfaceComponent
{
    private const float HatSoundDelay = 0.08f; // seconds from the pack's landing to the sound of the wobbling hat that is drawn on it

    /// <summary>Seconds in which the torn halves fly off, to the upper left and the lower right.</summary>
    public const float FlightTime = 0.6f;
    private static readonly Vector2 flight = new(-1100, 1200);

    /// <summary>Animations for the pack's entrance. One is picked at random; "Drop" is the most frequent.</summary>
    private static readonly string[] arrivals = ["Drop", "Drop", "Drop", "Roll", "Hop"];

    private DrawnPart parts = null!;
    private Chest pack = null!;

    public readonly Listeners Landed = new(), Ripped = new();

    internal static SealedPack Create(DrawnPart place, Chest pack)
    {
        foreach (var part in (ReadOnlySpan<string>)["Top", "Bottom"]) place.Picture(part).Sprite = pack.GetPicture(part);
        (place.Picture("Pack").Sprite, place.Picture("Seal").Sprite) = (pack.GetPicture(), pack.GetPicture("Logo"));
        place.Object.SetActive(true);
        place.Object.GetOrAddAnimator("pack-opening").SetTrigger(place.Object.World.CosmeticRandom.Pick(arrivals));
        return place.Object.AddComponent<SealedPack>(made => (made.parts, made.pack) = (place, pack));
    }

    public void Rip()
    {
        Object.GetOrAddAnimator("pack-opening").SetTrigger("Rip");
        AudioManager.instance?.PlayFromCollection("lacesOff");
    }

    public void FlyApart()
    {
        Throw(parts.Picture("Top").RectTransform, 1);
        Throw(parts.Picture("Bottom").RectTransform, -1);

        void Throw(RectTransform half, int side)
        {
            World.Tweens.MoveAnchored(half, half.AnchoredPosition + side * flight, FlightTime).Ease(Curve.Out).OnRealTime();
            World.Tweens.Turn(half, new Vector3(0, 0, side * 360), FlightTime).OnRealTime();
        }
    }

    // --- Called by the animation ---

    public void Land()
    {
        AudioManager.instance?.PlayFromCollection("packDrop");
        StartRoutine(Wait.RealSeconds(HatSoundDelay).Then(() => AudioManager.instance?.PlayFromCollection($"packHat.{pack.Name}")));
        Landed.Invoke();
    }

    public void Torn()
    {
        AudioManager.instance?.PlayFromCollection("packRip");
        Ripped.Invoke();
    }
}
