namespace FumbleStar;

/// <summary>Tells a championship that a finger, or the mouse, has gone along its road.</summary>
public sealed class ScrollDragController : Component, IDraggable
{
    public ChampionshipMenuController? championshipMenu;

    public bool IsCarried => false;

    public void OnBeginDrag(Pointer pointer) { }
    public void OnDrag(Pointer pointer) { }
    public void OnEndDrag(Pointer pointer) => championshipMenu?.OnEndDrag(pointer);
}
