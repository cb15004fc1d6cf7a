namespace FumbleStar;

/// <summary>Whoever takes a pulled card along.</summary>
public interface ICardCarrier
{
    /// <summary>Whether somebody can be taken out of his place now.</summary>
    bool Lift(Player player);
    void Move(Pointer pointer);
    void Drop(Pointer pointer);

    /// <summary>Nobody has decided anything: he goes back.</summary>
    void LetGo();
}

/// <summary>
/// Lets somebody pull a player out of where he is. One who sits in a strip comes with a pull to the side; whoever pulls upwards or
/// downwards takes hold of the strip instead.
/// </summary>
public sealed class DragCard : Component, IDraggable
{
    private const float MinOffset = 15, Straying = 25; // units of a canvas 1080 high

    private enum Pull { Undecided, Card, Strip }

    private ICardCarrier carrier = null!;
    private Func<Player?> player = null!;
    private ScrollView? strip;
    private Pull pull;
    private float strayed; // the farthest upwards or downwards

    public static void AddTo(SceneObject thing, ICardCarrier carrier, Func<Player?> player, ScrollView? strip = null) =>
        thing.AddComponent<DragCard>(card => (card.carrier, card.player, card.strip) = (carrier, player, strip));

    public bool IsCarried => false;

    public void OnBeginDrag(Pointer pointer) => (pull, strayed) = (Pull.Undecided, 0);

    public void OnDrag(Pointer pointer)
    {
        if (pull == Pull.Undecided) Decide(pointer);
        if (pull == Pull.Card) carrier.Move(pointer);
        if (pull == Pull.Strip) strip!.OnDrag(pointer);
    }

    private void Decide(Pointer pointer)
    {
        var way = Vector2.Abs(pointer.Position - pointer.PressPosition) * 1080 / World.Screen.Y;
        strayed = MathF.Max(strayed, way.Y);
        if (strip is null ? way.Length() > MinOffset : way.X > MinOffset && strayed < Straying)
        {
            if (player() is { } pulled && carrier.Lift(pulled)) pull = Pull.Card;
        }
        else if (strip is not null && strayed >= Straying)
        {
            pull = Pull.Strip;
            strip.OnBeginDrag(pointer);
        }
    }

    public void OnEndDrag(Pointer pointer)
    {
        if (pull == Pull.Card && pointer.IsReleased && !IsCovered) carrier.Drop(pointer);
        else if (pull == Pull.Card) carrier.LetGo();
        if (pull == Pull.Strip) strip!.OnEndDrag(pointer);
        pull = Pull.Undecided;
    }

    /// <summary>Something has come meanwhile, and nobody sees where he lets go.</summary>
    private bool IsCovered => MenuPopupManager.Covers(Transform) || World.FindComponent<HoldsKeys>() is not null;
}
