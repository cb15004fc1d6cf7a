namespace FumbleStar;

/// <summary>
/// On-screen button that presses input actions like a key. Fingers can slide between buttons, and press several at once. A mouse can press
/// only one, so a button for running stays down after a click. Another click on it or on its opposite releases it.
/// </summary>
public sealed class TouchButton : InterfaceComponent, IHoverable, IPressable
{
    public int Player;
    public string[] Actions = [];

    /// <summary>Button for running the other way. Only buttons with an opposite stay down after a mouse click.</summary>
    public TouchButton? Opposite;

    private readonly List<Pointer> pressing = [];
    private Image plate = null!;
    private Sprite? free, pressed;
    private bool down, stays;

    /// <summary>Creates a round button.</summary>
    /// <param name="icon">Icon on the button; null for none.</param>
    /// <param name="ring">The colour of its ring.</param>
    public static TouchButton Create(Transform parent, float size, string? icon, Color ring, int player, params string[] actions)
    {
        var plate = Widgets.Picture(parent, "MenuGameplay/control-plate").Sized(size, size);
        plate.Object.Name = string.Join('/', actions);
        plate.Color = ring;
        if (icon is not null) Widgets.Icon(plate.Transform, icon, size);
        return AddTo(plate, Widgets.Sprite("MenuGameplay/control-plate-pressed"), player, actions);
    }

    /// <param name="pressed">Sprite while the button is pressed; null keeps the normal one.</param>
    public static TouchButton AddTo(Image plate, Sprite? pressed, int player, params string[] actions) =>
        plate.Object.AddComponent<TouchButton>(button =>
            (button.plate, button.free, button.pressed, button.Player, button.Actions) = (plate, plate.Sprite, pressed, player, actions));

    public void OnPointerEnter(Pointer pointer) => Press(pointer);
    public void OnPointerDown(Pointer pointer) => Press(pointer);
    public void OnPointerExit(Pointer pointer) => LetGo(pointer);
    public void OnPointerUp(Pointer pointer) => LetGo(pointer);

    private void Press(Pointer pointer)
    {
        if (pointer.IsDown && !pressing.Contains(pointer))
        {
            pressing.Add(pointer);
            stays = Opposite is not null && World.Input.LastDevice == InputDevice.Mouse && !stays;
            Opposite?.ComeUp();
        }
        Feed();
    }

    private void LetGo(Pointer pointer)
    {
        pressing.Remove(pointer);
        Feed();
    }

    private void ComeUp()
    {
        stays = false;
        Feed();
    }

    protected override void OnFrame()
    {
        if (stays && World.Input.LastDevice != InputDevice.Mouse) ComeUp();
        // A pointer that was pressed elsewhere reports its release there, not here.
        for (var i = pressing.Count - 1; i >= 0; i--)
            if (!pressing[i].IsDown) LetGo(pressing[i]);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        pressing.Clear();
        ComeUp();
    }

    private void Feed()
    {
        if (down == (stays || pressing.Count > 0)) return;
        down = !down;
        if (pressed is not null) plate.Sprite = down ? pressed : free;
        foreach (var action in Actions) World.Input.Feed(Player, action, down);
    }
}
