namespace FumbleStar;

/// <summary>The campfire of the offline menu, with two players who toast marshmallows.</summary>
internal static class Campfire
{
    /// <param name="page">The screen of the offline menu.</param>
    public static void Animate(DrawnPart page)
    {
        var camp = page.Figures("camp");
        Toast(camp[0], page.Picture("marshmallow-left").RectTransform, new Vector2(18, 66), -24);
        Toast(camp[1], page.Picture("marshmallow-right").RectTransform, new Vector2(134, 66), 36);
        var (fire, light, tweens) = (page.Picture("campfire"), page.Picture("firelight"), page.Object.World.Tweens);
        tweens.Value(fire, 0, 1, 0.31f, more => fire.Transform.LocalScale = new Vector3(1 - 0.02f * more, 1 + 0.05f * more, 1))
            .Ease(Curve.InOut).Repeat(thereAndBack: true).OnRealTime();
        tweens.Fade(light, light.Color.A * 0.8f, 0.47f).Ease(Curve.InOut).Repeat(thereAndBack: true).OnRealTime();
    }

    /// <param name="grip">Point at which the stick is held, relative to the upper left corner of its picture.</param>
    /// <param name="angle">Angle of the stick in degrees that brings its end over the fire.</param>
    private static void Toast(UIPlayerCharacterController figure, RectTransform stick, Vector2 grip, float angle)
    {
        figure.Animator.Play("Toast");
        stick.Pivot = new Vector2(grip.X / stick.Size.X, 1 - grip.Y / stick.Size.Y);
        stick.LocalScale = new Vector3(0.85f);
        var hand = figure.GetComponentInChildren<Puppet>()!.Bone("handL")!;
        stick.Object.AddComponent<Stick>(held => (held.Hand, held.Angle) = (hand, angle));
    }

    /// <summary>Keeps a stick in a player's hand.</summary>
    private sealed class Stick : Component
    {
        private const float Sway = 4; // largest turn of the stick to each side, in degrees

        private static readonly Vector3 palmOffset = new(0, -0.15f, 0);

        public Transform Hand = null!;
        public float Angle;

        protected override void OnLateFrame()
        {
            Transform.Position = Hand.ToWorldPoint(palmOffset);
            Transform.LocalRotation = Angles.AroundZ(Angle + Sway * (float)Math.Sin(Clock.RealTime * 1.7 + Angle));
        }
    }
}
