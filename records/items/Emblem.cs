namespace FumbleStar;

public sealed class Emblem : Item
{
    public int Color;
    public int Color2;

    public override int[] GetItemColors() => [Color, Color2];
}

/// <summary>One of the colourings in which an emblem can be had.</summary>
public sealed class EmblemVariant
{
    public int Id;
    public int EmblemId;
    public int Variant;
    public string Name = "";
}
