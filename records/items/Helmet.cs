namespace FumbleStar;

/// <summary>A helmet. Overlays, grill and visor are picture numbers. Each colour is an RGB value in one integer.</summary>
public sealed class Helmet : Item
{
    public int Overlay1;
    public int Overlay2;
    public int Overlay3;
    public int Grill;
    public int Visor;

    public int ColorOverlay1;
    public int ColorOverlay2;
    public int ColorOverlay3;
    public int ColorBase;
    public int ColorGrill;
    public int ColorVisor;
    public int ColorGuard;

    public override int[] GetItemColors() =>
        [ColorBase, ColorOverlay1, ColorOverlay2, ColorOverlay3, ColorGrill, ColorVisor, ColorGuard];
}
