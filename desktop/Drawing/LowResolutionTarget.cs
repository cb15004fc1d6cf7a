using System.Numerics;
using Raylib_cs;
using Rect = Engine.Rect;

namespace Desktop;

/// <summary>Low-resolution render target, which is scaled up to the window. Software rendering is faster with fewer pixels.</summary>
internal sealed unsafe class LowResolutionTarget : IDisposable
{
    private TextureArray? texture;
    private uint framebuffer;
    private Rect window;

    /// <summary>True if a picture has been drawn that is not in the window yet.</summary>
    public bool HasPendingPicture { get; private set; }

    /// <summary>Makes this the render target. Returns the scale: pixels of this target per pixel of the window.</summary>
    public Vector2 Select(Rect window, float detail)
    {
        (this.window, HasPendingPicture) = (window, true);
        var (width, height) = ((int)MathF.Round(window.Width * detail), (int)MathF.Round(window.Height * detail));
        if ((texture?.Width, texture?.Height) != (width, height)) Recreate(width, height);
        Rlgl.EnableFramebuffer(framebuffer);
        return texture!.Size / window.Size;
    }

    private void Recreate(int width, int height)
    {
        Dispose();
        texture = new TextureArray(width, height, layers: 1, mipmaps: 0);
        framebuffer = Rlgl.LoadFramebuffer();
        Rlgl.EnableFramebuffer(framebuffer);
        Gl.FramebufferTextureLayer(Gl.Framebuffer, Gl.ColorAttachment, texture.Id, 0, 0);
    }

    /// <summary>Scales the picture up to the window.</summary>
    public void CopyToWindow()
    {
        HasPendingPicture = false;
        Rlgl.DisableScissorTest();
        Rlgl.DisableFramebuffer();
        Rlgl.BindFramebuffer(Gl.ReadFramebuffer, framebuffer);
        Gl.BlitFramebuffer(0, 0, texture!.Width, texture.Height,
            (int)window.X, (int)window.Y, (int)window.Right, (int)window.Top, Gl.ColorBuffer, Gl.Linear);
        Rlgl.DisableFramebuffer();
    }

    public void Dispose()
    {
        if (texture is null) return;
        Rlgl.UnloadFramebuffer(framebuffer);
        texture.Delete();
        texture = null;
    }
}
