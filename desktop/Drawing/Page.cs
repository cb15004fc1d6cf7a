using System.Numerics;

namespace Desktop;

/// <summary>Layers of one size on the card. All that lies on one shelf can be drawn without a change of texture.</summary>
internal sealed unsafe class Shelf
{
    /// <summary>Sprites keep four pixels apart, so that two halvings don't mix neighbours.</summary>
    public const int Halvings = 2;

    /// <summary>
    /// How much later than the card would, in halvings, a smaller copy is taken. At two thirds of the stored size, as in a
    /// window of 1280 x 720, the full one is still sharper and doesn't flicker.
    /// </summary>
    public const float Sharpness = 0.6f;

    private int used;

    public Shelf(int width, int height, int layers, int halvings)
    {
        (Width, Height, Layers) = (width, height, layers);
        uint id;
        Gl.GenTextures(1, &id);
        Id = id;
        Gl.BindTexture(Gl.Texture2DArray, Id);
        for (var level = 0; level <= halvings; level++)
            Gl.TexImage3D(Gl.Texture2DArray, level, Gl.Rgba8, width >> level, height >> level, layers, 0, Gl.Rgba, Gl.UnsignedByte, null);
        Gl.TexParameter(Gl.Texture2DArray, Gl.MaxLevel, halvings);
        Gl.TexParameter(Gl.Texture2DArray, Gl.MinFilter, halvings > 0 ? Gl.LinearMipmapLinear : Gl.Linear);
        Gl.TexParameter(Gl.Texture2DArray, Gl.MagFilter, Gl.Linear);
        Gl.TexParameterFloat(Gl.Texture2DArray, Gl.LodBias, -Sharpness);
        Gl.TexParameter(Gl.Texture2DArray, Gl.WrapS, Gl.ClampToEdge);
        Gl.TexParameter(Gl.Texture2DArray, Gl.WrapT, Gl.ClampToEdge);
    }

    public uint Id { get; }
    public int Width { get; }
    public int Height { get; }
    public int Layers { get; }
    public bool Full => used == Layers;

    public int TakeLayer() => used++;

    public void Upload(int layer, int halving, int width, int height, ReadOnlySpan<byte> pixels)
    {
        Gl.BindTexture(Gl.Texture2DArray, Id);
        fixed (byte* data = pixels)
            Gl.TexSubImage3D(Gl.Texture2DArray, halving, 0, 0, layer, width, height, 1, Gl.Rgba, Gl.UnsignedByte, data);
    }

    public void Delete()
    {
        var id = Id;
        Gl.DeleteTextures(1, &id);
    }
}

/// <summary>Where on the card a texture lies.</summary>
internal sealed class Page(TextureStore store, Shelf shelf, int layer, Vector2 share)
{
    public TextureStore Store { get; } = store;
    public Shelf Shelf { get; } = shelf;
    public int Layer { get; } = layer;

    /// <summary>How much of the shelf's width and height it fills.</summary>
    public Vector2 Share { get; } = share;

    /// <summary>Which <see cref="Engine.Texture.Version"/> the card has.</summary>
    public int Version { get; set; }

    /// <summary>The framebuffer that draws into it, once there is one.</summary>
    public uint Framebuffer { get; set; }
}
