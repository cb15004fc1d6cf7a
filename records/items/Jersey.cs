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

    /// <summary>Includes two styles, ShoulderOverlay and Overlay. Callers that use fixed indices rely on them.</summary>
    public override int[] GetItemColors() =>
        [ColorBase, ShoulderOverlay, ColorOverlay, ColorShoulderOverlay, ColorNumber, ColorNumberOutline, Overlay];
}
