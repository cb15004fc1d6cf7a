namespace FumbleStar;

/// <summary>A play's button beside the chalkboard.</summary>
public sealed class PlayCardController : InterfaceComponent
{
    private DrawnPart card = null!;

    public static PlayCardController AddTo(DrawnPart card, Play play, Action chosen) => card.Object.AddComponent<PlayCardController>(made =>
    {
        made.card = card;
        card.Button().Clicked.Add(chosen);
        card.Text("name").Text = play.FirstName.ToUpperInvariant();
    });

    /// <summary>Marks the play that the chalkboard shows. The card has no frame, as that would look like the keyboard focus.</summary>
    public bool Chosen
    {
        set
        {
            card.Text("name").Color = value ? Palette.Gold : Palette.Text;
            card.Picture("icon").Color = Color.White.WithAlpha(value ? 1 : 0.7f);
        }
    }
}
