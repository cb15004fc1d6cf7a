namespace FumbleStar;

public sealed class Pants : Item
{
    public int Belt;
    public int Stitching;
    public int PelvisOverlay1;
    public int PelvisOverlay2;
    public int LegOverlay1;
    public int LegOverlay2;

    public int ColorTop;
    public int ColorBottom;
    public int ColorBelt;
    public int ColorStitching;
    public int ColorPelvisOverlay1;
    public int ColorPelvisOverlay2;
    public int ColorLegOverlay1;
    public int ColorLegOverlay2;

    public override int[] GetItemColors() =>
        [ColorTop, ColorBottom, ColorBelt, ColorStitching, ColorPelvisOverlay1, ColorPelvisOverlay2, ColorLegOverlay1, ColorLegOverlay2];
}
