namespace Orvane.Character;

/// <summary>Who pushes or holds another one reaches round it: the far arm is drawn behind the other's body.</summary>
internal sealed class Embrace(OVCharacterController character)
{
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

    public void End()
    {
        foreach (var (picture, order) in arm) picture.SortingOrder = order;
        arm.Clear();
    }
}
