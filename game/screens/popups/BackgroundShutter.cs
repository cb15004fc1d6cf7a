using Orvane.Audio;

namespace FumbleStar;

/// <summary>Two bars that close over the menu behind a popup, and open again when the popup closes.</summary>
public sealed class BackgroundShutter : InterfaceComponent
{
    private const float ClosingTime = 0.33f, OpeningTime = 0.25f; // seconds in which the bars close, and open again

    private RectTransform bgTop = null!, bgBottom = null!;
    private ValueTween? moving;

    private float BarHeight => RectTransform.Size.Y / 2;

    public static void Behind(PopupView popup)
    {
        var place = Widgets.Layer(popup.Transform, "Shutter");
        place.Transform.SetAsFirstSibling();
        popup.Panel.animatorHideDuration = OpeningTime;
        place.Object.AddComponent<BackgroundShutter>(shutter =>
            (shutter.bgTop, shutter.bgBottom) = (AddBar(place.Transform, 1), AddBar(place.Transform, 0)));
        popup.PopupAnimator.StateEntered.Add(place.Object.GetOrAddAnimator("shutter").TrySetTrigger); // follows the popup's animation
    }

    /// <param name="edge">The window's edge from which the bar comes: 1 for the top, 0 for the bottom.</param>
    private static RectTransform AddBar(Transform place, int edge)
    {
        var bar = new SceneObject("Bar", place).AddComponent<RectMask>().RectTransform;
        bar.Anchored(new Vector2(0, edge), new Vector2(1, edge), by: new Vector2(0.5f, edge)).SizeDelta = default;
        var picture = Widgets.DrawnPart(bar, "shutter").Box;
        picture.Anchored(new Vector2(0, 1 - edge), new Vector2(1, 1 - edge), by: Anchors.Center);
        (picture.AnchoredPosition, picture.SizeDelta) = (default, new Vector2(0, ((RectTransform)place).Size.Y));
        return bar;
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        FadeIn();
    }

    public void FadeIn() => AnimateBars(0, BarHeight, ClosingTime);
    public void FadeOut() => AnimateBars(BarHeight, 0, OpeningTime);

    /// <summary>Closes both bars of the shutter at once, without an animation.</summary>
    public void Show()
    {
        moving?.Cancel();
        UpdateBackgroundHeight(BarHeight);
    }

    private void AnimateBars(float from, float to, float seconds)
    {
        moving?.Cancel();
        moving = World.Tweens.Value(this, from, to, seconds, UpdateBackgroundHeight).Ease(Curve.Out).OnRealTime();
    }

    private void UpdateBackgroundHeight(float value)
    {
        foreach (var bar in (ReadOnlySpan<RectTransform>)[bgTop, bgBottom]) bar.SizeDelta = new Vector2(0, value);
    }

    public void PlaySound() => AudioManager.instance?.PlayFromCollection("clip");
}
