namespace FumbleStar;

/// <summary>Card with the name and the picture of a stadium.</summary>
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
