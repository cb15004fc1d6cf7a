namespace FumbleStar;

/// <summary>
/// Draws a character in front of those who stand deeper in the field. The sorting order is set when the character comes onto the field.
/// Teammates must stand at least 0.3 units apart in depth, so that their limbs don't mix when they overlap.
/// </summary>
public sealed class SpriteLayerHelper : Component
{
    /// <summary>Sorting order of shadows: below all characters, and above everything that belongs to the field.</summary>
    public const int Shadows = -9000;

    private const int OrdersPerUnit = 1000, TeamShift = 150;

    private const float FrontDepth = -0.5f; // z of a character that is drawn in front of all others

    // --- Wired by the template ---

    public OVCharacterController characterController = null!;
    public PlayerCharacterSpriteController figure = null!;

    private bool isSorted;

    protected override void OnEnable() => isSorted = false;

    /// <summary>Sets the sorting order at the end of the first frame, when position and team are known.</summary>
    protected override void OnLateFrame()
    {
        if (isSorted) return;
        isSorted = true;
        SetOrder(OrderAt(Transform.Position.Z) - (characterController.isPlayer1 ? TeamShift : 0));
    }

    /// <summary>Draws the character in front of all others, until it comes onto the field again.</summary>
    public void MoveToFront() => SetOrder(OrderAt(FrontDepth));

    private void SetOrder(int order)
    {
        figure.SortingOrderOffset = order;
        figure.SetLayers();
    }

    public static int OrderAt(float depth) => -(int)MathF.Round((depth + 2) * OrdersPerUnit);
}
