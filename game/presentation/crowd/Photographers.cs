namespace FumbleStar;

/// <summary>
/// Adds photographers who kneel at the near side of the field. While the crowd cheers, they take pictures as fast as they can.
/// </summary>
public static class Photographers
{
    private const string Sheet = "Press";

    /// <summary>Positions of the photographers, in units of the stadium drawing.</summary>
    private static readonly Vector2[] positions = [new(-1010, 768), new(-170, 768), new(706, 768)];

    public static void AddTo(Transform plane, Color light, int order)
    {
        foreach (var place in positions)
        {
            var thing = new SceneObject("Photographer", plane);
            thing.Transform.LocalPosition = StadiumBuilder.Place(place, new Vector2(0, StadiumDrawing.GroundY));
            thing.AddComponent<SpriteRenderer>(picture => (picture.Color, picture.SortingOrder) = (light, order));
            thing.AddComponent<SpriteCrowdRow>(static row =>
            {
                row.normal = [SpriteOf("calm-1"), SpriteOf("calm-2")];
                row.cheering = ShowsFlashes ? [SpriteOf("cheer-1"), SpriteOf("cheer-2")] : [SpriteOf("cheer-2")];
                row.normalBeat = new() { frameTimeRange = new(0.8f, 4), scaleTimeRange = new(1.6f, 3), scaleMod = new(0, 0.012f, 0) };
                row.cheeringBeat =
                    new() { frameTimeRange = new(0.1f, 0.7f), scaleTimeRange = new(0.3f, 0.5f), scaleMod = new(0, 0.05f, 0) };
            });
        }
    }

    /// <summary>False if the user has switched flashes off. The first sprite for cheering is then left out, as it shows a flash.</summary>
    private static bool ShowsFlashes => ToggleSettings.IsOn(ToggleSettings.Flashes);

    private static Sprite SpriteOf(string name) => Resources.Sprite(Sheet, $"photographer-{name}")!;
}
