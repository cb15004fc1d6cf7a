namespace Engine;

/// <summary>
/// A texture. Usually the engine has only its name and size, and the <see cref="IPainter"/> loads the pixels from a file.
/// </summary>
public sealed class Texture(string name, int width, int height)
{
    /// <summary>One white pixel, for plain surfaces.</summary>
    public static readonly Texture White = new("White", 1, 1) { Pixels = [255, 255, 255, 255] };

    public string Name { get; } = name;
    public int Width { get; } = width;
    public int Height { get; } = height;

    /// <summary>Converts a rectangle from pixels to shares of the width and height.</summary>
    public Rect ToUv(Rect pixels) => new(pixels.X / Width, pixels.Y / Height, pixels.Width / Width, pixels.Height / Height);

    /// <summary>
    /// Pixels of a texture that was created at run time: four bytes each, rows from the top. Null if they are in a file, or if a camera
    /// draws them.
    /// </summary>
    public byte[]? Pixels { get; init; }

    /// <summary>True if the texture needs no mipmaps, because its sprites are never drawn much smaller than their full size.</summary>
    public bool HasNoMipmaps { get; init; }

    /// <summary>True if a camera draws to it.</summary>
    public bool IsCameraTarget { get; internal set; }

    /// <summary>Data that the <see cref="IPainter"/> stores for this texture.</summary>
    public object? RendererData { get; set; }
}
