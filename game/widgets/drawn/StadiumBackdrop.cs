namespace FumbleStar;

/// <summary>
/// Background through which the stadium of the scene is visible. The lower edge is darkened behind the buttons, and the upper edge behind a
/// title.
/// </summary>
internal sealed class StadiumBackdrop : Component
{
    protected override void OnWake() => AddEdge(solid: 288, gradient: 124, above: false);

    public void DarkenTitle() => AddEdge(solid: 110, gradient: 150, above: true);

    /// <param name="solid">Height of the dark strip at the edge.</param>
    /// <param name="gradient">Height of the gradient beside it.</param>
    private void AddEdge(float solid, float gradient, bool above)
    {
        Add(Widgets.Picture(Transform, "shade-below"), solid, gradient, above);
        Add(new SceneObject("plain", Transform).AddComponent<Image>(), 0, solid, above);
    }

    private static void Add(Image part, float from, float height, bool above)
    {
        part.Color = ScreenBackground.Night.WithAlpha(above ? 0.72f : 0.85f);
        StyleColorizer.AddTo(part, StyleColorIndex.BGGradient);
        var (place, inwards) = (part.RectTransform, above ? -1 : 1);
        place.Anchored(above ? Anchors.UpperLeft : Anchors.LowerLeft, above ? Anchors.UpperRight : Anchors.LowerRight, by: Anchors.Bottom);
        (place.AnchoredPosition, place.SizeDelta) = (new Vector2(0, inwards * from), new Vector2(0, height));
        place.LocalScale = new Vector3(1, inwards, 1);
    }
}
