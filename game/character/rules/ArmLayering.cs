namespace Orvane.Character;

/// <summary>Draws a character's far arm behind the opponent whom it pushes or holds, and sways both arms while it pushes.</summary>
internal sealed class ArmLayering(OVCharacterController character)
{
    /// <summary>Frequency at which the arms sway while pushing, in radians per second.</summary>
    private const float SwayFrequency = 17;

    private readonly List<(Renderer Picture, int Order)> armPictures = [];

    public void DrawFarArmBehind(OVCharacterController other)
    {
        RestoreOrder();
        var pictures = character.bones.armL.Object.GetComponentsInChildren<Renderer>();
        if (pictures.Count == 0) return;
        var step = LowestOrder(other) - 1 - pictures.Max(static picture => picture.SortingOrder);
        if (step >= 0) return; // the arm is behind the other character already
        foreach (var picture in pictures)
        {
            armPictures.Add((picture, picture.SortingOrder));
            picture.SortingOrder += step;
        }
    }

    private static int LowestOrder(OVCharacterController other) =>
        other.puppet.Object.GetComponentsInChildren<Renderer>().Select(static picture => picture.SortingOrder).DefaultIfEmpty().Min();

    /// <summary>Sways the arms while the character pushes. Called late in each frame, so that the sway is added to the animation.</summary>
    public void SwayArms()
    {
        if (!character.settings.engagementDynamicArms || !character.isEngagingCharacter || !character.IsAnimated) return;
        var sway = character.settings.dynamicArmMovement * MathF.Sin((float)character.Clock.Time * SwayFrequency + character.playerIndex);
        character.bones.armL.LocalRotation *= Angles.AroundZ(sway);
        character.bones.armR.LocalRotation *= Angles.AroundZ(-sway);
    }

    public void RestoreOrder()
    {
        foreach (var (picture, order) in armPictures) picture.SortingOrder = order;
        armPictures.Clear();
    }
}
