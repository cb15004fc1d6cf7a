namespace FumbleStar;

public sealed class Emblem : Item
{
    public int Color;
    public int Color2;

    public override int[] GetItemColors() => [Color, Color2];
}

/// <summary>Variant of an emblem in other colours.</summary>
public sealed class EmblemVariant
{
    public int Id;
    public int EmblemId;
    public int Variant;
    public string Name = "";
}
