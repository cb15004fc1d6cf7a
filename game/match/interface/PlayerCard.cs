namespace FumbleStar;

/// <summary>A player's card: portrait, name, rating, and a frame of bronze, silver or gold.</summary>
public sealed class PlayerCard : Component
{
    /// <summary>Size of the portrait: canvas units per world unit.</summary>
    private const float PortraitSize = 118;

    /// <summary>
    /// Position of the portrait's boots from the middle of the window. They are below the window, which shows only the upper body.
    /// </summary>
    private static readonly Vector3 PortraitPlace = new(2, -260, 0);

    private static readonly Rect Window = new(32, 48, 192, 212); // window for the portrait, from the card's upper left corner

    private readonly List<Image> frames = [];
    private Label nameText = null!, ratingText = null!;
    private UIPlayerCharacterController portrait = null!;

    /// <param name="order">Sorting order of the card's canvas. The portrait and the front of the card get higher ones.</param>
    public static PlayerCard Create(Transform parent, int order)
    {
        var frame = Widgets.Picture(parent, "card-player-silver");
        return frame.Object.AddComponent<PlayerCard>(card => card.Build(frame, order));
    }

    private void Build(Image frame, int order)
    {
        frames.Add(frame);
        var window = Widgets.Box(frame.Transform, "Window");
        window.SetSize(Window.Size);
        window.SetInset(Axis.Horizontal, Window.X, Window.Width);
        window.SetInset(Axis.Vertical, Window.Y, Window.Height);
        portrait = UIPlayerCharacterController.Create(window, PortraitSize, order + 1).ClipToParent();
        portrait.Transform.LocalPosition = PortraitPlace;

        // The name plate is drawn in front of the portrait.
        var front = new SceneObject("Front", frame.Transform)
            .AddComponent<Canvas>(canvas => canvas.SortingOrder = order + CharacterRig.Height + 1).FillingParent();
        AddFront(front.Transform, new Padding(0, 258, 0, 0));
        nameText = Widgets.Caption(front.Transform, "", 24).Sized(232, 44).Placed(16, 264);
        ratingText = Widgets.Caption(front.Transform, "", 26).Sized(56, 44).Placed(10, 22);
        (nameText.Horizontal, nameText.SmallestSize) = (HorizontalAlignment.Center, 12);
        (ratingText.Horizontal, ratingText.Color) = (HorizontalAlignment.Center, Palette.Ink);
    }

    /// <summary>Draws the frame again in front of the portrait, except for the margins given by cutOff.</summary>
    private void AddFront(Transform front, Padding cutOff)
    {
        var window = new SceneObject("Part", front).AddComponent<RectMask>().FillingParent(cutOff);
        frames.Add(Widgets.Picture(window.Transform, "card-player-silver").Pinned(Anchors.Bottom));
    }

    public void Show(Player player, Team team)
    {
        foreach (var frame in frames) frame.Sprite = Widgets.Sprite(PlayerItemCardController.BackOf(player));
        nameText.Text = player.SecondName;
        ratingText.Text = $"{player.GetAverageStats()}";
        portrait.Show(player, team, Expression.Happy, bareHead: true);
    }
}
