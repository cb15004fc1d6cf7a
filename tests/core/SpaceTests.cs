using System.Numerics;
using Engine;
using FumbleStar;
using Orvane.Extensions;

namespace Tests;

/// <summary>Bézier curves and trajectories.</summary>
public sealed class SpaceTests : IDisposable
{
    private readonly World world = new();

    public void Dispose() => world.Dispose();

    [Fact]
    public void A_curve_follows_the_position_and_rotation_of_its_object()
    {
        var curve = new SceneObject("Way").At(10, 0).AddComponent<BezierCurve>();
        curve.Transform.Rotation = Angles.AroundZ(90);
        Assert.Equal(new Vector3(10, 2.5f, 0), Rounded(curve.GetPoint(0.5f)));
        Assert.Equal(Vector3.UnitY, Rounded(curve.GetDirection(0.5f)));
        Assert.Equal(curve.GetPoint(1), curve.GetPoint(7));

        static Vector3 Rounded(Vector3 point) => new(MathF.Round(point.X, 4), MathF.Round(point.Y, 4), MathF.Round(point.Z, 4));
    }

    [Theory]
    [InlineData(8, 2, 14, 0)]
    [InlineData(8, 2, 14, 0.4f)]
    [InlineData(-8, -1, 14, 1)]
    [InlineData(-8, -1, 14, 5)]
    public void A_launched_body_meets_its_target(float x, float y, float force, float arch)
    {
        var body = new SceneObject("Ball").AddComponent<RigidBody>(ball => ball.Drag = 0);
        Assert.True(body.SetTrajectory(new Vector2(x, y), force, arch));
        var nearest = float.MaxValue;
        for (var i = 0; i < 400; i++)
        {
            world.RunFrame(0.01);
            nearest = Math.Min(nearest, Vector2.Distance(new Vector2(x, y), body.Position.AsVector2()));
        }
        Assert.InRange(nearest, 0, 0.3f);
    }

    [Fact]
    public void SetTrajectory_refuses_an_unreachable_target()
    {
        var body = new SceneObject("Ball").AddComponent<RigidBody>();
        Assert.False(body.SetTrajectory(new Vector2(100, 0), 10, 0));
        Assert.False(body.SetTrajectory(new Vector2(0, 0), 10, 0)); // already there: the flat flight takes no time
        world.RunFrame(0.02);
        Assert.Equal(0, body.Velocity.X);
    }
}
