namespace Orvane.UI;

/// <summary>What becomes of something that has flashed often enough.</summary>
public enum EndAction { None = 0, Disable = 1, Destroy = 2, Reset = 3 }

/// <summary>Lets a picture flash: in each cycle it grows or shrinks, and comes or fades.</summary>
public abstract class FlashingPicture<TScale> : Component where TScale : struct
{
    public float flashTime = 1; // seconds of a cycle
    public TScale minScale, maxScale;
    public float minAlpha = 1, maxAlpha = 1;
    public bool scaleSmoothing, alphaSmoothing; // softly, within the first second of a cycle
    public int maxFlashes = -1;                 // below 0 it never ends
    public bool resetOnEnable = true;
    public EndAction endAction;

    /// <summary>Told how many cycles are over.</summary>
    public readonly Listeners<int> OnImageFlash = new();

    public readonly Listeners OnFlashingEnded = new();

    private float t;
    private int flashCount;

    private bool IsOver => maxFlashes >= 0 && flashCount >= maxFlashes;

    protected abstract void Show(float scaleT, float alpha);

    protected override void OnEnable()
    {
        if (resetOnEnable) flashCount = 0;
    }

    /// <summary>Whoever stops it finds the picture as it is at the end.</summary>
    protected override void OnDisable()
    {
        if (!Object.Destroyed) Show(1, maxAlpha);
    }

    protected override void OnFrame()
    {
        if (IsOver) return;
        t += Clock.Delta;
        if (t >= flashTime)
        {
            t = 0;
            OnImageFlash.Invoke(++flashCount);
            if (IsOver)
            {
                End();
                return;
            }
        }
        Show(Ramp(scaleSmoothing), float.Lerp(minAlpha, maxAlpha, Ramp(alphaSmoothing)));
    }

    private void End()
    {
        OnFlashingEnded.Invoke();
        if (endAction == EndAction.Reset) flashCount = 0;
        else if (endAction == EndAction.Disable) Object.SetActive(false);
        else if (endAction == EndAction.Destroy) Object.Destroy();
    }

    private float Ramp(bool smooth) => smooth ? Soft(Soft(Math.Min(t, 1))) : t / flashTime;

    private static float Soft(float share) => share * share * (3 - 2 * share);
}

/// <summary>Lets a piece of the interface flash.</summary>
public sealed class ImageFlash : FlashingPicture<float>
{
    public ImageFlash() => minScale = maxScale = 1;

    protected override void Show(float scaleT, float alpha)
    {
        Transform.LocalScale = new Vector3(float.Lerp(minScale, maxScale, scaleT));
        var img = GetComponent<Graphic>()!;
        img.Color = img.Color.WithAlpha(alpha);
    }
}

/// <summary>Lets a picture in the scene flash.</summary>
public sealed class SpriteFlash : FlashingPicture<Vector3>
{
    public SpriteFlash() => minScale = maxScale = Vector3.One;

    protected override void Show(float scaleT, float alpha)
    {
        Transform.LocalScale = Vector3.Lerp(minScale, maxScale, scaleT);
        var sprite = GetComponent<SpriteRenderer>()!;
        sprite.Color = sprite.Color.WithAlpha(alpha);
    }
}
