using System.Numerics;

namespace Engine;

/// <summary>
/// Brings what pointers, keyboard and controllers do to the interface elements that it is meant for.
/// It runs at the beginning of a frame and on real time, so menus work while game time stands still.
/// </summary>
public sealed class EventSystem
{
    /// <summary>The object layer of everything that lies on the screen itself.</summary>
    public const int ScreenLayer = 31;

    private const float ScreenCameraDistance = 10000;
    private const double MultipleClickSeconds = 0.35;

    /// <summary>How far a pressed pointer strays before it drags, as a share of the screen's height.</summary>
    private const float DragThreshold = 0.011f;

    private readonly World world;
    private readonly KeyNavigation keys;
    private readonly List<Pointer> pointers = [];
    private readonly List<SceneObject> chain = [];
    private Camera? screenCamera;
    private SceneObject? selected;

    internal EventSystem(World world)
    {
        this.world = world;
        keys = new KeyNavigation(world, this);
    }

    /// <summary>What people cut and paste. The program puts the system's own here.</summary>
    public IClipboard Clipboard { get; set; } = new OwnClipboard();

    /// <summary>The field that is being written into, which then gets all that the keyboard says.</summary>
    internal InputField? Writing
    {
        get => field.OrNull();
        set
        {
            field = value;
            world.Input.Typing = value is not null;
        }
    }

    internal List<Canvas> Canvases { get; } = [];
    internal List<Control> Controls { get; } = [];

    /// <summary>The element on which keyboard and controller act.</summary>
    public SceneObject? Selected => selected.OrNull() is { ActiveInHierarchy: true } ? selected : null;

    /// <summary>True within the callbacks of a change of the selection, when it cannot be changed again.</summary>
    public bool Selecting { get; private set; }

    /// <summary>Whether the selected control shows that it is: while somebody steers with keys.</summary>
    public bool ShowsSelection { get; private set; }

    /// <summary>The mouse, once it was used, and all fingers that are on the screen.</summary>
    public IReadOnlyList<Pointer> Pointers => pointers;

    /// <summary>Whether any pointer is over an element that catches pointers, so that the game behind is not meant.</summary>
    public bool PointerIsOver
    {
        get
        {
            foreach (var pointer in pointers)
                if (pointer.Over is not null) return true;
            return false;
        }
    }

    /// <summary>Sees all that lies on the screen itself, a world unit for a pixel, and nothing else.</summary>
    internal Camera ScreenCamera
    {
        get
        {
            if (screenCamera is not null) return screenCamera;
            var eye = new SceneObject("Screen Camera");
            eye.KeepAcrossScenes();
            screenCamera = eye.AddComponent<Camera>(camera =>
            {
                (camera.Orthographic, camera.Order, camera.Background) = (true, int.MaxValue, null);
                (camera.Far, camera.SeenLayers) = (ScreenCameraDistance * 2, 1u << ScreenLayer);
            });
            FitScreenCamera();
            return screenCamera;
        }
    }

    private void FitScreenCamera()
    {
        if (screenCamera is null) return;
        screenCamera.OrthographicSize = world.Screen.Y / 2;
        screenCamera.Transform.LocalPosition = new Vector3(world.Screen / 2, -ScreenCameraDistance);
    }

    public void Select(SceneObject? wanted)
    {
        wanted = wanted.OrNull();
        if (Selecting || ReferenceEquals(wanted, selected)) return;
        Selecting = true;
        var before = selected;
        selected = wanted;
        Send(before, false, static (ISelectionTarget target, bool on) => target.OnSelectionChanged(on));
        Send(wanted, true, static (ISelectionTarget target, bool on) => target.OnSelectionChanged(on));
        Selecting = false;
    }

    internal void ShowSelection(bool shown)
    {
        if (ShowsSelection == shown) return;
        ShowsSelection = shown;
        Selected?.GetComponent<Control>()?.ShowState();
    }

    /// <summary>Hands out what the pointers did.</summary>
    internal void TakePointers()
    {
        foreach (ref readonly var what in world.Input.Events) Take(what);
        // Elements come and go under a pointer that rests.
        foreach (var pointer in pointers) Hover(pointer);
    }

    /// <summary>Hands out what keyboard and controllers ask of menus.</summary>
    internal void TakeKeys() => keys.Frame();

