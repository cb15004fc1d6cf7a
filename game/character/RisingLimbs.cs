namespace FumbleStar;

/// <summary>
/// Moves arms and legs from the lying pose to the animation's pose while a character gets up. They stay above the grass and turn no faster
/// than <see cref="MaxTurnSpeed"/>. This has no effect on the physics.
/// </summary>
internal sealed class RisingLimbs(CharacterBones bones)
{
    /// <summary>Fastest visible turn of a joint, in degrees per second of match time.</summary>
    public const float MaxTurnSpeed = 1600;

    private readonly Limb[] limbs =
    [
        new(bones.armL, bones.elbowL, bones.handL), new(bones.armR, bones.elbowR, bones.handR),
        new(bones.legL, bones.kneeL, bones.footL), new(bones.legR, bones.kneeR, bones.footR),
    ];

    /// <summary>Stores the pose in which the character lies.</summary>
    public void Begin()
    {
        foreach (var limb in limbs) limb.Begin();
    }

    public void UpdatePose(float ground, float seconds)
    {
        foreach (var limb in limbs) limb.UpdatePose(ground, seconds);
    }

    private sealed class Limb(Transform upper, Transform lower, Transform end)
    {
        private readonly CapsuleCollider shape = end.Object.GetComponent<CapsuleCollider>()!;
        private float upperAngle, lowerAngle; // displayed angle of each bone, relative to its parent, in degrees

        public void Begin() => (upperAngle, lowerAngle) = (upper.LocalEulerAngles.Z, lower.LocalEulerAngles.Z);

        public void UpdatePose(float ground, float seconds)
        {
            TurnTowardsAnimation(lower, ref lowerAngle, seconds);
            KeepAboveGround(ground);
            TurnTowardsAnimation(upper, ref upperAngle, seconds);
        }

        private static void TurnTowardsAnimation(Transform joint, ref float drawnAngle, float seconds)
        {
            drawnAngle = Angles.Towards(drawnAngle, joint.LocalEulerAngles.Z, MaxTurnSpeed * seconds);
            joint.LocalRotation = Angles.AroundZ(drawnAngle);
        }

        /// <summary>If the hand or foot is below the ground, turns the limb about its upper joint to lift it.</summary>
        private void KeepAboveGround(float ground)
        {
            var offset = end.ToWorldPoint(shape.Offset) - upper.Position;
            var minOffsetY = ground + shape.Radius * end.WorldScale.Y - upper.Position.Y;
            if (offset.Y >= minOffsetY) return;
            var rise = MathF.Asin(Math.Clamp(minOffsetY / offset.Length(), -1, 1));
            var turn = (offset.X < 0 ? MathF.PI - rise : rise) - MathF.Atan2(offset.Y, offset.X);
            upper.Rotation = Angles.AroundZ(turn * Angles.ToDegrees) * upper.Rotation;
        }
    }
}
