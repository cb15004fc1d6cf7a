namespace FumbleStar;

public sealed partial class ItemCardController
{
    private const int Pieces = 4;

    /// <summary>How many pieces of a kit the user has, after <see cref="Show(Kit, Unlocks)"/>.</summary>
    public int PiecesOwned { get; private set; }

    /// <summary>What can be bought together. The pieces that the user has are seen in colour.</summary>
    public void Show(Kit kit, Unlocks owned)
    {
        var items = ItemCollection.Instance;
        PiecesOwned = 0;
        ShowPiece("pants", items.Pants.ById(kit.Pants), owned);
        ShowPiece("jersey", items.Jerseys.ById(kit.Jersey), owned);
        ShowPiece("helmet", items.Helmets.ById(kit.Helmet), owned);
        ShowPiece("boots", items.Boots.ById(kit.Boots), owned);
        (name, var complete) = (kit.Name, PiecesOwned == Pieces);
        card.Text("pieces").Text = $"{PiecesOwned} / {Pieces}";
        Mark("pieces", !complete);
        Mark("free", false);
        HideChoice();
        Lock = complete ? null : new CardLock($"{PiecesOwned} / {Pieces}");
    }

    /// <summary>A place for a kit of the user's own, which may be free yet.</summary>
    /// <param name="slot">Counts from 0.</param>
    public void ShowSlot(int slot, UserKit? kit)
    {
        var items = ItemCollection.Instance;
        ShowPiece("pants", items.Pants.ById(kit?.Pants ?? 0));
        ShowPiece("jersey", items.Jerseys.ById(kit?.Jersey ?? 0));
        ShowPiece("helmet", items.Helmets.ById(kit?.Helmet ?? 0));
        ShowPiece("boots", items.Boots.ById(kit?.Boots ?? 0));
        name = kit is null ? "Custom Kit Slot" : $"Custom Kit {slot + 1}";
        Mark("pieces", false);
        Mark("free", kit is null);
        HideChoice();
        Lock = null;
        if (kit is null) card.Text("name").Color = HouseColors.QuietLetters;
    }

    private void ShowPiece(string place, Item? piece, Unlocks? owned = null)
    {
        var has = piece is not null && owned?.Has(piece) != false;
        if (has) PiecesOwned++;
        var picture = card.Picture(place);
        Put(place, size => piece is null ? null : MenuPictures.Of(piece, size));
        picture.Color = has ? Color.White : dimmed;
    }

    // --- SAVE and USE over a kit of one's own ---

    private Action? save, use;

    public bool Asks { get; private set; }

    /// <param name="canUse">There is something in this place.</param>
    public void AskWhatToDo(bool canUse, Action save, Action use)
    {
        (Asks, this.save, this.use) = (true, save, use);
        var choice = card["choice"];
        choice.Object.SetActive(true);
        if (choice.Object.GetComponent<Animator>() is null)
        {
            choice.Button("Save").Clicked.Add(() => Answer(this.save));
            choice.Button("Use").Clicked.Add(() => Answer(this.use));
        }
        choice.Button("Use").Interactable = canUse;
        choice["Use"].Object.GetOrAddComponent<CanvasGroup>().Alpha = canUse ? 1 : 0; // whether it is there is up to the movement
        choice.Object.MovesLike("save-panel").SetTrigger("Show");
        choice.Button("Save").Select();
    }

    private void Answer(Action? answer)
    {
        HideChoice();
        Button.Select();
        answer?.Invoke();
    }

    public void HideChoice()
    {
        if (!Asks) return;
        Asks = false;
        card.Show("choice", false);
    }
}
