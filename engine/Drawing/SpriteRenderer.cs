using System.Numerics;

namespace Engine;

/// <summary>Draws a sprite at the position of its object. It is visible from both sides.</summary>
public sealed class SpriteRenderer : Renderer, ITinted
{
    public Sprite? Sprite { get; set; }

    /// <summary>Tint, which is multiplied with the colours of the sprite.</summary>
    public Color Color { get; set; } = Color.White;

    /// <summary>A second factor for the opacity, by which all sprites of a figure can be faded without changing their colours.</summary>
    public float AlphaFactor { get; set; } = 1;

    public bool FlipX { get; set; }
    public bool FlipY { get; set; }

    /// <summary>Size in local space; null for the natural size. A nine-slice sprite keeps the size of its edges.</summary>
    public Vector2? Size { get; set; }

    /// <summary>
    /// Finds the horizontal strip of this sprite that nearer planes hide, so that it isn't drawn. Null to draw the whole sprite. Ignored
    /// for sprites with an effect. Can't be combined with Size, FlipX or FlipY.
    /// </summary>
    public PlaneOcclusion? Occlusion { get; set; }

    public override void Draw(DrawList list, Camera camera)
    {
        var tint = Color.WithAlpha(Color.A * AlphaFactor);
        if (Sprite is null || tint.A <= 0) return;
        if (Occlusion is null || Material is not null)
            list.Sprite(DrawOrder, Sprite, Transform.ToWorld, tint, Material, Size, FlipX, FlipY);
        else
            list.SpriteWithout(Occlusion.HiddenRows(Transform.ToWorld, camera), DrawOrder, Sprite, Transform.ToWorld, tint);
    }
}

public static class SceneObjectPictures
{
    /// <summary>Adds a component that draws a sprite with the given sorting order.</summary>
    public static SpriteRenderer AddSprite(this SceneObject thing, Sprite? sprite, int order) =>
        thing.AddComponent<SpriteRenderer>(picture => (picture.Sprite, picture.SortingOrder) = (sprite, order));
}
