namespace FumbleStar;

/// <summary>
/// Adds photographers who kneel at the near side of the field. While the crowd cheers, they take pictures as fast as they can.
/// </summary>
public static class Photographers
{
    private const string Sheet = "Press";

    /// <summary>Positions in the stadium drawing.</summary>
    private static readonly Vector2[] places = [new(-1010, 768), new(-170, 768), new(706, 768)];

    public static void AddTo(Transform plane, Color light, int order)
    {
        foreach (var place in places)
        {
            var thing = new SceneObject("Photographer", plane);
            thing.Transform.LocalPosition = StageSetup.Place(place, new Vector2(0, StadiumDrawing.StandingHeight));
            thing.AddComponent<SpriteRenderer>(picture => (picture.Color, picture.SortingOrder) = (light, order));
            thing.AddComponent<SpriteCrowdRow>(static row =>
            {
                (row.normal, row.cheering) = ([Moment("calm-1"), Moment("calm-2")], Flashes ? [Moment("cheer-1"), Moment("cheer-2")] : [Moment("cheer-2")]);
                row.normalBeat = new() { frameTimeRange = new(0.8f, 4), scaleTimeRange = new(1.6f, 3), scaleMod = new(0, 0.012f, 0) };
                row.cheeringBeat = new() { frameTimeRange = new(0.1f, 0.7f), scaleTimeRange = new(0.3f, 0.5f), scaleMod = new(0, 0.05f, 0) };
            });
        }
    }

    /// <summary>False if the player has switched flashes off. The first sprite for cheering shows a flash.</summary>
    private static bool Flashes => Switches.IsOn(Switches.Flashes);

    private static Sprite Moment(string name) => Resources.Sprite(Sheet, $"photographer-{name}")!;
}
