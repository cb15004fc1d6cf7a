namespace FumbleStar;

/// <summary>
/// What is seen of arms and legs while somebody gets up. From the way they lay to the way they rise they may have to pass through the grass: they
/// stay on it, and where that would flip them over they turn no faster than anybody can. The bodies know nothing of it.
/// </summary>
internal sealed class RisingLimbs(CharacterBones bones)
{
    /// <summary>As fast as anybody is seen to turn a joint: degrees in a second of the match.</summary>
    public const float FastestTurn = 1600;

    private readonly Limb[] limbs =
    [
        new(bones.armL, bones.elbowL, bones.handL), new(bones.armR, bones.elbowR, bones.handR),
        new(bones.legL, bones.kneeL, bones.footL), new(bones.legR, bones.kneeR, bones.footR),
    ];

    /// <summary>They lie as a fall has left them.</summary>
    public void Begin()
    {
        foreach (var limb in limbs) limb.Begin();
    }

    public void Follow(float ground, float seconds)
    {
        foreach (var limb in limbs) limb.Follow(ground, seconds);
    }

    private sealed class Limb(Transform upper, Transform lower, Transform end)
    {
        private readonly CapsuleCollider shape = end.Object.GetComponent<CapsuleCollider>()!;
        private float upperAngle, lowerAngle; // as they are seen

        public void Begin() => (upperAngle, lowerAngle) = (upper.LocalEulerAngles.Z, lower.LocalEulerAngles.Z);

        public void Follow(float ground, float seconds)
        {
            Turn(lower, ref lowerAngle, seconds);
            StayAbove(ground);
            Turn(upper, ref upperAngle, seconds);
        }

        private static void Turn(Transform joint, ref float seen, float seconds)
        {
            seen = Angles.Towards(seen, joint.LocalEulerAngles.Z, FastestTurn * seconds);
            joint.LocalRotation = Angles.InPlane(seen);
        }

        /// <summary>Turns it about its upper joint until its end lies on the ground, if that is below it.</summary>
        private void StayAbove(float ground)
        {
            var way = end.ToWorldPoint(shape.Offset) - upper.Position;
            var lowest = ground + shape.Radius * end.WorldScale.Y - upper.Position.Y;
            if (way.Y >= lowest) return;
            var rise = MathF.Asin(Math.Clamp(lowest / way.Length(), -1, 1));
            var turn = (way.X < 0 ? MathF.PI - rise : rise) - MathF.Atan2(way.Y, way.X);
            upper.Rotation = Angles.InPlane(turn * Angles.ToDegrees) * upper.Rotation;
        }
    }
}
