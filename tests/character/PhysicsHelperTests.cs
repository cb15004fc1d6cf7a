using System.Numerics;
using Engine;
using FumbleStar;

namespace Tests;

/// <summary>Small helpers that scenes put on bodies.</summary>
public sealed class PhysicsHelperTests : CharacterFixture
{
    [Fact]
    public void A_limb_that_has_flown_off_is_put_back_with_all_others()
    {
        var player = Field.AddPlayer(0);
        Pass(0.2);
        player.Object.SetActive(false); // between two kick-offs
        Pass(0.2);
        player.Object.SetActive(true);
        player.Ragdoll(transferAnchorVelocity: false);
        var seen = false;
        player.rightHandBody.Object.GetComponent<ResetPosOnHighVelocity>()!.OnJointBroke += () => seen = true;
        for (var tries = 0; !seen; tries++)
        {
            Assert.True(tries < 20);
            player.rightHandBody.Position = player.playerBody.Position + new Vector3(0, 30, 0);
            Pass(0.02);
        }
        Pass(0.04);
        Assert.InRange(Vector3.Distance(player.bones.handR.Position, player.bones.elbowR.Position), 0, 0.6f);
        Assert.True(player.ragdollHelper.GetBodyVelocityMagnitude() < 10);
    }

    [Theory]
    [InlineData(FollowTargetWithForce.ForceMode.velocity, 0.3)]
    [InlineData(FollowTargetWithForce.ForceMode.force, 0.45)]
    public void A_follower_reaches_its_target(FollowTargetWithForce.ForceMode mode, double within)
    {
        var target = new SceneObject("Target").At(3, 4);
        var follower = new SceneObject("Follower").At(0, 2);
        var body = follower.AddComponent<RigidBody>(body => body.UseGravity = false);
        follower.AddComponent<FollowTargetWithForce3D>(follow => (follow.target, follow.forceMode) = (target.Transform, mode));
        Assert.True(Until(() => Vector3.Distance(body.Position, target.Transform.Position) < 0.2f, atMost: within) < within);
    }
}
