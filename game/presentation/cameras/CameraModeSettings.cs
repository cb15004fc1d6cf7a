namespace FumbleStar;

/// <summary>Settings of a follow camera for one of its modes: distance, speed and where it looks.</summary>
public sealed class CameraModeSettings
{
    /// <summary>How the camera turns, if the chosen view allows it.</summary>
    public enum CameraFollowType
    {
        None = 0,

        /// <summary>Turns towards the target. While the target is low, looks at a fixed height instead of the target's own.</summary>
        FollowAction = 1,

        /// <summary>Turns towards the target, or to the fixed angles if lookAtTarget is false.</summary>
        Focus = 2,
    }

    /// <summary>World Y at which the camera looks while its target is below lookAtHeightCutoff, before an offset is added.</summary>
    private const float LowTargetHeight = -1.262367f;

    public CameraFollowType followType;
    public float lerpSpeed;                  // fraction of the remaining distance moved in each physics step
    public Vector3 positionOffset;           // vector from the camera to its target
    public float angledYOffset, angledXOffset; // for a fixed view, in degrees: yaw, from which positionOffset.Y is subtracted, and pitch
    public bool lookAtTarget;                // looks at the target instead of using the fixed angles
    public float lookAtHeightCutoff = 2.1f;  // for FollowAction: below this world Y of the target, the camera looks at a fixed height

    /// <summary>
    /// Returns the settings of a mode. If the mode has none, returns the settings of the first mode, or null if the list is empty.
    /// </summary>
    public static CameraModeSettings? Of(List<CameraModeSettings?> all, CameraFollow.CameraMode mode) =>
        (int)mode < all.Count && all[(int)mode] is { } own ? own : all.Count > 0 ? all[0] : null;

    /// <summary>Returns the rotation with which a camera films its target.</summary>
    /// <param name="offset">Vector from the target to the point to look at.</param>
    public Quaternion LookFrom(Transform camera, Vector3 target, Vector3 offset)
    {
        if (followType == CameraFollowType.None) return camera.Rotation;
        if (followType == CameraFollowType.Focus && !lookAtTarget)
            return Angles.FromEuler(angledXOffset, angledYOffset - positionOffset.Y, 0);
        var point = followType == CameraFollowType.Focus || target.Y >= lookAtHeightCutoff
            ? target + offset
            : target with { Y = offset.Y + LowTargetHeight };
        return Angles.LookRotation(point - camera.Position);
    }
}
