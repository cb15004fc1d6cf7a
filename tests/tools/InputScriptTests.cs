/*
 * Parses short input scripts, plays them into a world frame by frame and compares the resulting
 * input events with the expected ones. Played turns the events into text for the rows of data,
 * while the drag test follows the pointer itself. Mistakes must already be found by Parse, before
 * anything is played.
 */
using System.Numerics;
using Engine;

namespace Tests;

/// <summary>Scripts of recorded or written input.</summary>
public sealed class InputScriptTests
{
    /// <summary>
    /// The size gives percentages their meaning and turns y over: scripts count from the top and
    /// events from the bottom, so 20 becomes 480.
    /// </summary>
    private static readonly Vector2 screen = new(1000, 500);

    /// <summary>Plays a script and returns its events, each with its frame number.</summary>
    private static string Played(string text)
    {
        // Runs 20 frames of 0.1 seconds, so frame 5 stands for 0.5 seconds and nothing after 2
        // seconds is seen. Play comes before RunFrame, so that the events belong to the same
        // frame.
        using var world = new World();
        var script = InputScript.Parse(text);
        List<string> told = [];
        for (var frame = 1; frame <= 20; frame++)
        {
            script.Play(world.Input, frame * 0.1, screen);
            world.RunFrame(0.1);
            foreach (var what in world.Input.Events)
                told.Add($"{frame}:" + what.Kind switch
                {
                    InputKind.Key => $"{what.Key}@{what.Pad}={what.Value:0.##}",
                    InputKind.Text => $"'{(char)what.Character}'",
                    InputKind.Wheel => $"wheel {what.Position.Y}",
                    _ => $"{what.Kind} {what.Finger} {what.Position.X:0},{what.Position.Y:0}",
                });
        }
        return string.Join(" ", told);
    }

    /// <summary>
    /// A time with + counts from the command before: 1 and +0.5 give frame 15. Lines needn't be in
    /// order of time, and pad 2 of a script is pad 1 in the events.
    /// </summary>
    [Theory]
    [InlineData("0.5 hold Right 0.3", "5:Right@0=1 8:Right@0=0")]
    [InlineData("# run\n\n 1 press a # go\n+0.5 release A", "10:A@0=1 15:A@0=0")]
    [InlineData("1 press 7\n0.2 press F5", "2:F5@0=1 10:Digit7@0=1")]
    [InlineData("0.1 push PadLeftStickUp@2 0.25", "1:PadLeftStickUp@1=0.25")]
    [InlineData("0.1 type a b", "1:'a' 1:' ' 1:'b'")]
    [InlineData("0.3 click 10 20", "3:PointerMove 0 10,480 3:PointerDown 0 10,480 4:PointerMove 0 10,480 4:PointerUp 0 10,480")]
    [InlineData("0.3 touch 2 down 50% 100%", "3:PointerDown 2 500,0")]
    [InlineData("0.3 wheel -2", "3:wheel -2")]
    public void Script_commands_send_their_events_at_the_given_time(string text, string expected) => Assert.Equal(expected, Played(text));

    [Fact]
    public void A_drag_moves_the_pointer_in_every_frame()
    {
        var script = InputScript.Parse("0 drag 0 0 100% 0 0.5");
        using var world = new World();
        // Starts below 0, so that the arrival at the left edge counts as a move.
        var before = -1f;
        var moves = 0;
        for (var time = 0.0; time < 0.6; time += 1.0 / 60)
        {
            script.Play(world.Input, time, screen);
            world.RunFrame(1.0 / 60);
            if (world.Input.PointerPosition.X > before) moves++;
            before = world.Input.PointerPosition.X;
        }
        Assert.Equal(1000, before);
        // Half a second at 60 frames a second gives about 30 moves; the range allows for rounding
        // at both ends.
        Assert.InRange(moves, 28, 32);
    }

    [Theory]
    [InlineData("1 tap Space\n2 tap Spice", "line 2")]
    [InlineData("soon tap Space", "\"soon\" is not a number")]
    [InlineData("1 jump", "press")]
    [InlineData("1", "no command")]
    [InlineData("1 tap PadSouth@9", "from 1 to 4")]
    public void A_mistake_in_a_script_throws_an_error_that_explains_it(string text, string said) =>
        Assert.Contains(said, Assert.Throws<FormatException>(() => InputScript.Parse(text)).Message);
}
