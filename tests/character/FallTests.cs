using System.Numerics;
using Engine;
using FumbleStar;
using Direction = FumbleStar.Direction;

namespace Tests;

/// <summary>Falling, lying and getting up.</summary>
public sealed class FallTests : CharacterFixture
{
    /// <summary>Distance by which a hard hit may press limbs into the ground or out of their joints for a moment.</summary>
    private const float LimbTolerance = 0.3f;

    [Fact]
    public void Five_hundred_random_falls_leave_no_player_stuck_torn_or_below_the_ground()
    {
        const int players = 10, rounds = 50;
        var chance = World.GameRandom;
        var all = Enumerable.Range(0, players).Select(i => Field.AddPlayer(i * 3 - 13, team2: i % 2 == 0)).ToList();
        AdvanceTime(0.2);
        for (var round = 0; round < rounds; round++)
        {
            foreach (var player in all)
            {
                player.anchorRigidbody.Transform.Position += new Vector3(chance.Range(-2f, 2f), chance.Range(0f, 2f), 0);
                player.anchorRigidbody.Velocity = new Vector3(chance.Range(-10f, 10f), chance.Range(-4f, 8f), 0);
                player.ChangeFacingDirection(chance.NextBool(0.5f) ? Direction.Left : Direction.Right);
            }
            AdvanceTime(chance.Range(0f, 0.3f));
            foreach (var player in all)
            {
                player.RagdollThenStandUp(chance.Range(0.2f, 1));
                player.ragdollHelper.Hit(new Vector3(chance.Range(-8f, 8f), chance.Range(-3f, 7f), 0), player.bones.neck.Position);
            }
            AdvanceTime(0.5);
            foreach (var player in all) CheckLimbs(player);
            Assert.True(Until(() => all.TrueForAll(player => player.IsAnimated), atMost: 6) < 6, $"Somebody stays down in round {round}.");
        }
    }

    private static void CheckLimbs(PlayerController player)
    {
        if (player.ragdollHelper.currentRagdollState != RagdollHelper.CharacterRagdollState.Ragdoll) return;
        foreach (var limb in player.ragdollHelper.ragdollColliders) Assert.InRange(limb.Bounds.Y, Ground - LimbTolerance, 20);
        foreach (var bone in AnimationClips.Skeleton.Bones)
        {
            var joint = player.puppet.Bone(bone.Name)!;
            var socket = joint.Parent!.ToWorldPoint(new Vector3(bone.Place / CharacterRig.DrawingUnit, 0));
            Assert.InRange(Vector3.Distance(joint.Position, socket), 0, LimbTolerance);
        }
    }

    /// <summary>The hands of a diving player reach far into the fence.</summary>
    [Theory]
    [InlineData(17)]
    [InlineData(-17)]
    public void A_dive_into_the_end_of_the_field_does_not_tear_the_limbs(float x)
    {
        var player = Field.AddPlayer(x, team2: x < 0);
        AdvanceTime(0.1);
        player.Tackle();
        Until(() => player.isRagdolling);
        AdvanceTime(0.4);
        Assert.InRange(MathF.Abs(player.bones.handL.Position.X), 15, MatchField.EndOfField);
        CheckLimbs(player);
    }

    [Fact]
    public void A_head_that_looks_at_the_ball_keeps_its_angle_when_the_player_falls()
    {
        var player = Field.AddPlayer(0);
        OwnSettings(player).lookAtAttachableUseTimer = false;
        Field.AddBall(3, 2.5f).rb.Kinematic = true;
        AdvanceTime(1);
        var before = NeckAngle();
        Assert.True(before > 20);
        player.Ragdoll(transferAnchorVelocity: false);
        AdvanceTime(0.1);
        Assert.Equal(before, NeckAngle(), 8f);

        float NeckAngle() => Angles.Delta(0, player.bones.neck.LocalEulerAngles.Z);
    }

    [Fact]
    public void Players_hit_with_different_force_lie_in_different_poses()
    {
        var poses = new List<float[]>();
        foreach (var speed in new[] { 2f, 3f, 6f })
        {
            var player = Field.AddPlayer(speed * 3 - 12);
            AdvanceTime(0.3);
            player.Ragdoll(transferAnchorVelocity: false);
            player.ragdollHelper.Hit(new Vector3(speed, 2, 0), player.bones.neck.Position);
            AdvanceTime(1.5);
            var limbs = player.ragdollHelper.ragdollRigidbodies;
            poses.Add(limbs.ConvertAll(limb => Angles.Delta(0, limb.Transform.LocalEulerAngles.Z)).ToArray());
        }
        for (var i = 0; i < poses.Count; i++)
            Assert.True(poses[i].Zip(poses[(i + 1) % poses.Count]).Sum(pair => Math.Abs(Angles.Delta(pair.First, pair.Second))) > 60);
    }

    [Fact]
    public void A_heap_of_six_players_comes_to_rest_and_gets_up()
    {
        var heap = Enumerable.Range(0, 6).Select(i => Field.AddPlayer(i * 0.3f, team2: i % 2 == 0)).ToList();
        for (var i = 0; i < heap.Count; i++)
        {
            heap[i].anchorRigidbody.Transform.Position += new Vector3(0, i * 1.5f, 0);
            heap[i].Ragdoll(transferAnchorVelocity: true);
        }
        AdvanceTime(1);
        Assert.True(Until(() => heap.TrueForAll(player => player.ragdollHelper.GetBodyVelocityMagnitude() < 0.1f), atMost: 8) < 8);
        Assert.Contains(heap, player => player.ragdollHelper.rigBody.Position.Y > Ground + 0.8f); // some lie on top of others
        foreach (var player in heap) player.StandUp(0);
        Assert.True(Until(() => heap.TrueForAll(player => player.IsAnimated && player.onGround), atMost: 6) < 6);
    }

