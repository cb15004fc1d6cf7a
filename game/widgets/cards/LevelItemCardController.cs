namespace FumbleStar;

/// <summary>Card of a stadium, seen from the air.</summary>
public sealed class LevelItemCardController : ItemCardController, IDrawnCard
{
    public new static string Form => "level";

    public override void Show(Item item, int variant = 1)
    {
        Name = item.FirstName;
        SetPicture("face", size => MenuPictures.Of(item, size));
        ShowState();
    }

    protected override string? Condition => Lock?.Words;
    protected override bool IsGolden => false;
}
