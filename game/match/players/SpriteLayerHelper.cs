namespace FumbleStar;

/// <summary>
/// Puts a character in front of those who stand deeper in the field, whenever it comes onto it. It keeps that place while it
/// plays: in a scramble nobody's limbs come between another's. So no two of a team may stand less than 0.3 apart in depth.
/// </summary>
public sealed class SpriteLayerHelper : Component
{
    /// <summary>Below all characters. What belongs to the field lies below this again.</summary>
    public const int Shadows = -9000;

    private const int OrdersPerUnit = 1000, TeamShift = 150;

    private const float BeforeAll = -0.5f; // a depth in which nobody plays

    // --- Wired by the template ---

    public OVCharacterController characterController = null!;
    public PlayerCharacterSpriteController figure = null!;

    private bool sorted;

    protected override void OnEnable() => sorted = false;

    /// <summary>By now it has been put where it plays, and told for whom.</summary>
    protected override void OnLateFrame()
    {
        if (sorted) return;
        sorted = true;
        Put(OrderAt(Transform.Position.Z) - (characterController.isPlayer1 ? TeamShift : 0));
    }

    /// <summary>Whoever is celebrated is seen before all others, until he comes onto the field again.</summary>
    public void StepForward() => Put(OrderAt(BeforeAll));

    private void Put(int order)
    {
        figure.SortingOrderOffset = order;
        figure.SetLayers();
    }

    public static int OrderAt(float depth) => -(int)MathF.Round((depth + 2) * OrdersPerUnit);
}
