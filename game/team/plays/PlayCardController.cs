namespace FumbleStar;

/// <summary>A play's button beside the chalkboard.</summary>
public sealed class PlayCardController : InterfaceComponent
{
    private DrawnPart card = null!;
    private Button button = null!;
    private SpriteLook face = null!;

    public static PlayCardController AddTo(DrawnPart card, Play play, Action chosen) => card.Object.AddComponent<PlayCardController>(made =>
    {
        (made.card, made.button, made.face) = (card, card.Button(), new SpriteLook(card.Picture("face")));
        made.face[ControlState.Highlighted] = made.face[ControlState.Selected] = Widgets.Sprite("button-page-highlighted");
        made.button.Looks.Add(made.face);
        made.button.Clicked.Add(chosen);
        card.Text("name").Text = play.FirstName.ToUpperInvariant();
    });

    /// <summary>Highlights the card of the play that the chalkboard shows.</summary>
    public bool Chosen
    {
        set
        {
            face[ControlState.Normal] = Widgets.Sprite($"button-page-{(value ? "highlighted" : "normal")}");
            button.Interactable = true; // redraws the button's face
            card.Text("name").Color = value ? Palette.Gold : Palette.Text;
            card.Picture("icon").Color = Color.White.WithAlpha(value ? 1 : 0.7f);
        }
    }
}
