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

    public static void Build()
    {
        foreach (var (layer, share, order) in Layers)
        {
            var plane = AddPlane(layer, share);
            // Names say where a picture comes from the back, its layer, and what of the layer it is: "05.upper-stand.3".
            foreach (var (name, sprite) in Resources.Sprites(Sheet))
                if (name.Split('.')[1] == layer)
                    new SceneObject(name, plane).AddComponent<SpriteRenderer>(picture => (picture.Sprite, picture.SortingOrder) = (sprite, order));
        }
    }

    /// <summary>
    /// A plane so far away that it goes the wanted share of the camera's way, and so much larger that from where the camera
    /// starts everything on it looks as if it stood on the field.
    /// </summary>
    private static Transform AddPlane(string name, float share)
    {
        var plane = new SceneObject(name).Transform;
        plane.Position = HomeView.Position + (new Vector3(0, MatchField.GroundHeight, 0) - HomeView.Position) / share;
        plane.LocalScale = new Vector3(1 / share);
        return plane;
    }
}
