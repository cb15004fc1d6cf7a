namespace FumbleStar;

/// <summary>
/// Animates parts of a screen together, even if they are in different boxes of its layout. The animation moves invisible objects, and the
/// parts copy their movement:
/// <c>Page.AnimateTogether("lift", new("Pointer", lift.Picture("pointer").RectTransform), new("Team", Page["own-team"].Box))</c>.
/// </summary>
public sealed class AnimatedParts : InterfaceComponent
{
    /// <param name="Name">Name of the part in the state machine; empty for the root object of the animation.</param>
    /// <param name="About">Pivot of rotation and scale, relative to the part's position.</param>
    /// <param name="Stride">Factor for the distance that this part moves.</param>
    public readonly record struct Part(string Name, RectTransform Drawn, Vector2 About = default, float Stride = 1);

    private sealed record Follower(Part Part, RectTransform StandIn, CanvasGroup? Fades, Vector2 Place, Quaternion Turn, Vector3 Scale);

    private readonly List<Follower> followers = [];

    internal static Animator Create(Transform parent, string kind, ReadOnlySpan<Part> parts)
    {
        var whole = Widgets.Box(parent, kind);
        var moved = whole.Object.AddComponent<AnimatedParts>();
        foreach (var part in parts)
        {
            var standIn = part.Name == "" ? whole : Widgets.Box(whole, part.Name);
            if (part.Name != "") standIn.Object.AddComponent<CanvasGroup>();
            var (drawn, fades) = (part.Drawn, part.Drawn.Object.GetComponent<CanvasGroup>());
            moved.followers.Add(new Follower(part, standIn, fades, drawn.AnchoredPosition, drawn.LocalRotation, drawn.LocalScale));
        }
        return whole.Object.GetOrAddAnimator(kind);
    }

    protected override void OnLateFrame()
    {
        foreach (var (part, standIn, fades, place, turn, scale) in followers)
        {
            if (part.Drawn.Object.Destroyed) continue;
            var pivot = new Vector3(part.About, 0);
            var moved = Vector3.Transform(pivot * standIn.LocalScale, standIn.LocalRotation);
            part.Drawn.AnchoredPosition = place + standIn.AnchoredPosition * part.Stride + part.About - new Vector2(moved.X, moved.Y);
            (part.Drawn.LocalRotation, part.Drawn.LocalScale) = (turn * standIn.LocalRotation, scale * standIn.LocalScale);
            if (fades is not null) fades.Alpha = standIn.Object.GetComponent<CanvasGroup>()!.Alpha;
        }
    }
}

public static partial class Widgets
{
    /// <summary>Animates several parts of a screen together, with one state machine.</summary>
    public static Animator AnimateTogether(this DrawnPart page, string kind, params ReadOnlySpan<AnimatedParts.Part> parts) =>
        AnimatedParts.Create(page.Box, kind, parts);
}
