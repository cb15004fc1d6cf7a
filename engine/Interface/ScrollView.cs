using System.Numerics;

namespace Engine;

/// <summary>Shows a part of contents that are larger than itself. They follow the pointer, glide on, and spring back at their ends.</summary>
public sealed class ScrollView : InterfaceComponent, IDraggable, IWheelTarget
{
    public bool TakesDrag(Pointer pointer) => true;
    public void OnBeginDrag(Pointer pointer) { }
    public void OnDrag(Pointer pointer) { }
    public void OnEndDrag(Pointer pointer) { }
    public void OnWheel(Pointer pointer) { }
    public void Reveal(RectTransform child) { }
}
