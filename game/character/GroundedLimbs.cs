namespace FumbleStar;

/// <summary>
/// Keeps hands and boots on the ground while somebody gets up: from the way it lay to the way it rises they would take the
/// shortest way, which may lead through the grass.
/// </summary>
internal static class GroundedLimbs
{
    public static void Keep(CharacterBones bones, float ground)
    {
        Keep(bones.armL, bones.handL, ground);
        Keep(bones.armR, bones.handR, ground);
        Keep(bones.legL, bones.footL, ground);
        Keep(bones.legR, bones.footR, ground);
    }

    /// <summary>Turns a limb about its upper joint until its end lies on the ground, if that is below it.</summary>
    private static void Keep(Transform joint, Transform end, float ground)
    {
        var shape = end.Object.GetComponent<CapsuleCollider>()!;
        var way = end.ToWorldPoint(shape.Offset) - joint.Position;
        var lowest = ground + shape.Radius * end.WorldScale.Y - joint.Position.Y;
        if (way.Y >= lowest) return;
        var rise = MathF.Asin(Math.Clamp(lowest / way.Length(), -1, 1));
        var turn = (way.X < 0 ? MathF.PI - rise : rise) - MathF.Atan2(way.Y, way.X);
        joint.Rotation = Angles.InPlane(turn * Angles.ToDegrees) * joint.Rotation;
    }
}
