namespace FumbleStar;

/// <summary>
/// Icon that shows where an important object is, such as the ball. If the object is off screen, the icon points to it from the edge of the
/// screen. Shown only during play, and in kicking games while the ball flies.
/// </summary>
public sealed class TargetMarker : Component
{
    public SceneObject? target;

    /// <summary>Icons for a target on screen and off screen; null for none.</summary>
    public Sprite? iconOnScreen, iconOffScreen;

    public Color colorOnScreen = Color.White, colorOffScreen = Color.White;

    /// <summary>Degrees added to the icon's rotation when it points to the target; 0 if the icon is drawn pointing upwards.</summary>
    public float angleOffset;

    /// <summary>
    /// Smallest distance from the icon's centre to the edges of the screen, in canvas units: edgeOffset at the sides and the bottom,
    /// topOffset at the top, where the scores are.
    /// </summary>
    public float edgeOffset = 72, topOffset = 200;

    /// <summary>Another marker, above which this one stands if both point to the same place; null for none.</summary>
    public TargetMarker? lower;

    public readonly Listeners targetMovedOffScreen = new(), targetMovedOnScreen = new();

    /// <summary>Height of an icon, in canvas units.</summary>
    private const float IconHeight = 90;

    /// <summary>
    /// Distance of the target from the edge of the screen at which the icon has its full size, in canvas units. Nearer to the edge, the
    /// icon is smaller, because a part of the target is still visible. Markers with iconOnScreen always have their full size.
    /// </summary>
    private const float FullSizeDistance = 50;

    private SceneObject sign = null!;
    private Image image = null!;
    private bool offScreen;

    /// <param name="picture">Icon for a target off screen; it points upwards.</param>
    /// <param name="name">Text on the icon, if the picture alone isn't clear.</param>
    public static TargetMarker Create(Transform screen, string picture, Color color, string name = "")
    {
        var place = Widgets.Box(screen, "Target marker");
        place.SetSize(Vector2.Zero);
        var sign = Widgets.Layer(place, "Sign");
        var image = Widgets.Icon(sign.Transform, picture, 112).Pinned(Anchors.Center);
        Widgets.Caption(sign.Transform, name, 26).Pinned(Anchors.Center).Horizontal = HorizontalAlignment.Center;
        sign.Object.SetActive(false);
        return place.Object.AddComponent<TargetMarker>(marker =>
        {
            (marker.sign, marker.image) = (sign.Object, image);
            (marker.iconOffScreen, marker.colorOffScreen) = (image.Sprite, color);
        });
    }

    protected override void OnLateFrame()
    {
        if (target.OrNull() is not { } thing
            || LevelController.instance is not { cameraFollow.cam: { } camera } match
            || match is not ({ gameState: GameState.playing } or { miniGameMode: true, ball.inKick: true }))
        {
            sign.SetActive(false);
            return;
        }
        var screen = (RectTransform)Transform.Parent!;
        var place = screen.FromWorld(new Vector3(camera.WorldToScreen(thing.Transform.Position), 0)).AsVector2();
        UpdateOffScreen(!screen.Rect.Contains(place));
        Show(place, screen.Rect);
    }

    private void UpdateOffScreen(bool off)
    {
        if (off == offScreen) return;
        offScreen = off;
        (off ? targetMovedOffScreen : targetMovedOnScreen).Invoke();
    }

    private void Show(Vector2 target, Rect screen)
    {
        var icon = offScreen ? iconOffScreen : iconOnScreen;
        sign.SetActive(icon is not null);
        if (icon is null) return;
        (image.Sprite, image.Color) = (icon, offScreen ? colorOffScreen : colorOnScreen);
        var place = new Vector2(
            Math.Clamp(target.X, screen.X + edgeOffset, screen.Right - edgeOffset),
            Math.Clamp(target.Y, screen.Y + edgeOffset, screen.Top - topOffset));
        if (offScreen && lower is { offScreen: true, sign.ActiveSelf: true, Transform.LocalPosition: var other }
            && Vector2.Distance(place, other.AsVector2()) < IconHeight)
            place.Y = other.Y + IconHeight;
        Transform.LocalPosition = new Vector3(place, 0);
        var direction = target - place;
        var angle = MathF.Atan2(direction.Y, direction.X) * Angles.ToDegrees - 90 + angleOffset;
        image.Transform.LocalRotation = offScreen ? Angles.AroundZ(angle) : Quaternion.Identity;
        var nearest = Vector2.Clamp(target, new Vector2(screen.X, screen.Y), new Vector2(screen.Right, screen.Top));
        var size = iconOnScreen is null ? MathF.Min(1, Vector2.Distance(target, nearest) / FullSizeDistance) : 1;
        sign.Transform.LocalScale = new Vector3(size);
    }
}
