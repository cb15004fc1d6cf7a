using System.Numerics;

namespace Desktop;

/// <summary>Where a page begins on a shelf, in pixels, and the cells that it takes of the layer, a bit each.</summary>
internal readonly record struct ShelfPlace(int Layer, int X = 0, int Y = 0, ulong Cells = 0);

/// <summary>
/// Layers of one size on the card. All that lies on one shelf can be drawn without a change of texture. A layer is parted into eight by eight cells, so
/// that small pages lie beside each other.
/// </summary>
internal sealed unsafe class Shelf
{
    /// <summary>
    /// How much later than the card would, in halvings, it takes a smaller copy: only below about half the size. At two
    /// thirds, as in a window of 1280 x 720, the full one is sharper and doesn't flicker yet.
    /// </summary>
    public const float Sharpness = 0.4f;

    private const int Side = 8;

    private readonly uint format;
    private readonly ulong[] taken;

    /// <param name="halvings">How often its pages are stored again at half the size, for pictures that are shown small.</param>
    /// <param name="gray">Stores one byte a pixel, which is read as all four channels.</param>
    public Shelf(int width, int height, int layers, int halvings, bool gray = false)
    {
        format = gray ? Gl.Red : Gl.Rgba;
        (Width, Height, taken) = (width, height, new ulong[layers]);
        uint id;
        Gl.GenTextures(1, &id);
        Id = id;
        Gl.BindTexture(Gl.Texture2DArray, Id);
        Gl.TexParameter(Gl.Texture2DArray, Gl.MaxLevel, halvings);
        // Where the processor draws, blending two copies would cost half as much again, and nobody sees it.
        Gl.TexParameter(Gl.Texture2DArray, Gl.MinFilter, Gl.LinearMipmapNearest);
        Gl.TexParameter(Gl.Texture2DArray, Gl.MagFilter, Gl.Linear);
        Gl.TexParameterFloat(Gl.Texture2DArray, Gl.LodBias, -Sharpness);
        Gl.TexParameter(Gl.Texture2DArray, Gl.WrapS, Gl.ClampToEdge);
        Gl.TexParameter(Gl.Texture2DArray, Gl.WrapT, Gl.ClampToEdge);
        if (gray)
            foreach (var channel in Gl.Swizzles) Gl.TexParameter(Gl.Texture2DArray, channel, (int)Gl.Red);
        // Room comes last: a driver that learns of the smaller copies too late moves the whole shelf.
        for (var level = 0; level <= halvings; level++)
            Gl.TexImage3D(Gl.Texture2DArray, level, gray ? Gl.Red8 : Gl.Rgba8, Math.Max(1, width >> level), Math.Max(1, height >> level), layers, 0, format, Gl.UnsignedByte, null);
    }

    /// <summary>A shelf for one picture that is made in play. Nothing lies beside it, so it can be shown as small as one likes.</summary>
    public static Shelf ForOne(int width, int height) => new(width, height, 1, BitOperations.Log2((uint)Math.Max(width, height)));

    public uint Id { get; }
    public int Width { get; }
    public int Height { get; }
    public int Layers => taken.Length;
    public Vector2 Size => new(Width, Height);

    /// <summary>Takes room for a page, or gives null where there is none.</summary>
    public ShelfPlace? Take(int width, int height)
    {
        var (across, down) = (CellsOf(width, Width), CellsOf(height, Height));
        for (var layer = 0; layer < taken.Length; layer++)
            for (var y = 0; y <= Side - down; y++)
                for (var x = 0; x <= Side - across; x++)
                {
                    var cells = Cells(x, y, across, down);
                    if ((taken[layer] & cells) != 0) continue;
                    taken[layer] |= cells;
                    return new ShelfPlace(layer, x * Width / Side, y * Height / Side, cells);
                }
        return null;
    }

    public void GiveBack(ShelfPlace place) => taken[place.Layer] &= ~place.Cells;

    /// <summary>Cells that a page needs on a layer of this size.</summary>
    public static int CellsFor(int width, int height, int layerSize) => CellsOf(width, layerSize) * CellsOf(height, layerSize);

    public const int CellsOfLayer = Side * Side;

    private static int CellsOf(int length, int whole) => (length * Side + whole - 1) / whole;

    private static ulong Cells(int x, int y, int across, int down)
    {
        var row = ((1UL << across) - 1) << x;
        var cells = 0UL;
        for (var i = y; i < y + down; i++) cells |= row << i * Side;
        return cells;
    }

    public void Upload(ShelfPlace place, int halving, int width, int height, ReadOnlySpan<byte> pixels)
    {
        Gl.BindTexture(Gl.Texture2DArray, Id);
        fixed (byte* data = pixels)
            Gl.TexSubImage3D(Gl.Texture2DArray, halving, place.X >> halving, place.Y >> halving, place.Layer, width, height, 1, format, Gl.UnsignedByte, data);
    }

    /// <summary>Lets the card make the smaller copies of all layers anew.</summary>
    public void Halve()
    {
        Gl.BindTexture(Gl.Texture2DArray, Id);
        Gl.GenerateMipmap(Gl.Texture2DArray);
    }

    public void Delete()
    {
        var id = Id;
        Gl.DeleteTextures(1, &id);
    }
}
