namespace FumbleStar;

/// <summary>One of the pictures that make an item.</summary>
/// <param name="Color">The packed colour by which it is multiplied.</param>
/// <param name="Joint">The joint at which it hangs, by the name of the limb; none for what hangs where the item does.</param>
public readonly record struct ItemPicture(string Sheet, string Name, int Color, string Joint = "");

/// <summary>The pictures of kit, from back to front. An item's style numbers become the ends of their names, and 0 stands for no picture.</summary>
public static class ItemPictures
{
    private const int Ink = 0x1D2233, White = 0xFFFFFF;

    public static IEnumerable<ItemPicture> Of(Item item) => item switch
    {
        Helmet helmet => Of(helmet),
        Jersey jersey => Of(jersey),
        Pants pants => Of(pants),
        Boots boots => Of(boots),
        Emblem emblem => [new("TeamEmblems", emblem.ShortCode, White)],
        _ => [],
    };

    private static ItemPicture[] Of(Helmet helmet) =>
    [
        new("Helmets", "Helmet_BaseOutline", Ink),
        new("Helmets", "Helmet_Interior", helmet.ColorBase),
        .. Styled("Helmets", "Helmet_Visor__", helmet.Visor, helmet.ColorVisor),
        new("Helmets", "Helmet_Base", helmet.ColorBase),
        .. Styled("Helmets", "Helmet_Overlay1__", helmet.Overlay1, helmet.ColorOverlay1),
        .. Styled("Helmets", "Helmet_Overlay2__", helmet.Overlay2, helmet.ColorOverlay2),
        .. Styled("Helmets", "Helmet_Overlay3__", helmet.Overlay3, helmet.ColorOverlay3),
        new("Helmets", "Helmet_Guard", helmet.ColorGuard),
        new("Helmets", $"Helmet_Grill__{helmet.Grill}_Outline", Ink),
        new("Helmets", $"Helmet_Grill__{helmet.Grill}", helmet.ColorGrill),
        new("Helmets", "Helmet_Hinge", helmet.ColorGuard),
    ];

    private static ItemPicture[] Of(Jersey jersey) =>
    [
        .. Sleeve(jersey, "armL"),
        new("Characters", "BodyParts-Normal-JerseyOutline", Ink),
        new("Jerseys", "Jersey_Base", jersey.ColorBase),
        .. Styled("Jerseys", "Jersey_Overlay__", jersey.Overlay, jersey.ColorOverlay),
        new("Jerseys", "Jersey_Stitching", jersey.ColorStitching),
        .. Sleeve(jersey, "armR"),
    ];

    private static ItemPicture[] Sleeve(Jersey jersey, string arm) =>
    [
        new("Characters", "BodyParts-Normal-ShoulderOutline", Ink, arm),
        new("Jerseys", "Jersey_Shoulder", jersey.ColorBase, arm),
        .. Styled("Jerseys", "Jersey_Shoulder_Overlay__", jersey.ShoulderOverlay, jersey.ColorShoulderOverlay, arm),
        new("Jerseys", "Jersey_Shoulder_Stitching", jersey.ColorStitching, arm),
    ];

    private static ItemPicture[] Of(Pants pants) =>
    [
        new("Characters", "BodyParts-Normal-PelvisOutline", Ink),
        .. Leg(pants, "L"),
        .. Stripes(pants, "L"),
        .. Leg(pants, "R"),
        new("Characters", "BodyParts-Normal-Pelvis", pants.ColorTop),
        .. Stripes(pants, "R"),
        .. Styled("Pants", "Pants_Pelvis_Overlay1__", pants.PelvisOverlay1, pants.ColorPelvisOverlay1),
        .. Styled("Pants", "Pants_Pelvis_Overlay2__", pants.PelvisOverlay2, pants.ColorPelvisOverlay2),
        .. Styled("Pants", "Pants_Stitching__", pants.Stitching, pants.ColorStitching),
        .. Styled("Pants", "BodyParts-Normal-PelvisTop", pants.Stitching, pants.ColorTop),
        .. Styled("Pants", "Pants_Belt__", pants.Belt, pants.ColorBelt),
    ];

    private static ItemPicture[] Leg(Pants pants, string side) =>
    [
        new("Characters", "BodyParts-Normal-LowerLegOutline", Ink, $"knee{side}"),
        new("Characters", "BodyParts-Normal-LowerLeg", pants.ColorBottom, $"knee{side}"),
        new("Characters", "BodyParts-Normal-UpperLegOutline", Ink, $"leg{side}"),
        new("Characters", "BodyParts-Normal-UpperLeg", pants.ColorTop, $"leg{side}"),
    ];

    private static ItemPicture[] Stripes(Pants pants, string side) =>
    [
        .. Styled("Pants", "Pants_Leg_Overlay1__", pants.LegOverlay1, pants.ColorLegOverlay1, $"leg{side}"),
        .. Styled("Pants", "Pants_Leg_Overlay2__", pants.LegOverlay2, pants.ColorLegOverlay2, $"leg{side}"),
    ];

    private static ItemPicture[] Of(Boots boots)
    {
        return
        [
            Part("Outline", Ink),
            Part("Stud", boots.ColorStud),
            Part("Stud_Top", boots.ColorStudTop),
            Part("Base", boots.ColorBase),
            .. Styled("Boots", $"{boots.Style}-Boot_Overlay__", boots.Overlay, boots.ColorOverlay),
            Part("Detail", boots.ColorDetail),
            Part("Heel", boots.ColorHeel),
            Part("Sole", boots.ColorSole),
            Part("Lace_Hole", boots.ColorLaceHole),
            Part("Lace", boots.ColorLace),
        ];

        ItemPicture Part(string name, int color) => new("Boots", $"{boots.Style}-Boot_{name}", color);
    }

    private static ItemPicture[] Styled(string sheet, string name, int style, int color, string joint = "") =>
        style == 0 ? [] : [new(sheet, $"{name}{style}", color, joint)];
}
