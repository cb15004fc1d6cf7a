namespace FumbleStar;

/// <summary>Popup with the keys for each action.</summary>
public sealed class ControlsPopup : PopupView
{
    /// <summary>Actions whose keys each row shows.</summary>
    private static readonly string[][] rowActions =
        [["Left", "Right"], ["Jump"], ["Throw"], ["Special1", "Special2", "Special3"], ["Pause"]];

    private static readonly (string Place, Key Key)[] faceButtons =
        [("north", Key.PadNorth), ("west", Key.PadWest), ("east", Key.PadEast), ("south", Key.PadSouth)];

    protected override string Drawing => "controls";
    protected override Control InitialFocus => Page.Button("done");

    protected override void Build()
    {
        CloseOnClick("done", "close");
        Page.Button("lesson").Clicked.Add(NewUserTutorialController.Begin);
        var maps = Controls.Read().Maps;
        var alone = maps.First(static map => map.Name == KeyMaps.Alone);
        var together = maps.Where(static map => map.Name == KeyMaps.Together).OrderBy(static map => map.Player).ToArray();
        for (var i = 0; i < rowActions.Length; i++)
        {
            var row = Page[$"row-{i + 1}"];
            ReadOnlySpan<(string, ControlMap)> columns = [("alone", alone), ("first", together[0]), ("second", together[1])];
            foreach (var (column, map) in columns)
            {
                var keys = string.Join("   ", rowActions[i].Select(action => KeyOf(map, action)).OfType<string>());
                row.Show(column, keys != "");
                row[column].Text("keys").Text = keys;
            }
            foreach (var (place, key) in faceButtons)
                if (row.Has(place) && !IsBound(alone, key, rowActions[i]))
                    row[place].Object.GetComponentsInChildren<Image>()[^1].Color = Palette.OffText;
        }
    }

    private static bool IsBound(ControlMap map, Key key, string[] actions) =>
        map.Bindings.Any(binding => binding.Key == key && actions.Contains(binding.Action));

    /// <summary>First key of the keyboard for an action; null if there is none.</summary>
    private static string? KeyOf(ControlMap map, string action)
    {
        var binding = map.Bindings.FirstOrDefault(binding => binding.Action == action && !Keys.IsControllerKey(binding.Key));
        return binding is { Key: var key } ? NameOf(key) : null;
    }

    private static string NameOf(Key key) => key switch
    {
        Key.Left => "\u25c0",
        Key.Right => "\u25b6",
        Key.Up => "\u25b2",
        Key.Down => "\u25bc",
        Key.Escape => "ESC",
        >= Key.Digit0 and <= Key.Digit9 => $"{key - Key.Digit0}",
        _ => key.ToString().ToUpperInvariant(),
    };
}
