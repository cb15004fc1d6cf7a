namespace Engine;

/// <summary>Lets the user choose a value by dragging a handle. With a long handle, it is a scroll bar.</summary>
public sealed class Slider : Control, IDraggable
{
    private const float StepsByKeys = 10;

    private float value;
    private float max = 1;
    private float valueBeforePress;
    private float grabOffset;

    /// <summary>The handle. It moves within its parent, from one end to the other.</summary>
    public RectTransform? Handle { get; set { field = value; ShowValue(); } }

    /// <summary>Bar that reaches from the start of its parent to the value.</summary>
    public RectTransform? Fill { get; set { field = value; ShowValue(); } }

    /// <summary>True if the slider runs from bottom to top instead of from left to right.</summary>
    public bool Vertical { get; set { field = value; ShowValue(); } }

    public Listeners<float> Changed { get; } = new();

    /// <summary>The value at the end of the slider. At its start, it is 0.</summary>
    public float Max { get => max; set { max = value; Value = this.value; } }

    public float Value
    {
        get => value;
        set
        {
            if (SetWithoutNotify(value)) Changed.Invoke(this.value);
        }
    }

    /// <summary>Length of the handle as a share of its track; 0 for a knob.</summary>
    public float HandleLength
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            ShowValue();
        }
    }

    private Axis TrackAxis => Vertical ? Axis.Vertical : Axis.Horizontal;

    /// <summary>Sets the value without raising <see cref="Changed"/>. Returns false if it was the same.</summary>
    public bool SetWithoutNotify(float wanted)
    {
        wanted = Math.Clamp(wanted, 0, max);
        if (wanted == value) return false;
        value = wanted;
        ShowValue();
        return true;
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        ShowValue();
    }

    private void ShowValue()
    {
        var share = value / max;
        var start = share * (1 - HandleLength);
        if (Handle is not null)
        {
            Handle.AnchorMin = Handle.AnchorMin.With(TrackAxis, start);
            Handle.AnchorMax = Handle.AnchorMax.With(TrackAxis, start + HandleLength);
            Handle.AnchoredPosition = Handle.AnchoredPosition.With(TrackAxis, 0);
            if (HandleLength > 0) Handle.SizeDelta = Handle.SizeDelta.With(TrackAxis, 0);
        }
        if (Fill is not null) Fill.AnchorMax = Fill.AnchorMax.With(TrackAxis, share);
    }

    /// <summary>
    /// Position of the pointer along the handle's track, from 0 at the start to 1 at the end. Below 0 or above 1 if the pointer is outside.
    /// </summary>
    private float TrackPositionOf(Pointer pointer)
    {
        var track = (Handle?.Parent ?? Fill?.Parent) as RectTransform ?? RectTransform;
        var start = Vertical ? track.Rect.Y : track.Rect.X;
        return (pointer.PositionOn(track).Along(TrackAxis) - start) / track.Size.Along(TrackAxis);
    }

    private void SetFromPointer(Pointer pointer)
    {
        var share = (TrackPositionOf(pointer) - grabOffset) / (1 - HandleLength);
        if (!float.IsFinite(share)) return; // the track has no length, or the handle fills it
        Value = max * Math.Clamp(share, 0, 1);
    }

    public override void OnPointerDown(Pointer pointer)
    {
        base.OnPointerDown(pointer);
        if (!IsUsable) return;
        valueBeforePress = value;
        // A long handle keeps its position under the pointer. A knob is centred on it.
        var onHandle = TrackPositionOf(pointer) - (Handle?.AnchorMin.Along(TrackAxis) ?? 0);
        grabOffset = onHandle >= 0 && onHandle <= HandleLength ? onHandle : HandleLength / 2;
        SetFromPointer(pointer);
    }

    public override void OnPointerUp(Pointer pointer)
    {
        base.OnPointerUp(pointer);
        // Restores the old value if the press has become a drag of the scroll view that contains the slider.
        if (IsUsable && pointer.Dragged is { } dragged && !ReferenceEquals(dragged, Object)) Value = valueBeforePress;
    }

    public bool AcceptsDrag(Pointer pointer) => pointer.DragsAlong(TrackAxis);
    public bool FollowsPointer => false;
    public void OnBeginDrag(Pointer pointer) { }
    public void OnEndDrag(Pointer pointer) { }

    public void OnDrag(Pointer pointer)
    {
        if (IsUsable) SetFromPointer(pointer);
    }

    internal override bool TakeStep(Direction direction)
    {
        if (Vertical != (direction is Direction.Up or Direction.Down)) return false;
        var isScrollBar = HandleLength > 0;
        // An arrow key moves a scroll bar by half of the visible part, so that the user skips no row.
        var step = max * (isScrollBar ? HandleLength / (1 - HandleLength) / 2 : 1 / StepsByKeys);
        var before = value;
        Value += direction is Direction.Right or Direction.Up ? step : -step;
        return !isScrollBar || MathF.Abs(value - before) > 0.001f * max; // at the end of a scroll bar, the key moves the selection
    }
}
