namespace Orvane.VFX;

/// <summary>Darkens the corners of its camera's picture.</summary>
public sealed class Vignette : Component
{
    private const float Strongest = 6;

    /// <summary>In front of everything in the world, behind the interface.</summary>
    private const int Order = 1 << 28;

    public float VignettePower = 5;

    private readonly Material material = new(SpriteEffect.Vignette);
    private SpriteRenderer shade = null!;

    protected override void OnEnable() => shade = new SceneObject("Vignette", Transform).AddComponent<SpriteRenderer>(shade =>
        (shade.Sprite, shade.Color, shade.Material, shade.SortingOrder) = (Sprite.White, Color.Black, material, Order));

    protected override void OnDisable() => shade.Object.Destroy();

    protected override void OnLateFrame()
    {
        VignettePower = Math.Clamp(VignettePower, 0, Strongest);
        material.Amount = VignettePower / Strongest;
        // Fills the picture, one unit in front of the camera.
        var eye = GetComponent<Camera>()!;
        var height = 2 * MathF.Tan(eye.FieldOfView / 2 * Angles.ToRadians);
        shade.Transform.LocalPosition = Vector3.UnitZ;
        shade.Transform.LocalScale = new Vector3(height * eye.PixelRect.Width / eye.PixelRect.Height, height, 1);
    }
}
