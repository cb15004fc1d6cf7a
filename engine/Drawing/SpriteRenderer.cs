using System.Numerics;

namespace Engine;

/// <summary>Draws a sprite at its object's place; it is seen from behind too.</summary>
public sealed class SpriteRenderer : Renderer, ITinted
{
    public Sprite? Sprite { get; set; }

    /// <summary>Multiplied with the sprite's own colours.</summary>
    public Color Color { get; set; } = Color.White;

    /// <summary>A second factor of the opacity, by which all pictures of a figure fade together and keep their colours.</summary>
    public float AlphaFactor { get; set; } = 1;

    public bool FlipX { get; set; }
    public bool FlipY { get; set; }

    /// <summary>World units of the whole picture; null for its natural size. A nine-slice sprite keeps the size of its edges.</summary>
    public Vector2? Size { get; set; }

    public override void Draw(DrawList list, Camera camera)
    {
        var tint = Color.WithAlpha(Color.A * AlphaFactor);
        if (Sprite is not null && tint.A > 0) list.Sprite(DrawOrder, Sprite, Transform.ToWorld, tint, Material, Size, FlipX, FlipY);
    }
}

public static class SceneObjectPictures
{
    /// <summary>Adds a renderer that shows a sprite in front of everything with a lower order.</summary>
    public static SpriteRenderer AddSprite(this SceneObject thing, Sprite? sprite, int order) =>
        thing.AddComponent<SpriteRenderer>(picture => (picture.Sprite, picture.SortingOrder) = (sprite, order));
}
