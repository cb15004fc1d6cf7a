using Engine;
using FumbleStar;

namespace Tests;

/// <summary>Vibration of controllers during a match.</summary>
public sealed class HapticsTests : IDisposable
{
    private sealed class Motors : IPadMotors
    {
        public readonly float[] Speeds = new float[Input.MostPads];
        public void Turn(int pad, float heavy, float light) => Speeds[pad] = MathF.Max(heavy, light);
    }

    private readonly World world = new();
    private readonly Motors motors = new();
    private readonly HapticsManager haptics;

    public HapticsTests()
    {
        world.Input.SetControls(Controls.Read());
        world.Input.Motors = motors;
        for (var pad = 0; pad < 2; pad++) world.Input.PlugPad(pad, "Pad");
        haptics = new SceneObject("Haptics").AddComponent<HapticsManager>();
        haptics.SetHaptics(controls: true, actions: true);
    }

    public void Dispose() => world.Dispose();

    private void Press(Key key, int pad = 0)
    {
        world.Input.Push(InputEvent.Press(key, pad));
        Frames(0.02);
        world.Input.Push(InputEvent.Release(key, pad));
        Frames(0.02);
    }

    private void Frames(double seconds)
    {
        for (var left = seconds; left > 1e-6; left -= 0.01) world.RunFrame(0.01);
    }

    [Fact]
    public void Only_the_controller_in_use_vibrates_and_only_for_a_moment()
    {
        Press(Key.PadSouth, pad: 1);
        haptics.ImpactHaptics(0.9f);
        Assert.Equal([0, 0.9f, 0, 0], motors.Speeds);
        haptics.ImpactHaptics(0.3f);
        Assert.Equal(0.9f, motors.Speeds[1]);
        Frames(0.5);
        Assert.Equal(0, motors.Speeds[1]);
        Press(Key.Space);
        haptics.ImpactHaptics(1);
        Assert.Equal([0, 0, 0, 0], motors.Speeds);
    }

    [Fact]
    public void Vibration_stops_when_the_program_ends()
    {
        Press(Key.PadSouth);
        haptics.ImpactHaptics(1);
        Assert.Equal(1, motors.Speeds[0]);
        world.Dispose();
        Assert.Equal(0, motors.Speeds[0]);
    }

    [Fact]
    public void Vibration_stops_when_the_window_loses_focus_and_when_it_is_switched_off()
    {
        Press(Key.PadSouth);
        haptics.ImpactHaptics(1);
        world.FocusApplication(false);
        Assert.Equal(0, motors.Speeds[0]);
        haptics.ToggleActionHaptics(false);
        haptics.ImpactHaptics(1);
        Assert.Equal(0, motors.Speeds[0]);
    }
}
