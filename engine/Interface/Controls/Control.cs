namespace Engine;

/// <summary>
/// Something that people use: it can be pressed, selected with keys and switched off, and shows all that in its looks.
/// </summary>
public abstract class Control : InterfaceComponent, IHoverable, IPressable, ISelectionTarget
{
    private int pointersOver;
    private int pointersDown;
    private bool selected;
    private bool heldByKey;

    protected Control() => Looks = new LookList(() => State);

    /// <summary>How the control shows its state.</summary>
    public LookList Looks { get; }

    /// <summary>The control's own switch. See <see cref="IsUsable"/> for whether it works.</summary>
    public bool Interactable
    {
        get;
        set
        {
            field = value;
            ShowState();
        }
    } = true;

    /// <summary>True if quick presses that began on another control also act on this one, as they can do no harm here.</summary>
    public bool TakesQuickPresses { get; set; }

    /// <summary>Real time at which it was last enabled.</summary>
    internal double EnabledTime { get; private set; }

    /// <summary>Whether it and all groups around it are switched on.</summary>
    public bool IsUsable => Interactable && ActiveAndEnabled && CanvasGroup.AllowUse(Transform);

    /// <summary>True if keyboard and controller can select it.</summary>
    public bool IsSelectable { get; set; } = true;

    /// <summary>Where keys lead from here; null lets them find the nearest control in that direction.</summary>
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

    /// <summary>True if the control shows that it is selected: while the user navigates with keys.</summary>
    private protected virtual bool ShowsSelection => World.Interface.ShowsSelection;

    /// <summary>Selects the control for keyboard and controller.</summary>
    public void Select() => World.Interface.Select(Object);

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
        if (selected) World.Interface.Deselect(Object);
        selected = false;
    }

    /// <summary>Whether the key that clicks is being held down on this.</summary>
    internal bool HeldByKey
    {
        set
        {
            heldByKey = value;
            ShowState();
        }
    }

    /// <summary>Brings the looks in line with the state.</summary>
    internal void ShowState() => ShowState(atOnce: false);

    private void ShowState(bool atOnce)
    {
        if (IsLive) Looks.Show(atOnce);
    }

    /// <summary>Handles a step with the keys. Returns false if the selection should move on instead.</summary>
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
