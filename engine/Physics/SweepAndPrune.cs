/*
 * Keeps one entry per shape, addressed by an id that stays the same until the shape is removed,
 * and a separate list of ids for the sorted order. Adding, touching or moving a shape out of its
 * stored box only sets flags; UpdatePairs then sorts the ids and reports pairs in which at least
 * one shape is flagged. SetProxy must follow AddProxy before the next UpdatePairs, because the
 * pair filter reads the collider from the stored shape. Queries and ray casts scan the whole list,
 * so they work between sorts too.
 */
using nkast.Aether.Physics2D.Collision;
using nkast.Aether.Physics2D.Common;
using nkast.Aether.Physics2D.Dynamics;

namespace Engine;

/// <summary>
/// The solver's broad phase (sweep and prune): finds pairs of shapes whose bounding boxes overlap. Shapes are sorted by their left edges.
/// That is fast for a long, low field with hundreds of moving shapes. Pairs of the same body or group are left out.
/// </summary>
internal sealed class SweepAndPrune : IBroadPhase
{
    /// <summary>Margin around the bounding boxes, so that pairs aren't searched again after every small movement.</summary>
    private const float Margin = 0.1f;

    private struct Entry
    {
        public AABB Around;
        public FixtureProxy Shape;
        public bool Moved;
    }

    private readonly Stack<int> freeIds = new();
    /// <summary>
    /// Ids in use. New ones go to the end and boxes change in place, so the order by left edge
    /// holds only after SortByLeftEdge.
    /// </summary>
    private readonly List<int> sortedIds = [];
    private Entry[] entries = new Entry[64];
    private bool anyMoved;

    public int ProxyCount => sortedIds.Count;

    public int AddProxy(ref AABB around)
    {
        // Without free ids, the ids in use are exactly 0 to Count - 1, so Count is the next unused
        // one.
        var id = freeIds.Count > 0 ? freeIds.Pop() : sortedIds.Count;
        if (id == entries.Length) Array.Resize(ref entries, id * 2);
        entries[id] = new Entry { Around = AddMargin(around, default), Moved = true };
        anyMoved = true;
        sortedIds.Add(id);
        return id;
    }

    public void RemoveProxy(int id)
    {
        // Also drops the reference to the fixture. The id may be handed out again by the next
        // AddProxy.
        entries[id] = default;
        sortedIds.Remove(id);
        freeIds.Push(id);
    }

    public void SetProxy(int id, ref FixtureProxy shape) => entries[id].Shape = shape;
    public FixtureProxy GetProxy(int id) => entries[id].Shape;
    public void GetFatAABB(int id, out AABB around) => around = entries[id].Around;
    public bool TestOverlap(int a, int b) => AABB.TestOverlap(ref entries[a].Around, ref entries[b].Around);
    /// <summary>
    /// Has the pairs of this shape reported again, although its box is unchanged.
    /// </summary>
    public void TouchProxy(int id) => entries[id].Moved = anyMoved = true;

    public void MoveProxy(int id, ref AABB around, Vector2 movement)
    {
        ref var entry = ref entries[id];
        // While the shape stays inside its enlarged box, its pairs can't change, so no search is
        // needed.
        if (entry.Around.Contains(ref around)) return;
        entry.Around = AddMargin(around, movement);
        entry.Moved = anyMoved = true;
    }

    /// <summary>Enlarges a bounding box by the margin, and further in the direction of movement.</summary>
    private static AABB AddMargin(AABB around, Vector2 movement)
    {
        // With x from 0 to 1 and a movement of 0.5, the box reaches from -0.1 to 2.1: only the
        // side ahead grows by twice the movement.
        var low = new Vector2(
            around.LowerBound.X - Margin + 2 * MathF.Min(0, movement.X),
            around.LowerBound.Y - Margin + 2 * MathF.Min(0, movement.Y));
        var high = new Vector2(
            around.UpperBound.X + Margin + 2 * MathF.Max(0, movement.X),
            around.UpperBound.Y + Margin + 2 * MathF.Max(0, movement.Y));
        return new AABB(low, high);
    }

    public void UpdatePairs(BroadphaseDelegate report)
    {
        if (!anyMoved) return;
        anyMoved = false;
        SortByLeftEdge();
        for (var i = 0; i < sortedIds.Count; i++)
        {
            ref var a = ref entries[sortedIds[i]];
            for (var j = i + 1; j < sortedIds.Count; j++)
            {
                ref var b = ref entries[sortedIds[j]];
                // Later shapes start even further right, so none of them can overlap a.
                if (b.Around.LowerBound.X > a.Around.UpperBound.X) break;
                if (!a.Moved && !b.Moved) continue;
                if (b.Around.LowerBound.Y > a.Around.UpperBound.Y || a.Around.LowerBound.Y > b.Around.UpperBound.Y) continue;
                if (!BelongTogether(a, b)) report(sortedIds[i], sortedIds[j]);
            }
        }
        // Cleared only after the loops, since a flag is needed for pairs with shapes on both sides
        // in the order.
        foreach (var id in sortedIds) entries[id].Moved = false;
    }

    private static bool BelongTogether(in Entry a, in Entry b)
    {
        var (one, other) = ((Collider)a.Shape.Fixture.Tag, (Collider)b.Shape.Fixture.Tag);
        // Group 0 means no group, so two such colliders still form a pair.
        return ReferenceEquals(one.Owner, other.Owner) || one.Group != 0 && one.Group == other.Group;
    }

    /// <summary>Insertion sort, because the order hardly changes from step to step.</summary>
    private void SortByLeftEdge()
    {
        for (var i = 1; i < sortedIds.Count; i++)
        {
            var id = sortedIds[i];
            var left = entries[id].Around.LowerBound.X;
            var at = i;
            for (; at > 0 && entries[sortedIds[at - 1]].Around.LowerBound.X > left; at--) sortedIds[at] = sortedIds[at - 1];
            sortedIds[at] = id;
        }
    }

    public void Query(BroadPhaseQueryCallback report, ref AABB area)
    {
        foreach (var id in sortedIds)
            if (AABB.TestOverlap(ref entries[id].Around, ref area) && !report(id)) return;
    }

    public void RayCast(BroadPhaseRayCastCallback report, ref RayCastInput ray)
    {
        var rest = ray;
        foreach (var id in sortedIds)
        {
            // Shares refer to the full ray, not the shortened one. After a report returns 0.3 on a
            // ray from x = 0 to 10, only boxes that reach into 0 to 3 are tested.
            var end = rest.Point1 + (rest.Point2 - rest.Point1) * rest.MaxFraction;
            Vector2.Min(ref rest.Point1, ref end, out var low);
            Vector2.Max(ref rest.Point1, ref end, out var high);
            var area = new AABB(low, high);
            if (!AABB.TestOverlap(ref entries[id].Around, ref area)) continue;
            var share = report(ref rest, id);
            // 0 ends the cast, a positive share shortens the ray, and a negative one leaves it as
            // it is.
            if (share == 0) return;
            if (share > 0) rest.MaxFraction = share;
        }
    }

    public void ShiftOrigin(Vector2 origin) => throw new NotSupportedException();
}
