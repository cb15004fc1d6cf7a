using Desktop;

namespace Tests;

/// <summary>Packs texture pages of different sizes into layers of equal size.</summary>
public sealed class PageAllocatorTests
{
    private readonly record struct PlacedPage(PagePosition Place, int Width, int Height)
    {
        public bool Overlaps(PlacedPage other) => Place.Layer == other.Place.Layer
            && Place.X < other.Place.X + other.Width && other.Place.X < Place.X + Width
            && Place.Y < other.Place.Y + other.Height && other.Place.Y < Place.Y + Height;

        public bool IsInside => Place.X + Width <= PageAllocator.LayerSize && Place.Y + Height <= PageAllocator.LayerSize;
    }

    [Fact]
    public void Texture_pages_never_overlap_and_give_their_room_back()
    {
        var random = new Random(7);
        var allocator = new PageAllocator();
        var placed = new List<PlacedPage>();
        for (var i = 0; i < 400; i++)
        {
            if (i % 3 == 2)
            {
                var gone = placed[random.Next(placed.Count)];
                allocator.Free(gone.Place, gone.Width, gone.Height);
                placed.Remove(gone);
                continue;
            }
            var (width, height) = (random.Next(1, PageAllocator.LayerSize + 1), random.Next(1, 600));
            var page = new PlacedPage(allocator.ReserveOrGrow(width, height), width, height);
            Assert.True(page.IsInside);
            Assert.DoesNotContain(placed, page.Overlaps);
            placed.Add(page);
        }
        foreach (var page in placed) allocator.Free(page.Place, page.Width, page.Height);
        Assert.Equal(0, allocator.ReservedCells);
    }

    [Fact]
    public void Layers_are_filled_before_more_are_added()
    {
        var allocator = new PageAllocator();
        for (var i = 0; i < 8; i++) allocator.ReserveOrGrow(512, 508);
        Assert.Equal(2, allocator.Layers);
        Assert.Null(allocator.Reserve(1, 1));
    }
}
