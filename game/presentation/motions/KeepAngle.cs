namespace FumbleStar;

/// <summary>Keeps its object from turning about the frozen axes.</summary>
public sealed class KeepAngle : Component
{
    public bool storeOnWake = true;
    public bool FreezeX = true, FreezeY = true, FreezeZ = true;
    public Quaternion storedRot = Quaternion.Identity;
    public Vector3 offset;                             // degrees added to the stored rotation

    protected override void OnWake()
    {
        if (storeOnWake) storedRot = Transform.Rotation;
    }

    protected override void OnFrame()
    {
        if (!FreezeX && !FreezeY && !FreezeZ) return;
        var held = Angles.ToEuler(storedRot) + offset;
        Transform.EulerAngles = Orvane.UI.MaintainTransform.Pinned(Transform.EulerAngles, held, FreezeX, FreezeY, FreezeZ);
    }
}
