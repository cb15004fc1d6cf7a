namespace Tools;

/// <summary>
/// Checks that a confirm key clicks only the control that looks highlighted, and chooses only what is written there. Judges by the drawn
/// pictures and texts, not by the focus that the game has stored.
/// </summary>
public sealed class HighlightCheck(World world)
{
    private const double Frame = 1 / 30.0;
    private const double TimeToAct = 1; // seconds from a press until the control has acted, and its price is paid

    /// <summary>Presses a confirm key, and compares what was highlighted before with what the press does.</summary>
    /// <param name="wait">Runs the game for a number of seconds.</param>
    /// <returns>A message if they differ, or if several controls were highlighted; otherwise null.</returns>
    public string? PressAndCheck(Key key, Action<double> wait)
    {
        // Large buttons act a moment after a click. This waits for earlier clicks, whose actions would look like effects of the key.
        while (world.FindComponents<ButtonEffectController>().Exists(static button => button.IsActing)) wait(Frame);
        var (middle, distances) = (FindMiddleItems(), MeasureCarousels());
        wait(Frame);
        middle.RemoveAll(item => !FindMiddleItems().Contains(item)); // leaves out carousels that are moving
        var marked = FindWith(IsLastingMark).Concat(middle.Select(static item => item.Control)).ToList();
        var highlighted = FindWith(IsHighlight).Where(CanHaveFocus).Except(marked).ToList();
        // If the mouse is on a button inside a card, both look highlighted, and the button is meant.
        highlighted.RemoveAll(card => highlighted.Exists(button => button != card && button.Transform.IsWithin(card.Transform)));
        // While a carousel moves, the user may choose an item that is coming to the middle.
        marked.AddRange(from item in MeasureCarousels() where item.Value < distances.GetValueOrDefault(item.Key) select item.Key);
        var texts = ReadTexts([.. highlighted, .. marked]);
        var (cash, coins) = Balance;
        using var clicks = new ClickRecorder(world);
        using var choices = new ChoiceRecorder();
        world.Input.Push(InputEvent.Press(key));
        wait(0.05);
        world.Input.Push(InputEvent.Release(key));
        wait(TimeToAct);

        if (highlighted.Count > 1) return $"{Join(highlighted)} are highlighted at the same time";
        if (clicks.First is not { } clicked) return null;
        // Without a highlight, the key may click the default button of a screen, or the marked one of several items.
        var expected = highlighted.Count > 0 ? highlighted : marked.FindAll(other => clicks.KindOf(other) == clicks.KindOf(clicked));
        if (expected.Count > 0 && !expected.Contains(clicked))
            return $"{clicks.PathOf(clicked)} was clicked, but {Join(expected)} was highlighted";
        if (expected.Count == 0 && (Balance.Cash < cash || Balance.Coins < coins))
            return $"{clicks.PathOf(clicked)} has taken money, but was not highlighted";
        if (expected.Count == 0 && clicks.IsListItem) return $"{clicks.PathOf(clicked)} was clicked, but was not highlighted";
        var wrong = choices.All.Find(choice => !Array.Exists(choice, word => texts.Contains(ScreenTexts.Normalize(word))));
        return wrong is null ? null : $"{clicks.PathOf(clicked)} has chosen {wrong[0]}, which was not highlighted";

        string Join(List<Control> controls) => string.Join(" and ", controls.Select(clicks.PathOf));
    }

    /// <summary>False for controls that only pointers reach, and for a text field that stays highlighted while it is edited.</summary>
    private static bool CanHaveFocus(Control control) => control is { IsSelectable: true } and not InputField { IsEditing: true };

    private static (int Cash, int Coins) Balance =>
        CurrentUser.Instance.user?.Currency is { } money ? (money.Cash, CurrentUser.Instance.SpendableCoins) : default;

    /// <summary>True for the frames and bright buttons that show where the mouse or the focus is.</summary>
    private static bool IsHighlight(string sprite) =>
        sprite.StartsWith("ring") || sprite.EndsWith("-highlighted") || sprite.EndsWith("-pressed") || sprite == "cabinet-ring";

    /// <summary>True for marks that stay when mouse and focus have left: the gold card in the store, the arrow above a daily box.</summary>
    private static bool IsLastingMark(string sprite) => sprite is "store-card-chosen" or "arrow-open";

    /// <summary>Returns the uncovered controls that are marked by a sprite for which the condition is true.</summary>
    private List<Control> FindWith(Func<string, bool> isMark) =>
    [
        .. world.FindComponents<Image>().Where(image => image.Sprite is { } sprite && isMark(sprite.Name) && IsVisible(image))
            .Select(mark => mark.GetComponentInParent<Control>() ?? (mark.Sprite!.Name == "arrow-open" ? FindNearest(mark) : null))
            .OfType<Control>().Distinct().Where(IsUncovered),
    ];

    private Control? FindNearest(Image mark) => world.FindComponents<Control>().MinBy(control => Vector2.Distance(
        SimulatedInput.BoundsOf(control.RectTransform).Center, SimulatedInput.BoundsOf(mark.RectTransform).Center));

