using nkast.Aether.Physics2D.Collision;
using nkast.Aether.Physics2D.Common;
using Vector2 = System.Numerics.Vector2;

namespace Engine;

/// <summary>
/// Keeps fast bodies with <see cref="RigidBody.StopsAtSurfaces"/> from passing through static and kinematic colliders. The solver only
/// checks positions before and after a step. A body that has hit something in between is moved back to the point of impact, and bounces in
/// the next step.
/// </summary>
internal sealed class ContinuousCollision(PhysicsSpace space)
{
    /// <summary>
    /// Bodies that moved less than this in a step, in world units, are skipped, because they can't visibly overlap with others.
    /// </summary>
    private const float ShortestMove = 0.05f;

    private readonly record struct Piece(Collider Collider, ConvexPiece Outline, Vector2 Low, Vector2 High);

    private readonly List<Piece> obstacles = [];
    private TOIInput input = new();

    public void StopAtImpacts(List<RigidBody> bodies)
    {
        obstacles.Clear();
        foreach (var body in bodies)
        {
            if (body.Kinematic || !body.StopsAtSurfaces) continue;
            var (from, to) = body.LastStep;
            if (Vector2.Distance(from.Position, to.Position) < ShortestMove) continue;
            if (obstacles.Count == 0) FindObstacles();
            var share = 1f;
            foreach (var fixture in body.Simulated.FixtureList) share = MathF.Min(share, FreeShare((Collider)fixture.Tag, from, to));
            if (share < 1) body.StopAt(share);
        }
    }

    private void FindObstacles()
    {
        foreach (var collider in space.Colliders)
        {
            if (collider.IsTrigger || collider.IsDynamic || !collider.CanCollide) continue;
            collider.UpdateBounds();
            foreach (var outline in collider.ConvexPieces)
            {
                var (low, high) = outline.GetBounds(collider.ShapeFrame);
                obstacles.Add(new Piece(collider, outline, low, high));
            }
        }
    }

    /// <summary>The share of its path that a collider can move before it hits an obstacle; 1 if it hits none.</summary>
    private float FreeShare(Collider collider, PlanePose from, PlanePose to)
    {
        var share = 1f;
        foreach (var outline in collider.ConvexPieces)
        {
            var (low, high) = outline.GetBounds(from.Frame);
            var (lowAfter, highAfter) = outline.GetBounds(to.Frame);
            (low, high) = (Vector2.Min(low, lowAfter), Vector2.Max(high, highAfter));
            foreach (var obstacle in obstacles)
            {
                if (low.X > obstacle.High.X || obstacle.Low.X > high.X || low.Y > obstacle.High.Y || obstacle.Low.Y > high.Y) continue;
                if (space.CanCollide(collider, obstacle.Collider)) share = MathF.Min(share, ImpactShare(outline, from, to, obstacle));
            }
        }
        return share;
    }

    private float ImpactShare(ConvexPiece outline, PlanePose from, PlanePose to, Piece obstacle)
    {
        var frame = obstacle.Collider.ShapeFrame;
        var place = new PlanePose(frame.Translation, MathF.Atan2(frame.M12, frame.M11));
        input.ProxyA = obstacle.Outline.Proxy;
        input.SweepA = SweepOf(place, place);
        input.ProxyB = outline.Proxy;
        input.SweepB = SweepOf(from, to);
        input.TMax = 1;
        TimeOfImpact.CalculateTimeOfImpact(out var found, ref input);
        // Ignores shapes that already touched at the start of the step, because the solver handles them.
        return found is { State: TOIOutputState.Touching, T: > 0 } ? found.T : 1;
    }

    private static Sweep SweepOf(PlanePose from, PlanePose to) => new()
    {
        C0 = from.Position.ToAether(),
        A0 = from.Angle,
        C = to.Position.ToAether(),
        A = to.Angle,
    };
}