    /// <summary>Fits everything to the screen and lays out what has changed.</summary>
    internal void Arrange()
    {
        FitScreenCamera();
        foreach (var canvas in Canvases) canvas.FitToScreen();
        Layout.RebuildPending(world);
    }

    private void Take(in InputEvent what)
    {
        switch (what.Kind)
        {
            case InputKind.PointerDown:
                Press(Move(what));
                break;
            case InputKind.PointerMove:
                Drag(Move(what));
                break;
            case InputKind.PointerUp:
                Release(Move(what), meant: true);
                break;
            case InputKind.PointerCancel:
                Release(Move(what), meant: false);
                break;
            case InputKind.Wheel:
                Turn(PointerOf(0), what.Position);
                break;
            case InputKind.Key or InputKind.KeyRepeat or InputKind.Text:
                if (!Keys.OfController(what.Key)) Writing?.Take(what);
                break;
        }
    }

    private Pointer PointerOf(int id)
    {
        foreach (var known in pointers)
            if (known.Id == id) return known;
        var pointer = new Pointer(id) { Position = world.Input.PointerPosition };
        pointers.Add(pointer);
        return pointer;
    }

    private Pointer Move(in InputEvent what)
    {
        var pointer = PointerOf(what.Finger);
        pointer.Delta = what.Position - pointer.Position;
        pointer.Position = what.Position;
        return pointer;
    }

    private void Hover(Pointer pointer)
    {
        pointer.Over = TopmostAt(pointer.Position)?.Object;
        chain.Clear();
        for (var at = pointer.Over?.Transform; at is not null; at = at.Parent) chain.Add(at.Object);

        for (var i = pointer.Entered.Count - 1; i >= 0; i--)
        {
            var left = pointer.Entered[i];
            if (chain.Contains(left)) continue;
            pointer.Entered.RemoveAt(i);
            Send(left, pointer, static (IHoverable target, Pointer p) => target.OnPointerExit(p));
        }
        foreach (var entered in chain)
        {
            if (pointer.Entered.Contains(entered)) continue;
            pointer.Entered.Add(entered);
            Send(entered, pointer, static (IHoverable target, Pointer p) => target.OnPointerEnter(p));
        }
    }

    /// <summary>The frontmost element that catches pointers at a point of the screen.</summary>
    internal Graphic? TopmostAt(Vector2 pixel)
    {
        Graphic? topmost = null;
        Canvas? front = null;
        foreach (var canvas in Canvases)
            if ((front is null || !canvas.IsBehind(front)) && canvas.At(pixel) is { } found) (topmost, front) = (found, canvas);
        return topmost;
    }

    private void Press(Pointer pointer)
    {
        ShowSelection(false);
        Hover(pointer);
        pointer.IsDown = true;
        pointer.PressedOn = pointer.Over;
        pointer.PressPosition = pointer.Position;
        pointer.Dragged = null;
        pointer.ClickTarget = NearestWith<IClickable>(pointer.Over);
        pointer.Pressed = NearestWith<IPressable>(pointer.Over) ?? pointer.ClickTarget;
        pointer.ClickCount = world.Clock.RealTime - pointer.LastClickTime < MultipleClickSeconds ? pointer.ClickCount + 1 : 1;

        // Whoever presses beside everything that can be selected lets go of it, as when clicking out of a text field.
        Select(NearestWith<ISelectionTarget>(pointer.Over));
        Send(pointer.Pressed, pointer, static (IPressable target, Pointer p) => target.OnPointerDown(p));
    }

    private void Drag(Pointer pointer)
    {
        if (!pointer.IsDown) return;
        if (pointer.Dragged.OrNull() is null && !BeginDrag(pointer)) return;
        Send(pointer.Dragged, pointer, static (IDraggable target, Pointer p) => target.OnDrag(p));
    }

    private bool BeginDrag(Pointer pointer)
    {
        var way = pointer.Position - pointer.PressPosition;
        if (way.Length() < DragThreshold * world.Screen.Y) return false;
        if (Taker(pointer.PressedOn, pointer, static (IDraggable target, Pointer p) => target.TakesDrag(p)) is not { } taker) return false;

        pointer.Dragged = taker;
        if (!ReferenceEquals(taker, pointer.Pressed)) EndPress(pointer);
        pointer.ClickTarget = null;
        Send(taker, pointer, static (IDraggable target, Pointer p) => target.OnBeginDrag(p));
        return true;
    }

