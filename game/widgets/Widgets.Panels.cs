namespace FumbleStar;

public static partial class Widgets
{
    private const float ScrollBarWidth = 32, ScrollBarRoom = ScrollBarWidth + 8; // the room includes the gap between rows and bar

    /// <summary>Background panel for other widgets.</summary>
    public static Image Panel(Transform parent) => Picture(parent, "panel");

    /// <summary>Sunken background for rows, cards and numbers.</summary>
    public static Image Well(Transform parent) => Picture(parent, "well");

    /// <summary>Adds an invisible background that catches pointers, so that drags can begin in the gaps between other elements.</summary>
    public static Image PointerCatcher(Transform place)
    {
        var ground = new SceneObject("Ground", place).AddComponent<Image>(static ground => ground.Color = Color.Clear).FillingParent();
        ground.Transform.SetAsFirstSibling();
        return ground;
    }

    /// <summary>A tooltip above an element, with a tip that points down at it.</summary>
    /// <param name="above">Distance between the tooltip and the element.</param>
    public static Image Bubble(Transform element, float above, out RectTransform tip)
    {
        var bubble = Picture(element, "tooltip").Pinned(Anchors.Top);
        bubble.CatchesPointers = false;
        (bubble.RectTransform.Pivot, bubble.RectTransform.AnchoredPosition) = (Anchors.Bottom, new Vector2(0, above));
        tip = Picture(bubble.Transform, "tooltip-tip").Pinned(Anchors.Bottom, 0, -27).RectTransform;
        return bubble;
    }

    /// <summary>A dark layer that blocks pointers from everything behind it.</summary>
    public static Image Shade(Transform parent, string name = "Shade", float alpha = 0.75f)
    {
        var shade = new SceneObject(name, parent).AddComponent<Image>().FillingParent();
        shade.Color = Palette.Well.WithAlpha(alpha);
        return shade;
    }

    /// <summary>
    /// A framed panel with a title, on a dark layer that catches pointers. Add the contents to the returned image. To close the popup, hide
    /// or destroy the image's parent.
    /// </summary>
    /// <param name="close">Called by the cross in the corner; null for no cross.</param>
    public static Image Popup(Transform parent, string title, Action? close = null)
    {
        var shade = Shade(parent, title);
        var frame = Picture(shade.Transform, "popup-frame");
        var plate = Picture(frame.Transform, "popup-title-plate").Pinned(Anchors.Top, 0, -28);
        (frame.Object.Name, plate.Object.Name) = ("popup", "title"); // the popup animation finds its objects by these names
        frame.Object.AddComponent<CanvasGroup>();
        var label = Caption(plate.Transform, title, 40).FillingParent(new Padding(64, 4, 64, 20));
        (label.TextStyle, label.SmallestSize, label.Horizontal) = (TextStyles.OnButton, 20, HorizontalAlignment.Center);
        if (close is not null) CloseButton(frame.Transform).Pinned(Anchors.UpperRight, -28, -28).Clicked.Add(close);
        return frame;
    }

    /// <summary>A vertical list with a scroll bar. Add the rows to its Content.</summary>
    /// <param name="edge">Free space around the rows.</param>
    public static ScrollView ScrollList(Transform parent, float spacing = 8, float edge = 0)
    {
        var scroll = BuildScrollView(parent, Axis.Vertical, out var window);
        window.FillingParent(new Padding(edge, edge, edge + ScrollBarRoom, edge));
        scroll.Content.Object.AddComponent<StackLayout>(rows => (rows.Vertical, rows.Spacing) = (true, spacing));

        var track = Picture(scroll.Transform, "scroll-track");
        track.Anchored(Anchors.LowerRight, Anchors.UpperRight, by: Anchors.Right);
        track.RectTransform.AnchoredPosition = new Vector2(-edge, 0);
        track.RectTransform.SizeDelta = new Vector2(ScrollBarWidth, -2 * edge);
        var thumb = Picture(track.Transform, "scroll-thumb");
        thumb.RectTransform.SetSize(new Vector2(ScrollBarWidth, 0));
        Picture(thumb.Transform, "scroll-grip").Pinned(Anchors.Center);
        scroll.VerticalBar = track.Object.AddComponent<Slider>(bar =>
            (bar.Vertical, bar.Handle, bar.IsSelectable) = (true, thumb.RectTransform, false));
        return scroll;
    }

    /// <summary>A horizontal list that is scrolled by dragging. Add the cards to its Content.</summary>
    public static ScrollView ScrollStrip(Transform parent)
    {
        var scroll = BuildScrollView(parent, Axis.Horizontal, out _);
        scroll.Content.Object.AddComponent<StackLayout>(static cards => cards.Spacing = 16);
        return scroll;
    }

    /// <summary>Makes a rectangle scroll along one axis. Add its elements to the Content of the returned view.</summary>
    public static ScrollView MakeScrollable(RectTransform window, Axis axis)
    {
        PointerCatcher(window);
        return AddScrollView(window, window, axis);
    }

    /// <summary>A clipped window whose contents scroll along one axis.</summary>
    internal static ScrollView BuildScrollView(Transform parent, Axis axis, out RectMask window)
    {
        var place = Box(parent, "Scroll");
        place.SetSize(new Vector2(480, 400));
        // The invisible image lets the user drag between the rows too.
        var ground = new SceneObject("Window", place).AddComponent<Image>(ground => ground.Color = Color.Clear);
        window = ground.Object.AddComponent<RectMask>().FillingParent();
        return AddScrollView(place, window.RectTransform, axis);
    }

    private static ScrollView AddScrollView(RectTransform place, RectTransform window, Axis axis)
    {
        var sideways = axis == Axis.Horizontal;
        var contents = Box(window, "Contents");
        if (sideways) contents.Anchored(Anchors.LowerLeft, Anchors.UpperLeft, by: Anchors.Left);
        else contents.Anchored(Anchors.UpperLeft, Anchors.UpperRight, by: Anchors.Top);
        (contents.AnchoredPosition, contents.SizeDelta) = (default, default);
        return place.Object.AddComponent<ScrollView>(scroll =>
        {
            (scroll.Viewport, scroll.Content) = (window, contents);
            (scroll.Horizontal, scroll.Vertical) = (sideways, !sideways);
        });
    }
}
