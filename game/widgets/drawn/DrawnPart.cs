namespace FumbleStar;

/// <summary>
/// A screen, or a box of one, built from its layout file in content/screens. Code asks for parts by their names:
/// <c>page.Button("play").Clicked.Add(Play); page.Text("league-name").Text = league.LeagueName;</c>
/// A name is searched for in the box itself, then in the boxes inside it.
/// </summary>
public sealed class DrawnPart
{
    private readonly string drawing; // path of this part in the layout files, such as "league-table/rows"

    internal DrawnPart(RectTransform box, string drawing = "") => (Box, this.drawing) = (box, drawing);

    public RectTransform Box { get; }
    public SceneObject Object => Box.Object;

    /// <summary>Returns the box of that name inside this one.</summary>
    public DrawnPart this[string name] => new(Find(name), $"{drawing}/{name}");

    public bool Has(string name) => Find(Box, name) is not null;

    /// <summary>A text by its name, or the first one in the box of that name.</summary>
    public Label Text(string name = "") => First<Label>(name);

    /// <summary>Large gold lettering, for results and rewards.</summary>
    public HeadlineText Headline(string name) => First<HeadlineText>(name);

    /// <summary>A picture by its own name, or the first one in the box of that name.</summary>
    public Image Picture(string name = "") => First<Image>(name);

    /// <summary>
    /// Turns a box into a button. If its background has sprites for a button's states, they show the state. Any other box gets a ring while
    /// it is highlighted.
    /// </summary>
    public Button Button(string name) => this[name].Button();

    /// <summary>Turns this whole box into a button.</summary>
    public Button Button() => Object.GetComponent<Button>() ?? DrawnButtons.Button(Box);

    /// <summary>Tints a picture, or only its "-colour" part if it has one.</summary>
    public void Tint(string picture, Color color)
    {
        var whole = Picture(picture);
        var images = whole.Object.GetComponentsInChildren<Image>(includeInactive: true);
        (images.FirstOrDefault(static part => part.Object.Name.EndsWith("-colour")) ?? whole).Color = color;
    }

    /// <summary>The filled part of a bar: set its <see cref="Image.FillAmount"/>.</summary>
    public Image Bar(string name)
    {
        var box = Find(name);
        var images = box.Object.GetComponentsInChildren<Image>(includeInactive: true);
        var fill = images.FirstOrDefault(static image => image.Object.Name.Contains("-fill"));
        if (fill is { Style: ImageStyle.FilledHorizontal }) return fill;
        var amount = (fill?.RectTransform.Size.X ?? 0) / box.Size.X;
        fill ??= Widgets.Picture(box, "progress-fill-gold"); // the layout of an empty bar has no filled part
        (fill.Style, fill.FillAmount) = (ImageStyle.FilledHorizontal, amount);
        return fill.FillingParent();
    }

    public Slider Slider(string name) => Replace(name, static box => Widgets.Slider(box).FillingParent());

    public Toggle Switch(string name) => Replace(name, static box => Widgets.Switch(box).FillingParent());

    /// <summary>A button that goes on to the next option with each press. Its layout must have a text named "option".</summary>
    public SwitchButtonController Options(string name, int selected, params string[] options)
    {
        var button = Button(name);
        return button.Object.AddComponent<SwitchButtonController>(choice =>
            (choice.SelectedIndex, choice.Options, choice.text) = (selected, options, this[name].Text("option")));
    }

    /// <summary>Turns a sheet of paper in the layout into a text field with several lines. The text on the sheet sets the style.</summary>
    /// <param name="limit">Maximum number of characters.</param>
    public InputField TextArea(string name, string hint, int limit) => DrawnTextFields.Sheet(Find(name), hint, limit);

    /// <summary>
    /// Returns the player figure at a named place of the layout. <see cref="UIPlayerCharacterController.Show"/> sets which player it is.
    /// </summary>
    public UIPlayerCharacterController Figure(string name) => Find(name).Object.GetComponent<DrawnPlayer>()!.Figure;

    /// <summary>
    /// Puts a picture into the space that the layout reserves for it:
    /// <c>card.SetPicture("thing", size => MenuPictures.Of(helmet, size))</c>.
    /// </summary>
    public Image SetPicture(string name, Func<Vector2, Sprite?> picture)
    {
        var image = ImageIn(name);
        image.Sprite = picture(Find(name).Size);
        (image.KeepAspect, image.CatchesPointers, image.Enabled) = (true, false, image.Sprite is not null);
        return image;
    }

    private Image ImageIn(string name) =>
        Find(name).Object.GetComponentInChildren<Image>(includeInactive: true)
        ?? new SceneObject("Picture", Find(name)).AddComponent<Image>().FillingParent();

