namespace FumbleStar;

/// <summary>Shows the scorer of a touchdown in close-up, from one angle or several in turn. Its children are virtual cameras.</summary>
public sealed class TouchdownCamera : Component
{
    public enum TouchdownCamBehaviour { SingleAngle = 0, CycleAngles = 1 }

    private const int ShownPriority = 10, OtherPriority = 1;

    public Vector2 CameraHoldTimeMinMax;  // shortest and longest time for an angle, in seconds
    public TouchdownCamBehaviour behaviour;
    public bool randomAngle = true;       // for SingleAngle: true to pick a random angle each time
    public List<CameraShot> shots = [];         // positions relative to a scorer at the right end; mirrored at the left end
    public Camera Camera = null!;         // renders the close-up
    public int CameraIndex;

    private Transform? target;
    private float timer, holdTime;

    protected override void OnWake() => PickHoldTime();

    protected override void OnEnable()
    {
        timer = 0;
        if (behaviour == TouchdownCamBehaviour.SingleAngle && randomAngle) SetRandomCamera();
    }

    public void SetTarget(Transform scorer)
    {
        target = scorer;
        foreach (var child in Transform.Children)
            if (child.Object.GetComponent<VirtualCamera>() is { } camera) (camera.lookAt, camera.follow) = (scorer, null);
    }

    public void SetPosition(float x)
    {
        Transform.SetPositionX(x);
        Camera.Transform.SetPositionX(x);
        foreach (var child in Transform.Children)
            if (child.Object.GetComponent<VirtualCamera>() is { shot.place.X: var place })
                child.LocalPosition = child.LocalPosition with { X = x < 0 ? -place : place };
    }

    public void SetRandomCamera()
    {
        CameraIndex = World.CosmeticRandom.Range(0, Transform.ChildCount);
        SetActiveCamera();
    }

    public void CycleCamera()
    {
        timer = 0;
        PickHoldTime();
        CameraIndex = CameraIndex + 1 < Transform.ChildCount ? CameraIndex + 1 : 0;
        SetActiveCamera();
    }

    private void PickHoldTime() => holdTime = World.CosmeticRandom.Range(CameraHoldTimeMinMax);

    public void SetActiveCamera()
    {
        if ((uint)CameraIndex >= Transform.ChildCount) return;
        for (var i = 0; i < Transform.ChildCount; i++)
        {
            var cameraObject = Transform.Child(i).Object;
            cameraObject.SetActive(i == CameraIndex);
            if (cameraObject.GetComponent<VirtualCamera>() is { } camera)
                camera.priority = i == CameraIndex ? ShownPriority : OtherPriority;
        }
    }

    protected override void OnFrame()
    {
        if (behaviour != TouchdownCamBehaviour.CycleAngles || target.OrNull() is null) return;
        timer += Clock.Delta;
        if (timer > holdTime) CycleCamera();
    }
}
