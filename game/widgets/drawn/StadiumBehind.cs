namespace FumbleStar;

/// <summary>
/// Background through which the stadium of the scene is visible. It is darkened at the lower edge, so that buttons stand out, and at the
/// upper edge if the screen has a title.
/// </summary>
internal sealed class StadiumBehind : Component
{
    protected override void OnWake() => AddEdge(dark: 288, twilight: 124, above: false);

    public void DarkenTitle() => AddEdge(dark: 110, twilight: 150, above: true);

    private void AddEdge(float dark, float twilight, bool above)
    {
        Add(Widgets.Picture(Transform, "shade-below"), dark, twilight, above);
        Add(new SceneObject("plain", Transform).AddComponent<Image>(), 0, dark, above);
    }

    private static void Add(Image part, float from, float height, bool above)
    {
        part.Color = ScreenBackground.Night.WithAlpha(above ? 0.72f : 0.85f);
        StyleColorizer.AddTo(part, StyleColorIndex.BGGradient);
        var (place, inwards) = (part.RectTransform, above ? -1 : 1);
        place.Anchored(above ? Anchors.UpperLeft : Anchors.LowerLeft, above ? Anchors.UpperRight : Anchors.LowerRight, by: Anchors.Bottom);
        (place.AnchoredPosition, place.SizeDelta, place.LocalScale) = (new Vector2(0, inwards * from), new Vector2(0, height), new Vector3(1, inwards, 1));
    }
}
