namespace FumbleStar;

/// <summary>Adds a shadow on the ground, as wide as the sprite of its object.</summary>
public sealed class RenderShadowOn : Component
{
    protected override void OnStart()
    {
        var (renderer, blob) = (GetComponent<SpriteRenderer>()!, Resources.Sprite("Effects", "BlobShadow")!);
        var width = renderer.Size?.X ?? WidthOf(renderer.Sprite!);
        var shadow = new SceneObject("BlobShadow", Transform);
        shadow.AddSprite(blob, SpriteLayerHelper.Shadows);
        shadow.AddComponent<GroundShadow>(shadow => shadow.Size = width / WidthOf(blob));
    }

    private static float WidthOf(Sprite picture) => picture.TrimmedRect.Width / picture.UnitsPerWorldUnit;
}
