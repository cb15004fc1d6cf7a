namespace FumbleStar;

/// <summary>How a follow camera keeps to its target in one of its modes.</summary>
public sealed class CameraModeSettings
{
    /// <summary>How it turns, where the player has chosen a view that may turn.</summary>
    public enum CameraFollowType
    {
        None = 0,

        /// <summary>Towards the target when that is high, else towards the ground below it.</summary>
        FollowAction = 1,

        /// <summary>Straight towards the target, or past it by the angles given here.</summary>
        Focus = 2,
    }

    /// <summary>Where it looks below a target that is not high, before the offset.</summary>
    private const float LowPoint = -1.262367f;

    public CameraFollowType followType;
    public float lerpSpeed;                  // share of the way that it goes in each physics step
    public Vector3 positionOffset;           // from where it wants to be to its target
    public float angledYOffset, angledXOffset; // degrees by which it looks past the target; a unit of height turns it by one more
    public bool lookAtTarget;                // without them
    public float lookAtHeightCutoff = 2.1f;  // from this height on the target counts as high

    /// <summary>The settings of a mode; where it has none, those of the first.</summary>
    public static CameraModeSettings? Of(List<CameraModeSettings?> all, CameraFollow.CameraMode mode) =>
        (int)mode < all.Count && all[(int)mode] is { } own ? own : all.Count > 0 ? all[0] : null;

    /// <summary>Where to look from a place.</summary>
    /// <param name="offset">From the target to the point that it looks at.</param>
    public Quaternion LookFrom(Transform camera, Vector3 target, Vector3 offset)
    {
        if (followType == CameraFollowType.None) return camera.Rotation;
        if (followType == CameraFollowType.Focus && !lookAtTarget) return Angles.FromEuler(angledXOffset, angledYOffset - positionOffset.Y, 0);
        var point = followType == CameraFollowType.Focus || target.Y >= lookAtHeightCutoff ? target + offset : target with { Y = offset.Y + LowPoint };
        return Angles.Looking(point - camera.Position);
    }
}
