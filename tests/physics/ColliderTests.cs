using System.Numerics;
using Engine;

namespace Tests;

/// <summary>Surfaces of collider shapes at any scale and rotation, materials and raycasts.</summary>
public sealed class ColliderTests : PhysicsFixture
{
    private static Collider Make(string shape) => shape switch
    {
        "circle" => new SceneObject(shape).AddComponent<CircleCollider>(c => c.Radius = 1),
        "box" => new SceneObject(shape).AddComponent<BoxCollider>(b => b.Size = new Vector2(2, 2)),
        "capsule" => new SceneObject(shape).AddComponent<CapsuleCollider>(c => { c.Radius = 0.4f; c.Height = 2; }),
        "lying capsule" => new SceneObject(shape).AddComponent<CapsuleCollider>(c =>
            (c.Radius, c.Height, c.Direction) = (1, 3, CapsuleDirection.X)),
        "cup" => new SceneObject(shape).AddComponent<PolygonCollider>(p => p.Points =
            [new(-2, 1), new(-2, -1), new(2, -1), new(2, 1), new(1.5f, 1), new(1.5f, -0.5f), new(-1.5f, -0.5f), new(-1.5f, 1)]),
        _ => new SceneObject(shape).AddComponent<PolygonCollider>(p => p.Points =
            Enumerable.Range(0, 25).Select(i => new Vector2(MathF.Cos(i * MathF.Tau / 24), MathF.Sin(i * MathF.Tau / 24))).ToArray()),
    };

    [Theory]
    [InlineData("circle", 1)]
    [InlineData("box", 1)]
    [InlineData("capsule", 1)]
    [InlineData("lying capsule", 1)]
    [InlineData("cup", -0.5f)]
    [InlineData("many corners", 1)] // the last point equals the first
    public void A_ball_rests_on_the_surface_of_each_collider_shape(string shape, float surface)
    {
        var ground = Make(shape);
        ground.Transform.LocalScale = new Vector3(-1.5f, 1.5f, 1);
        ground.Transform.Position = new Vector3(4, 0, 0);
        ground.Object.AddComponent<RigidBody>(body => body.Kinematic = true);
        var ball = Ball(4, 3, body => body.FreezeRotation = true); // lets friction keep it from rolling off
        Steps(100);
        Assert.Equal(surface * 1.5f + 0.5f, ball.Position.Y, 0.02f);
        Near(new Vector3(4, surface * 1.5f, 0), ground.ClosestPoint(ball.Position), 0.02f);

        ground.Transform.LocalScale = new Vector3(1, 1, 1);
        ball.Transform.Position = new Vector3(4, 3, 0);
        Steps(100);
        Assert.Equal(surface + 0.5f, ball.Position.Y, 0.02f);
    }

    [Fact]
    public void Bounds_and_closest_points_follow_the_object()
    {
        var box = Box(3, 1, 2, 1);
        box.Offset = new Vector3(1, 0, 0);
        Assert.Equal(new Vector2(4, 1), Round(box.Bounds.Center));
        Assert.Equal(new Vector2(2, 1), Round(box.Bounds.Size));
        Near(new Vector3(5, 1.2f, 0), box.ClosestPoint(new Vector3(9, 1.2f, 0)), 1e-3f);
        Near(new Vector3(4.2f, 1.1f, 0), box.ClosestPoint(new Vector3(4.2f, 1.1f, 0)), 1e-3f);

        box.Transform.LocalEulerAngles = new Vector3(0, 180, 90); // mirrored and upright
        Assert.Equal(new Vector2(3, 2), Round(box.Bounds.Center));
        Assert.Equal(new Vector2(1, 2), Round(box.Bounds.Size));

        static Vector2 Round(Vector2 v) => new(MathF.Round(v.X, 2), MathF.Round(v.Y, 2));
    }

    [Fact]
    public void A_collider_material_can_change_while_bodies_lie_on_it()
    {
        var ground = Ground();
        var sled = Box(0, 0.25f, 1, 0.5f).Object.AddComponent<RigidBody>();
        Steps(20);
        sled.Velocity = new Vector3(3, 0, 0);
        Steps(50);
        Assert.Equal(0, sled.Velocity.X, 1e-3f);

        ground.Material = new PhysicsMaterial { Friction = 0, FrictionCombine = MaterialCombine.Multiply };
        sled.Velocity = new Vector3(3, 0, 0);
        Steps(50);
        Assert.Equal(3, sled.Velocity.X, 1e-2f);
    }

    [Fact]
    public void Raycasts_find_colliders_that_were_just_created()
    {
        var near = Box(5, 0, 1, 4, "near");
        var far = Box(9, 0, 1, 4, "far");
        far.Object.Layer = 2;
        Box(7, 0, 1, 4, "zone").IsTrigger = true;

        Assert.True(Physics.Raycast(Vector3.Zero, Vector3.UnitX, 20, out var hit));
        Assert.Same(near, hit.Collider);
        Assert.Equal(4.5f, hit.Distance, 0.02f);
        Near(-Vector3.UnitX, hit.Normal, 1e-4f);
        Assert.True(Physics.Raycast(Vector3.Zero, Vector3.UnitX, 20, out hit, 1 << 2));
        Assert.Same(far, hit.Collider);
        Assert.False(Physics.Raycast(Vector3.Zero, Vector3.UnitX, 4, out _));

        var hits = new List<RayHit>();
        Physics.RaycastAll(new Vector3(12, 0, 0), -Vector3.UnitX, 20, hits);
        Assert.Equal(["far", "near"], hits.Select(h => h.Collider.Object.Name));
    }
}
