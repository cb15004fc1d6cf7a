using System.Numerics;

namespace Engine;

/// <summary>Translates input of mouse and touch screen into presses, clicks, drags and drops on elements.</summary>
internal sealed class PointerEvents(World world, EventSystem events)
{
    /// <summary>Distance from which a press becomes a drag, as a share of the screen's height.</summary>
    private const float DragThreshold = 0.011f;

    private readonly List<SceneObject> hoveredObjects = [];
    private double lastWheelTime = double.NegativeInfinity;

    /// <summary>The mouse, if it was used, and all fingers on the touch screen.</summary>
    public List<Pointer> Pointers { get; } = [];

    /// <summary>True if keys were used after the mouse. The mouse then highlights nothing, as that might look like the selection.</summary>
    public bool IsMouseIdle { private get; set; }

    /// <summary>The control that the mouse highlights; null for none.</summary>
    public Control? Highlighted =>
        EventDispatcher.FindHandler<Control>(Pointers.Find(static pointer => pointer.Id == 0)?.Over)?.GetComponent<Control>();

    public void Handle(in InputEvent input)
    {
        IsMouseIdle = false;
        switch (input.Kind)
        {
            case InputKind.PointerDown:
                Press(Move(input));
                break;
            case InputKind.PointerMove:
                Drag(Move(input));
                break;
            case InputKind.PointerUp:
                Release(Move(input), isLost: false);
                break;
            case InputKind.PointerCancel:
                Release(Move(input), isLost: true);
                break;
            case InputKind.Wheel:
                HandleWheel(GetPointer(0), input.Position);
                break;
        }
    }

    /// <summary>Updates which elements are under each pointer. Needed in each frame, as elements also move.</summary>
    public void HoverAll()
    {
        foreach (var pointer in Pointers) Hover(pointer);
    }

    private Pointer GetPointer(int id)
    {
        foreach (var known in Pointers)
            if (known.Id == id) return known;
        var pointer = new Pointer(id) { Position = world.Input.PointerPosition };
        Pointers.Add(pointer);
        return pointer;
    }

    private Pointer Move(in InputEvent input)
    {
        var pointer = GetPointer(input.Finger);
        pointer.Position = input.Position;
        return pointer;
    }

    private void Hover(Pointer pointer)
    {
        var isIdle = IsMouseIdle && pointer is { Id: 0, IsDown: false };
        pointer.Over = isIdle ? null : events.TopmostAt(pointer.Position, pointer.Carried)?.Object;
        hoveredObjects.Clear();
        for (var at = pointer.Over?.Transform; at is not null; at = at.Parent) hoveredObjects.Add(at.Object);

        for (var i = pointer.Entered.Count - 1; i >= 0; i--)
            if (i < pointer.Entered.Count && !hoveredObjects.Contains(pointer.Entered[i])) Exit(pointer, i);
        foreach (var entered in hoveredObjects)
        {
            if (pointer.Entered.Contains(entered)) continue;
            pointer.Entered.Add(entered);
            EventDispatcher.Send(entered, pointer, static (IHoverable target, Pointer p) => target.OnPointerEnter(p));
        }
    }

    private void Press(Pointer pointer)
    {
        events.ShowSelection(false);
        events.ContinueKeysFrom(pointer.Position);
        Hover(pointer);
        (pointer.IsDown, pointer.IsReleased) = (true, false);
        pointer.PressedOn = pointer.Over;
        pointer.PressPosition = pointer.Position;
        pointer.Dragged = null;
        pointer.ClickTarget = EventDispatcher.FindHandler<IClickable>(pointer.Over);
        if (!events.Presses.Add(pointer.ClickTarget, pointer.Position)) pointer.ClickTarget = null;
        pointer.Pressed = EventDispatcher.FindHandler<IPressable>(pointer.Over) ?? pointer.ClickTarget;
        pointer.ClickCount = events.Presses.Count;

        // A press on a disabled control or beside all controls clears the selection, which also ends the editing of a text field.
        var target = EventDispatcher.FindHandler<ISelectionTarget>(pointer.Over);
        events.Select(target?.GetComponent<Control>() is { IsUsable: false } ? null : target, byPointer: true);
        EventDispatcher.Send(pointer.Pressed, pointer, static (IPressable target, Pointer p) => target.OnPointerDown(p));
    }

    private void Drag(Pointer pointer)
    {
        if (!pointer.IsDown) return;
        if (pointer.Dragged.OrNull() is null && !BeginDrag(pointer)) return;
        EventDispatcher.Send(pointer.Dragged, pointer, static (IDraggable target, Pointer p) => target.OnDrag(p));
    }

