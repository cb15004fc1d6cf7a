using System.Numerics;

namespace Engine;

/// <summary>
/// Sends input events to the interface elements, and holds the selected one. It runs at the beginning of a frame and on real time, so menus
/// also work in a pause. Keys use the first player's actions "UIHorizontal", "UIVertical", "UISubmit" and "UICancel". Disable their key map
/// while the keys control a match.
/// </summary>
public sealed class EventSystem
{
    /// <summary>Seconds of real time within which a pressed button usually takes effect, for example by opening a popup.</summary>
    public const double PressEffectTime = 0.2;

    private readonly World world;
    private readonly ScreenCamera screen;
    private readonly PointerEvents pointers;
    private readonly KeyNavigation keys;
    private SceneObject? selected;

    internal EventSystem(World world)
    {
        this.world = world;
        screen = new ScreenCamera(world);
        Presses = new PressSeries(world);
        pointers = new PointerEvents(world, this);
        keys = new KeyNavigation(world, this);
    }

    /// <summary>The element on which keyboard and controller act; null for none.</summary>
    public SceneObject? Selected => selected.OrNull() is { ActiveInHierarchy: true } ? selected : null;

    /// <summary>True during the callbacks for a new selection. The selection can't be changed then.</summary>
    public bool Selecting { get; private set; }

    /// <summary>True while the user navigates by keys, so that the selected control looks selected.</summary>
    public bool ShowsSelection { get; private set; }

    /// <summary>
    /// The control that the mouse highlights, if keys can select it, too; otherwise null. Meanwhile, no other control looks selected.
    /// </summary>
    internal Control? HighlightedByMouse { get; private set; }

    /// <summary>
    /// Raised when the cancel key is pressed and no <see cref="ICancelTarget"/> handles it, for example because nothing is selected.
    /// </summary>
    public Listeners UnhandledCancel { get; } = new();

    /// <summary>The mouse, if it was used, and all fingers on the touch screen.</summary>
    public IReadOnlyList<Pointer> Pointers => pointers.Pointers;

    internal PressSeries Presses { get; }

    /// <summary>Real seconds since a key or pointer was last pressed or released.</summary>
    public double SecondsSincePress => world.Clock.RealTime - Presses.LastTime;

    /// <summary>
    /// False if the last press may have been an accident: a repeated press, one on a control that the user can't have read yet, or a key
    /// press on a control that was not highlighted. True again after 0.4 seconds without a press or release.
    /// </summary>
    public bool IsPressDeliberate => Presses.IsDeliberate;

    /// <summary>
    /// Makes quick further presses on the last pressed control have no effect. A control calls this when its next press would do something
    /// else, such as pay a fee.
    /// </summary>
    public void ForgetPressedControl() => Presses.ForgetTarget();

    /// <summary>
    /// The clipboard for text fields. It works only within the game until the program sets the clipboard of the operating system.
    /// </summary>
    public IClipboard Clipboard { get; set; } = new OwnClipboard();

    internal List<Canvas> Canvases { get; } = [];
    internal List<Control> Controls { get; } = [];
    internal bool IsScreen(Camera camera) => screen.IsScreenCamera(camera);

    /// <summary>
    /// True to draw the interface's background at the resolution of the scene, which is reduced at low quality levels. The background
    /// consists of the canvases behind all canvases with labels, so text stays sharp.
    /// </summary>
    public bool IsBackgroundScaled
    {
        get => screen.IsBackgroundScaled;
        set => screen.IsBackgroundScaled = value;
    }

    /// <summary>The text field that is being edited. It gets all keyboard events, and resets this property when editing ends.</summary>
    internal InputField? EditedField
    {
        get;
        set
        {
            field = value;
            world.Input.IsTyping = value is not null;
        }
    }

    /// <summary>
    /// True if a pointer has made the current selection, and not keys or the game. The user may not have noticed the selection.
    /// </summary>
    internal bool SelectedByPointer { get; private set; }

    public void Select(SceneObject? wanted) => Select(wanted, byPointer: false);

    /// <summary>
    /// Selects a control after the selected one has disappeared, or after a click beside all controls: the initial focus of the topmost
    /// popup. If there is no popup, selects the control that is nearest to the last selected one, or to the last pointer press if that
    /// came later.
    /// </summary>
    public void SelectAgain() => keys.SelectAgain();

