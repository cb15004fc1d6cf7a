using System.Text.RegularExpressions;
using Engine;
using Orvane;

namespace Tests;

public sealed class LogTests : IDisposable
{
    private readonly World world = new();
    private readonly LogListener log = new();
    private readonly TemporaryFolder folder = new();

    public void Dispose()
    {
        Log.Debugging = true;
        LogFile.EnableLogging = false;
        folder.Dispose();
        log.Dispose();
        world.Dispose();
    }

    private sealed class Speaker : Component
    {
        public IEnumerator<Wait> DelayGreeting()
        {
            Said = Log.Message(this, "hello");
            yield return Wait.NextFrame;
        }

        public string Said = "";
    }

    [Fact]
    public void A_log_line_contains_time_object_and_method()
    {
        var speaker = new SceneObject("Ball").AddComponent<Speaker>();
        speaker.StartRoutine(speaker.DelayGreeting());
        Assert.Matches(@"^\d\d:\d\d:\d\d\.\d{3} \{Ball\} \[LogTests\.DelayGreeting\] hello$", speaker.Said);

        var asked = new Func<string>(() => Log.Message(this, "hello"));
        Assert.Matches(@"^[\d:.]{12} \[LogTests\.A_log_line_contains_time_object_and_method\] hello$", asked());
        Assert.Matches(@"^[\d:.]{12}Log Sender is NULL$", Log.Message(null, "hello"));
    }

    [Fact]
    public void Levels_go_to_the_log_and_the_file()
    {
        LogFile.Path = folder.File("log.txt");
        LogFile.EnableLogging = true;
        Log.Message(this, "a", LogMessageType.Message);
        Log.Message(this, "b", LogMessageType.Warning);
        Log.Message(this, "c", LogMessageType.Error);
        Log.Message(this, "no such level", (LogMessageType)3);
        Log.Debugging = false;
        Log.Message(this, "not while it is off", LogMessageType.Error);
        Log.Message("d", includeTimeStamp: false);

        const string method = "[LogTests.Levels_go_to_the_log_and_the_file:N]";
        Assert.Equal(
            [$"Message: TIME {method} a", $"Warning: TIME {method} b", $"Error: TIME {method} c", "Message: d"],
            log.Lines.Select(Plain));
        Assert.Equal(
            [$"TIME {method} a", $"*** WARNING : TIME {method} b", $"*** ERROR : TIME {method} c", "d"],
            File.ReadAllLines(LogFile.Path).Select(Plain));

        static string Plain(string line) => Regex.Replace(Regex.Replace(line, @"\d\d:\d\d:\d\d\.\d{3}", "TIME"), @":\d+\]", ":N]");
    }
}