    [Fact]
    public void A_player_below_another_one_gets_up_on_the_ground()
    {
        var player = Field.AddPlayer(0);
        player.Ragdoll(transferAnchorVelocity: false);
        AdvanceTime(1);
        new SceneObject("Other player") { Layer = CollisionLayers.Bodies }.At(player.ragdollHelper.rigBody.Position.X, Ground + 0.6f)
            .AddComponent<BoxCollider>(limb => limb.Size = new Vector2(1, 0.4f));
        player.StandUp(0);
        Until(() => player.IsGettingUp);
        Assert.Equal(Ground + 0.88f, player.anchorRigidbody.Position.Y, 0.03f);
    }

    [Fact]
    public void Standing_up_starts_from_the_lying_pose_and_moves_smoothly()
    {
        var player = Field.AddPlayer(0);
        AdvanceTime(0.2);
        player.anchorRigidbody.Velocity = new Vector3(5, 3, 0);
        player.RagdollThenStandUp(0.8f);
        Until(() => player.ragdollHelper.currentRagdollState == RagdollHelper.CharacterRagdollState.Transitioning);
        Assert.Equal(PlayerState.Idling, player.state);
        player.Jump(); // ignored while getting up
        player.Ragdoll(transferAnchorVelocity: false);
        var last = player.bones.neck.Position;
        Until(() =>
        {
            Assert.InRange(Vector3.Distance(last, player.bones.neck.Position), 0, 0.35f); // the neck moves smoothly
            last = player.bones.neck.Position;
            return player.IsAnimated;
        });
        AdvanceTime(0.3);
        Assert.Equal(Ground + 0.88f, player.anchorRigidbody.Position.Y, 0.03f);
        Assert.InRange(player.bones.footL.Position.Y, Ground + 0.1f, Ground + 0.3f);
    }

    [Fact]
    public void Hands_stay_above_the_ground_while_a_player_gets_up()
    {
        var player = Field.AddPlayer(0);
        AdvanceTime(0.1);
        player.Tackle();
        Assert.True(Until(() => player.IsGettingUp) < 5);
        Until(() =>
        {
            Assert.True(MathF.Min(player.bones.handL.Position.Y, player.bones.handR.Position.Y) > Ground);
            return player.IsAnimated;
        });
    }

    /// <summary>Limbs must not flip over for a single frame.</summary>
    [Fact]
    public void Hands_and_feet_move_smoothly_while_players_get_up()
    {
        var chance = World.GameRandom;
        var all = Enumerable.Range(0, 10).Select(i => Field.AddPlayer(i * 3 - 13, team2: i % 2 == 0)).ToList();
        AdvanceTime(0.2);
        for (var round = 0; round < 5; round++)
        {
            foreach (var player in all)
            {
                player.RagdollThenStandUp(0.5f);
                player.ragdollHelper.Hit(new Vector3(chance.Range(-8f, 8f), chance.Range(-3f, 7f), 0), player.bones.neck.Position);
            }
            AdvanceTime(0.5);
            var before = all.ConvertAll(Limbs);
            Until(() =>
            {
                var now = all.ConvertAll(Limbs);
                for (var i = 0; i < all.Count; i++)
                {
                    if (!all[i].IsGettingUp) continue;
                    Assert.All(now[i].Zip(before[i]), static limb => Assert.InRange(Vector3.Distance(limb.First, limb.Second), 0, 0.8f));
                }
                before = now;
                return all.TrueForAll(static player => player.IsAnimated);
            }, atMost: 6);
        }

        static Vector3[] Limbs(PlayerController player)
        {
            var bones = player.bones;
            return
            [
                bones.handL.Position - bones.armL.Position, bones.handR.Position - bones.armR.Position,
                bones.footL.Position - bones.legL.Position, bones.footR.Position - bones.legR.Position,
            ];
        }
    }

    [Fact]
    public void A_lying_player_told_to_run_gets_up_first()
    {
        var player = Field.AddPlayer(0);
        AdvanceTime(0.1);
        player.RagdollThenStandUp(0.3f);
        Until(() =>
        {
            player.Run(Direction.Right);
            Assert.NotEqual(PlayerState.Running, player.state);
            return player.ragdollHelper.currentRagdollState == RagdollHelper.CharacterRagdollState.Transitioning;
        });
        AdvanceTime(0.3);
        Assert.Equal("StandingUp", player.animator.CurrentState.Name);
        Until(() => player.IsAnimated);
        AdvanceTime(0.2);
        Assert.True(player.anchorRigidbody.Velocity.X > 3);
    }

    [Fact]
    public void A_second_fall_does_not_count_the_ground_contact_of_the_first()
    {
        var player = Field.AddPlayer(0);
        AdvanceTime(0.2);
        player.RagdollThenStandUp(0.3f);
        Until(() => player.IsAnimated);
        player.anchorRigidbody.Transform.Position += new Vector3(0, 8, 0);
        player.RagdollThenStandUp(0);
        AdvanceTime(0.6);
        Assert.False(player.ragdollHelper.touchingGround);
        Assert.Equal(PlayerState.Ragdoll, player.state);
        Assert.True(Until(() => player.IsAnimated) < 4);
    }

    [Fact]
    public void A_killed_player_lies_until_it_is_revived()
    {
        var player = Field.AddPlayer(0);
        AdvanceTime(0.2);
        player.KillPlayer(reviveAfter: 3);
        AdvanceTime(2.5);
        Assert.True(player.playerDead && player.isRagdolling);
        AdvanceTime(2.5);
        Assert.True(!player.playerDead && player.IsAnimated);
    }
}
