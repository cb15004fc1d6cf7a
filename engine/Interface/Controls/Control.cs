namespace Engine;

/// <summary>Base of controls such as buttons, which can be pressed, selected and disabled.</summary>
public abstract class Control : InterfaceComponent, IHoverable, IPressable, ISelectionTarget
{
    private int pointersOver;
    private int pointersDown;
    private bool selected;
    private bool heldByKey;

    protected Control() => Looks = new LookList(() => State);

    /// <summary>Show the control's state, each in one way, such as by a colour, a sprite or an animation.</summary>
    public LookList Looks { get; }

    /// <summary>
    /// False to disable the control. A <see cref="CanvasGroup"/> above it can disable it too: see <see cref="IsUsable"/>.
    /// </summary>
    public bool Interactable
    {
        get;
        set
        {
            field = value;
            ShowState();
        }
    } = true;

    /// <summary>
    /// True to accept a press that quickly follows a press on another control. Only for controls that do no harm, such as a skip button.
    /// </summary>
    public bool TakesQuickPresses { get; set; }

    /// <summary>
    /// True if the control is highlighted even while neither mouse nor keys are on it, such as the gold card in the store. The submit key
    /// then buys it at once. Other controls take no money before the user has seen that they are selected.
    /// </summary>
    public bool LooksChosen { get; set; }

    /// <summary>Real time at which the control was last enabled.</summary>
    internal double EnabledTime { get; private set; }

    /// <summary>
    /// True if the control can be used: it is active and interactable, and no <see cref="CanvasGroup"/> above it disables it.
    /// </summary>
    public bool IsUsable => Interactable && ActiveAndEnabled && CanvasGroup.AllowUse(Transform);

    /// <summary>True if keyboard and controller can select the control.</summary>
    public bool IsSelectable { get; set; } = true;

    /// <summary>
    /// The control to select when the user navigates left. If it is null or disabled, the nearest control to the left is selected.
    /// </summary>
    public Control? NeighbourLeft { get; set; }
    public Control? NeighbourRight { get; set; }
    public Control? NeighbourUp { get; set; }
    public Control? NeighbourDown { get; set; }

    public ControlState State =>
        !IsUsable ? ControlState.Disabled
        : pointersDown > 0 && pointersOver > 0 || heldByKey ? ControlState.Pressed
        : selected && ShowsSelection ? ControlState.Selected
        : pointersOver > 0 ? ControlState.Highlighted
        : ControlState.Normal;

    /// <summary>
    /// True if the control shows <see cref="ControlState.Selected"/> while it is selected. By default, only while the user navigates by
    /// keys, and the mouse highlights no other control.
    /// </summary>
    private protected virtual bool ShowsSelection =>
        World.Interface is { ShowsSelection: true, HighlightedByMouse: var other } && (other is null || other == this);

    /// <summary>Selects the control for keyboard and controller.</summary>
    public void Select() => World.Interface.Select(Object);

    /// <summary>
    /// Selects this control if another one of its group is selected. Called when this control becomes the marked one, for example because
    /// the mouse has reached it. Otherwise, the submit key would press a control without the mark.
    /// </summary>
    public void TakeSelectionFrom(IEnumerable<Control> group)
    {
        if (group.Any(control => control.Object == World.Interface.Selected)) Select();
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        World.Interface.Controls.Add(this);
        EnabledTime = World.Clock.RealTime;
        ShowState(atOnce: true);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        World.Interface.Controls.Remove(this);
        pointersOver = pointersDown = 0;
        heldByKey = false;
        if (selected) World.Interface.ClearSelectionOf(Object);
        selected = false;
    }

    /// <summary>True while the submit key is held down on the control.</summary>
    internal bool HeldByKey
    {
        set
        {
            heldByKey = value;
            ShowState();
        }
    }

    /// <summary>Updates the looks to the current state.</summary>
    internal void ShowState() => ShowState(atOnce: false);

    private void ShowState(bool atOnce)
    {
        if (IsLive) Looks.Show(atOnce);
    }

    /// <summary>Handles an arrow key, for example to move a slider. Returns false if the key should move the selection instead.</summary>
    internal virtual bool TakeStep(Direction direction) => false;

    internal Control? Neighbour(Direction direction) => direction switch
    {
        Direction.Left => NeighbourLeft.OrNull(),
        Direction.Right => NeighbourRight.OrNull(),
        Direction.Up => NeighbourUp.OrNull(),
        _ => NeighbourDown.OrNull(),
    };

    public virtual void OnPointerEnter(Pointer pointer) => ChangeCount(ref pointersOver, 1);
    public virtual void OnPointerExit(Pointer pointer) => ChangeCount(ref pointersOver, -1);
    public virtual void OnPointerDown(Pointer pointer) => ChangeCount(ref pointersDown, 1);
    public virtual void OnPointerUp(Pointer pointer) => ChangeCount(ref pointersDown, -1);

    private void ChangeCount(ref int pointers, int change)
    {
        pointers = Math.Max(0, pointers + change);
        ShowState();
    }

    public virtual void OnSelectionChanged(bool selected)
    {
        this.selected = selected;
        ShowState();
    }
}
