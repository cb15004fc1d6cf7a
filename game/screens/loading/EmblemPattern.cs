namespace FumbleStar;

/// <summary>Covers a team's half of the background with a moving pattern of its emblem.</summary>
internal sealed class EmblemPattern : Component
{
    private const int SnapshotLayer = 20;     // layer that only the snapshot camera sees
    private const int TextureSize = 192;      // pixels of the texture with the emblem
    private const float EmblemDistance = 260; // units from one emblem to the next
    private const float EmblemShare = 0.62f;  // share of the texture that the emblem fills
    private const float Opacity = 0.16f, ScrollSpeed = 0.06f; // ScrollSpeed in emblems a second

    private RawImage image = null!;
    private ObjectImageSnapshot camera = null!;

    /// <param name="way">Direction of the movement: 1 to the right, -1 to the left.</param>
    public static EmblemPattern AddTo(Image ground, int way)
    {
        ground.Object.AddComponent<Mask>();
        var image = new SceneObject("Emblems", ground.Transform).AddComponent<RawImage>().FillingParent();
        (image.Color, image.CatchesPointers) = (Color.White.WithAlpha(Opacity), false);
        image.Transform.Rotation = Quaternion.Identity; // keeps the emblems upright, as one half of the background is upside down
        image.Object.AddComponent<ScrollingRawImage>(slides => slides.uvAnimationRate = new Vector2(-way, 0.5f) * ScrollSpeed);
        var camera = new SceneObject("ObjectSnapshot").At(0, 0, -10).AddComponent<ObjectImageSnapshot>(static camera =>
        {
            camera.objectImageLayer = SnapshotLayer;
            (camera.snapshotTextureWidth, camera.snapshotTextureHeight) = (TextureSize, TextureSize);
        });
        camera.objectImageCamera = camera.Object.AddComponent<Camera>(static eye =>
        {
            (eye.Enabled, eye.SeenLayers, eye.Background) = (false, 1u << SnapshotLayer, Color.Clear);
            (eye.Orthographic, eye.OrthographicSize) = (true, 0.5f / EmblemShare);
        });
        return image.Object.AddComponent<EmblemPattern>(pattern => (pattern.image, pattern.camera) = (image, camera));
    }

    public void Show(Sprite? emblem)
    {
        if (emblem is null) return;
        var template = new Template("Emblem", thing =>
            thing.AddComponent<SpriteRenderer>(picture => (picture.Sprite, picture.Size) = (emblem, Vector2.One)));
        image.Texture = camera.TakeObjectSnapshot(template, default);
        var size = image.RectTransform.Size / EmblemDistance;
        image.Part = image.Part with { Width = size.X, Height = size.Y };
    }
}

/// <summary>Scrolls the texture of an image without end.</summary>
public sealed class ScrollingRawImage : Component
{
    public Vector2 uvAnimationRate = new(1, 0); // texture sizes per second

    protected override void OnLateFrame()
    {
        if (GetComponent<RawImage>() is not { } image) return;
        var (part, shift) = (image.Part, uvAnimationRate * Clock.Delta);
        // Wraps the position, as the texture repeats after 1. Small numbers keep their precision.
        image.Part = part with { X = (part.X + shift.X) % 1, Y = (part.Y + shift.Y) % 1 };
    }
}
