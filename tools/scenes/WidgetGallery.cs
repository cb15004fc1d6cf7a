using Orvane.UI;

namespace Tools;

/// <summary>The scene "widgets": widgets to look at and to try out.</summary>
public static class WidgetGallery
{
    private static readonly string[] Teams =
    [
        "Bayside Bolts", "Harbour Owls", "Redwood Foxes", "Canyon Coyotes",
        "Frostvale Bears", "Tidewater Sharks", "Sunny Side Hens", "Old Town Mules",
    ];

    public static void Build(Scene scene)
    {
        var canvas = Canvas.Create("Gallery");
        var ground = new SceneObject("Ground", canvas.Transform).AddComponent<Image>().FillingParent();
        ground.Color = Color.Html("#35548d");

        Buttons(Column(ground.Transform, 48));
        Settings(Column(ground.Transform, 788));
        Lists(Column(ground.Transform, 1328), canvas.Transform);
    }

    private static Transform Column(Transform ground, float left)
    {
        var column = new SceneObject("Column", ground).AddComponent<StackLayout>();
        (column.Vertical, column.Spacing) = (true, 20);
        return column.Anchored(Anchors.UpperLeft, by: Anchors.UpperLeft).Placed(left, 40).Transform;
    }

    private static Transform Row(Transform column, float height, float spacing = 16) =>
        new SceneObject("Row", column).AddComponent<StackLayout>(row => row.Spacing = spacing).Sized(0, height).Transform;

    private static void Buttons(Transform column)
    {
        Widgets.HugeButton(column, "PLAY").Sized(600, 176);
        var first = Row(column, 112);
        Widgets.Button(first, "PLAY ON", ButtonKind.Primary);
        Widgets.Button(first, "CHANGE KIT", ButtonKind.Secondary);
        var second = Row(column, 112);
        Widgets.Button(second, "CONCEDE", ButtonKind.Danger);
        Widgets.Button(second, "NOT YET").Interactable = false;
        var third = Row(column, 112);
        Widgets.Button(third, "STORE", ButtonKind.Page, "icon-store");
        Widgets.Button(third, "LEAGUE", ButtonKind.Page, "icon-league");
        var small = Row(column, 112);
        Widgets.IconButton(small, "icon-gear");
        Widgets.IconButton(small, "icon-home");
        Widgets.IconButton(small, "icon-sound", round: true);
        Widgets.IconButton(small, "icon-info", round: true).Interactable = false;

        var cards = Row(column, 132);
        var group = cards.Object.AddComponent<BetterToggleGroup>();
        var choices = new[] { ("NEAR", "icon-target"), ("WIDE", "icon-arrows"), ("HIGH", "icon-jump"), ("BALL", "icon-ball") };
        foreach (var (name, icon) in choices)
            Widgets.Choice(cards, group, name, icon).On = name == "WIDE";
        Pictures(Row(column, 112));
    }

    /// <summary>Shows styles of images: radial fill, grey, flipped, clipped and tiled.</summary>
    private static void Pictures(Transform row)
    {
        var clock = Widgets.Icon(row, "icon-stopwatch", 112);
        (clock.Style, clock.FillAmount) = (ImageStyle.FilledRadial, 0.7f);
        Widgets.Icon(row, "icon-jersey", 112).Material = Material.Grey;
        Widgets.Icon(row, "icon-boot", 112).Object.AddComponent<UIFlippable>().horizontal = true;
        var disc = Widgets.Picture(row, "button-round-normal");
        disc.Object.AddComponent<Mask>();
        Widgets.Icon(disc.Transform, "mascot", 150).Pinned(Anchors.Center);
        var tiles = Widgets.Picture(row, "icon-star").Sized(192, 96);
        tiles.Style = ImageStyle.Tiled;
    }

    private static void Settings(Transform column)
    {
        Widgets.Heading(column, "SOUND");
        var channels = new[] { ("ALL", "icon-sound", 0.9f), ("MUSIC", "icon-music", 0.5f), ("VOICES", "icon-microphone", 0.7f) };
        foreach (var (name, icon, value) in channels)
        {
            var row = Row(column, 64, spacing: 8);
            Widgets.Icon(row, icon, 56);
            Widgets.Caption(row, name).Sized(100, 40);
            Widgets.Slider(row, value);
        }
        Widgets.Heading(column, "RUMBLE");
        var switches = Row(column, 64, spacing: 24);
        Widgets.Switch(switches, on: true);
        Widgets.Switch(switches);
        Widgets.Switch(switches, on: true).Interactable = false;

        Widgets.Progress(column, "gold", 0.35f);
        Widgets.Progress(column, "green", 0.8f);
        Widgets.Field(column, "Your name", TextContent.Name, limit: 20);
        Widgets.Dropdown(column, Teams);
        const string sample =
            "A text that wraps, with <color=#ffc531>gold</color> and plain <link=more>words</link>.";
        var text = Widgets.Text(column, sample).Sized(480, 140);
        (text.Wraps, text.IsRich) = (true, true);
    }

    private static void Lists(Transform column, Transform canvas)
    {
        var tabs = Row(column, 72, spacing: 0);
        var group = tabs.Object.AddComponent<BetterToggleGroup>();
        foreach (var name in new[] { "HELMETS", "BOOTS" }) Widgets.Tab(tabs, group, name).On = name == "BOOTS";

        var panel = Widgets.Panel(column).Sized(540, 420);
        var list = Widgets.ScrollList(panel.Transform).FillingParent(new Padding(28));
        var rows = list.Object.AddComponent<BetterToggleGroup>(static rows => rows.allowSwitchOff = true);
        for (var i = 0; i < 3 * Teams.Length; i++) Widgets.Tab(list.Content, rows, $"{i + 1}  {Teams[i % Teams.Length]}").Sized(436, 72);
        list.Object.AddComponent<HideToggles>();
        list.Content.Object.AddComponent<DynamicEnabler>();

        var strip = Widgets.ScrollStrip(column).Sized(540, 240);
        strip.Object.AddComponent<ScrollPages>();
        foreach (var card in new[] { "card-item", "card-item-chosen", "card-item", "card-locked", "card-empty-slot" })
            Widgets.Picture(strip.Content, card);

        Widgets.Button(column, "POPUP").Clicked.Add(() => ShowPopup(canvas));
    }

    private static void ShowPopup(Transform canvas)
    {
        Image popup = null!;
        popup = Widgets.Popup(canvas, "PAUSE", Close).Sized(900, 600).Pinned(Anchors.Center);
        var question = Widgets.Text(popup.Transform, "Concede the game and go back to the Main Menu?", 29);
        question.Pinned(Anchors.Top, 0, 140).Sized(700, 160).Wraps = true;
        var no = Widgets.Button(popup.Transform, "NO").Pinned(Anchors.LowerLeft, 80, 64);
        no.Clicked.Add(Close);
        Widgets.Button(popup.Transform, "YES", ButtonKind.Danger).Pinned(Anchors.LowerRight, 80, 64).Clicked.Add(Close);
        no.Select();

        void Close() => popup.Transform.Parent!.Object.Destroy();
    }
}
