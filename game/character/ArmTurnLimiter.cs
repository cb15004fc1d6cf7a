namespace Orvane.Character;

/// <summary>
/// Limits how fast arms are seen to turn, as their pose can jump between two animation clips. The limit affects only the drawn picture:
/// after each frame, the arms return to the animation's pose. There is no limit while the character falls, lies or gets up.
/// </summary>
public sealed class ArmTurnLimiter : Component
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
        var maxTurn = characterController.IsAnimated ? RisingLimbs.MaxTurnSpeed * Clock.Delta : float.PositiveInfinity;
        foreach (var joint in joints) joint.LimitTurn(maxTurn);
    }

    private IEnumerator<Wait> RestorePoseAfterDrawing()
    {
        while (true)
        {
            yield return Wait.EndOfFrame;
            foreach (var joint in joints) joint.RestorePose();
        }
    }

    private sealed class Joint(Transform bone)
    {
        private Quaternion animatedRotation = bone.LocalRotation;
        private float drawnAngle;

        public void LimitTurn(float maxTurn)
        {
            animatedRotation = bone.LocalRotation;
            var angle = bone.LocalEulerAngles.Z;
            drawnAngle = Angles.Towards(drawnAngle, angle, maxTurn);
            if (drawnAngle != angle) bone.LocalRotation = Angles.AroundZ(drawnAngle);
        }

        public void RestorePose() => bone.LocalRotation = animatedRotation;
    }
}
