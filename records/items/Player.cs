namespace FumbleStar;

/// <summary>A player: body, face, and five stats from 1 to 99.</summary>
public sealed class Player : Item
{
    public enum Gender { Male = 1, Female = 2 }

    public enum Expression { Normal = 1, Happy = 2, Sad = 3, Shocked = 4, Angry = 5, Dead = 6 }

    public float Scale; // size relative to other players; 0 is the same as 1
    public float BodyWidth, BodyHeight; // size of the body without the head, relative to other players; 0 is the same as 1
    public int PlayerNumber;
    public int SkinColor;
    public int Position;
    public int Energy;
    public int OverlayIcon;
    public int Boots; // Id of the player's own boots; the game doesn't use it
    public int Voice; // value of enum Gender
    public int PitchMod; // percent by which the pitch of the voice is raised
    public int TrainingLevel;

    public int LeftGloveStyle, LeftGloveColor, RightGloveStyle, RightGloveColor;
    public int LeftOverArmStyle, LeftOverArmColor, RightOverArmStyle, RightOverArmColor;
    public int LeftSockStyle, LeftSockColor, RightSockStyle, RightSockColor;

    public string CardJerseyShortCode = ""; // short code of a jersey for the player's card; the game doesn't use it
    public string CardHelmetShortCode = "";
    public string Celebration = ""; // animation clip of the dance after a score

    // --- The face ---
    // Each part has a style (number of its picture) and a colour, and can be mirrored (Flip).
    // Scale, position and rotation are relative to the default face. Eyes, eyebrows and mouth have their own
    // scale and position for each expression.

    public int HeadStyle;
    public float HeadScaleX, HeadScaleY, HeadPosX, HeadPosY, HeadRotation;
    public int HeadColor;
    public bool HeadFlipH, HeadFlipV;

    public int LeftEyeStyle;
    public float LeftEyeScaleX, LeftEyeScaleY, LeftEyePosX, LeftEyePosY, LeftEyeRotation;
    public int LeftEyeColor;
    public bool LeftEyeFlipH, LeftEyeFlipV;
    public float LeftEyeScaleXHappy, LeftEyeScaleYHappy, LeftEyePosXHappy, LeftEyePosYHappy;
    public float LeftEyeScaleXSad, LeftEyeScaleYSad, LeftEyePosXSad, LeftEyePosYSad;
    public float LeftEyeScaleXShocked, LeftEyeScaleYShocked, LeftEyePosXShocked, LeftEyePosYShocked;
    public float LeftEyeScaleXAngry, LeftEyeScaleYAngry, LeftEyePosXAngry, LeftEyePosYAngry;
    public float LeftEyeScaleXDead, LeftEyeScaleYDead, LeftEyePosXDead, LeftEyePosYDead;

    public int RightEyeStyle;
    public float RightEyeScaleX, RightEyeScaleY, RightEyePosX, RightEyePosY, RightEyeRotation;
    public int RightEyeColor;
    public bool RightEyeFlipH, RightEyeFlipV;
    public float RightEyeScaleXHappy, RightEyeScaleYHappy, RightEyePosXHappy, RightEyePosYHappy;
    public float RightEyeScaleXSad, RightEyeScaleYSad, RightEyePosXSad, RightEyePosYSad;
    public float RightEyeScaleXShocked, RightEyeScaleYShocked, RightEyePosXShocked, RightEyePosYShocked;
    public float RightEyeScaleXAngry, RightEyeScaleYAngry, RightEyePosXAngry, RightEyePosYAngry;
    public float RightEyeScaleXDead, RightEyeScaleYDead, RightEyePosXDead, RightEyePosYDead;

    public int LeftEarStyle;
    public float LeftEarScaleX, LeftEarScaleY, LeftEarPosX, LeftEarPosY, LeftEarRotation;
    public int LeftEarColor;
    public bool LeftEarFlipH, LeftEarFlipV;

    public int RightEarStyle;
    public float RightEarScaleX, RightEarScaleY, RightEarPosX, RightEarPosY, RightEarRotation;
    public int RightEarColor;
    public bool RightEarFlipH, RightEarFlipV;

