/*
 * Turns the outcome of a physics step into begin, stay and end callbacks. Raise swaps the two
 * lists and refills the current one from the solver's contacts and from separate overlap tests,
 * then sorts it by pair so that Compare can match it with the previous one. Callbacks run only
 * after that, so both lists are complete before a component can react. All of them share one
 * Contact object, which is filled again before each side is called.
 */
using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// Finds the colliders that touch after each physics step, and calls the contact callbacks of both. It compares the touching pairs with
/// those of the last step. So every contact that has begun also ends, whatever the reason.
/// </summary>
internal sealed class ContactEvents(PhysicsSpace space)
{
    /// <summary>
    /// A mutable struct that is changed in place through references into the lists. Flags set on a
    /// copy would be lost.
    /// </summary>
    private struct Touch
    {
        public ulong Pair;
        public Collider A;
        public Collider B;
        public bool Trigger;
        /// <summary>
        /// True once callbacks for this pair have been attempted. Compare carries it from step to
        /// step, and a pair without it gets no end.
        /// </summary>
        public bool IsReported;
        /// <summary>
        /// In the previous list: the pair still touches. In the current list: it was reported in an
        /// earlier step, so it gets a stay instead of a begin.
        /// </summary>
        public bool Lasts;
        public int PointCount;
        public Vector2 FirstPoint;
        public Vector2 SecondPoint;
        public Vector2 PushOnB;
        /// <summary>
        /// Velocity of A relative to B at FirstPoint, before the step.
        /// </summary>
        public Vector2 SpeedOfA;
    }

    private readonly Contact contact = new();
    private readonly List<Collider> overlapFinders = [];
    private readonly List<Collider> others = [];
    private List<Touch> current = [];
    private List<Touch> previous = [];

    public void Raise()
    {
        (current, previous) = (previous, current);
        current.Clear();
        FindSolid();
        FindOverlaps();
        current.Sort(static (a, b) => a.Pair.CompareTo(b.Pair));
        Compare();

        foreach (ref var touch in CollectionsMarshal.AsSpan(previous))
            if (touch.IsReported && !touch.Lasts)
                CallBothSides(ref touch, touch.Trigger ? CallbackKinds.TriggerEnd : CallbackKinds.ContactEnd);
        // CallBothSides sets IsReported here, so the next loop tests Lasts instead. Otherwise a
        // new pair would get begin and stay in the same step.
        foreach (ref var touch in CollectionsMarshal.AsSpan(current))
            if (!touch.IsReported) CallBothSides(ref touch, touch.Trigger ? CallbackKinds.TriggerBegin : CallbackKinds.ContactBegin);
        foreach (ref var touch in CollectionsMarshal.AsSpan(current))
            if (touch.Lasts) CallBothSides(ref touch, touch.Trigger ? CallbackKinds.TriggerStay : CallbackKinds.ContactStay);
    }

    /// <summary>Marks the pairs that already touched in the last step. The lists of both steps are sorted by pair.</summary>
    private void Compare()
    {
        var old = CollectionsMarshal.AsSpan(previous);
        // These flags still have the values from when this list was the current one.
        foreach (ref var touch in old) touch.Lasts = false;
        // Both lists are walked once, and this index never goes back. With old pairs 3, 5, 9 and
        // current pairs 5, 7, only 5 lasts: 3 and 9 end, 7 begins.
        var at = 0;
        foreach (ref var touch in CollectionsMarshal.AsSpan(current))
        {
            while (at < old.Length && old[at].Pair < touch.Pair) at++;
            if (at == old.Length) return;
            // A pair that has changed between solid and trigger ends as the old kind and begins as
            // the new one.
            if (old[at].Pair != touch.Pair || old[at].Trigger != touch.Trigger) continue;
            old[at].Lasts = true;
            // If the begin was skipped in the last step, both flags stay false and it is tried
            // again.
            touch.IsReported = touch.Lasts = old[at].IsReported;
        }
    }

    // --- Finding ---

    /// <summary>Adds the pairs of solid colliders that the solver has found.</summary>
    private void FindSolid()
    {
        var contacts = space.Simulation.ContactList;
        // The list is a ring whose head holds no contact, so the loop ends when it is back at the
        // head.
        for (var found = contacts.Next; found != contacts; found = found.Next)
        {
            // The solver also lists pairs of which only the bounding boxes overlap.
            if (!found.IsTouching) continue;
            var (a, b) = ((Collider)found.FixtureA.Tag, (Collider)found.FixtureB.Tag);
            if (((a.WantedCallbacks | b.WantedCallbacks) & CallbackKinds.AnyContact) == 0) continue;
            found.GetWorldManifold(out var normal, out var points);
            Add(a, b, new Touch
            {
                PointCount = found.Manifold.PointCount,
                FirstPoint = points[0].ToVector2(),
                SecondPoint = points[1].ToVector2(),
                PushOnB = normal.ToVector2(),
            });
        }
    }

