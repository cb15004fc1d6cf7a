using Engine;

namespace Desktop;

/// <summary>
/// Shelves (texture arrays) that pages share, so that nearly everything can be drawn without a change of texture. Empty places take as much
/// memory as full ones, so new shelves are no larger than needed, and sparse ones are merged.
/// </summary>
internal sealed class SharedShelves
{
    /// <summary>
    /// Shelves are merged if less than this share is taken. Merging must free at least so many layers, of five megabytes each.
    /// </summary>
    private const float FullShare = 0.9f;
    private const int LeastFreedLayers = 4;

    private const int MovesPerFrame = 4; // pages per frame, a megabyte each

    private readonly List<Shelf> shelves = [];
    private readonly List<Page> pages = [];
    private readonly Queue<(Page Page, ShelfPlace Place)> moves = new();
    private Shelf? mergedShelf;

    public int Layers => shelves.Sum(static shelf => shelf.Room!.Layers);

    /// <summary>Reserves a place for a page; null if no shelf has room.</summary>
    public (Shelf Shelf, ShelfPlace Place)? Take(Texture texture)
    {
        foreach (var shelf in shelves)
            if (shelf.Room!.Take(texture.Width, texture.Height) is { } place) return (shelf, place);
        return null;
    }

    /// <summary>Adds a shelf that has room for all these pages.</summary>
    public void Extend(IEnumerable<Texture> textures)
    {
        var (room, places) = (new ShelfRoom(), new List<(ShelfPlace Place, Texture Texture)>());
        foreach (var texture in textures.OrderByDescending(static texture => texture.Height)) places.Add((room.TakeOrGrow(texture.Width, texture.Height), texture));
        foreach (var (place, texture) in places) room.GiveBack(place, texture.Width, texture.Height);
        shelves.Add(new Shelf(room));
    }

    public void Add(Page page) => pages.Add(page);

    /// <summary>Frees the places of pages that are done. Returns true if there were any.</summary>
    public bool Free(Func<Page, bool> isDone)
    {
        foreach (var page in pages)
        {
            if (!isDone(page)) continue;
            page.Lost = true;
            page.GiveBackPlace();
        }
        return pages.RemoveAll(static page => page.Lost) > 0;
    }

    /// <summary>Deletes empty shelves, and starts to merge sparse ones.</summary>
    public void Tidy()
    {
        if (mergedShelf is not null) return;
        DropEmpty();
        var sparse = shelves.Where(static shelf => shelf.Room!.TakenCells < shelf.Room.Cells * FullShare).ToHashSet();
        var room = new ShelfRoom();
        foreach (var page in pages.Where(page => sparse.Contains(page.Shelf)).OrderByDescending(static page => page.Height))
            moves.Enqueue((page, room.TakeOrGrow(page.Width, page.Height)));
        if (sparse.Sum(static shelf => shelf.Room!.Layers) - room.Layers < LeastFreedLayers) moves.Clear();
        else shelves.Insert(0, mergedShelf = new Shelf(room));
    }

    /// <summary>Moves a few pages per call, so that no frame takes long. Returns true when the last one has moved.</summary>
    public bool MoveSome()
    {
        if (mergedShelf is null) return false;
        for (var i = 0; i < MovesPerFrame && moves.TryDequeue(out var move); i++)
        {
            if (move.Page.Lost) mergedShelf.Room!.GiveBack(move.Place, move.Page.Width, move.Page.Height);
            else move.Page.MoveTo(mergedShelf, move.Place);
        }
        if (moves.Count > 0) return false;
        mergedShelf = null;
        DropEmpty();
        return true;
    }

    private void DropEmpty()
    {
        foreach (var shelf in shelves.Where(static shelf => shelf.Room!.TakenCells == 0)) shelf.Delete();
        shelves.RemoveAll(static shelf => shelf.Room!.TakenCells == 0);
    }
}
