namespace FumbleStar;

/// <summary>Sprites of a player's neck, arms and hands, and of the socks, gloves and armbands.</summary>
public static class BodyPictures
{
    private const string Body = "BodyParts-Normal-";

    /// <summary>Returns the neck, the upper arms and the socks.</summary>
    public static ItemPicture[] Of(Player player)
    {
        var skin = ColorUtils.ColorFromInt(player.SkinColor);
        return
        [
            .. Arm(skin, "L"), .. Arm(skin, "R"),
            new("OutlineNeck", "Characters", Body + "NeckOutline", Palette.Ink, "neck"),
            new("Neck", "Characters", Body + "Neck", skin, "neck"),
            new("NeckContour", "CharacterContours", "Neck_Contour", ItemPictures.Contour(skin), "neck"),
            Sock(player.LeftSockStyle, player.LeftSockColor, "kneeL"),
            Sock(player.RightSockStyle, player.RightSockColor, "kneeR"),
        ];
    }

    private static ItemPicture[] Arm(Color skin, string side) =>
    [
        new("OutlineArmTop", "Characters", Body + "UpperArmOutline", Palette.Ink, $"arm{side}"),
        new("ArmTop", "Characters", Body + "UpperArm", skin, $"arm{side}"),
        new("ArmTopContour", "CharacterContours", "UpperArm_Contour", ItemPictures.Contour(skin), $"arm{side}"),
    ];

    /// <summary>Returns a forearm with its hand, which has a sprite for each pose.</summary>
    /// <param name="hand">Pose, such as "Fist"; empty for a hanging hand.</param>
    public static ItemPicture[] Hand(Player player, string side, string hand)
    {
        var skin = ColorUtils.ColorFromInt(player.SkinColor);
        var (gloveStyle, gloveColor, bandStyle, bandColor) = side == "L"
            ? (player.LeftGloveStyle, player.LeftGloveColor, player.LeftOverArmStyle, player.LeftOverArmColor)
            : (player.RightGloveStyle, player.RightGloveColor, player.RightOverArmStyle, player.RightOverArmColor);
        var elbow = $"elbow{side}";
        if (hand != "") hand = $"_{hand}";
        return
        [
            new("OutlineArmBottom", "Characters", $"{Body}LowerArmOutline{hand}", Palette.Ink, elbow),
            new("ArmBottom", "Characters", $"{Body}LowerArm{hand}", skin, elbow),
            new("ArmBottomContour", "CharacterContours", $"LowerArm{hand}_Contour", ItemPictures.Contour(skin), elbow),
            new("OverArm", "Characters", $"BodyParts-OverArms-OverArm__{bandStyle}", ColorUtils.ColorFromInt(bandColor), elbow),
            new("Glove", "Characters", $"BodyParts-Gloves-Glove__{gloveStyle}{hand}", ColorUtils.ColorFromInt(gloveColor), elbow),
        ];
    }

    private static ItemPicture Sock(int style, int color, string knee) =>
        new("Sock", "Characters", $"BodyParts-Socks-Sock__{style}", ColorUtils.ColorFromInt(color), knee);
}
