namespace FumbleStar;

/// <summary>
/// A dressed player who stands on a canvas and moves as on the field. It is drawn over that canvas; what shall cover it
/// lies on a canvas of a higher order.
/// </summary>
public sealed class InterfaceFigure : Component
{
    public PlayerCharacterSpriteController Dress { get; private set; } = null!;
    public Animator Animator { get; private set; } = null!;

    /// <param name="size">Units of the canvas for one of the field; players are about three of those tall.</param>
    /// <param name="order">The figure takes the orders from here on, <see cref="CharacterRig.Height"/> in all.</param>
    public static InterfaceFigure Create(Transform parent, float size, int order)
    {
        var place = new SceneObject("Figure", parent, new Transform());
        place.Transform.LocalScale = new Vector3(size);
        return place.AddComponent<InterfaceFigure>(figure =>
        {
            figure.Dress = PlayerCharacterSpriteController.AddTo(place, Puppet.Build(place, AnimationClips.Skeleton, CharacterRig.DrawingUnit));
            (figure.Dress.SortingOrderOffset, figure.Dress.DrawOnStart) = (order, false);
            figure.Animator = place.AddComponent<Animator>(animator => (animator.Machine, animator.Time) = (StateMachine.Load("interface/figure"), AnimationTime.Real));
        });
    }

    public void Show(Player player, Team team, Expression expression = Expression.Normal)
    {
        (Dress.player, Dress.expression) = (player, expression);
        Dress.Wear(team, team.alternateKit);
        Dress.DrawCharacter();
    }

    protected override void OnStart()
    {
        // It is seen by whoever sees the canvas.
        if (GetComponentInParent<Canvas>() is not { } canvas) return;
        foreach (var part in GetComponentsInChildren<Renderer>(includeInactive: true)) part.Object.Layer = canvas.Object.Layer;
    }
}
