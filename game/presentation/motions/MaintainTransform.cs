namespace Orvane.UI;

/// <summary>Holds its object at MaintainPosition and MaintainRotation in world space, on the selected axes.</summary>
public sealed class MaintainTransform : Component
{
    public bool XPosition, YPosition, ZPosition;
    public bool XRotation, YRotation, ZRotation;
    public Vector3 MaintainPosition;
    public Quaternion MaintainRotation = Quaternion.Identity;

    public void SetPosition() => MaintainPosition = Transform.Position;
    public void SetRotation() => MaintainRotation = Transform.Rotation;

    public void SetPositionAndRotation()
    {
        SetPosition();
        SetRotation();
    }

    protected override void OnFrame()
    {
        var place = Pinned(Transform.Position, MaintainPosition, XPosition, YPosition, ZPosition);
        if (place != Transform.Position) Transform.Position = place;
        if (XRotation || YRotation || ZRotation)
            Transform.EulerAngles = Pinned(Transform.EulerAngles, Angles.ToEuler(MaintainRotation), XRotation, YRotation, ZRotation);
    }

    internal static Vector3 Pinned(Vector3 free, Vector3 held, bool x, bool y, bool z) =>
        new(x ? held.X : free.X, y ? held.Y : free.Y, z ? held.Z : free.Z);
}
