namespace FumbleStar;

public sealed class Boots : Item
{
    public enum BootStyle { Low = 0, High = 1 }

    /// <summary>Kind of shoe box. The game doesn't use it.</summary>
    public enum BootBoxType { Yeezy = 0, NotWhite = 1 }

    public int Overlay;
    public BootStyle Style;

    public int ColorBase;
    public int ColorDetail;
    public int ColorHeel;
    public int ColorHighlight;
    public int ColorLace;
    public int ColorLaceHole;
    public int ColorStud;
    public int ColorStudTop;
    public int ColorSole;
    public int ColorOverlay;

    public BootBoxType BoxType;

    public override int[] GetItemColors() =>
        [ColorBase, ColorDetail, ColorHeel, ColorHighlight, ColorLace, ColorLaceHole, ColorStud, ColorStudTop, ColorSole, ColorOverlay];
}
