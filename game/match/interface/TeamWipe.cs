using Orvane.Audio;

namespace FumbleStar;

/// <summary>
/// A band in a team's colour with its emblem, which goes over the whole picture as on television. While it covers the field, others
/// can line up there unseen.
/// </summary>
public sealed class TeamWipe : Component
{
    private const float CoveringTime = 0.26f, LeavingTime = 0.34f; // real seconds

    /// <summary>As much as the lean of its ends needs beyond the picture.</summary>
    private static readonly Vector2 size = new(2240, 1400);

    private const float Lean = -8; // degrees, as all plates do
    private const float Way = 2080; // from beside the picture to its middle
    private const float Stripe = 22, EmblemSize = 480;

    private RectTransform band = null!;
    private Image ground = null!;
    private TeamEmblem emblem = null!;
    private Vector2 way; // on which it goes on

    public static TeamWipe Create(int order)
    {
        var canvas = Canvas.Create("Wipe", order);
        return canvas.Object.AddComponent<TeamWipe>(wipe => wipe.Build(canvas.Transform));
    }

    private void Build(Transform canvas)
    {
        var picture = Widgets.Box(canvas, "Picture");
        picture.Object.AddComponent<CoversWindow>();
        band = Widgets.Box(picture, "Band");
        AddStripe(0, size.X + 4 * Stripe, HouseColors.Ink);
        ground = AddStripe(0, size.X, Color.White);
        foreach (var end in (float[])[-1, 1])
        {
            AddStripe(end * size.X / 4, size.X / 6, Color.White.WithAlpha(0.12f)); // light on the cloth
            foreach (var place in (float[])[2, 4]) AddStripe(end * (size.X / 2 - place * Stripe), Stripe, HouseColors.Letters);
        }
        emblem = Widgets.TeamEmblem(band, EmblemSize).Pinned(Anchors.Center);
    }

    private Image AddStripe(float x, float width, Color color)
    {
        var stripe = new SceneObject("Stripe", band).AddComponent<Image>().Sized(width, size.Y).Pinned(Anchors.Center, x, 0);
        (stripe.Color, stripe.Transform.LocalRotation) = (color, Angles.InPlane(Lean));
        return stripe;
    }

    protected override void OnStart() => Object.SetActive(false);

    /// <param name="team">Nobody's band is golden.</param>
    /// <returns>Real seconds until nothing else is seen.</returns>
    public float Cover(Team? team, Direction direction)
    {
        Object.SetActive(true);
        ground.Color = team is null ? HouseColors.Gold : TeamColors.Of(team);
        emblem.Object.SetActive(team is not null);
        emblem.Show(team);
        way = new Vector2(Way * direction.Sign(), 0);
        band.AnchoredPosition = -way;
        World.Tweens.MoveAnchored(band, default, CoveringTime).Ease(Curve.Out).OnRealTime();
        AudioManager.instance?.PlayClip(Resources.Sound("swoosh"), 0.7f);
        return CoveringTime;
    }

    public void Leave()
    {
        if (Object.ActiveSelf) World.Tweens.MoveAnchored(band, way, LeavingTime).Ease(Curve.In).OnRealTime().Then(() => Object.SetActive(false));
    }
}
