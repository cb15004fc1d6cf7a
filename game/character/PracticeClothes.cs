namespace FumbleStar;

/// <summary>Plain clothes in two colours, for characters that nobody has dressed yet.</summary>
public sealed class PracticeClothes : Component
{
    private const string Body = "BodyParts-Normal-";
    private static readonly Color Ink = Color.Html("#1d2233"), Skin = Color.Html("#f3bd92"), Trousers = Color.Html("#f6f3e8");

    private enum Cloth { Ink, Skin, Shirt, Trousers, White }

    /// <summary>Bone, picture and cloth, from back to front. The hands' pictures follow the clip.</summary>
    private static readonly (string Bone, string Picture, Cloth Cloth)[] Parts =
    [
        .. Arm("L"),
        ("neck", Body + "NeckOutline", Cloth.Ink), ("neck", Body + "Neck", Cloth.Skin),
        ("spine1", Body + "JerseyOutline", Cloth.Ink), ("spine1", "Jersey_Base", Cloth.Shirt),
        ("hip", Body + "PelvisOutline", Cloth.Ink),
        .. Leg("L"), .. Leg("R"),
        ("hip", Body + "Pelvis", Cloth.Trousers),
        ("neck", "Helmet_BaseOutline", Cloth.Ink), ("neck", "Helmet_Interior", Cloth.Shirt),
        ("neck", "Heads-Head_1_Outline", Cloth.Ink), ("neck", "Heads-Head_1", Cloth.Skin),
        ("neck", "Helmet_Base", Cloth.Shirt), ("neck", "Helmet_Grill__1_Outline", Cloth.Ink), ("neck", "Helmet_Grill__1", Cloth.White),
        .. Arm("R"),
    ];

    private readonly List<(SpriteRenderer Part, Cloth Cloth)> parts = [];

    private static (string, string, Cloth)[] Arm(string side) =>
    [
        ("arm" + side, Body + "UpperArmOutline", Cloth.Ink), ("elbow" + side, Body + "LowerArmOutline", Cloth.Ink),
        ("arm" + side, Body + "UpperArm", Cloth.Skin), ("elbow" + side, Body + "LowerArm", Cloth.Skin),
        ("arm" + side, Body + "ShoulderOutline", Cloth.Ink), ("arm" + side, "Jersey_Shoulder", Cloth.Shirt),
    ];

    private static (string, string, Cloth)[] Leg(string side) =>
    [
        ("knee" + side, Body + "LowerLegOutline", Cloth.Ink), ("knee" + side, Body + "LowerLeg", Cloth.Trousers),
        ("foot" + side, "Low-Boot_Outline", Cloth.Ink), ("foot" + side, "Low-Boot_Base", Cloth.White), ("foot" + side, "Low-Boot_Sole", Cloth.Shirt),
        ("leg" + side, Body + "UpperLegOutline", Cloth.Ink), ("leg" + side, Body + "UpperLeg", Cloth.Trousers),
    ];

    public static void Dress(OVCharacterController character, Puppet puppet)
    {
        var clothes = puppet.Object.AddComponent<PracticeClothes>();
        foreach (var (bone, picture, cloth) in Parts)
            clothes.parts.Add((new SceneObject(picture, puppet.Bone(bone)).AddComponent<SpriteRenderer>(part => part.Sprite = Resources.Sprite("Parts", picture)), cloth));
        puppet.HandsChanged += () => ShowHands(puppet);
        character.frontArmRenderer = clothes.Find("elbowR");
        character.backArmRenderer = clothes.Find("elbowL");
        clothes.Wear(Color.Html("#e8402f"), order: 0);
    }

    private SpriteRenderer Find(string bone) => parts.Find(part => part.Part.Transform.Parent!.Object.Name == bone).Part;

    /// <param name="order">The lowest sorting order that the figure uses of the next hundred.</param>
    public void Wear(Color shirt, int order)
    {
        foreach (var (part, cloth) in parts)
        {
            part.SortingOrder = order++;
            part.Color = cloth switch { Cloth.Ink => Ink, Cloth.Skin => Skin, Cloth.Shirt => shirt, Cloth.Trousers => Trousers, _ => Color.White };
        }
    }

    private static void ShowHands(Puppet puppet)
    {
        foreach (var (bone, hand) in new[] { ("elbowR", puppet.HandR), ("elbowL", puppet.HandL) })
            foreach (var part in puppet.Bone(bone)!.Object.GetComponentsInChildren<SpriteRenderer>())
                if (part.Object.Name.Contains("LowerArm")) part.Sprite = Resources.Sprite("Parts", part.Object.Name + (hand == "" ? "" : "_" + hand));
    }
}
