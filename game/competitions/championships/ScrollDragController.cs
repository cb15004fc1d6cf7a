namespace FumbleStar;

/// <summary>Calls the championship's screen when a drag along its road ends.</summary>
public sealed class ScrollDragController : Component, IDraggable
{
    public ChampionshipMenuController? championshipMenu;

    public bool FollowsPointer => false;

    public void OnBeginDrag(Pointer pointer) { }
    public void OnDrag(Pointer pointer) { }
    public void OnEndDrag(Pointer pointer) => championshipMenu?.OnEndDrag(pointer);
}
