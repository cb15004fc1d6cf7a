namespace Engine;

/// <summary>
/// A picture that the graphics card will hold. The engine only knows its name and size; the program that draws
/// loads the pixels when the texture is first drawn.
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

    /// <summary>Four bytes a pixel, rows from the top, for a picture made in play; null for one read from built content.</summary>
    public byte[]? Pixels { get; init; }

    /// <summary>True if its pictures are never drawn much smaller than they are stored, so that it needs no mipmaps.</summary>
    public bool HasNoMipmaps { get; init; }

    /// <summary>A camera draws into it.</summary>
    public bool IsCameraTarget { get; internal set; }

    /// <summary>Belongs to the program that draws, which stores here where the texture is on the card.</summary>
    public object? RendererData { get; set; }
}
