namespace FumbleStar;

/// <summary>Clings to the edge of the screen during play and points at something that has left it.</summary>
public sealed class TargetMarker : Component
{
    /// <summary>From its middle to the sides of the screen, and to the upper edge, where the scores hang.</summary>
    private const float EdgeOffset = 72, TopOffset = 200;

    public SceneObject? target;

    private SceneObject sign = null!;
    private Transform arrow = null!;

    /// <param name="picture">A picture that points upwards.</param>
    /// <param name="name">Whom it stands for, when the picture does not say it.</param>
    public static TargetMarker Create(Transform screen, string picture, Color color, string name = "")
    {
        var place = Widgets.Box(screen, "Target marker");
        place.SetSize(Vector2.Zero);
        var sign = Widgets.Layer(place, "Sign");
        var arrow = Widgets.Icon(sign.Transform, picture, 112).Pinned(Anchors.Center);
        arrow.Color = color;
        Widgets.Caption(sign.Transform, name, 26).Pinned(Anchors.Center).Horizontal = HorizontalAlignment.Center;
        sign.Object.SetActive(false);
        return place.Object.AddComponent<TargetMarker>(marker => (marker.sign, marker.arrow) = (sign.Object, arrow.Transform));
    }

    protected override void OnLateFrame()
    {
        if (target.OrNull() is not { } thing || LevelController.instance is not { gameState: GameplayController.GameState.playing, cameraFollow.cam: { } camera })
        {
            sign.SetActive(false);
            return;
        }
        var screen = (RectTransform)Transform.Parent!;
        var place = screen.FromWorld(new Vector3(camera.WorldToScreen(thing.Transform.Position), 0)).AsVector2();
        sign.SetActive(!screen.Rect.Contains(place));
        Point(place, screen.Rect);
    }

    private void Point(Vector2 target, Rect screen)
    {
        var place = new Vector2(
            Math.Clamp(target.X, screen.X + EdgeOffset, screen.Right - EdgeOffset),
            Math.Clamp(target.Y, screen.Y + EdgeOffset, screen.Top - TopOffset));
        Transform.LocalPosition = new Vector3(place, 0);
        var way = target - place;
        arrow.LocalRotation = Angles.InPlane(MathF.Atan2(way.Y, way.X) * Angles.ToDegrees - 90);
    }
}
