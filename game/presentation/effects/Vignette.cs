namespace Orvane.VFX;

/// <summary>Darkens the corners of its camera's picture.</summary>
public sealed class Vignette : Component
{
    private const float MaxPower = 6;

    /// <summary>Sorting order in front of everything in the world, behind the interface.</summary>
    private const int Order = 1 << 28;

    public float VignettePower = 5;

    private readonly Material material = new(SpriteEffect.Vignette);
    private SpriteRenderer overlay = null!;

    protected override void OnEnable() => overlay = new SceneObject("Vignette", Transform).AddComponent<SpriteRenderer>(renderer =>
        (renderer.Sprite, renderer.Color, renderer.Material, renderer.SortingOrder) = (Sprite.White, Color.Black, material, Order));

    protected override void OnDisable() => overlay.Object.Destroy();

    protected override void OnLateFrame()
    {
        VignettePower = Math.Clamp(VignettePower, 0, MaxPower);
        material.Amount = VignettePower / MaxPower;
        // Places the dark corners one unit in front of the camera, where they fill the picture.
        var eye = GetComponent<Camera>()!;
        var height = 2 * MathF.Tan(eye.FieldOfView / 2 * Angles.ToRadians);
        overlay.Transform.LocalPosition = Vector3.UnitZ;
        overlay.Transform.LocalScale = new Vector3(height * eye.PixelRect.Width / eye.PixelRect.Height, height, 1);
    }
}
