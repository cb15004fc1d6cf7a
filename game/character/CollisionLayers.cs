namespace FumbleStar;

/// <summary>
/// Object layers, and who meets whom. Characters run past each other; what makes them meet are their tackles, their
/// pushing zones and, once they have fallen, their bodies. Everything else (ground, posts, goal lines) is on the default layer.
/// </summary>
public static class CollisionLayers
{
    /// <summary>The upright shape that carries a character.</summary>
    public const int Anchors = 8;

    /// <summary>The limbs of a fallen character; those that heaps are made of, and those that pass through others and so never tangle.</summary>
    public const int Bodies = 9, Hands = 10;

    /// <summary>What a tackle hits, and what it hits with.</summary>
    public const int TackleTargets = 11, Tacklers = 12;

    /// <summary>Whoever comes in here may be pushed.</summary>
    public const int EngagementZones = 13;

    public const int Balls = 14, Catchers = 15;

    /// <summary>What keeps characters on the field, and lets balls fly out of it.</summary>
    public const int Fences = 16;

    private const int First = Anchors, Last = Catchers;

    private static readonly (int, int)[] Meetings =
    [
        (Bodies, Bodies),
        (Anchors, TackleTargets), // to hop over who lies there
        (Anchors, EngagementZones),
        (Tacklers, TackleTargets),
        (Balls, Catchers),
    ];

    public static void SetUp(PhysicsSpace physics)
    {
        for (var a = First; a <= Last; a++)
            for (var b = a; b <= Last; b++) physics.SetLayerCollision(a, b, false);
        foreach (var (a, b) in Meetings) physics.SetLayerCollision(a, b, true);
        foreach (var onlyForCharacters in (int[])[TackleTargets, Tacklers, EngagementZones, Catchers])
            physics.SetLayerCollision(0, onlyForCharacters, false);
        physics.SetLayerCollision(Fences, Balls, false);
    }
}
