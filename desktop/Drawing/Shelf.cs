using System.Numerics;

namespace Desktop;

/// <summary>Layers of one size on the card. All that lies on one shelf can be drawn without a change of texture.</summary>
internal sealed unsafe class Shelf
{
    /// <summary>
    /// How much later than the card would, in halvings, it takes a smaller copy: only below about half the size. At two
    /// thirds, as in a window of 1280 x 720, the full one is sharper and doesn't flicker yet.
    /// </summary>
    public const float Sharpness = 0.4f;

    private readonly uint kind;
    private int used;

    /// <param name="halvings">How often its pages are stored again at half the size, for pictures that are shown small.</param>
    public Shelf(int width, int height, int layers, int halvings)
        : this(Gl.Texture2DArray, width, height, layers)
    {
        // All settings come first: a driver that learns of the smaller copies too late moves the whole shelf.
        Gl.TexParameter(Gl.Texture2DArray, Gl.MaxLevel, halvings);
        // Where the processor draws, blending two copies would cost half as much again, and nobody sees it.
        Gl.TexParameter(Gl.Texture2DArray, Gl.MinFilter, Gl.LinearMipmapNearest);
        Gl.TexParameterFloat(Gl.Texture2DArray, Gl.LodBias, -Sharpness);
        for (var level = 0; level <= halvings; level++)
            Gl.TexImage3D(Gl.Texture2DArray, level, Gl.Rgba8, Math.Max(1, width >> level), Math.Max(1, height >> level), layers, 0, Gl.Rgba, Gl.UnsignedByte, null);
    }

    private Shelf(uint kind, int width, int height, int layers)
    {
        (this.kind, Width, Height, Layers) = (kind, width, height, layers);
        uint id;
        Gl.GenTextures(1, &id);
        Id = id;
        Bind();
        Gl.TexParameter(kind, Gl.MagFilter, Gl.Linear);
        Gl.TexParameter(kind, Gl.WrapS, Gl.ClampToEdge);
        Gl.TexParameter(kind, Gl.WrapT, Gl.ClampToEdge);
    }

    /// <summary>
    /// A plain texture for one page that fills much of the screen and is never shown small. Where the processor draws,
    /// it is looked up much faster than a layer among others.
    /// </summary>
    public static Shelf Plain(int width, int height, ReadOnlySpan<uint> pixels)
    {
        var shelf = new Shelf(Gl.Texture2D, width, height, 1);
        Gl.TexParameter(Gl.Texture2D, Gl.MaxLevel, 0);
        Gl.TexParameter(Gl.Texture2D, Gl.MinFilter, Gl.Linear);
        fixed (uint* data = pixels) Gl.TexImage2D(Gl.Texture2D, 0, Gl.Rgba8, width, height, 0, Gl.Rgba, Gl.UnsignedByte, data);
        return shelf;
    }

    /// <summary>A shelf for one picture that is made in play. Nothing lies beside it, so it can be shown as small as one likes.</summary>
    public static Shelf ForOne(int width, int height) => new(width, height, 1, BitOperations.Log2((uint)Math.Max(width, height)));

    public uint Id { get; }
    public int Width { get; }
    public int Height { get; }
    public int Layers { get; }
    public bool IsPlain => kind == Gl.Texture2D;
    public bool Full => used == Layers;

    public int TakeLayer() => used++;

    public void Bind() => Gl.BindTexture(kind, Id);

    public void Upload(int layer, int halving, int width, int height, ReadOnlySpan<uint> pixels)
    {
        Bind();
        fixed (uint* data = pixels)
            Gl.TexSubImage3D(Gl.Texture2DArray, halving, 0, 0, layer, width, height, 1, Gl.Rgba, Gl.UnsignedByte, data);
    }

    /// <summary>Lets the card make the smaller copies of all layers anew.</summary>
    public void Halve()
    {
        Bind();
        Gl.GenerateMipmap(Gl.Texture2DArray);
    }

    public void Delete()
    {
        var id = Id;
        Gl.DeleteTextures(1, &id);
    }
}
