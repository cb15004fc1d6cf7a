namespace FumbleStar;

/// <summary>Moves a player's card that is being dragged.</summary>
public interface ICardDragHandler
{
    /// <summary>Picks a player's card up. Returns false if that isn't possible now.</summary>
    bool PickUp(Player player);
    void Move(Pointer pointer);
    void Drop(Pointer pointer);

    /// <summary>Cancels the drag, and returns the card to its place.</summary>
    void Cancel();
}

/// <summary>
/// Lets the user drag a player's card. In a scrolling row, a sideways drag moves the card, and an upward or downward drag scrolls the row.
/// </summary>
public sealed class DragCard : Component, IDraggable
{
    // A drag over MinOffset moves the card. In a scrolling row, it must be sideways: a vertical drag over StripThreshold scrolls the row.
    // Distances are in pixels of a window that is 1080 pixels high.
    private const float MinOffset = 15, StripThreshold = 25;

    private enum DragTarget { Undecided, Card, Strip }

    private ICardDragHandler handler = null!;
    private Func<Player?> player = null!;
    private ScrollView? strip;
    private DragTarget target;
    private float verticalDistance; // largest vertical distance from the press so far

    public static void AddTo(SceneObject thing, ICardDragHandler handler, Func<Player?> player, ScrollView? strip = null) =>
        thing.AddComponent<DragCard>(card => (card.handler, card.player, card.strip) = (handler, player, strip));

    public bool FollowsPointer => false;

    public void OnBeginDrag(Pointer pointer) => (target, verticalDistance) = (DragTarget.Undecided, 0);

    public void OnDrag(Pointer pointer)
    {
        if (target == DragTarget.Undecided) Decide(pointer);
        if (target == DragTarget.Card) handler.Move(pointer);
        if (target == DragTarget.Strip) strip!.OnDrag(pointer);
    }

    private void Decide(Pointer pointer)
    {
        var distance = Vector2.Abs(pointer.Position - pointer.PressPosition) * 1080 / World.Screen.Y;
        verticalDistance = MathF.Max(verticalDistance, distance.Y);
        if (strip is null ? distance.Length() > MinOffset : distance.X > MinOffset && verticalDistance < StripThreshold)
        {
            if (player() is { } pulled && handler.PickUp(pulled)) target = DragTarget.Card;
        }
        else if (strip is not null && verticalDistance >= StripThreshold)
        {
            target = DragTarget.Strip;
            strip.OnBeginDrag(pointer);
        }
    }

    public void OnEndDrag(Pointer pointer)
    {
        if (target == DragTarget.Card && pointer.IsReleased && !IsCovered) handler.Drop(pointer);
        else if (target == DragTarget.Card) handler.Cancel();
        if (target == DragTarget.Strip) strip!.OnEndDrag(pointer);
        target = DragTarget.Undecided;
    }

    /// <summary>True if a popup has opened during the drag, so that the user can't see where the card would land.</summary>
    private bool IsCovered => MenuPopupManager.IsCovered(Transform) || World.FindComponent<FocusTrap>() is not null;
}
