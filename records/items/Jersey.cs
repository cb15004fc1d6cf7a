namespace FumbleStar;

public sealed class Jersey : Item
{
    public int Overlay;
    public int ShoulderOverlay;

    public int ColorBase;
    public int ColorStitching;
    public int ColorOverlay;
    public int ColorShoulderOverlay;
    public int ColorNumber;
    public int ColorNumberOutline;

    /// <summary>Two styles stand among these: whoever reads them by their places relies on it.</summary>
    public override int[] GetItemColors() =>
        [ColorBase, ShoulderOverlay, ColorOverlay, ColorShoulderOverlay, ColorNumber, ColorNumberOutline, Overlay];
}
