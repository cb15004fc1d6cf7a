namespace Orvane.Extensions;

/// <summary>Sets single coordinates and edges of transforms, and tests whether UI rectangles are visible.</summary>
public static class TransformExtensions
{
    public static void SetPositionX(this Transform transform, float x) => transform.Position = transform.Position with { X = x };
    public static void SetPositionY(this Transform transform, float y) => transform.Position = transform.Position with { Y = y };
    public static void SetPositionZ(this Transform transform, float z) => transform.Position = transform.Position with { Z = z };

    public static void SetLocalPositionX(this Transform transform, float x) =>
        transform.LocalPosition = transform.LocalPosition with { X = x };

    public static void SetLocalPositionY(this Transform transform, float y) =>
        transform.LocalPosition = transform.LocalPosition with { Y = y };

    public static void SetLocalPositionZ(this Transform transform, float z) =>
        transform.LocalPosition = transform.LocalPosition with { Z = z };

    public static void SetPositionX(this SceneObject thing, float x) => thing.Transform.SetPositionX(x);
    public static void SetPositionY(this SceneObject thing, float y) => thing.Transform.SetPositionY(y);
    public static void SetPositionZ(this SceneObject thing, float z) => thing.Transform.SetPositionZ(z);

    public static void SetLocalPositionX(this SceneObject thing, float x) => thing.Transform.SetLocalPositionX(x);
    public static void SetLocalPositionY(this SceneObject thing, float y) => thing.Transform.SetLocalPositionY(y);
    public static void SetLocalPositionZ(this SceneObject thing, float z) => thing.Transform.SetLocalPositionZ(z);

    // SetLeft, SetRight, SetTop and SetBottom set the distance of a rectangle's edge from its anchor. Positive values move the edge
    // inwards.

    public static void SetLeft(this RectTransform rt, float left) => rt.OffsetMin = rt.OffsetMin with { X = left };
    public static void SetRight(this RectTransform rt, float right) => rt.OffsetMax = rt.OffsetMax with { X = -right };
    public static void SetTop(this RectTransform rt, float top) => rt.OffsetMax = rt.OffsetMax with { Y = -top };
    public static void SetBottom(this RectTransform rt, float bottom) => rt.OffsetMin = rt.OffsetMin with { Y = bottom };

    /// <summary>Returns true if a point on the screen, in pixels, lies inside a UI rectangle. The rectangle must not be rotated.</summary>
    public static bool Covers(this RectTransform rectTransform, Vector2 point)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        rectTransform.GetWorldCorners(corners);
        return point.X >= corners[0].X && point.X <= corners[2].X && point.Y >= corners[0].Y && point.Y <= corners[2].Y;
    }

    /// <summary>Returns how many corners of a rectangle are on the camera's screen.</summary>
    public static int CountCornersVisibleFrom(this RectTransform rectTransform, Camera? camera)
    {
        if (camera.OrNull() is null) return 0;
        Span<Vector3> corners = stackalloc Vector3[4];
        rectTransform.GetWorldCorners(corners);
        var screen = new Rect(0, 0, camera!.World.Screen.X, camera.World.Screen.Y);
        var seen = 0;
        foreach (var corner in corners)
            if (screen.Contains(camera.WorldToScreen(corner))) seen++;
        return seen;
    }

    public static bool IsFullyVisibleFrom(this RectTransform rectTransform, Camera? camera) =>
        rectTransform.CountCornersVisibleFrom(camera) == 4;

    public static bool IsVisibleFrom(this RectTransform rectTransform, Camera? camera) =>
        rectTransform.CountCornersVisibleFrom(camera) > 0;

    public static T GetOrAddComponent<T>(this Component component) where T : Component, new() => component.Object.GetOrAddComponent<T>();
}
