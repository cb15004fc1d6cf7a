namespace FumbleStar;

/// <summary>
/// Physics layers, and which of them collide. Standing characters can run past each other. The ground is on the default layer.
/// </summary>
public static class CollisionLayers
{
    /// <summary>Layer of the upright colliders of standing characters.</summary>
    public const int Anchors = 8;

    /// <summary>
    /// Layers for the limbs of fallen characters. Limbs in Bodies collide with those of other characters. Limbs in Hands don't.
    /// </summary>
    public const int Bodies = 9, Hands = 10;

    /// <summary>
    /// Layers for tackles: TackleTargets for colliders that can be hit, Tacklers for those with which a tackler hits them.
    /// </summary>
    public const int TackleTargets = 11, Tacklers = 12;

    /// <summary>Layer of the zones around characters. A character that enters another one's zone may start to push it.</summary>
    public const int EngagementZones = 13;

    public const int Balls = 14, Catchers = 15;

    /// <summary>Invisible walls that keep characters on the field, but let balls pass.</summary>
    public const int Fences = 16;

    private const int First = Anchors, Last = Catchers;

    private static readonly (int, int)[] CollidingPairs =
    [
        (Bodies, Bodies),
        (Anchors, TackleTargets), // detects fallen characters, so that others can hop over them
        (Anchors, EngagementZones),
        (Tacklers, TackleTargets),
        (Balls, Catchers),
    ];

    public static void SetUp(PhysicsSpace physics)
    {
        for (var a = First; a <= Last; a++)
            for (var b = a; b <= Last; b++) physics.SetLayerCollision(a, b, false);
        foreach (var (a, b) in CollidingPairs) physics.SetLayerCollision(a, b, true);
        foreach (var onlyForCharacters in (int[])[TackleTargets, Tacklers, EngagementZones, Catchers])
            physics.SetLayerCollision(0, onlyForCharacters, false);
        physics.SetLayerCollision(Fences, Balls, false);
    }
}
