using Engine;

namespace Tests;

public class StackLayoutTests : InterfaceFixture
{
    [Fact]
    public void A_stack_places_its_active_children_in_a_line_and_grows_with_them()
    {
        var list = Box<StackLayout>(Canvas.Transform, "list", 100, 200, 0, 0);
        (list.Vertical, list.Spacing) = (true, 10);
        list.RectTransform.Pivot = Anchors.UpperLeft;
        var title = Box(list.Transform, "title", 0, 0, 300, 40);
        var row = new SceneObject("row", list.Transform).AddComponent<StackLayout>(static row => row.Spacing = 20).Sized(0, 50);
        var first = Box(row.Transform, "first", 0, 0, 80, 50);
        Box(row.Transform, "hidden", 0, 0, 80, 50).Object.SetActive(false);
        var last = Box(row.Transform, "last", 0, 0, 60, 50);
        World.RunFrame(0);
        Assert.Equal(("100 200 300 40", "100 250 80 50", "200 250 60 50"),
            (PlaceOf(title.RectTransform), PlaceOf(first.RectTransform), PlaceOf(last.RectTransform)));
        Assert.Equal((100, 160), (list.RectTransform.Size.Y, row.RectTransform.Size.X));
    }
}
