namespace FumbleStar;

/// <summary>Lets characters make faces for a while.</summary>
public sealed class ExpressionController : Component
{
    private static ExpressionController? present;

    public static ExpressionController? instance => present.OrNull();

    private readonly Dictionary<PlayerController, (Expression Expression, double Until)> faces = [];

    protected override void OnWake() => present = this;

    public void SetExpressionOnPlayer(PlayerController character, Expression expression, float time) => faces[character] = (expression, Clock.Time + time);

    /// <summary>The face that somebody makes now.</summary>
    public Expression Of(PlayerController character) =>
        faces.TryGetValue(character, out var face) && Clock.Time < face.Until ? face.Expression : Expression.Normal;
}
