namespace FumbleStar;

/// <summary>
/// An icon for something that players must not lose: it can lie over it, and when that leaves the screen it clings to the edge
/// and points there. It shows only during play, and in small games while a kicked ball flies.
/// </summary>
public sealed class TargetMarker : Component
{
    public SceneObject? target;

    /// <summary>While the target can be seen, and once it can't; null shows nothing.</summary>
    public Sprite? iconOnScreen, iconOffScreen;

    public Color colorOnScreen = Color.White, colorOffScreen = Color.White;

    /// <summary>Degrees that the icon is turned further when it points; an icon that points upwards needs none.</summary>
    public float angleOffset;

    /// <summary>From its middle to the sides of the screen, and to the upper edge, where the scores hang.</summary>
    public float edgeOffset = 72, topOffset = 200;

    public readonly Listeners targetMovedOffScreen = new(), targetMovedOnScreen = new();

    private SceneObject sign = null!;
    private Image image = null!;
    private bool offScreen;

    /// <param name="picture">For a target that has left the screen; it points upwards.</param>
    /// <param name="name">Whom it stands for, when the picture does not say it.</param>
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
        Notice(!screen.Rect.Contains(place));
        Show(place, screen.Rect);
    }

    private void Notice(bool off)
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
        Transform.LocalPosition = new Vector3(place, 0);
        var way = target - place;
        image.Transform.LocalRotation = offScreen ? Angles.InPlane(MathF.Atan2(way.Y, way.X) * Angles.ToDegrees - 90 + angleOffset) : Quaternion.Identity;
    }
}
