namespace Engine;

/// <summary>A switch that is on or off. In a group, switching one on switches the others off.</summary>
public sealed class Toggle : Control, IClickable
{
    private bool on;
    private BetterToggleGroup? group;

    public Toggle() => ValueLooks = new LookList(() => on ? ControlState.On : ControlState.Off);

    /// <summary>
    /// Looks that show whether the toggle is on, by the states <see cref="ControlState.Off"/> and <see cref="ControlState.On"/>.
    /// </summary>
    public LookList ValueLooks { get; }

    public Listeners<bool> Changed { get; } = new();

    public bool On
    {
        get => on;
        set => Set(value, notify: true);
    }

    public BetterToggleGroup? Group
    {
        get => group.OrNull();
        set
        {
            if (IsLive) group.OrNull()?.UnregisterToggle(this);
            group = value;
            if (IsLive) group.OrNull()?.RegisterToggle(this);
        }
    }

    /// <summary>
    /// Switches without raising <see cref="Changed"/>, and even if the group doesn't allow it. For showing a change that was made
    /// elsewhere.
    /// </summary>
    public void SetWithoutNotify(bool value) => Set(value, notify: false);

    private void Set(bool value, bool notify)
    {
        if (on == value) return;
        if (!value && notify && IsLive && Group is { } within && !within.MayGoOff(this)) return;
        on = value;
        ValueLooks.Show(atOnce: false);
        if (value && IsLive) Group?.NotifyToggleOn(this, notify);
        if (notify) Changed.Invoke(value);
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        ValueLooks.Show(atOnce: true);
        Group?.RegisterToggle(this);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        Group?.UnregisterToggle(this);
    }

    public void OnPointerClick(Pointer pointer)
    {
        if (IsUsable) On = !On;
    }
}