    /// <summary>
    /// Adds overlapping pairs that the solver ignores: pairs with a trigger, and pairs that forces can't move, such as a kinematic body and
    /// a static collider.
    /// </summary>
    private void FindOverlaps()
    {
        overlapFinders.Clear();
        others.Clear();
        foreach (var collider in space.Colliders)
        {
            if (!collider.CanCollide) continue;
            var watches = collider.IsTrigger || collider.Owner is { Kinematic: true };
            (watches ? overlapFinders : others).Add(collider);
        }
        if (overlapFinders.Count == 0) return;
        // The tests below read Low, High, ShapeFrame and ConvexPieces, which are only current
        // after this call.
        foreach (var collider in overlapFinders) collider.UpdateBounds();
        foreach (var collider in others) collider.UpdateBounds();
        for (var i = 0; i < overlapFinders.Count; i++)
        {
            // Starting at i + 1 tests each two finders once. Pairs within others are left to the
            // solver: 2 finders and 3 others need 7 tests, not 10.
            for (var j = i + 1; j < overlapFinders.Count; j++) AddIfOverlapping(overlapFinders[i], overlapFinders[j]);
            foreach (var other in others) AddIfOverlapping(overlapFinders[i], other);
        }
    }

    private void AddIfOverlapping(Collider a, Collider b)
    {
        if (a.Low.X > b.High.X || b.Low.X > a.High.X || a.Low.Y > b.High.Y || b.Low.Y > a.High.Y) return;
        if (ReferenceEquals(a.Owner, b.Owner)) return; // both belong to one body, or are static
        var trigger = a.IsTrigger || b.IsTrigger;
        // FindSolid gets these pairs from the solver, so adding them here would report them twice.
        if (!trigger && (a.IsDynamic || b.IsDynamic)) return;
        if (((a.WantedCallbacks | b.WantedCallbacks) & (trigger ? CallbackKinds.AnyTrigger : CallbackKinds.AnyContact)) == 0) return;
        if (!space.CanCollide(a, b) || FindSharedPoint(a, b) is not { } point) return;
        var direction = b.ShapeFrame.Translation - a.ShapeFrame.Translation;
        Add(a, b, new Touch
        {
            Trigger = trigger,
            PointCount = 1,
            FirstPoint = point,
            PushOnB = direction == Vector2.Zero ? Vector2.UnitY : Vector2.Normalize(direction),
        });
    }

    /// <summary>Returns a point at which two colliders touch or overlap; null if they don't.</summary>
    private static Vector2? FindSharedPoint(Collider a, Collider b)
    {
        // Stops at the first two pieces that meet, so the point isn't necessarily where the
        // overlap is deepest.
        foreach (var piece in a.ConvexPieces)
            foreach (var other in b.ConvexPieces)
                if (piece.Gap(a.ShapeFrame, other, b.ShapeFrame, out var onA, out var onB) <= 0) return (onA + onB) / 2;
        return null;
    }

    private void Add(Collider a, Collider b, Touch touch)
    {
        // The lower id becomes A, so a pair has the same key in every step, whichever order it is
        // found in. The direction must turn with the swap.
        if (a.Id > b.Id)
        {
            (a, b) = (b, a);
            touch.PushOnB = -touch.PushOnB;
        }
        touch.Pair = PhysicsSpace.PairOf(a, b);
        (touch.A, touch.B) = (a, b);
        // Computed after the swap, so that it belongs to the final A. The solver has already
        // changed the current velocities, hence those from before the step.
        touch.SpeedOfA = Arrival(a, touch.FirstPoint) - Arrival(b, touch.FirstPoint);
        current.Add(touch);

        static Vector2 Arrival(Collider collider, Vector2 point) => collider.Owner?.VelocityBeforeStepAt(point) ?? Vector2.Zero;
    }

    // --- Callbacks ---

    private void CallBothSides(ref Touch touch, CallbackKinds what)
    {
        var ends = (what & CallbackKinds.AnyEnd) != 0;
        // Skips the contact if an earlier callback has disabled or destroyed one of the colliders. The end of a contact isn't skipped.
        if (!ends && !(touch.A.CanCollide && touch.B.CanCollide)) return;
        touch.IsReported = true;
        CallSide(touch.A, touch.B, in touch, 1, what);
        // A's callbacks may just have destroyed a collider. B then misses a begin or stay, but not
        // an end.
        if (ends || !touch.A.Destroyed && !touch.B.Destroyed) CallSide(touch.B, touch.A, in touch, -1, what);
    }

    private void CallSide(Collider own, Collider other, in Touch touch, float side, CallbackKinds what)
    {
        if ((own.WantedCallbacks & what) == 0) return;
        if (!touch.Trigger) Describe(own, other, touch, side);
        CallComponents(own.Object, other, what);
        // If the body is on the collider's own object, its components have already been called.
        if (own.Owner is { } owner && !ReferenceEquals(owner.Object, own.Object)) CallComponents(owner.Object, other, what);
    }

    private void Describe(Collider own, Collider other, in Touch touch, float side)
    {
        contact.Own = own;
        contact.Other = other;
        contact.PointCount = touch.PointCount;
        contact.PointStore[0] = touch.FirstPoint.ToVector3();
        contact.PointStore[1] = touch.SecondPoint.ToVector3();
        // For A, side is 1. If PushOnB is (1, 0), A gets the normal (-1, 0) and B gets (1, 0).
        contact.Normal = touch.PushOnB.ToVector3() * -side;
        contact.RelativeVelocity = touch.SpeedOfA.ToVector3() * side;
    }

    private void CallComponents(SceneObject thing, Collider other, CallbackKinds what)
    {
        // CallSide has only checked the collider's object and the body's object together, so this
        // one may want nothing.
        if ((thing.Callbacks & what) == 0) return;
        // Counts by index, because a callback may change the component list, which would make a
        // foreach throw.
        for (var i = 0; i < thing.Components.Count; i++) thing.Components[i].Touched(what, contact, other);
    }
}
