namespace FumbleStar;

/// <summary>A shadow that stays on the ground below its thing, and shrinks as that rises.</summary>
public sealed class GroundShadow : Component
{
    private const float FarthestGround = 12;

    /// <summary>How much of its size is lost with each unit of height.</summary>
    private const float Shrinking = 0.15f;

    /// <summary>On the ground; 1 is as large as the picture.</summary>
    public float Size = 1;

    protected override void OnLateFrame()
    {
        var above = Transform.Parent!.Position;
        if (!World.Physics.Raycast(above, -Vector3.UnitY, FarthestGround, out var ground, 1 << 0)) return;
        Transform.Position = ground.Point;
        Transform.Rotation = Quaternion.Identity;
        Transform.LocalScale = new Vector3(Size * Math.Clamp(1.2f - Shrinking * ground.Distance, 0.3f, 1));
    }
}
