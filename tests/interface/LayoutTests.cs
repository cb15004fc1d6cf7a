using Engine;

namespace Tests;

/// <summary>Layout of rows and lists.</summary>
public sealed class LayoutTests : InterfaceFixture
{
    private RectTransform Child(Transform parent, float min, float preferred, float flexible = 0, float height = 50)
    {
        var child = new SceneObject("child", parent);
        child.AddComponent<LayoutElement>(element =>
        {
            (element.MinWidth, element.PreferredWidth, element.FlexibleWidth) = (min, preferred, flexible);
            element.PreferredHeight = height;
        });
        return (RectTransform)child.Transform;
    }

    private string[] Places(Transform parent) =>
        [.. Enumerable.Range(0, parent.ChildCount).Select(i => PlaceOf((RectTransform)parent.Child(i)))];

    [Theory]
    // Width of the row; min/preferred/flexible width of each child; expected left and width of each child.
    [InlineData(400, "0/100/0 0/100/0", "10 100, 120 100")]
    [InlineData(400, "0/100/1 0/100/0", "10 270, 290 100")]
    [InlineData(400, "0/100/1 0/100/3", "10 142.5, 162.5 227.5")]
    [InlineData(150, "20/100/0 60/100/0", "10 46.7, 66.7 73.3")]
    [InlineData(80, "20/100/0 60/100/0", "10 20, 40 60")]
    public void A_row_gives_preferred_widths_then_shares_the_rest(float width, string wanted, string expected)
    {
        var row = Box<HorizontalLayout>(Canvas.Transform, "row", 0, 0, width, 100);
        (row.Padding, row.Spacing) = (new Padding(10, 0), 10);
        foreach (var child in wanted.Split(' '))
        {
            var sizes = child.Split('/').Select(float.Parse).ToArray();
            Child(row.Transform, sizes[0], sizes[1], sizes[2]);
        }
        World.RunFrame(0);
        var places = Places(row.Transform).Select(place => place.Split(' '));
        Assert.Equal(expected, string.Join(", ", places.Select(place => $"{place[0]} {place[2]}")));
    }

    [Fact]
    public void A_row_applies_alignment_and_order_and_skips_inactive_or_ignored_children()
    {
        var row = Box<HorizontalLayout>(Canvas.Transform, "row", 0, 0, 500, 200);
        (row.Spacing, row.ChildAlignment, row.Reversed) = (20, Anchors.LowerRight, true);
        var first = Child(row.Transform, 0, 100);
        var second = Child(row.Transform, 0, 60);
        Child(row.Transform, 0, 300).Object.SetActive(false);
        Child(row.Transform, 0, 300).Object.GetComponent<LayoutElement>()!.Ignored = true;
        World.RunFrame(0);
        Assert.Equal(("400 150 100 50", "320 150 60 50"), (PlaceOf(first), PlaceOf(second)));

        second.Object.SetActive(false);
        World.RunFrame(0);
        first.Object.GetComponent<LayoutElement>()!.PreferredWidth = 140;
        World.RunFrame(0);
        Assert.Equal("360 150 140 50", PlaceOf(first));
    }

    [Fact]
    public void A_list_grows_with_wrapped_text_as_soon_as_it_is_rebuilt()
    {
        var list = Box<VerticalLayout>(Canvas.Transform, "list", 0, 0, 300, 10);
        (list.Padding, list.ExpandWidth) = (new Padding(20), true);
        list.Object.AddComponent<SizeFitter>().FitsHeight = true;
        var label = new SceneObject("text", list.Transform).AddComponent<Label>();
        (label.Size, label.Wraps, label.Text) = (20, true, "short");
        Layout.RebuildNow(list.RectTransform);
        var oneLine = list.RectTransform.Size.Y;
        Assert.Equal(260, label.RectTransform.Size.X, 0.1);

        label.Text = "three times as long as what a single line can hold, so that it has to be broken";
        Layout.RebuildNow(list.RectTransform);
        Assert.Equal(oneLine - 40, (list.RectTransform.Size.Y - 40) / Math.Round((list.RectTransform.Size.Y - 40) / (oneLine - 40)), 0.1);
        Assert.True(list.RectTransform.Size.Y > 2.5 * (oneLine - 40));
        Assert.True(label.MeasuredSize.X <= 260);
    }

    private sealed class CountingContent : Component, ILayoutContent
    {
        public int Measurements;

        public LayoutSize WantedSize(Axis axis)
        {
            Measurements++;
            return new LayoutSize(0, 30);
        }
    }

    [Fact]
    public void An_unchanged_layout_is_not_computed_again()
    {
        var outer = Box<VerticalLayout>(Canvas.Transform, "outer", 0, 0, 300, 600);
        var inner = new SceneObject("inner", outer.Transform).AddComponent<HorizontalLayout>();
        var content = new SceneObject("witness", inner.Transform).AddComponent<CountingContent>();
        Frames(0.1);
        Assert.InRange(content.Measurements, 2, 8);
        content.Measurements = 0;
        Frames(0.1);
        Assert.Equal(0, content.Measurements);
        outer.Spacing = 5;
        Frames(0.1);
        Assert.InRange(content.Measurements, 2, 8);
    }
}
