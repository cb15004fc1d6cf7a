namespace FumbleStar;

/// <summary>
/// Keeps several objects in the picture: widens the field of view with their distance, and looks at a point between them.
/// </summary>
public sealed class CameraController : Component
{
    /// <summary>World Y that replaces the targets' mean height while the ball is below minYofBallToFollow.</summary>
    private const float LowBallHeight = 0.5f;

    public Transform[] targetsArray = [];       // the first one, usually the ball, has more weight
    public Transform camTarget = null!;         // what the camera looks at
    public Camera cam = null!;
    public float minFOV, maxFOV;                // field of view in degrees, for targets close together and far apart
    public float minDistFOV, maxDistFOV;        // distances between the outermost targets at which the view has minFOV and maxFOV
    public float lerpSpeedFOV, lerpSpeedRotation; // fractions of the remaining change in each physics step
    public float rotationThreshold;             // camTarget stays in place if it would move less than this, in world units
    public float thresholdFOV;                  // the camera zooms only if the new field of view is larger than this, in degrees
    public float minYofBallToFollow;

    private Vector3 leftTarget, rightTarget, highestTarget;

    protected override void OnPhysicsStep()
    {
        if (targetsArray.Length == 0) return;
        FindOutermostTargets();
        UpdateFieldOfView();
        LookAtCenter();
    }

    private void FindOutermostTargets()
    {
        leftTarget = rightTarget = highestTarget = targetsArray[0].Position;
        foreach (var target in targetsArray)
        {
            var place = target.Position;
            if (place.X < leftTarget.X) leftTarget = place;
            if (place.X > rightTarget.X) rightTarget = place;
            if (place.Y > highestTarget.Y) highestTarget = place;
        }
    }

    private void UpdateFieldOfView()
    {
        var largestDistance = MathF.Max(Vector3.Distance(leftTarget, rightTarget),
            MathF.Max(Vector3.Distance(leftTarget, highestTarget), Vector3.Distance(highestTarget, rightTarget)));
        var fieldOfView = float.Lerp(minFOV, maxFOV, Maths.Progress(largestDistance - minDistFOV, maxDistFOV - minDistFOV));
        if (fieldOfView > thresholdFOV) cam.FieldOfView += (fieldOfView - cam.FieldOfView) * Clock.AdjustToPhysicsRate(lerpSpeedFOV);
    }

    private void LookAtCenter()
    {
        var ball = targetsArray[0].Position;
        var middle = (leftTarget + rightTarget + ball) / 3;
        if (ball.Y < minYofBallToFollow) middle.Y = LowBallHeight;
        middle /= 2; // looks at a point halfway between midfield and the targets
        if (Vector3.Distance(camTarget.Position, middle) > rotationThreshold)
            camTarget.Position = Vector3.Lerp(camTarget.Position, middle, Clock.AdjustToPhysicsRate(lerpSpeedRotation));
        cam.Transform.Rotation = Angles.LookRotation(camTarget.Position - cam.Transform.Position);
    }
}
