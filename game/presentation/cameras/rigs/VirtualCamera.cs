namespace FumbleStar;

/// <summary>Settings of a virtual camera.</summary>
public sealed class CameraShot
{
    public string name = "";
    public Vector3 place;            // position in the rig; x is relative to the followed object
    public float tilt;               // degrees that the camera looks down, unless it has a target to look at
    public float fieldOfView = DefaultView.FieldOfView;
    public float closesInTo;         // final field of view of a slow zoom during the shot; 0 for no zoom
    public float closingTime;        // duration of the zoom to closesInTo, in seconds
    public float farthestX = 100;    // largest distance of the camera from midfield
    public float room;               // aims this far beside the target: towards the open score panel, else towards midfield
    public float headroom;           // aims this far above the target
    public float roomForBall;        // moves back until this much is visible above the highest point of the ball's flight; 0 to stay
    public float lag;                // smoothing time in seconds
}

/// <summary>
/// Position and angle to film from. Renders nothing itself: a <see cref="CameraBlender"/> shows the virtual camera with the highest
/// priority.
/// </summary>
public sealed class VirtualCamera : Component
{
    /// <summary>Distance from midfield to the end of the stands.</summary>
    private const float StadiumEnd = 21;

    /// <summary>
    /// Distance to the target at which the camera reaches its highest speed. Limits the speed when the ball reappears at the other end of
    /// the field.
    /// </summary>
    private const float MaxSpeedDistance = 5;

    /// <summary>Smoothing time in seconds for moving back to show a high ball. Short, because a kicked ball rises fast.</summary>
    private const float StepBackLag = 0.27f;

    public CameraShot shot = new();
    public float fieldOfView;        // vertical field of view in degrees; initially copied from the shot
    public int priority;
    public Transform? lookAt;
    public Transform? follow;        // object with which the camera moves along the field
    public CameraEffects? view;      // adds the offset of the view that the user has chosen

    /// <summary>Velocity in the last frame, in units per match second.</summary>
    public Vector3 Speed { get; private set; }

    private SmoothedVector smoothX, smoothTarget, backOffset;
    private bool isSmoothing;

    /// <summary>Adds a child object with a virtual camera for each shot, named like the shot.</summary>
    public static void AddAll(Transform rig, IEnumerable<CameraShot> shots)
    {
        foreach (var shot in shots)
        {
            var thing = new SceneObject(shot.name, rig);
            (thing.Transform.LocalPosition, thing.Transform.LocalRotation) = (shot.place, Angles.FromEuler(shot.tilt, 0, 0));
            thing.AddComponent<VirtualCamera>(camera => (camera.shot, camera.fieldOfView) = (shot, shot.fieldOfView));
            if (shot.closesInTo <= 0) continue;
            thing.AddComponent<LerpFOV>(lens =>
                (lens.minFOV, lens.maxFOV, lens.lerpTime) = (shot.fieldOfView, shot.closesInTo, shot.closingTime));
        }
    }

    protected override void OnEnable() => Cut();

    /// <summary>Jumps to its target position in the next frame.</summary>
    public void Cut() => isSmoothing = false;

    /// <summary>Returns the angles at which a lens at another position keeps the target in view, such as during a blend.</summary>
    public Vector3 AnglesFrom(Vector3 place) =>
        lookAt.OrNull() is null ? Transform.EulerAngles : Angles.ToEuler(Angles.LookRotation(smoothTarget.Value - place));

    /// <summary>Moves the camera by a frame.</summary>
    /// <param name="aspect">Width / height of the picture.</param>
    public void Move(float seconds, float aspect)
    {
        var (lag, before) = (isSmoothing ? shot.lag : 0, Transform.Position);
        if (view.OrNull() is { } chosen) ApplyView(chosen, seconds);
        if (follow.OrNull() is { } leader) FollowX(leader.Position.X, lag, seconds, aspect);
        if (lookAt.OrNull() is { } target) LookAt(target.Position, lag, seconds);
        if (seconds > 0) Speed = isSmoothing ? (Transform.Position - before) / seconds : default;
        isSmoothing = true;
    }

    private void ApplyView(CameraEffects chosen, float seconds)
    {
        Transform.LocalPosition = (shot.place + chosen.positionModifier) with { X = Transform.LocalPosition.X };
        var tilt = shot.tilt + chosen.rotationModifier.X - DefaultView.Tilt;
        Transform.LocalRotation = Angles.FromEuler(tilt, 0, 0);
        if (shot.roomForBall > 0 && LevelController.instance is { ball: { } ball })
            MakeRoomForBall(ball.HighestPoint + shot.roomForBall, tilt, seconds);
    }

    private void FollowX(float x, float lag, float seconds, float aspect)
    {
        var farthest = MathF.Min(
            shot.farthestX, StadiumEnd + Transform.Position.Z * MathF.Tan(fieldOfView / 2 * Angles.ToRadians) * aspect);
        var wanted = Math.Clamp(x + shot.place.X, -farthest, farthest);
        if (lag > 0) wanted = Math.Clamp(wanted, smoothX.Value.X - MaxSpeedDistance, smoothX.Value.X + MaxSpeedDistance);
        smoothX.Follow(new Vector3(wanted, 0, 0), lag, seconds);
        Transform.SetPositionX(smoothX.Value.X);
    }

    private void LookAt(Vector3 place, float lag, float seconds)
    {
        var side = LevelController.instance?.GoalPanel is { goalPanelActive: true } panel ? panel.Side : -MathF.Sign(place.X);
        smoothTarget.Follow(place + new Vector3(side * shot.room, shot.headroom, 0), lag, seconds);
        Transform.Rotation = Angles.LookRotation(smoothTarget.Value - Transform.Position);
    }

    /// <summary>
    /// Moves the camera back and up until the given height is visible. The ground stays at the same place in the picture.
    /// </summary>
    private void MakeRoomForBall(float height, float tilt, float seconds)
    {
        var (up, down) = (MathF.Tan((fieldOfView / 2 - tilt) * Angles.ToRadians), MathF.Tan((fieldOfView / 2 + tilt) * Angles.ToRadians));
        var highest = Transform.Position.Y - Transform.Position.Z * up;
        backOffset.Follow(new Vector3(0, down, -1) * MathF.Max(0, height - highest) / (up + down), StepBackLag, seconds);
        Transform.LocalPosition += backOffset.Value;
    }
}
