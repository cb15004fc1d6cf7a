using System.Numerics;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;

namespace Engine;

/// <summary>A vertex of a quad, in the memory layout that the graphics card reads.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct DrawVertex
{
    public Vector3 Position;

    /// <summary>Texture coordinates, 0 to 1 from the upper left corner.</summary>
    public Vector2 Uv;

    /// <summary>The tint: red, green, blue and alpha, a byte each, red first in memory.</summary>
    public uint Color;

    /// <summary>
    /// For sprites: the position of the vertex within the picture, 0 to 1 from its lower left corner. Needed by shader effects.
    /// For letters: the factor and the summand that convert a value of the distance field to an opacity.
    /// </summary>
    public Vector2 Local;

    /// <summary>Packs a colour into four bytes, as <see cref="Color"/> needs it.</summary>
    public static uint Pack(Engine.Color color)
    {
        var channels = Vector128.Create(color.R, color.G, color.B, color.A);
        var clamped = Vector128.Clamp(channels, Vector128<float>.Zero, Vector128<float>.One);
        var bytes = Vector128.ConvertToInt32(clamped * 255f + Vector128.Create(0.5f));
        return (uint)(bytes[0] | bytes[1] << 8 | bytes[2] << 16 | bytes[3] << 24);
    }
}

public enum DrawKind : byte
{
    Picture,
    Text,

    /// <summary>
    /// Start of a mask. It affects the items up to the matching <see cref="MaskEnd"/>, except those with MaskInteraction.None.
    /// </summary>
    MaskBegin,
    MaskEnd,
}

/// <summary>Quads of one texture that are drawn together.</summary>
public struct DrawItem
{
    public DrawKind Kind;
    public MaskInteraction Mask;
    public Texture Texture;
    public Material? Material;

    /// <summary>The clipping area of this item, as an index into <see cref="DrawList.Clips"/>; 0 for none.</summary>
    public int Clip;

    public int FirstVertex;
    public int QuadCount;
}

/// <summary>A clipping area: a rectangle of the screen, and optionally a shape within it. Nothing is drawn outside.</summary>
public struct DrawClip
{
    /// <summary>Index of the clipping area that contains this one; 0 for none.</summary>
    public int Parent;

    /// <summary>The clipping rectangle in pixels from the lower left corner. It lies within the parent's rectangle.</summary>
    public Rect Pixels;

    /// <summary>A texture whose opaque parts are the visible area; null for the whole rectangle.</summary>
    public Texture? Shape;
    public int FirstVertex;
    public int QuadCount;
}

/// <summary>
/// The items that one camera draws: <see cref="ItemCount"/> items in drawing order, from index <see cref="FirstItem"/> on.
/// </summary>
public struct DrawView
{
    public Camera Camera;
    public Matrix4x4 WorldToClip;

    /// <summary>The drawn part of the camera's viewport, in pixels from the lower left corner of the screen or target texture.</summary>
    public Rect Pixels;

    public int FirstItem;
    public int ItemCount;
}
