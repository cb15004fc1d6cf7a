using System.Numerics;
using Raylib_cs;

namespace Desktop;

/// <summary>A texture in GPU memory: its texture array, and its position there.</summary>
internal sealed class TexturePage(TextureStore store, TextureArray array, PagePosition place, int width, int height)
{
    private uint framebuffer;

    public TextureStore Store { get; } = store;
    public int Width { get; } = width;
    public int Height { get; } = height;
    public TextureArray Array { get; private set; } = array;
    public PagePosition Position { get; private set; } = place;
    public int Layer => Position.Layer;

    /// <summary>The page's size, as a share of a layer of the texture array.</summary>
    public Vector2 UvSize { get; private set; } = new Vector2(width, height) / array.Size;
    /// <summary>The page's upper left corner, in texture coordinates of the array.</summary>
    public Vector2 UvOrigin { get; private set; } = new Vector2(place.X, place.Y) / array.Size;

    /// <summary>Number of the frame in which the page was last drawn or preloaded.</summary>
    public long LastUsed { get; set; }

    /// <summary>Number of the first frame in which no screen needs the page any more; 0 while a screen needs it.</summary>
    public long Released { get; set; }

    /// <summary>True if the page's GPU memory was freed. Another texture may use it now.</summary>
    public bool IsFreed { get; set; }

    /// <summary>Moves the pixels to a reserved position on another shared array.</summary>
    public void MoveTo(TextureArray array, PagePosition place)
    {
        array.CopyFrom(Array, Position, place, Width, Height);
        FreePosition();
        (Array, Position) = (array, place);
        (UvSize, UvOrigin) = (new Vector2(Width, Height) / array.Size, new Vector2(place.X, place.Y) / array.Size);
    }

    public void FreePosition() => Array.Allocator!.Free(Position, Width, Height);

    /// <summary>Makes this page the render target.</summary>
    public unsafe void SelectAsTarget()
    {
        var isNew = framebuffer == 0;
        if (isNew) framebuffer = Rlgl.LoadFramebuffer();
        Rlgl.EnableFramebuffer(framebuffer);
        if (isNew) Gl.FramebufferTextureLayer(Gl.Framebuffer, Gl.ColorAttachment, Array.Id, 0, Layer);
    }

    /// <summary>Makes this page the source of framebuffer copies. <see cref="SelectAsTarget"/> must have been called before.</summary>
    public void SelectAsSource() => Rlgl.BindFramebuffer(Gl.ReadFramebuffer, framebuffer);

    /// <summary>Frees the GPU memory of a page that has its own array.</summary>
    public void Delete()
    {
        if (framebuffer != 0) Rlgl.UnloadFramebuffer(framebuffer);
        Array.Delete();
    }
}
