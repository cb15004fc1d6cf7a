namespace FumbleStar;

/// <summary>Animates the field of view of its camera, real or virtual, from minFOV to maxFOV, and back if pingPong is set.</summary>
public sealed class LerpFOV : Component
{
    public float minFOV, maxFOV;           // degrees
    public float lerpTime;                 // seconds from minFOV to maxFOV
    public bool startOnEnable = true, resetOnEnable = true;
    public bool pingPong;                  // also animates back to minFOV
    public bool repeat;
    public bool active = true;
    public float camAspectRatio;           // width / height of the picture; OnEnable sets it for a real camera
    public float minWidescreenAspectRatio; // widescreenModifier applies if width / height is above this ratio
    public float widescreenModifier;       // degrees added on wide screens

    private float timer, fovModifier;
    private Camera? cam;
    private VirtualCamera? vcam;

    protected override void OnWake() => (cam, vcam) = (GetComponent<Camera>(), GetComponent<VirtualCamera>());

    protected override void OnEnable()
    {
        if (cam is not null) camAspectRatio = cam.Aspect;
        fovModifier = camAspectRatio > minWidescreenAspectRatio ? widescreenModifier : 0;
        if (resetOnEnable) timer = 0;
        if (startOnEnable) active = true;
        if (resetOnEnable || startOnEnable) Show(minFOV + MathF.Max(0, fovModifier));
    }

    protected override void OnFrame()
    {
        if (!active) return;
        timer += Clock.Delta;
        if (timer < lerpTime) Show(float.Lerp(minFOV, maxFOV, timer / lerpTime) + fovModifier);
        else if (pingPong && timer <= 2 * lerpTime)
            Show(float.Lerp(maxFOV, minFOV, Maths.Progress(timer - lerpTime, lerpTime)) + fovModifier);
        else if (repeat) timer = 0;
        else active = false;
    }

    private void Show(float degrees)
    {
        if (cam is not null) cam.FieldOfView = degrees;
        if (vcam is not null) vcam.fieldOfView = degrees;
    }
}
