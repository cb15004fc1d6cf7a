namespace Orvane.Character;

/// <summary>
/// Lets arms swing where the animation has them on the other side from one frame to the next, as between two clips. It is only seen so: the
/// hands that catch and block are where the animation puts them. Limp arms swing by themselves.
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