    private static bool IsVisible(Image image) =>
        image.Color.A > 0 && image.GetComponentInParent<CanvasGroup>() is not { TotalAlpha: <= 0 };

    private bool IsUncovered(Control control) =>
        SimulatedInput.IsInView(control)
        && world.Interface.TopmostAt(SimulatedInput.BoundsOf(control.RectTransform).Center)?.Transform.IsWithin(control.Transform) == true;

    /// <summary>Returns the item in the middle of each carousel, with its position.</summary>
    private List<(Control Control, Vector2 Position)> FindMiddleItems() =>
    [
        .. from carousel in world.FindComponents<MinimalScrollViewController>()
           let middle = SimulatedInput.BoundsOf(carousel.RectTransform).Center
           let items = carousel.GetComponentsInChildren<Control>()
           where items.Count > 0
           let nearest = items.Select(static item => (Item: item, SimulatedInput.BoundsOf(item.RectTransform).Center))
               .MinBy(item => MathF.Abs(item.Center.X - middle.X))
           where IsUncovered(nearest.Item)
           select nearest,
    ];

    /// <summary>Returns the visible items of all carousels, with their distances from the middle in pixels.</summary>
    private Dictionary<Control, float> MeasureCarousels() =>
        world.FindComponents<MinimalScrollViewController>()
            .SelectMany(carousel => carousel.GetComponentsInChildren<Control>()
                .Where(SimulatedInput.IsInView)
                .Select(item => (item, MathF.Abs(XOf(item) - XOf(carousel)))))
            .ToDictionary();

    private static float XOf(InterfaceComponent element) => SimulatedInput.BoundsOf(element.RectTransform).Center.X;

    /// <summary>Returns all texts on the screen, except those on other controls than the given ones.</summary>
    private string ReadTexts(List<Control> controls) =>
        string.Join('\n', world.FindComponents<Label>()
            .Where(label => label.GetComponentInParent<Control>() is not { } around || controls.Contains(around))
            .Select(static label => ScreenTexts.Normalize(label.Text)));

    /// <summary>Records which control is clicked. Also knows the paths of controls that disappear by the click.</summary>
    private sealed class ClickRecorder : IDisposable
    {
        private readonly Dictionary<Control, string> paths;
        private readonly List<Action> stops = [];

        public ClickRecorder(World world)
        {
            paths = world.FindComponents<Control>().ToDictionary(static control => control, static control => control.Object.Path);
            foreach (var control in paths.Keys)
            {
                if (control is Button button)
                {
                    button.Clicked.Add(OnClicked);
                    stops.Add(() => button.Clicked.Remove(OnClicked));
                }
                else if (control is Toggle toggle)
                {
                    toggle.Changed.Add(OnChanged);
                    stops.Add(() => toggle.Changed.Remove(OnChanged));
                }

                void OnClicked() => Record(control);

                void OnChanged(bool on)
                {
                    if (on) Record(control); // in a group, another toggle goes off at the same time
                }
            }
        }

        /// <summary>The first control that was clicked; null for none.</summary>
        public Control? First { get; private set; }

        /// <summary>True if the first clicked control was one of several items in a scrolling list.</summary>
        public bool IsListItem { get; private set; }

        private void Record(Control control)
        {
            if (First is not null) return;
            (First, IsListItem) = (control, control.GetComponentInParent<ScrollView>() is { FollowsKeys: true });
        }

        public string PathOf(Control control) => paths[control];

        /// <summary>The path without numbers, which is the same for all items of a group.</summary>
        public string KindOf(Control control) => string.Concat(paths[control].Where(static letter => !char.IsDigit(letter)));

        public void Dispose() => stops.ForEach(static stop => stop());
    }

    /// <summary>Records which teams, championships and goods the user chooses or buys.</summary>
    private sealed class ChoiceRecorder : IDisposable
    {
        // Null if a purchase is pending. Its confirmation would look like a choice of the next press.
        private readonly Checkout? checkout = Checkout.instance is { IsPaying: false } idle ? idle : null;

        public ChoiceRecorder()
        {
            DataManager.OnTeamSelectionRequest.Add(OnTeamSelected);
            DataManager.OnStartChampionship.Add(OnChampionshipStarted);
            checkout?.OnSold.Add(OnSold);
        }

        /// <summary>For each choice, the texts by which the screen may show it: its name, or the price.</summary>
        public List<string[]> All { get; } = [];

        public void Dispose()
        {
            DataManager.OnTeamSelectionRequest.Remove(OnTeamSelected);
            DataManager.OnStartChampionship.Remove(OnChampionshipStarted);
            checkout?.OnSold.Remove(OnSold);
        }

        private void OnTeamSelected(int id) =>
            All.Add([(CurrentUser.Instance.GetUserTeam(id)?.userTeam ?? ItemCollection.Instance.OfflineTeams.ById(id)!).SecondName]);

        private void OnChampionshipStarted(int id) => All.Add([ItemCollection.Instance.Championships.ById(id)!.Name]);

        private void OnSold(ProductInfo product)
        {
            if (product.Price > 0) All.Add([product.Name, PriceRow.FormatAmount(product.Price)]); // the default button may take free gifts
        }
    }
}
