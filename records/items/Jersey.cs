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

    /// <summary>Returns five colours and two styles: ShoulderOverlay and Overlay. Callers rely on the indices.</summary>
    public override int[] GetItemColors() =>
        [ColorBase, ShoulderOverlay, ColorOverlay, ColorShoulderOverlay, ColorNumber, ColorNumberOutline, Overlay];
}
