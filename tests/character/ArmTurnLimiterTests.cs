using Engine;

namespace Tests;

public sealed class ArmTurnLimiterTests : CharacterFixture
{
    private sealed class Viewer(Action look) : IPainter
    {
        public void Paint(DrawList list) => look();
    }

    [Fact]
    public void An_arm_is_drawn_turning_to_a_suddenly_changed_pose()
    {
        var player = Field.AddPlayer(0);
        var seen = new List<float>();
        AdvanceTime(0.2);
        World.Painter = new Viewer(() => seen.Add(player.bones.armR.LocalEulerAngles.Z));
        AdvanceTime(World.Clock.PhysicsStep);
        var hanging = player.bones.armR.LocalEulerAngles.Z;
        player.animator.Play("Winning", 0.3f);
        AdvanceTime(World.Clock.PhysicsStep);
        Assert.InRange(MathF.Abs(Angles.Delta(hanging, player.bones.armR.LocalEulerAngles.Z)), 120, 180);
        AdvanceTime(0.2);
        Assert.All(seen.Zip(seen.Skip(1)), static pair => Assert.InRange(MathF.Abs(Angles.Delta(pair.First, pair.Second)), 0, 60));
        Assert.Equal(player.bones.armR.LocalEulerAngles.Z, seen[^1], 0.1f);
    }
}