    public int LeftEyebrowStyle;
    public float LeftEyebrowScaleX, LeftEyebrowScaleY, LeftEyebrowPosX, LeftEyebrowPosY, LeftEyebrowRotation;
    public int LeftEyebrowColor;
    public bool LeftEyebrowFlipH, LeftEyebrowFlipV;
    public float LeftEyebrowScaleXHappy, LeftEyebrowScaleYHappy, LeftEyebrowPosXHappy, LeftEyebrowPosYHappy;
    public float LeftEyebrowScaleXSad, LeftEyebrowScaleYSad, LeftEyebrowPosXSad, LeftEyebrowPosYSad;
    public float LeftEyebrowScaleXShocked, LeftEyebrowScaleYShocked, LeftEyebrowPosXShocked, LeftEyebrowPosYShocked;
    public float LeftEyebrowScaleXAngry, LeftEyebrowScaleYAngry, LeftEyebrowPosXAngry, LeftEyebrowPosYAngry;
    public float LeftEyebrowScaleXDead, LeftEyebrowScaleYDead, LeftEyebrowPosXDead, LeftEyebrowPosYDead;

    public int RightEyebrowStyle;
    public float RightEyebrowScaleX, RightEyebrowScaleY, RightEyebrowPosX, RightEyebrowPosY, RightEyebrowRotation;
    public int RightEyebrowColor;
    public bool RightEyebrowFlipH, RightEyebrowFlipV;
    public float RightEyebrowScaleXHappy, RightEyebrowScaleYHappy, RightEyebrowPosXHappy, RightEyebrowPosYHappy;
    public float RightEyebrowScaleXSad, RightEyebrowScaleYSad, RightEyebrowPosXSad, RightEyebrowPosYSad;
    public float RightEyebrowScaleXShocked, RightEyebrowScaleYShocked, RightEyebrowPosXShocked, RightEyebrowPosYShocked;
    public float RightEyebrowScaleXAngry, RightEyebrowScaleYAngry, RightEyebrowPosXAngry, RightEyebrowPosYAngry;
    public float RightEyebrowScaleXDead, RightEyebrowScaleYDead, RightEyebrowPosXDead, RightEyebrowPosYDead;

    public int NoseStyle;
    public float NoseScaleX, NoseScaleY, NosePosX, NosePosY, NoseRotation;
    public int NoseColor;
    public bool NoseFlipH, NoseFlipV;

    public int MouthStyle;
    public float MouthScaleX, MouthScaleY, MouthPosX, MouthPosY, MouthRotation;
    public int MouthColor;
    public bool MouthFlipH, MouthFlipV;
    public float MouthScaleXHappy, MouthScaleYHappy, MouthPosXHappy, MouthPosYHappy;
    public float MouthScaleXSad, MouthScaleYSad, MouthPosXSad, MouthPosYSad;
    public float MouthScaleXShocked, MouthScaleYShocked, MouthPosXShocked, MouthPosYShocked;
    public float MouthScaleXAngry, MouthScaleYAngry, MouthPosXAngry, MouthPosYAngry;
    public float MouthScaleXDead, MouthScaleYDead, MouthPosXDead, MouthPosYDead;

    public int HairStyle;
    public float HairScaleX, HairScaleY, HairPosX, HairPosY, HairRotation;
    public int HairColor;
    public bool HairFlipH, HairFlipV;

    public int BeardStyle;
    public float BeardScaleX, BeardScaleY, BeardPosX, BeardPosY, BeardRotation;
    public int BeardColor;
    public bool BeardFlipH, BeardFlipV;

    public int GlassesStyle;
    public float GlassesScaleX, GlassesScaleY, GlassesPosX, GlassesPosY, GlassesRotation;
    public int GlassesColor;
    public bool GlassesFlipH, GlassesFlipV;

    public int HeadwearStyle;
    public float HeadwearScaleX, HeadwearScaleY, HeadwearPosX, HeadwearPosY, HeadwearRotation;
    public int HeadwearColor;
    public bool HeadwearFlipH, HeadwearFlipV;

    /// <summary>True for players of the opponent. Their stats don't include the training of the signed-in user.</summary>
    [JsonIgnore] public bool ofOpponent;

    public Player Copy() => (Player)MemberwiseClone();

    /// <summary>Returns the mean of all five stats, rounded.</summary>
    public int GetAverageStats() => (int)MathF.Round(MeanStat);
}
