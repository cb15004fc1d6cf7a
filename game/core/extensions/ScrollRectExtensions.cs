namespace Orvane.Extensions;

public static class ScrollRectExtensions
{
    /// <summary>
    /// Returns the position to which the content must be scrolled so that a child lies at the origin of the viewport's parent.
    /// </summary>
    public static Vector2 GetContentPositionToBringChildIntoView(this ScrollView scrollRect, RectTransform child)
    {
        StackLayout.UpdateAll(scrollRect.World);
        var position = scrollRect.Viewport.LocalPosition + child.LocalPosition;
        return new Vector2(-position.X, -position.Y);
    }
}
