using Orvane.Audio;

namespace FumbleStar;

/// <summary>Two bars that close over a screen from above and below, behind a popup, and open again.</summary>
public sealed class BackgroundShutter : InterfaceComponent
{
    private const float CloseTime = 0.33f, OpenTime = 0.25f; // seconds

    public string clip = "";

    private Image bgTop = null!, bgBottom = null!;
    private ValueTween? moving;

    private float Half => ((RectTransform)Transform.Parent!).Size.Y / 2;

    protected override void OnWake()
    {
        this.Filling();
        (bgTop, bgBottom) = (Bar(Anchors.UpperLeft, Anchors.UpperRight, Anchors.Top), Bar(Anchors.LowerLeft, Anchors.LowerRight, Anchors.Bottom));

        Image Bar(Vector2 left, Vector2 right, Vector2 edge)
        {
            var bar = new SceneObject("Bar", Transform).AddComponent<Image>();
            bar.Color = Color.Html("#172a50");
            (bar.RectTransform.AnchorMin, bar.RectTransform.AnchorMax, bar.RectTransform.Pivot) = (left, right, edge);
            (bar.RectTransform.AnchoredPosition, bar.RectTransform.SizeDelta) = (default, default);
            return bar;
        }
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        FadeIn();
    }

    public void FadeIn() => Move(0, Half, CloseTime);
    public void FadeOut() => Move(Half, 0, OpenTime);

    public void Show()
    {
        moving?.Cancel();
        UpdateBackgroundHeight(Half);
    }

    private void Move(float from, float to, float time)
    {
        moving?.Cancel();
        UpdateBackgroundHeight(from);
        moving = World.Tweens.Value(this, from, to, time, UpdateBackgroundHeight).OnRealTime();
    }

    public void UpdateBackgroundHeight(float value)
    {
        bgTop.RectTransform.SetSize(Axis.Vertical, value);
        bgBottom.RectTransform.SetSize(Axis.Vertical, value);
    }

    public void PlaySound()
    {
        if (clip != "") AudioManager.instance?.PlayClip(Resources.Sound(clip), 1);
    }
}
