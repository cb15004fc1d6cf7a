using Orvane.Audio;

namespace FumbleStar;

/// <summary>Lets the user drag a card onto another one. Calls <c>arrived</c> when it is dropped there.</summary>
internal sealed class CardToCardDrag(PlayerItemCardController card, PlayerItemCardController target, Action arrived) : ICardDragHandler
{
    private readonly RectTransform box = BoxOf(card), targetBox = BoxOf(target);
    private Vector2 startPosition;

    private static RectTransform BoxOf(PlayerItemCardController card) => (RectTransform)card.Transform.Parent!;

    public bool PickUp(Player player)
    {
        box.Parent!.SetAsLastSibling();
        startPosition = box.AnchoredPosition;
        card.Animate("Drag");
        AudioManager.instance?.PlayFromCollection("cardUp");
        return true;
    }

    public void Move(Pointer pointer)
    {
        var at = pointer.WorldPositionOn((RectTransform)box.Parent!);
        box.Position = at with { Z = box.Position.Z };
        target.IsWobbling = IsOverTarget(pointer);
    }

    private bool IsOverTarget(Pointer pointer) => targetBox.Rect.Contains(pointer.PositionOn(targetBox));

    public void Drop(Pointer pointer)
    {
        var onTarget = IsOverTarget(pointer);
        Cancel();
        if (onTarget) arrived();
    }

    public void Cancel()
    {
        box.AnchoredPosition = startPosition;
        target.IsWobbling = false;
        card.Animate("Normal");
    }
}
