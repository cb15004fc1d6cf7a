using Engine;

namespace Desktop;

/// <summary>
/// Texture arrays that several pages share, so that few draw calls are needed. Unused parts take as much memory as used ones. So new arrays
/// are no larger than needed, and sparse ones are merged.
/// </summary>
internal sealed class SharedTextureArrays
{
    /// <summary>
    /// An array is sparse if less than FullShare of it is in use. Sparse arrays are merged if that frees at least LeastFreedLayers layers.
    /// A layer has about 5 MB.
    /// </summary>
    private const float FullShare = 0.9f;
    private const int LeastFreedLayers = 4;

    private const int PagesMovedPerFrame = 4; // limit that keeps frames short; a page has about a megabyte

    private readonly List<TextureArray> arrays = [];
    private readonly List<TexturePage> pages = [];
    private readonly Queue<(TexturePage Page, PagePosition Place)> moves = new();
    private TextureArray? mergedArray;

    public int Layers => arrays.Sum(static array => array.Allocator!.Layers);

    /// <summary>Reserves room for a texture in one of the arrays. Returns null if no array has room.</summary>
    public (TextureArray Array, PagePosition Place)? Reserve(Texture texture)
    {
        foreach (var array in arrays)
            if (array.Allocator!.Reserve(texture.Width, texture.Height) is { } place) return (array, place);
        return null;
    }

    /// <summary>Adds an array with room for all these pages.</summary>
    public void AddArrayFor(IEnumerable<Texture> textures)
    {
        var (room, places) = (new PageAllocator(), new List<(PagePosition Place, Texture Texture)>());
        foreach (var texture in textures.OrderByDescending(static texture => texture.Height))
            places.Add((room.ReserveOrGrow(texture.Width, texture.Height), texture));
        foreach (var (place, texture) in places) room.Free(place, texture.Width, texture.Height);
        arrays.Add(new TextureArray(room));
    }

    public void Add(TexturePage page) => pages.Add(page);

    /// <summary>Frees the positions of pages that are no longer needed. Returns true if there were any.</summary>
    public bool Free(Func<TexturePage, bool> isDone)
    {
        foreach (var page in pages)
        {
            if (!isDone(page)) continue;
            page.IsFreed = true;
            page.FreePosition();
        }
        return pages.RemoveAll(static page => page.IsFreed) > 0;
    }

    /// <summary>Deletes empty arrays, and starts to merge sparse ones.</summary>
    public void Tidy()
    {
        if (mergedArray is not null) return;
        DeleteEmpty();
        var sparse = arrays.Where(static array => array.Allocator!.ReservedCells < array.Allocator.Cells * FullShare).ToHashSet();
        var room = new PageAllocator();
        foreach (var page in pages.Where(page => sparse.Contains(page.Array)).OrderByDescending(static page => page.Height))
            moves.Enqueue((page, room.ReserveOrGrow(page.Width, page.Height)));
        if (sparse.Sum(static array => array.Allocator!.Layers) - room.Layers < LeastFreedLayers) moves.Clear();
        else arrays.Insert(0, mergedArray = new TextureArray(room));
    }

    /// <summary>
    /// Moves the next few pages to the merged array. Returns true when the last one has been moved; false before, and if no arrays are
    /// being merged.
    /// </summary>
    public bool MoveNextPages()
    {
        if (mergedArray is null) return false;
        for (var i = 0; i < PagesMovedPerFrame && moves.TryDequeue(out var move); i++)
        {
            if (move.Page.IsFreed) mergedArray.Allocator!.Free(move.Place, move.Page.Width, move.Page.Height);
            else move.Page.MoveTo(mergedArray, move.Place);
        }
        if (moves.Count > 0) return false;
        mergedArray = null;
        DeleteEmpty();
        return true;
    }

    private void DeleteEmpty()
    {
        foreach (var array in arrays.Where(static array => array.Allocator!.ReservedCells == 0)) array.Delete();
        arrays.RemoveAll(static array => array.Allocator!.ReservedCells == 0);
    }
}
