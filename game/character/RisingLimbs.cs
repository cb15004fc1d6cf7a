namespace FumbleStar;

/// <summary>
/// Moves the drawn arms and legs while a character gets up. They stay above the grass on the way from the lying pose to the animation, and
/// turn no faster than <see cref="FastestTurn"/>. This changes only the picture, not the physics.
/// </summary>
internal sealed class RisingLimbs(CharacterBones bones)
{
    /// <summary>Fastest visible turn of a joint, in degrees per second of match time.</summary>
    public const float FastestTurn = 1600;

    private readonly Limb[] limbs =
    [
        new(bones.armL, bones.elbowL, bones.handL), new(bones.armR, bones.elbowR, bones.handR),
        new(bones.legL, bones.kneeL, bones.footL), new(bones.legR, bones.kneeR, bones.footR),
    ];

    /// <summary>Starts from the pose in which the character lies.</summary>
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
        private float upperAngle, lowerAngle; // as drawn

        public void Begin() => (upperAngle, lowerAngle) = (upper.LocalEulerAngles.Z, lower.LocalEulerAngles.Z);

        public void Follow(float ground, float seconds)
        {
            TurnTowardsAnimation(lower, ref lowerAngle, seconds);
            KeepAboveGround(ground);
            TurnTowardsAnimation(upper, ref upperAngle, seconds);
        }

        private static void TurnTowardsAnimation(Transform joint, ref float seen, float seconds)
        {
            seen = Angles.Towards(seen, joint.LocalEulerAngles.Z, FastestTurn * seconds);
            joint.LocalRotation = Angles.AroundZ(seen);
        }

        /// <summary>Turns the limb about its upper joint until its end lies on the ground, if it was below.</summary>
        private void KeepAboveGround(float ground)
        {
            var way = end.ToWorldPoint(shape.Offset) - upper.Position;
            var lowest = ground + shape.Radius * end.WorldScale.Y - upper.Position.Y;
            if (way.Y >= lowest) return;
            var rise = MathF.Asin(Math.Clamp(lowest / way.Length(), -1, 1));
            var turn = (way.X < 0 ? MathF.PI - rise : rise) - MathF.Atan2(way.Y, way.X);
            upper.Rotation = Angles.AroundZ(turn * Angles.ToDegrees) * upper.Rotation;
        }
    }
}