    /// <summary>Puts a player's portrait into the space that the layout reserves for it.</summary>
    public UIPlayerFaceController SetPortrait(string name, Player player, Team wears)
    {
        var image = ImageIn(name);
        image.CatchesPointers = false;
        var face = UIPlayerFaceController.GetOrAddTo(image);
        (face.player, face.kitTeam) = (player, wears);
        face.DrawFace();
        return face;
    }

    /// <summary>
    /// Returns the scrollable list in this box, or in a box inside it. The first call creates it: the rows of the layout file are removed,
    /// and serve as patterns for new ones.
    /// </summary>
    public DrawnRows Rows(string within = "") => DrawnRows.GetOrCreate(this, within == "" ? drawing : $"{drawing}/{within}");

    /// <summary>
    /// Turns this box into a carousel, which AssignContent fills. The box must have an odd number of items in the layout file.
    /// </summary>
    /// <param name="sound">Played when another item reaches the middle, and when the items at the sides move in.</param>
    public MinimalScrollViewController Carousel(string sound) => MinimalScrollViewController.Create(this, drawing, sound);

    /// <summary>Runs texts through this box as a news ticker, in the style of the text that the layout file has there.</summary>
    public ScrollingTextController StartTicker(params string[] texts)
    {
        var pattern = Text();
        pattern.Object.SetActive(false);
        Object.GetOrAddComponent<RectMask>();
        var news = Object.GetComponent<ScrollingTextController>()
            ?? Object.AddComponent<ScrollingTextController>(news => news.textPrefab = pattern);
        news.SetScrollingStrings(texts);
        news.StartScroll();
        return news;
    }

    /// <summary>All players in a box, from left to right.</summary>
    public UIPlayerCharacterController[] Figures(string name)
    {
        var players = Find(name).Object.GetComponentsInChildren<DrawnPlayer>(includeInactive: true);
        return [.. players.OrderBy(static player => player.Transform.Position.X).Select(static player => player.Figure)];
    }

    /// <summary>Replaces the contents of this box with a part of any layout file, such as "main-league/goals/goal-1".</summary>
    public DrawnPart ReplaceContents(string drawing)
    {
        Clear();
        new DrawnBuilder(Object.GetComponentInParent<Canvas>()!.SortingOrder).Fill(Box, DrawnLine.Read(drawing));
        return this;
    }

    public void Show(string name, bool shown = true) => Find(name).Object.SetActive(shown);

    public void Show(ReadOnlySpan<string> names, bool shown = true)
    {
        foreach (var name in names) Show(name, shown);
    }

    /// <summary>Removes all contents, such as the example rows of a table.</summary>
    public DrawnPart Clear()
    {
        for (var i = Box.ChildCount - 1; i >= 0; i--) Box.Child(i).Object.Destroy();
        return this;
    }

    private T First<T>(string name) where T : Component
    {
        var box = name == "" ? Box : Find(name);
        return box.Object.GetComponentInChildren<T>(includeInactive: true)
            ?? throw new KeyNotFoundException($"{box.Object.Path} has no {typeof(T).Name}.");
    }

    private RectTransform Find(string name) => Find(Box, name) ?? throw new KeyNotFoundException($"{Box.Object.Path} has no \"{name}\".");

    private static RectTransform? Find(Transform within, string name)
    {
        for (var i = 0; i < within.ChildCount; i++)
            if (within.Child(i) is RectTransform { Object.Destroyed: false } child && child.Object.Name == name) return child;
        for (var i = 0; i < within.ChildCount; i++)
            if (!within.Child(i).Object.Destroyed && Find(within.Child(i), name) is { } found) return found;
        return null;
    }

    private T Replace<T>(string name, Func<Transform, T> make) where T : Control
    {
        var box = Find(name);
        if (box.Object.GetComponentInChildren<T>(includeInactive: true) is { } made) return made;
        new DrawnPart(box).Clear();
        return make(box);
    }
}

public static partial class Widgets
{
    /// <summary>Builds a whole screen of content/screens, such as "main-league", or a part of one, such as "cards/item-owned".</summary>
    public static DrawnPart DrawnPart(Transform parent, string drawing)
    {
        var (line, wholeScreen) = (DrawnLine.Read(drawing), !drawing.Contains('/'));
        var box = Box(parent, drawing[(drawing.LastIndexOf('/') + 1)..]);
        if (wholeScreen) box.Object.AddComponent<CanvasGroup>().FillingParent();
        else
        {
            box.Anchored(Anchors.UpperLeft, by: Anchors.UpperLeft);
            box.SetSize(line.Size);
            box.AnchoredPosition = default;
        }
        new DrawnBuilder(box.Object.GetComponentInParent<Canvas>()?.SortingOrder ?? 0).Fill(box, line, wholeScreen);
        return new DrawnPart(box, drawing);
    }
}
