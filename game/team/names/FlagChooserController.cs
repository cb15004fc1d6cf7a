using Orvane.Audio;

namespace FumbleStar;

/// <summary>A list of all flags to choose from. Typing a letter scrolls to the first country that begins with it.</summary>
public sealed class FlagChooserController : InterfaceComponent
{
    private const int RowsAbove = 2, FlagsInRow = 5; // rows kept visible above a flag that is scrolled to, and flags in each row

    private static readonly Vector2 NameRoom = new(180, 44); // size of a country's name in pixels; some names need two lines

    private readonly Dictionary<string, DrawnPart> tiles = []; // tiles by flag name; each is created when it comes near to the visible part
    private DrawnRows rows = null!;
    private string[] flags = [];
    private string flagToSelect = ""; // flag to select as soon as its tile exists

    /// <summary>Called with the name of the flag that was pressed.</summary>
    public Listeners<string> OnFlagSelected { get; } = new();

    public string Chosen { get; private set; } = "";

    /// <param name="chooser">Must have boxes "flags" and "scroll", as in the layout "flag-choice".</param>
    public static FlagChooserController AddTo(DrawnPart chooser) => chooser.Object.AddComponent<FlagChooserController>(flags =>
    {
        flags.rows = chooser.Rows("flags");
        flags.LoadFlags();
    });

    public void LoadFlags()
    {
        flags = [.. Resources.Sprites("Flags").Keys.Order(StringComparer.Ordinal)];
        rows.Clear();
        foreach (var flag in flags) rows.Add("flag-argentina", tile => ShowFlag(tile, flag));
    }

    private void ShowFlag(DrawnPart tile, string flag)
    {
        tiles[flag] = tile;
        tile.Object.Name = $"flag-{flag}";
        tile.Picture("flag").Sprite = SpriteManager.Instance.GetFlagSprite(flag);
        var country = tile.Text("country").Sized(NameRoom.X, NameRoom.Y).Pinned(Anchors.Bottom, 0, 4);
        (country.Text, country.Wraps, country.Vertical) = (flag.Replace('-', ' ').ToUpperInvariant(), true, VerticalAlignment.Middle);
        tile.Button().Clicked.Add(() => FlagButtonClicked(flag));
        Mark(flag);
    }

    private void Mark(string flag)
    {
        if (!tiles.TryGetValue(flag, out var tile)) return;
        tile.Picture("plate").Sprite = Widgets.Sprite(flag == Chosen ? "choice-chosen" : "choice-normal");
        tile.Text("country").Color = flag == Chosen ? Palette.Text : Palette.QuietText;
    }

    private void FlagButtonClicked(string flag)
    {
        Choose(flag);
        OnFlagSelected.Invoke(flag);
    }

    /// <summary>Marks a flag as chosen. Accepts any known name of the country.</summary>
    public void Choose(string country)
    {
        var (before, flag) = (Chosen, CountryFlags.PictureOf(country) ?? "");
        Chosen = flag;
        Mark(before);
        Mark(flag);
    }

    /// <summary>Jumps to the chosen flag.</summary>
    public void ShowChosen() => RollTo(Chosen, atOnce: true);

    private void RollTo(string flag, bool atOnce)
    {
        if (Array.IndexOf(flags, flag) is >= 0 and var number) rows.ScrollTo(number, above: RowsAbove * FlagsInRow, atOnce);
    }

    /// <summary>Scrolls to a flag and selects it.</summary>
    public void GoTo(string flag, bool atOnce = false)
    {
        RollTo(flag, atOnce);
        flagToSelect = flag;
    }

    protected override void OnFrame()
    {
        if (tiles.TryGetValue(flagToSelect, out var tile))
        {
            tile.Button().Select();
            flagToSelect = "";
        }
        if (MenuPopupManager.IsCovered(Transform)) return;
        for (var key = Key.A; key <= Key.Z; key++)
            if (World.Input[key].Pressed && Array.Find(flags, flag => flag[0] == 'a' + (key - Key.A)) is { } first)
            {
                AudioManager.instance?.PlayFromCollection("typing");
                GoTo(first);
            }
    }
}
