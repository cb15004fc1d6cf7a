using System.Numerics;
using nkast.Aether.Physics2D.Dynamics;

namespace Engine;

/// <remarks>Ray casts. They also find colliders that were moved or created since the last physics step.</remarks>
public sealed partial class PhysicsSpace
{
    private readonly List<RayHit> rayHits = [];
    private readonly RayCastReportFixtureDelegate rayHitCallback;
    private Vector3 rayStart;
    private int rayLayers;

    /// <summary>Finds the nearest solid collider along a ray. Triggers are ignored. Layers are a bit mask: 1 &lt;&lt; layer.</summary>
    public bool Raycast(Vector3 from, Vector3 direction, float distance, out RayHit hit, int layers = AllLayers)
    {
        RaycastAll(from, direction, distance, rayHits, layers);
        hit = rayHits.Count > 0 ? rayHits[0] : default;
        return rayHits.Count > 0;
    }

    /// <summary>
    /// Fills <paramref name="hits"/> with all solid colliders along a ray, the nearest first. A concave collider can appear several times.
    /// </summary>
    public void RaycastAll(Vector3 from, Vector3 direction, float distance, List<RayHit> hits, int layers = AllLayers)
    {
        hits.Clear();
        var flatDirection = direction with { Z = 0 };
        if (flatDirection == Vector3.Zero || !(distance > 0)) return;
        UpdateSolver();
        rayStart = from.ToVector2().ToVector3();
        rayLayers = layers;
        rayHits.Clear();
        Simulation.RayCast(rayHitCallback, from.ToAether(), (from + Vector3.Normalize(flatDirection) * distance).ToAether());
        rayHits.Sort(static (a, b) => a.Distance != b.Distance ? a.Distance.CompareTo(b.Distance) : a.Collider.Id.CompareTo(b.Collider.Id));
        if (!ReferenceEquals(hits, rayHits)) hits.AddRange(rayHits);
    }

    private float AddRayHit(Fixture fixture,
        nkast.Aether.Physics2D.Common.Vector2 point, nkast.Aether.Physics2D.Common.Vector2 normal, float share)
    {
        var collider = (Collider)fixture.Tag;
        if ((rayLayers >> collider.Object.Layer & 1) != 0)
            rayHits.Add(new RayHit(collider, point.ToVector3(), normal.ToVector3(), Vector3.Distance(rayStart, point.ToVector3())));
        return 1; // continue to the end of the ray
    }
}
