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
/// Lets the user drag a player's card. In a strip, only a drag to the side takes the card. One upwards or downwards goes to the strip.
/// </summary>
public sealed class DragCard : Component, IDraggable
{
    private const float MinOffset = 15, StripThreshold = 25; // units of a canvas 1080 high

    private enum Pull { Undecided, Card, Strip }

    private ICardDragHandler carrier = null!;
    private Func<Player?> player = null!;
    private ScrollView? strip;
    private Pull pull;
    private float verticalDistance; // largest vertical distance from the press so far

    public static void AddTo(SceneObject thing, ICardDragHandler carrier, Func<Player?> player, ScrollView? strip = null) =>
        thing.AddComponent<DragCard>(card => (card.carrier, card.player, card.strip) = (carrier, player, strip));

    public bool FollowsPointer => false;

    public void OnBeginDrag(Pointer pointer) => (pull, verticalDistance) = (Pull.Undecided, 0);

    public void OnDrag(Pointer pointer)
    {
        if (pull == Pull.Undecided) Decide(pointer);
        if (pull == Pull.Card) carrier.Move(pointer);
        if (pull == Pull.Strip) strip!.OnDrag(pointer);
    }

    private void Decide(Pointer pointer)
    {
        var distance = Vector2.Abs(pointer.Position - pointer.PressPosition) * 1080 / World.Screen.Y;
        verticalDistance = MathF.Max(verticalDistance, distance.Y);
        if (strip is null ? distance.Length() > MinOffset : distance.X > MinOffset && verticalDistance < StripThreshold)
        {
            if (player() is { } pulled && carrier.PickUp(pulled)) pull = Pull.Card;
        }
        else if (strip is not null && verticalDistance >= StripThreshold)
        {
            pull = Pull.Strip;
            strip.OnBeginDrag(pointer);
        }
    }

    public void OnEndDrag(Pointer pointer)
    {
        if (pull == Pull.Card && pointer.IsReleased && !IsCovered) carrier.Drop(pointer);
        else if (pull == Pull.Card) carrier.Cancel();
        if (pull == Pull.Strip) strip!.OnEndDrag(pointer);
        pull = Pull.Undecided;
    }

    /// <summary>True if a popup has opened since: the user could not see where the card would land.</summary>
    private bool IsCovered => MenuPopupManager.IsCovered(Transform) || World.FindComponent<FocusTrap>() is not null;
}
