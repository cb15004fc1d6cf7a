namespace FumbleStar;

/// <summary>
/// On-screen joystick for running. After a mouse has let go of the knob, it stays where it is until a click on its middle. So the mouse can
/// press other buttons meanwhile.
/// </summary>
public sealed class TouchStick : InterfaceComponent, IPressable, IDraggable
{
    /// <summary>Greatest distance of the knob from the middle, as a share of the base's width.</summary>
    private const float Reach = 0.26f;

    public int Player;

    private RectTransform knob = null!;
    private bool stays;

    public static TouchStick Create(Transform parent, float size, int player)
    {
        var ground = Widgets.Picture(parent, "stick-base").Sized(size, size);
        var knob = Widgets.Icon(ground.Transform, "stick-knob", size * 0.52f);
        return ground.Object.AddComponent<TouchStick>(stick => (stick.Player, stick.knob) = (player, knob.RectTransform));
    }

    public bool IsCarried => false;

    public void OnPointerDown(Pointer pointer) => Push(pointer);
    public void OnBeginDrag(Pointer pointer) => Push(pointer);
    public void OnDrag(Pointer pointer) => Push(pointer);
    public void OnEndDrag(Pointer pointer) => LetGo();
    public void OnPointerUp(Pointer pointer) => LetGo();

    private void LetGo()
    {
        stays = World.Input.LastDevice == InputDevice.Mouse;
        if (!stays) Push(Vector2.Zero);
    }

    protected override void OnFrame()
    {
        if (stays && World.Input.LastDevice != InputDevice.Mouse) LetGo();
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        Push(Vector2.Zero);
    }

    private void Push(Pointer pointer) => Push((pointer.PositionOn(RectTransform) - RectTransform.Rect.Center) / (Reach * RectTransform.Size.X));

    /// <param name="way">Deflection of the knob; a length of 1 is the maximum.</param>
    private void Push(Vector2 way)
    {
        if (way.Length() > 1) way = Vector2.Normalize(way);
        knob.AnchoredPosition = way * Reach * RectTransform.Size.X;
        World.Input.Feed(Player, "Left", MathF.Max(0, -way.X));
        World.Input.Feed(Player, "Right", MathF.Max(0, way.X));
    }
}
