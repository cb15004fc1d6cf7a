namespace Orvane.Character;

/// <summary>
/// Limits how fast drawn arms turn, as their pose can jump between two animation clips. After drawing, the arms return to the animation's
/// pose, so catching and blocking don't change. The arms of a ragdoll have no limit.
/// </summary>
public sealed class ArmSwing : Component
{
    public OVCharacterController characterController = null!;

    private Joint[] joints = [];

    protected override void OnWake()
    {
        var bones = characterController.bones;
        joints = [new(bones.armL), new(bones.elbowL), new(bones.armR), new(bones.elbowR)];
    }

    protected override void OnEnable() => StartRoutine(RestorePoseAfterDrawing());

    protected override void OnLateFrame()
    {
        var farthest = characterController.IsAnimated ? RisingLimbs.FastestTurn * Clock.Delta : float.PositiveInfinity;
        foreach (var joint in joints) joint.Follow(farthest);
    }

    private IEnumerator<Wait> RestorePoseAfterDrawing()
    {
        while (true)
        {
            yield return Wait.EndOfFrame;
            foreach (var joint in joints) joint.GoBack();
        }
    }

    private sealed class Joint(Transform bone)
    {
        private Quaternion animatedRotation = bone.LocalRotation;
        private float drawnAngle;

        public void Follow(float farthest)
        {
            animatedRotation = bone.LocalRotation;
            var angle = bone.LocalEulerAngles.Z;
            drawnAngle = Angles.Towards(drawnAngle, angle, farthest);
            if (drawnAngle != angle) bone.LocalRotation = Angles.AroundZ(drawnAngle);
        }

        public void GoBack() => bone.LocalRotation = animatedRotation;
    }
}
