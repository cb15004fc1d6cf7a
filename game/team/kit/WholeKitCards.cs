namespace FumbleStar;

/// <summary>
/// Cards for whole kits in the kit screen's row: three slots for kits that the user has saved, then the kits of which the user owns a
/// piece.
/// </summary>
/// <param name="team">Returns the team that the user dresses.</param>
/// <param name="wear">Called with the pieces of a chosen kit, to put them on the team.</param>
internal sealed class WholeKitCards(KitCardRow cardRow, Func<Team?> team, ServerRequest request, Action<Item?[]> wear)
{
    private const int Slots = 3;

    private KitInventory inventory = null!;
    private Kit[] kits = [];

    public void Show(KitInventory from, SortMode order)
    {
        (inventory, kits) = (from, from.Sort(ItemCollection.Instance.Kits, order));
        cardRow.ShowKits(Slots + kits.Length, (card, number) =>
        {
            if (number < Slots) ShowSlot(card, number);
            else ShowKit(card, kits[number - Slots]);
        });
    }

    public void OnCardPressed(KitCardController card, int number)
    {
        if (number < Slots) PressSlot(card, number);
        else if (card.Lock is null) wear(KitInventory.PiecesOf(kits[number - Slots]));
        else card.Animate("Swing");
    }

    private void ShowKit(KitCardController card, Kit kit)
    {
        card.Show(kit, CurrentUser.Instance.Has);
        card.Chosen = IsWorn(kit.Helmet, kit.Jersey, kit.Pants, kit.Boots);
        // The kit is new if it is complete and one of its pieces is new.
        card.New = card.Lock is null
            && KitInventory.PiecesOf(kit).Any(static piece => piece is not null && NewItems.Instance.Contains(piece));
    }

    private bool IsWorn(int helmet, int jersey, int pants, int boots) =>
        team() is { } wearing && (wearing.Helmet, wearing.Jersey, wearing.Pants, wearing.Boots) == (helmet, jersey, pants, boots);

    // --- Saved kits ---

    private static UserKit? SavedIn(int slot) => CurrentUser.Instance.user?.UserKits.Find(kit => kit.Index == slot);

    private void ShowSlot(KitCardController card, int slot)
    {
        var saved = SavedIn(slot);
        card.ShowSlot(slot, saved);
        card.Chosen = saved is not null && IsWorn(saved.Helmet, saved.Jersey, saved.Pants, saved.Boots);
    }

    private void PressSlot(KitCardController card, int slot)
    {
        if (card.IsChoiceShown) card.HideChoice();
        else if (card.Chosen) card.Animate("Swing"); // the team already wears this kit
        else card.ShowChoice(canUse: SavedIn(slot) is not null, save: () => Save(slot), use: () => Use(slot));
    }

    private void Save(int slot)
    {
        var worn = team()!;
        var (helmet, jersey, pants, boots) = (worn.Helmet, worn.Jersey, worn.Pants, worn.Boots);
        request.Send(() => DataManager.Instance.TeamMenuController_OnSaveUserKit(slot, helmet, jersey, pants, boots),
            () => SavedIn(slot) is { } kit && (kit.Helmet, kit.Jersey, kit.Pants, kit.Boots) == (helmet, jersey, pants, boots),
            cardRow.Refresh);
    }

    private void Use(int slot)
    {
        var items = ItemCollection.Instance;
        if (SavedIn(slot) is not { Helmet: > 0, Jersey: > 0, Pants: > 0, Boots: > 0 } kit) return;
        wear([items.Helmets.ById(kit.Helmet), items.Jerseys.ById(kit.Jersey), items.Pants.ById(kit.Pants), items.Boots.ById(kit.Boots)]);
    }
}
