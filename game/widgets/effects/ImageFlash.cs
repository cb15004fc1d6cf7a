namespace Orvane.UI;

/// <summary>Action on a flashing object after its last flash. Reset starts the flashes again.</summary>
public enum EndAction { None = 0, Disable = 1, Destroy = 2, Reset = 3 }

/// <summary>Makes a picture flash. In each cycle its scale and its alpha go from their minimum to their maximum.</summary>
public abstract class FlashingPicture<TScale> : Component where TScale : struct
{
    public float flashTime = 1; // seconds per cycle
    public TScale minScale, maxScale;
    public float minAlpha = 1, maxAlpha = 1;
    public bool scaleSmoothing, alphaSmoothing; // true to change the scale or the alpha with easing, in one second whatever flashTime is
    public int maxFlashes = -1;                 // negative for no limit
    public bool resetOnEnable = true;
    public EndAction endAction;

    /// <summary>Invoked with the number of completed cycles.</summary>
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

    /// <summary>When this component is disabled, leaves the picture at its largest scale and alpha.</summary>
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

    private float Ramp(bool smooth) => smooth ? Maths.Smooth(Maths.Smooth(Math.Min(t, 1))) : t / flashTime;
}

/// <summary>Makes an interface element flash.</summary>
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

/// <summary>Makes a sprite in the scene flash.</summary>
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
