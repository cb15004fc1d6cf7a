namespace FumbleStar;

/// <summary>The stadium behind and before the players. What is farther away moves less with the camera.</summary>
public static class StadiumPicture
{
    private const string Sheet = "Stadium";

    /// <summary>The layers from the back to the front, the share of the camera's way that each goes, and their orders: players are drawn between them.</summary>
    private static readonly (string Layer, float Share, int Order)[] Layers =
    [
        ("sky", 0.06f, -9900), ("far", 0.22f, -9800), ("upper-stand", 0.6f, -9700), ("lower-stand", 0.74f, -9600), ("boards", 0.88f, -9500),
        ("grass", 1, -9400), ("lines", 1, -9300), ("endzone", 1, -9200), ("goal-back", 1, -9100), ("goal-front", 1, 5000), ("near-side", 1.22f, 5100),
    ];

    /// <param name="camera">Whatever carries the camera along the field.</param>
    public static void Build(Transform camera)
    {
        foreach (var (layer, share, order) in Layers)
        {
            var plane = new SceneObject(layer).At(0, MatchField.GroundHeight);
            plane.AddComponent<Parallax>(parallax => (parallax.Camera, parallax.Share) = (camera, share));
            // Names say where a picture comes from the back, its layer, and what of the layer it is: "05.upper-stand.3".
            foreach (var (name, sprite) in Resources.Sprites(Sheet))
                if (name.Split('.')[1] == layer)
                    new SceneObject(name, plane.Transform).AddComponent<SpriteRenderer>(picture => (picture.Sprite, picture.SortingOrder) = (sprite, order));
        }
    }

    /// <summary>Follows the camera by as much as its distance hides the movement.</summary>
    private sealed class Parallax : Component
    {
        public Transform Camera = null!;
        public float Share;

        protected override void OnLateFrame() => Transform.Position = Transform.Position with { X = Camera.Position.X * (1 - Share) };
    }
}
