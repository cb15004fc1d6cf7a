using System.Numerics;
using Engine;

namespace Tests;

public sealed class TransformTests : IDisposable
{
    private readonly World world = new();

    public void Dispose() => world.Dispose();

    [Fact]
    public void A_child_keeps_its_place_under_a_turned_and_mirrored_parent()
    {
        var rig = new SceneObject("Rig").At(3, 1);
        rig.Transform.LocalScale = new Vector3(-2, 2, 1);
        rig.Transform.LocalEulerAngles = new Vector3(0, 0, 90);
        var hand = new SceneObject("Hand").At(5, 4);
        hand.Transform.SetParent(rig.Transform);
        Near(new Vector3(5, 4, 0), hand.Transform.Position);

        rig.Transform.Position += Vector3.UnitX;
        Near(new Vector3(6, 4, 0), hand.Transform.Position);
        hand.Transform.Position = new Vector3(1, 2, 0);
        Near(new Vector3(1, 2, 0), hand.Transform.Position);
    }

    [Theory]
    [InlineData(0, 0, 200)]
    [InlineData(0, 180, 0)]
    [InlineData(0, 180, 30)]
    [InlineData(20, 310, 77)]
    public void Euler_angles_are_read_as_they_were_set(float x, float y, float z)
    {
        var thing = new SceneObject("Thing");
        thing.Transform.EulerAngles = new Vector3(x, y, z);
        Near(new Vector3(x, y, z), thing.Transform.EulerAngles, 0.01f);
    }

    private static void Near(Vector3 expected, Vector3 actual, float tolerance = 1e-4f) =>
        Assert.True(Vector3.Distance(expected, actual) < tolerance, $"{actual} is not {expected}");
}
