namespace FumbleStar;

/// <summary>
/// On-screen button that triggers input actions like a key. Fingers can slide between buttons, and press several at once. A mouse can press
/// only one, so a button for running stays down after a click. Another click on it or on the opposite button releases it.
/// </summary>
public sealed class TouchButton : InterfaceComponent, IHoverable, IPressable
{
    public int Player;
    public string[] Actions = [];

    /// <summary>
    /// Button for running in the opposite direction; null for all other buttons. Only buttons for running stay down after a mouse click.
    /// </summary>
    public TouchButton? Opposite;

    private readonly List<Pointer> pressingPointers = [];
    private Image plate = null!;
    private Sprite? normalSprite, pressedSprite;
    private bool isDown, isLatched;

    /// <summary>Creates a round button.</summary>
    /// <param name="icon">Icon on the button; null for none.</param>
    /// <param name="ring">Colour of the button's ring.</param>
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
            (button.plate, button.normalSprite, button.pressedSprite, button.Player, button.Actions) =
                (plate, plate.Sprite, pressed, player, actions));

    public void OnPointerEnter(Pointer pointer) => Press(pointer);
    public void OnPointerDown(Pointer pointer) => Press(pointer);
    public void OnPointerExit(Pointer pointer) => Release(pointer);
    public void OnPointerUp(Pointer pointer) => Release(pointer);

    private void Press(Pointer pointer)
    {
        if (pointer.IsDown && !pressingPointers.Contains(pointer))
        {
            pressingPointers.Add(pointer);
            isLatched = Opposite is not null && World.Input.DeviceOf(Player) == InputDevice.Mouse && !isLatched;
            Opposite?.Unlatch();
        }
        UpdateActions();
    }

    private void Release(Pointer pointer)
    {
        pressingPointers.Remove(pointer);
        UpdateActions();
    }

    private void Unlatch()
    {
        isLatched = false;
        UpdateActions();
    }

    protected override void OnFrame()
    {
        if (isLatched && World.Input.DeviceOf(Player) != InputDevice.Mouse) Unlatch();
        // Releases the button if the pointer was lifted elsewhere. Pointers report their release only to the button on which they were
        // pressed.
        for (var i = pressingPointers.Count - 1; i >= 0; i--)
            if (!pressingPointers[i].IsDown) Release(pressingPointers[i]);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        pressingPointers.Clear();
        Unlatch();
    }

    private void UpdateActions()
    {
        if (isDown == (isLatched || pressingPointers.Count > 0)) return;
        isDown = !isDown;
        if (pressedSprite is not null) plate.Sprite = isDown ? pressedSprite : normalSprite;
        foreach (var action in Actions) World.Input.SetAction(Player, action, isDown);
    }
}
