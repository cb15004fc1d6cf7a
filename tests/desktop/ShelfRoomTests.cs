using Desktop;

namespace Tests;

/// <summary>Pages lie beside each other on the graphics card.</summary>
public sealed class ShelfRoomTests
{
    private readonly record struct Lying(ShelfPlace Place, int Width, int Height)
    {
        public bool Overlaps(Lying other) => Place.Layer == other.Place.Layer
            && Place.X < other.Place.X + other.Width && other.Place.X < Place.X + Width
            && Place.Y < other.Place.Y + other.Height && other.Place.Y < Place.Y + Height;

        public bool IsInside => Place.X + Width <= ShelfRoom.LayerSize && Place.Y + Height <= ShelfRoom.LayerSize;
    }

    [Fact]
    public void Pages_of_all_sizes_come_and_go_and_never_share_a_place()
    {
        var random = new Random(7);
        var room = new ShelfRoom();
        var lying = new List<Lying>();
        for (var i = 0; i < 400; i++)
        {
            if (i % 3 == 2)
            {
                var gone = lying[random.Next(lying.Count)];
                room.GiveBack(gone.Place, gone.Width, gone.Height);
                lying.Remove(gone);
                continue;
            }
            var (width, height) = (random.Next(1, ShelfRoom.LayerSize + 1), random.Next(1, 600));
            var page = new Lying(room.TakeOrGrow(width, height), width, height);
            Assert.True(page.IsInside);
            Assert.DoesNotContain(lying, page.Overlaps);
            lying.Add(page);
        }
        foreach (var page in lying) room.GiveBack(page.Place, page.Width, page.Height);
        Assert.Equal(0, room.TakenCells);
    }

    [Fact]
    public void Layers_are_filled_before_more_are_added()
    {
        var room = new ShelfRoom();
        for (var i = 0; i < 8; i++) room.TakeOrGrow(512, 508);
        Assert.Equal(2, room.Layers);
        Assert.Null(room.Take(1, 1));
    }
}