    private void Release(Pointer pointer, bool meant)
    {
        Hover(pointer);
        var clicked = pointer.ClickTarget;
        pointer.IsDown = false;
        EndPress(pointer);
        if (meant && clicked.OrNull() is not null && ReferenceEquals(clicked, NearestWith<IClickable>(pointer.Over)))
        {
            pointer.LastClickTime = world.Clock.RealTime;
            Send(clicked, pointer, static (IClickable target, Pointer p) => target.OnPointerClick(p));
        }
        if (pointer.Dragged.OrNull() is { } dragged)
        {
            if (meant) Send(NearestWith<IDropTarget>(pointer.Over), pointer, static (IDropTarget target, Pointer p) => target.OnDrop(p));
            Send(dragged, pointer, static (IDraggable target, Pointer p) => target.OnEndDrag(p));
        }
        pointer.Dragged = null;
        if (pointer.Id != 0) Lift(pointer);
    }

    private void EndPress(Pointer pointer)
    {
        var pressed = pointer.Pressed;
        pointer.Pressed = pointer.ClickTarget = null;
        Send(pressed, pointer, static (IPressable target, Pointer p) => target.OnPointerUp(p));
    }

    /// <summary>A finger that has left the screen is over nothing.</summary>
    private void Lift(Pointer finger)
    {
        pointers.Remove(finger);
        finger.Over = null;
        foreach (var left in finger.Entered) Send(left, finger, static (IHoverable target, Pointer p) => target.OnPointerExit(p));
        finger.Entered.Clear();
    }

    private void Turn(Pointer pointer, Vector2 notches)
    {
        Hover(pointer);
        pointer.Wheel = notches;
        var taker = Taker(pointer.Over, pointer, static (IWheelTarget target, Pointer p) => target.TakesWheel(p));
        Send(taker, pointer, static (IWheelTarget target, Pointer p) => target.OnWheel(p));
        pointer.Wheel = default;
    }

    internal void Click(SceneObject on, Pointer pointer) => Send(on, pointer, static (IClickable target, Pointer p) => target.OnPointerClick(p));

    internal void Cancel() => Send(NearestWith<ICancelTarget>(Selected), 0, static (ICancelTarget target, int _) => target.OnCancel());

    /// <summary>Whether somebody with a pointer could come to a control; what has merely been scrolled out of sight counts.</summary>
    internal bool IsWithinReach(Control control)
    {
        var at = control.Transform;
        var seen = (RectTransform)at;
        for (var above = at.Parent; above is not null; above = above.Parent)
            if (above.Object.GetComponent<Clipper>() is { } clipper && !clipper.RectTransform.WorldBounds().Contains(seen.WorldBounds().Center))
                seen = clipper.RectTransform;
        var found = TopmostAt(KeyNavigation.ScreenPlace(seen).Center);
        if (found is null) return true;
        for (var above = found.Transform; above is not null; above = above.Parent)
            if (ReferenceEquals(above, seen)) return true;
        return false;
    }

    /// <summary>The object, or the nearest above it, that can be told so.</summary>
    private static SceneObject? NearestWith<T>(SceneObject? from) where T : class
    {
        for (var at = from.OrNull()?.Transform; at is not null; at = at.Parent)
            foreach (var component in at.Object.ComponentSpan)
                if (component is T && component.ActiveAndEnabled) return at.Object;
        return null;
    }

    /// <summary>The nearest object upwards that wants what a pointer does; when all of them decline, the nearest after all.</summary>
    private static SceneObject? Taker<T>(SceneObject? from, Pointer pointer, Func<T, Pointer, bool> wants) where T : class
    {
        var nearest = NearestWith<T>(from);
        for (var at = nearest; at is not null; at = NearestWith<T>(at.Transform.Parent?.Object))
            if (wants(at.GetComponent<T>()!, pointer)) return at;
        return nearest;
    }

    /// <summary>Tells all components of an object that listen. One that fails is reported and stops no other.</summary>
    private static void Send<T, TWhat>(SceneObject? to, TWhat what, Action<T, TWhat> call) where T : class
    {
        if (to.OrNull() is null) return;
        for (var i = 0; i < to!.Components.Count; i++)
        {
            var component = to.Components[i];
            if (component is not T target || !component.ActiveAndEnabled) continue;
            try { call(target, what); }
            catch (Exception fault) { World.Report(fault, component); }
        }
    }
}
