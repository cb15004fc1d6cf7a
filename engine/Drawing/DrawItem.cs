using System.Numerics;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;

namespace Engine;

/// <summary>One corner of a quad, as the graphics card reads it.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct DrawVertex
{
    public Vector3 Position;

    /// <summary>The point on the texture, 0 to 1 from the upper left corner.</summary>
    public Vector2 Uv;

    /// <summary>Red, green, blue and alpha, a byte each, red first in memory; multiplied with the texture.</summary>
    public uint Color;

    /// <summary>
    /// For pictures: the point within the whole picture, 0 to 1 from its lower left corner.
    /// For letters: the factor and the summand that turn a distance from the texture into an opacity.
    /// </summary>
    public Vector2 Local;

    /// <summary>The colour as <see cref="Color"/> holds it.</summary>
    public static uint Pack(Engine.Color color)
    {
        var channels = Vector128.Create(color.R, color.G, color.B, color.A);
        var bytes = Vector128.ConvertToInt32(Vector128.Clamp(channels, Vector128<float>.Zero, Vector128<float>.One) * 255f + Vector128.Create(0.5f));
        return (uint)(bytes[0] | bytes[1] << 8 | bytes[2] << 16 | bytes[3] << 24);
    }
}

public enum DrawKind : byte
{
    Picture,
    Text,

    /// <summary>From here to <see cref="MaskEnd"/>, the mask's shape applies to items that interact with masks.</summary>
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

    /// <summary>The clipping that holds here: an index into <see cref="DrawList.Clips"/>, 0 for none.</summary>
    public int Clip;

    public int FirstVertex;
    public int QuadCount;
}

/// <summary>An area outside of which nothing is drawn: an axis-aligned rectangle of the screen, and perhaps a shape in it.</summary>
public struct DrawClip
{
    /// <summary>The clipping around this one, which holds too; 0 for none.</summary>
    public int Parent;

    /// <summary>In pixels from the lower left corner, already cut by the parent's.</summary>
    public Rect Pixels;

    /// <summary>The texture whose inked parts stay visible; null for a plain rectangle.</summary>
    public Texture? Shape;
    public int FirstVertex;
    public int QuadCount;
}

/// <summary>What one camera sees: a range of items in the drawing order.</summary>
public struct DrawView
{
    public Camera Camera;
    public Matrix4x4 WorldToClip;

    /// <summary>In pixels from the lower left corner.</summary>
    public Rect Pixels;

    public int FirstItem;
    public int ItemCount;
}
