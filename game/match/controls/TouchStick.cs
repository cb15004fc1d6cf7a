namespace FumbleStar;

/// <summary>
/// On-screen joystick for running. With a mouse, the knob stays deflected after the button is released. So the mouse can press other
/// buttons meanwhile. A click on the middle of the joystick resets the knob.
/// </summary>
public sealed class TouchStick : InterfaceComponent, IPressable, IDraggable
{
    /// <summary>Greatest distance of the knob from the middle, as a share of the base's width.</summary>
    private const float LargestDeflection = 0.26f;

    public int Player;

    private RectTransform knob = null!;
    private bool isLatched;

    public static TouchStick Create(Transform parent, float size, int player)
    {
        var ground = Widgets.Picture(parent, "stick-base").Sized(size, size);
        var knob = Widgets.Icon(ground.Transform, "stick-knob", size * 0.52f);
        return ground.Object.AddComponent<TouchStick>(stick => (stick.Player, stick.knob) = (player, knob.RectTransform));
    }

    public bool FollowsPointer => false;

    public void OnPointerDown(Pointer pointer) => Push(pointer);
    public void OnBeginDrag(Pointer pointer) => Push(pointer);
    public void OnDrag(Pointer pointer) => Push(pointer);
    public void OnEndDrag(Pointer pointer) => Release();
    public void OnPointerUp(Pointer pointer) => Release();

    private void Release()
    {
        isLatched = World.Input.DeviceOf(Player) == InputDevice.Mouse;
        if (!isLatched) Push(Vector2.Zero);
    }

    protected override void OnFrame()
    {
        if (isLatched && World.Input.DeviceOf(Player) != InputDevice.Mouse) Release();
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        Push(Vector2.Zero);
    }

    private void Push(Pointer pointer) =>
        Push((pointer.PositionOn(RectTransform) - RectTransform.Rect.Center) / (LargestDeflection * RectTransform.Size.X));

    /// <param name="deflection">Deflection of the knob; a length of 1 is the maximum.</param>
    private void Push(Vector2 deflection)
    {
        if (deflection.Length() > 1) deflection = Vector2.Normalize(deflection);
        knob.AnchoredPosition = deflection * LargestDeflection * RectTransform.Size.X;
        World.Input.SetAction(Player, "Left", MathF.Max(0, -deflection.X));
        World.Input.SetAction(Player, "Right", MathF.Max(0, deflection.X));
    }
}
