/*
 * Builds a figure from flat sprites that hang on the bones of a puppet, so that they move with its
 * skeleton. Parts fixes the stacking, with the left arm at the back and the right arm in front,
 * and Dress turns each entry into a scene object with a rising sorting order. Dress also registers
 * ShowHands, which swaps the lower arm pictures whenever the puppet reports changed hands.
 */
namespace Pipeline;

/// <summary>A player in practice clothes, for pictures of movements.</summary>
public static class PracticePlayer
{
    private const string Body = "BodyParts-Normal-";
    /// <summary>
    /// The colours must stay above Parts: static fields are initialised in textual order, and Arm
    /// and Leg read them while Parts is being filled.
    /// </summary>
    private static readonly Color Ink = Color.Html("#1d2233"), Skin = Color.Html("#f3bd92");
    private static readonly Color Shirt = Color.Html("#e8402f"), Trousers = Color.Html("#f6f3e8"), Shell = Color.Html("#ffc531");

    /// <summary>Bone, picture and colour of each sprite, from back to front. Clips can replace the pictures of the hands.</summary>
    private static readonly (string Bone, string Picture, Color Tint)[] Parts =
    [
        .. Arm("L"),
        ("neck", Body + "NeckOutline", Ink), ("neck", Body + "Neck", Skin),
        ("spine1", Body + "JerseyOutline", Ink), ("spine1", "Jersey_Base", Shirt),
        ("hip", Body + "PelvisOutline", Ink),
        .. Leg("L"), .. Leg("R"),
        ("hip", Body + "Pelvis", Trousers),
        ("neck", "Helmet_BaseOutline", Ink), ("neck", "Helmet_Interior", Shell),
        ("neck", "Heads-Head_1_Outline", Ink), ("neck", "Heads-Head_1", Skin),
        ("neck", "Helmet_Base", Shell), ("neck", "Helmet_Grill__1_Outline", Ink), ("neck", "Helmet_Grill__1", Color.White),
        .. Arm("R"),
    ];

    /// <summary>
    /// Both outlines come before both fills, so no ink line crosses the skin at the elbow. The
    /// shoulder comes last and covers the top of the arm.
    /// </summary>
    private static (string, string, Color)[] Arm(string side) =>
    [
        ("arm" + side, Body + "UpperArmOutline", Ink), ("elbow" + side, Body + "LowerArmOutline", Ink),
        ("arm" + side, Body + "UpperArm", Skin), ("elbow" + side, Body + "LowerArm", Skin),
        ("arm" + side, Body + "ShoulderOutline", Ink), ("arm" + side, "Jersey_Shoulder", Shirt),
    ];

    /// <summary>
    /// The upper leg comes last and overlaps the lower leg at the knee.
    /// </summary>
    private static (string, string, Color)[] Leg(string side) =>
    [
        ("knee" + side, Body + "LowerLegOutline", Ink), ("knee" + side, Body + "LowerLeg", Trousers),
        ("foot" + side, "Low-Boot_Outline", Ink), ("foot" + side, "Low-Boot_Base", Color.White), ("foot" + side, "Low-Boot_Sole", Shirt),
        ("leg" + side, Body + "UpperLegOutline", Ink), ("leg" + side, Body + "UpperLeg", Trousers),
    ];

    /// <summary>Adds the sprites to a puppet. They use less than a hundred sorting orders, from <paramref name="order"/> on.</summary>
    public static void Dress(Puppet puppet, int order)
    {
        foreach (var (bone, picture, tint) in Parts)
            new SceneObject(picture, puppet.Bone(bone)).AddComponent<SpriteRenderer>(part =>
            {
                part.Sprite = Resources.Sprite("Parts", picture);
                part.Color = tint;
                // The 39 entries of Parts take the orders from order to order + 38.
                part.SortingOrder = order++;
            });
        puppet.HandsChanged.Add(() => ShowHands(puppet));
    }

    private static void ShowHands(Puppet puppet)
    {
        // The object keeps the name of its plain picture, so a new hand replaces the last suffix
        // instead of adding to it. With the hand "Fist", "BodyParts-Normal-LowerArm" shows
        // "BodyParts-Normal-LowerArm_Fist", and its outline changes likewise.
        foreach (var (bone, hand) in new[] { ("elbowR", puppet.HandR), ("elbowL", puppet.HandL) })
            foreach (var part in puppet.Bone(bone)!.Object.GetComponentsInChildren<SpriteRenderer>())
                if (part.Object.Name.Contains("LowerArm"))
                    part.Sprite = Resources.Sprite("Parts", part.Object.Name + (hand == "" ? "" : "_" + hand));
    }
}