    private bool BeginDrag(Pointer pointer)
    {
        if (!HasMoved(pointer)) return false;
        var receiver = EventDispatcher.FindAccepting(pointer.PressedOn, pointer,
            static (IDraggable target, Pointer p) => target.AcceptsDrag(p));
        if (receiver is null) return false;

        pointer.Dragged = receiver;
        if (!ReferenceEquals(receiver, pointer.Pressed)) EndPress(pointer);
        pointer.ClickTarget = null;
        EventDispatcher.Send(receiver, pointer, static (IDraggable target, Pointer p) => target.OnBeginDrag(p));
        return true;
    }

    /// <param name="isLost">
    /// True if the system has taken the pointer away, instead of the user releasing it. Nothing is clicked or dropped then.
    /// </param>
    private void Release(Pointer pointer, bool isLost)
    {
        Hover(pointer);
        events.Presses.Release();
        var clicked = pointer.ClickTarget;
        (pointer.IsDown, pointer.IsReleased) = (false, !isLost);
        pointer.ClickTarget = null;
        EndPress(pointer);
        if (!isLost && clicked.OrNull() is not null && IsStillOn(clicked!, pointer)) events.Click(clicked!, pointer);
        if (!isLost && pointer.Dragged.OrNull() is not null)
        {
            var receiver = EventDispatcher.FindHandler<IDropTarget>(pointer.Over);
            EventDispatcher.Send(receiver, pointer, static (IDropTarget target, Pointer p) => target.OnDrop(p));
        }
        EndDrag(pointer);
        if (pointer.Id != 0) RemoveFinger(pointer);
    }

    /// <summary>
    /// True if a pointer is still on the object that it has pressed. Buttons shrink for a moment when they are pressed, and may be moving.
    /// So a pointer that hasn't moved since the press counts as on the object, unless something covers the object now.
    /// </summary>
    private bool IsStillOn(SceneObject pressed, Pointer pointer) =>
        ReferenceEquals(pressed, EventDispatcher.FindHandler<IClickable>(pointer.Over))
        || !HasMoved(pointer) && events.IsWithinReach((RectTransform)pressed.Transform);

    private bool HasMoved(Pointer pointer) =>
        Vector2.Distance(pointer.Position, pointer.PressPosition) >= DragThreshold * world.Screen.Y;

    private static void EndPress(Pointer pointer)
    {
        var pressed = pointer.Pressed;
        pointer.Pressed = null;
        EventDispatcher.Send(pressed, pointer, static (IPressable target, Pointer p) => target.OnPointerUp(p));
    }

    private static void EndDrag(Pointer pointer)
    {
        var dragged = pointer.Dragged;
        pointer.Dragged = null;
        EventDispatcher.Send(dragged, pointer, static (IDraggable target, Pointer p) => target.OnEndDrag(p));
    }

    /// <summary>Ends presses, drags and hovering on an object and its children. Called while these still exist.</summary>
    public void EndPointersOn(SceneObject removed)
    {
        foreach (var pointer in Pointers)
        {
            if (pointer.Pressed.OrNull()?.Transform.IsWithin(removed.Transform) == true) EndPress(pointer);
            if (pointer.ClickTarget.OrNull()?.Transform.IsWithin(removed.Transform) == true) pointer.ClickTarget = null;
            if (pointer.Dragged.OrNull()?.Transform.IsWithin(removed.Transform) == true) EndDrag(pointer);
            if (!pointer.Entered.Contains(removed)) continue;
            for (var i = pointer.Entered.Count - 1; i >= 0; i--)
                if (i < pointer.Entered.Count && pointer.Entered[i].Transform.IsWithin(removed.Transform)) Exit(pointer, i);
        }
    }

    /// <summary>
    /// Ends the hovering of a pointer over an object, and notifies the object. Its callback may disable other objects, which are then
    /// removed from <see cref="Pointer.Entered"/>, too.
    /// </summary>
    private static void Exit(Pointer pointer, int index)
    {
        var left = pointer.Entered[index];
        pointer.Entered.RemoveAt(index);
        EventDispatcher.Send(left, pointer, static (IHoverable target, Pointer p) => target.OnPointerExit(p));
    }

    /// <summary>Removes the pointer of a finger that has left the screen.</summary>
    private void RemoveFinger(Pointer finger)
    {
        Pointers.Remove(finger);
        finger.Over = null;
        foreach (var left in finger.Entered)
            EventDispatcher.Send(left, finger, static (IHoverable target, Pointer p) => target.OnPointerExit(p));
        finger.Entered.Clear();
    }

    private void HandleWheel(Pointer pointer, Vector2 notches)
    {
        Hover(pointer);
        pointer.Wheel = notches;
        pointer.WheelPause = world.Clock.RealTime - lastWheelTime;
        lastWheelTime = world.Clock.RealTime;
        var receiver = EventDispatcher.FindAccepting(pointer.Over, pointer,
            static (IWheelTarget target, Pointer p) => target.AcceptsWheel(p));
        EventDispatcher.Send(receiver, pointer, static (IWheelTarget target, Pointer p) => target.OnWheel(p));
        pointer.Wheel = default;
    }
}
