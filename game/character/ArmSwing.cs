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

    protected override void OnEnable() => StartRoutine(GoBackOnceDrawn());

    protected override void OnLateFrame()
    {
        var farthest = characterController.IsAnimated ? RisingLimbs.FastestTurn * Clock.Delta : float.PositiveInfinity;
        foreach (var joint in joints) joint.Follow(farthest);
    }

    private IEnumerator<Wait> GoBackOnceDrawn()
    {
        while (true)
        {
            yield return Wait.EndOfFrame;
            foreach (var joint in joints) joint.GoBack();
        }
    }

    private sealed class Joint(Transform bone)
    {
        private Quaternion real = bone.LocalRotation;
        private float seen;

        public void Follow(float farthest)
        {
            real = bone.LocalRotation;
            var angle = bone.LocalEulerAngles.Z;
            seen = Angles.Towards(seen, angle, farthest);
            if (seen != angle) bone.LocalRotation = Angles.InPlane(seen);
        }

        public void GoBack() => bone.LocalRotation = real;
    }
}
