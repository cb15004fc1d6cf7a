namespace Orvane.Character;

/// <summary>Who pushes or holds another one reaches round it: the far arm is drawn behind the other's body.</summary>
internal sealed class Embrace(OVCharacterController character)
{
    /// <summary>How often arms give way and push again, in radians a second.</summary>
    private const float Struggle = 17;

    private readonly List<(Renderer Picture, int Order)> arm = [];

    public void Begin(OVCharacterController other)
    {
        End();
        var pictures = character.bones.armL.Object.GetComponentsInChildren<Renderer>();
        if (pictures.Count == 0) return;
        var step = LowestOrder(other) - 1 - pictures.Max(static picture => picture.SortingOrder);
        if (step >= 0) return; // it stands behind the other one already
        foreach (var picture in pictures)
        {
            arm.Add((picture, picture.SortingOrder));
            picture.SortingOrder += step;
        }
    }

    private static int LowestOrder(OVCharacterController other) =>
        other.puppet.Object.GetComponentsInChildren<Renderer>().Select(static picture => picture.SortingOrder).DefaultIfEmpty().Min();

    /// <summary>Late in each frame, over what the animation does: who pushes does not hold still.</summary>
    public void Follow()
    {
        if (!character.settings.engagementDynamicArms || !character.isEngagingCharacter || !character.IsAnimated) return;
        var sway = character.settings.dynamicArmMovement * MathF.Sin((float)character.Clock.Time * Struggle + character.playerIndex);
        character.bones.armL.LocalRotation *= Angles.InPlane(sway);
        character.bones.armR.LocalRotation *= Angles.InPlane(-sway);
    }

    public void End()
    {
        foreach (var (picture, order) in arm) picture.SortingOrder = order;
        arm.Clear();
    }
}
