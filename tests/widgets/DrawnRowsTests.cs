using Engine;
using FumbleStar;

namespace Tests;

/// <summary>Rows, cards and tiles that repeat a drawn pattern.</summary>
public sealed class DrawnRowsTests : InterfaceFixture
{
    /// <summary>Offsets of the third and the seventh row from the first, in row sizes.</summary>
    [Theory]
    [InlineData("league-table/rows", "row-5", 0, 2, 0, 6)]
    [InlineData("flag-choice/flags", "flag-chile", 2, 0, 1, 1)]
    [InlineData("draft/draft-cards", "draft-card-1", 2, 0, 6, 0)]
    public void Rows_follow_the_drawn_layout(string box, string pattern, int x3, int y3, int x7, int y7)
    {
        var names = box.Split('/');
        var rows = Widgets.DrawnPart(Canvas.Transform, names[0])[names[1]].Rows();
        List<DrawnPart> made = [];
        for (var i = 0; i < 7; i++) rows.Add(pattern, made.Add);
        Frames(0.1);
        Assert.Equal((x3, y3, x7, y7), (Steps(2).X, Steps(2).Y, Steps(6).X, Steps(6).Y));

        (int X, int Y) Steps(int i)
        {
            var way = (made[i].Box.AnchoredPosition - made[0].Box.AnchoredPosition) / made[0].Box.Size;
            return ((int)MathF.Round(way.X * 0.93f), (int)MathF.Round(-way.Y * 0.93f)); // allows for the gaps between rows
        }
    }

    [Fact]
    public void Only_visible_rows_are_created_and_refilling_them_keeps_the_selection()
    {
        var table = Widgets.DrawnPart(Canvas.Transform, "league-table")["league-table"];
        var rows = table.Rows("rows");
        var made = 0;
        for (var time = 0; time < 2; time++)
        {
            Assert.Same(rows, table.Rows("rows"));
            rows.Clear();
            made = 0;
            for (var i = 0; i < 100; i++)
            {
                var number = i;
                rows.Add("row-5", row =>
                {
                    made++;
                    row.Object.Name = $"{number}";
                    Box<Button>(row.Box, "press", 0, 0, 40, 40);
                });
            }
            Frames(0.1);
            if (time == 0) rows.GetComponentsInChildren<Button>()[3].Select();
        }
        Assert.InRange(made, 12, 40);
        Assert.Equal("3", World.Interface.Selected?.Transform.Parent?.Object.Name);
        rows.ScrollTo(80);
        Frames(1);
        Assert.Contains(rows.GetComponentsInChildren<Button>(), static button => button.Transform.Parent!.Object.Name == "85");
    }

    [Fact]
    public void Refilled_rows_take_no_focus_once_the_user_has_moved_on()
    {
        var rows = Widgets.DrawnPart(Canvas.Transform, "league-table")["league-table"].Rows("rows");
        Fill(4);
        rows.GetComponentsInChildren<Button>()[3].Select();
        Fill(2);
        Box<Button>(Canvas.Transform, "elsewhere", 0, 0, 40, 40).Select();
        Frames(0.1);
        World.Interface.Select(null);
        Fill(4);
        Assert.Null(World.Interface.Selected);

        void Fill(int count)
        {
            rows.Clear();
            for (var i = 0; i < count; i++) rows.Add("row-5", static row => Box<Button>(row.Box, "press", 0, 0, 40, 40));
            Frames(0.1);
        }
    }
}
