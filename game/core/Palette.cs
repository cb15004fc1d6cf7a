namespace FumbleStar;

/// <summary>Colours of menus and match screens, named as in content/art/interface/NOTES.md.</summary>
public static class Palette
{
    /// <summary>Dark colour of outlines, and of text on light colours.</summary>
    public static readonly Color Ink = Color.Html("#1d2233");

    public static readonly Color Text = Color.Html("#f6f3e8");
    public static readonly Color QuietText = Color.Html("#b9c7dc");
    public static readonly Color Gold = Color.Html("#ffc531");
    public static readonly Color Well = Color.Html("#14213f");
    public static readonly Color PaleText = Color.Html("#9fd0ff"); // for blue menus; StyleColorizer replaces it in menus of another colour
    public static readonly Color OffText = Color.Html("#8797ba");

    /// <summary>Colour of gains, and of things that are ready.</summary>
    public static readonly Color Gained = Color.Html("#3ecf6b");

    /// <summary>Colour of losses, and of things that are missing.</summary>
    public static readonly Color Missing = Color.Html("#ff7d6b");

    /// <summary>Returns the text colour of a price: red if the user doesn't have enough money.</summary>
    public static Color ForPrice(bool payable) => payable ? Text : Missing;

    /// <summary>Like <see cref="ForPrice"/>, for prices on paper.</summary>
    public static Color ForPriceOnPaper(bool payable) => payable ? Ink : Color.Html("#a82a3f");

    /// <summary>Text colours by their names in content/screens.</summary>
    public static readonly (string Name, Color Color)[] TextColors =
        [("ink", Ink), ("quiet", QuietText), ("gold", Gold), ("off", OffText), ("pale", PaleText)];

    /// <summary>Colour that marks the second user. The first user has gold.</summary>
    public static readonly Color SecondUser = Color.Html("#5fd3ff");
}

/// <summary>Text styles of menus and match screens.</summary>
public static class TextStyles
{
    /// <summary>
    /// Returns a text style with an outline and a drop shadow of one colour. The larger the text, the thinner the outline in proportion.
    /// </summary>
    public static TextStyle Outlined(float size, Color color) => new()
    {
        Outline = 0.08f + 2.5f / size, OutlineColor = color,
        UnderlayColor = color, UnderlayOffset = new Vector2(0, -0.085f),
    };

    /// <summary>Colours a text on a card: dark if the card is gold, otherwise bright with an outline.</summary>
    public static void ColorOnCard(this Label text, bool isGolden)
    {
        text.Color = isGolden ? Palette.Ink : Palette.Text;
        text.TextStyle = isGolden ? TextStyle.Plain : Outlined(text.Size, Palette.Ink);
    }

    /// <summary>Text style of buttons and title plates, with a thick outline and a drop shadow.</summary>
    public static readonly TextStyle OnButton = new()
    {
        Outline = 0.165f, OutlineColor = Palette.Ink,
        UnderlayColor = Palette.Ink, UnderlayOffset = new Vector2(0, -0.1f),
    };
}
