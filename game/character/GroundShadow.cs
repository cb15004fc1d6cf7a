namespace FumbleStar;

/// <summary>Shadow on the ground below the parent object. The shadow shrinks as the object rises.</summary>
public sealed class GroundShadow : Component
{
    private const float MaxDistance = 12;

    /// <summary>Fraction of the shadow's size that is lost for each unit between the object and the ground.</summary>
    private const float ShrinkPerUnit = 0.15f;

    /// <summary>Scale of the shadow sprite while the object is on the ground.</summary>
    public float Size = 1;

    protected override void OnLateFrame()
    {
        var parentPosition = Transform.Parent!.Position;
        if (!World.Physics.Raycast(parentPosition, -Vector3.UnitY, MaxDistance, out var ground, 1 << 0)) return;
        Transform.Position = ground.Point;
        Transform.Rotation = Quaternion.Identity;
        Transform.LocalScale = new Vector3(Size * Math.Clamp(1.2f - ShrinkPerUnit * ground.Distance, 0.3f, 1));
    }
}
