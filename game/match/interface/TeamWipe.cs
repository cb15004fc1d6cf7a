using Orvane.Audio;

namespace FumbleStar;

/// <summary>A full-screen wipe: a band in a team's colour, with the team's emblem. The field can change while the band covers it.</summary>
public sealed class TeamWipe : Component
{
    private const float CoveringTime = 0.26f, LeavingTime = 0.34f; // real seconds to cover the screen, and to leave it

    /// <summary>Size of the band. It is larger than the screen, as its ends are slanted.</summary>
    private static readonly Vector2 size = new(2240, 1400);

    private const float SlantAngle = -8;          // degrees; all plates of the interface have this slant
    private const float OffscreenDistance = 2080; // distance from the middle of the screen at which the band isn't visible
    private const float Stripe = 22, EmblemSize = 480;

    private RectTransform band = null!;
    private Image bandImage = null!;
    private TeamEmblem emblem = null!;
    private Vector2 exitOffset; // position at which the band has left the screen, relative to the middle of the screen

    public static TeamWipe Create(int order)
    {
        var canvas = Canvas.Create("Wipe", order);
        return canvas.Object.AddComponent<TeamWipe>(wipe => wipe.Build(canvas.Transform));
    }

    private void Build(Transform canvas)
    {
        var picture = Widgets.Box(canvas, "Picture");
        picture.Object.AddComponent<WindowCover>();
        band = Widgets.Box(picture, "Band");
        AddStripe(0, size.X + 4 * Stripe, Palette.Ink);
        bandImage = AddStripe(0, size.X, Color.White);
        foreach (var end in (float[])[-1, 1])
        {
            AddStripe(end * size.X / 4, size.X / 6, Color.White.WithAlpha(0.12f)); // a bright stripe on each half
            foreach (var place in (float[])[2, 4]) AddStripe(end * (size.X / 2 - place * Stripe), Stripe, Palette.Text);
        }
        emblem = Widgets.TeamEmblem(band, EmblemSize).Pinned(Anchors.Center);
    }

    private Image AddStripe(float x, float width, Color color)
    {
        var stripe = new SceneObject("Stripe", band).AddComponent<Image>().Sized(width, size.Y).Pinned(Anchors.Center, x, 0);
        (stripe.Color, stripe.Transform.LocalRotation) = (color, Angles.AroundZ(SlantAngle));
        return stripe;
    }

    protected override void OnStart() => Object.SetActive(false);

    /// <param name="team">Null for a golden band without an emblem.</param>
    /// <returns>Real seconds until the band covers the screen.</returns>
    public float Cover(Team? team, Direction direction)
    {
        Object.SetActive(true);
        bandImage.Color = team is null ? Palette.Gold : TeamColors.Of(team);
        emblem.Object.SetActive(team is not null);
        emblem.Show(team);
        exitOffset = new Vector2(OffscreenDistance * direction.Sign(), 0);
        band.AnchoredPosition = -exitOffset;
        World.Tweens.MoveAnchored(band, default, CoveringTime).Ease(Curve.Out).OnRealTime();
        AudioManager.instance?.PlayClip(Resources.Sound("swoosh"), 0.7f);
        return CoveringTime;
    }

    public void Uncover()
    {
        if (!Object.ActiveSelf) return;
        World.Tweens.MoveAnchored(band, exitOffset, LeavingTime).Ease(Curve.In).OnRealTime().Then(() => Object.SetActive(false));
    }
}
