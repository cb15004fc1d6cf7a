namespace FumbleStar;

/// <summary>Lets its camera, real or virtual, take in more and more, and less again if wanted.</summary>
public sealed class LerpFOV : Component
{
    public float minFOV, maxFOV;           // degrees
    public float lerpTime;                 // seconds from one to the other
    public bool startOnEnable = true, resetOnEnable = true;
    public bool pingPong;                  // there and back
    public bool repeat;
    public bool active = true;
    public float camAspectRatio;           // the screen's shape, for a virtual camera; a real one knows it
    public float minWidescreenAspectRatio; // on wider screens ...
    public float widescreenModifier;       // ... it takes in so much more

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
        else if (pingPong && timer <= 2 * lerpTime) Show(float.Lerp(maxFOV, minFOV, Maths.Progress(timer - lerpTime, lerpTime)) + fovModifier);
        else if (repeat) timer = 0;
        else active = false;
    }

    private void Show(float view)
    {
        if (cam is not null) cam.FieldOfView = view;
        if (vcam is not null) vcam.fieldOfView = view;
    }
}
