using System.Numerics;
using Desktop;
using Engine;

namespace Tests;

public sealed class JointTests : PhysicsFixture
{
    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(false, true)]
    public void Hinge_limits_stay_correct_when_the_figure_is_turned_or_mirrored(bool turnedRound, bool mirroredScale)
    {
        var figure = new SceneObject("Figure").At(0, 5);
        var upperArm = Ball(0, 5, body => body.Kinematic = true, figure.Transform);
        var forearm = Ball(0, 3, body => { body.AngularDrag = 5; body.UseGravity = false; }, upperArm.Transform);
        forearm.Object.AddComponent<HingeJoint>(hinge =>
        {
            hinge.ConnectedBody = upperArm;
            hinge.Anchor = new Vector3(0, 1, 0);
            hinge.UseLimits = true;
            hinge.LowerLimit = -10;
            hinge.UpperLimit = 90;
        });
        if (turnedRound) figure.Transform.LocalEulerAngles = new Vector3(0, 180, 0);
        if (mirroredScale) figure.Transform.LocalScale = new Vector3(-1, 1, 1);
        var forward = turnedRound || mirroredScale ? -1 : 1;

        Assert.Equal(90, Bent(forward), 3f);
        Assert.Equal(10, Bent(-forward), 3f);
        Near(new Vector3(0, 4, 0), forearm.Transform.ToWorldPoint(Vector3.UnitY), 0.02f);

        float Bent(int way)
        {
            for (var i = 0; i < 200; i++)
            {
                forearm.AngularVelocity = way * 90;
                Steps(1);
            }
            return MathF.Acos(Math.Clamp(forearm.Transform.Up.Y, -1, 1)) * Angles.ToDegrees;
        }
    }

    [Theory]
    [InlineData(50, false)] // the weight that hangs on it is 2 x 9.81
    [InlineData(15, true)]
    public void A_weld_joint_breaks_only_under_too_much_load(float breakForce, bool breaks)
    {
        var hand = Ball(0, 5, body => body.Kinematic = true);
        var prey = Ball(1.5f, 5, body => body.Mass = 2);
        var weld = hand.Object.AddComponent<WeldJoint>(joint => { joint.ConnectedBody = prey; joint.BreakForce = breakForce; });
        Steps(50);
        Assert.Equal(breaks, weld == null);
        Assert.Equal(breaks, prey.Position.Y < 4);
        if (breaks) return;
        weld!.Destroy(0.1f);
        Steps(50);
        Assert.True(weld == null && prey.Position.Y < 4);
    }

    [Fact]
    public void Six_ragdolls_come_to_rest_with_their_joints_intact()
    {
        RagdollMeasure.AddField();
        var limbs = Enumerable.Range(0, 6)
            .SelectMany(i => RagdollMeasure.AddRagdoll(new Vector3(i % 2 * 0.3f, 2 + i * 2, 0), i + 1).GetComponentsInChildren<RigidBody>())
            .ToList();
        var places = limbs.ToDictionary(limb => limb, limb => limb.Transform.LocalPosition);
        var tornMost = 0f;
        for (var i = 0; i < 1000 && limbs.Any(limb => !limb.Sleeping); i++)
        {
            Steps(1);
            foreach (var limb in limbs)
            {
                Assert.True(limb.Position.Y > -0.15f, $"{limb} is in the ground");
                if (limb.GetComponent<HingeJoint>() is not null)
                    tornMost = MathF.Max(tornMost, Vector3.Distance(places[limb], limb.Transform.LocalPosition));
            }
        }
        Assert.DoesNotContain(limbs, limb => !limb.Sleeping);
        Assert.True(tornMost < 0.25f, $"{tornMost}");
    }

    [Fact]
    public void Ragdolls_allocate_no_memory()
    {
        World.Dispose();
        Assert.Equal(0, RagdollMeasure.Take(10).BytesPerStep);
    }
}
