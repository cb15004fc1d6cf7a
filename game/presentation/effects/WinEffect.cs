namespace FumbleStar;

/// <summary>Animates a won coin: it pulls back a little, then flies towards the upper left corner of its frame.</summary>
public sealed class WinEffect : Component
{
    private RectTransform? rectTransform; // the coin's frame

    protected override void OnWake() => rectTransform = Transform.Parent as RectTransform;

    public void Move()
    {
        if (rectTransform is null) return;
        var quarter = new Vector3(-rectTransform.Rect.Width * rectTransform.LocalScale.X, rectTransform.Rect.Height * rectTransform.LocalScale.Y, 0) / 4;
        Transform.LocalPosition = Vector3.Zero;
        World.Tweens.Sequence(this)
            .Append(World.Tweens.Move(Transform, quarter, 0.75f).Ease(Curve.InBack))
            .Append(World.Tweens.Move(Transform, quarter * 1.5f, 1.25f).Ease(Curve.Linear));
    }
}