    internal void Select(SceneObject? wanted, bool byPointer)
    {
        wanted = wanted.OrNull();
        if (!Selecting) SelectedByPointer = byPointer;
        if (Selecting || ReferenceEquals(wanted, selected)) return;
        Selecting = true;
        var before = selected;
        selected = wanted;
        EventDispatcher.Send(before, false, static (ISelectionTarget target, bool on) => target.OnSelectionChanged(on));
        EventDispatcher.Send(wanted, true, static (ISelectionTarget target, bool on) => target.OnSelectionChanged(on));
        Selecting = false;
    }

    /// <summary>Clears the selection if this object is selected. Called when it is disabled.</summary>
    internal void ClearSelectionOf(SceneObject disabled)
    {
        if (ReferenceEquals(selected, disabled)) Select(null);
    }

    /// <summary>Ends presses, drags and hovering on an object. Called before it is disabled or destroyed.</summary>
    internal void EndPointersOn(SceneObject removed) => pointers.EndPointersOn(removed);

    internal void ShowSelection(bool shown)
    {
        if (ShowsSelection == shown) return;
        ShowsSelection = shown;
        Selected?.GetComponent<Control>()?.ShowState();
    }

    /// <summary>Sends pointer events and typed characters to the elements.</summary>
    internal void HandlePointers()
    {
        UpdateHighlightedByMouse(); // the control below the mouse may have been enabled since the last frame
        keys.HighlightedByMouse = HighlightedByMouse;
        foreach (ref readonly var input in world.Input.Events)
        {
            if (input is { Kind: InputKind.Key, Value: >= InputAction.PressedFrom }) pointers.IsMouseIdle = keys.AnyPressed = true;
            if (input.Kind is InputKind.Wheel or InputKind.PointerDown) keys.MayBeScrolledAway = true;
            if (input.Kind is not (InputKind.Key or InputKind.KeyRepeat or InputKind.Text)) pointers.Handle(input);
            else if (!Keys.IsControllerKey(input.Key))
            {
                if (EditedField.OrNull() is null) Selected?.GetComponent<InputField>()?.BeginEditingWith(input);
                EditedField.OrNull()?.Handle(input);
            }
        }
        pointers.HoverAll();
        UpdateHighlightedByMouse();
    }

    private void UpdateHighlightedByMouse()
    {
        var highlighted = pointers.Highlighted is { IsSelectable: true, IsUsable: true } control ? control : null;
        if (ReferenceEquals(highlighted, HighlightedByMouse)) return;
        HighlightedByMouse = highlighted;
        Selected?.GetComponent<Control>()?.ShowState();
    }

    internal void Click(SceneObject target, Pointer pointer)
    {
        Presses.IsBeingHandled = true;
        EventDispatcher.Send(target, pointer, static (IClickable target, Pointer pointer) => target.OnPointerClick(pointer));
        Presses.IsBeingHandled = false;
    }

    /// <summary>Handles the keys that navigate menus.</summary>
    internal void HandleKeys() => keys.HandleKeys();

    /// <summary>True if the middle of an element is in the window and not scrolled out of its list. It may still be covered.</summary>
    public bool IsInView(RectTransform element) =>
        !Clipper.Hides(element) && new Rect(0, 0, world.Screen.X, world.Screen.Y).Contains(element.WorldBounds().Center);

    internal bool IsWithinReach(RectTransform element) => keys.IsWithinReach(element);

    internal void ContinueKeysFrom(Vector2 pixel) => keys.ContinueFrom(pixel);

    /// <summary>Fits all canvases to the window, except those inside others. Then places the children of all stacks.</summary>
    internal void UpdateLayout()
    {
        foreach (var canvas in Canvases) canvas.FitToScreen();
        StackLayout.UpdateAll(world);
    }

    /// <summary>Chooses which canvases are drawn at a lower resolution. Called right before drawing.</summary>
    internal void AssignCanvasesToCameras() => screen.AssignCanvases(Canvases);

    /// <summary>Returns the topmost element that catches pointers at a point of the screen; null for none.</summary>
    /// <param name="except">An object that is ignored, with its children.</param>
    public Graphic? TopmostAt(Vector2 pixel, SceneObject? except = null)
    {
        Graphic? topmost = null;
        Canvas? front = null;
        foreach (var canvas in Canvases)
            if ((front is null || !canvas.IsBehind(front)) && canvas.At(pixel, except) is { } found) (topmost, front) = (found, canvas);
        return topmost;
    }
}
