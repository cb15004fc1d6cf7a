using System.Diagnostics;
using Desktop;

namespace Tests;

/// <summary>Arguments of ./play.</summary>
public sealed class CommandLineTests
{
    [Theory]
    [InlineData("--sheed 3", "Did you mean --seed?")]
    [InlineData("bnech", "Did you mean bench?")]
    [InlineData("--quit-after soon", "seconds")]
    [InlineData("--shot picture.png", "TIME:FILE.png")]
    [InlineData("--strip 1:2:many:run.png", "FROM:TO:COUNT:FILE.png")]
    [InlineData("--size big", "WIDTHxHEIGHT")]
    [InlineData("--crop 1,2,3", "X,Y,WIDTH,HEIGHT")]
    [InlineData("--record sound.wav", "--quit-after")]
    [InlineData("--scene", "NAME")]
    [InlineData("--scene a --scene b", "once")]
    [InlineData("--scene MatchEnd", "ending-won")]
    [InlineData("--input nowhere.txt", "nowhere.txt")]
    [InlineData("packs 50", "packs --help")]
    [InlineData("packs --xyzzy", "packs --help")]
    [InlineData("progress --days 0", "above 0")]
    [InlineData("simulate --first", "--type League")]
    [InlineData("simulate --habit Run", "--by-keys")]
    [InlineData("simulate --levels 4..0", "A..B")]
    [InlineData("simulate --levels 0..5", "A..B")]
    public void A_wrong_argument_is_answered_with_the_expected_form(string words, string answer) =>
        Assert.Contains(answer, Assert.Throws<UsageException>(() => ToolsCommandLine.Create().RunCommand(words.Split(' '))).Message);

    [Fact]
    public void A_mistyped_scene_is_reported_even_without_a_display()
    {
        string[] words = [typeof(ToolsCommandLine).Assembly.Location, "--scene", "wathc"];
        var start = new ProcessStartInfo("dotnet", words) { RedirectStandardError = true };
        start.Environment.Remove("DISPLAY");
        using var game = Process.Start(start)!;
        Assert.Contains("There is no scene \"wathc\"", game.StandardError.ReadToEnd());
    }

    [Fact]
    public void The_help_names_every_option_and_command()
    {
        var help = HelpOf(ToolsCommandLine.Create());
        foreach (var command in ToolsCommandLine.Commands) Assert.Contains(command.Name, help);
        foreach (var option in new ToolsPlayCommand().Options) Assert.Contains(option.ToString(), help);
        Assert.DoesNotContain("--seed", HelpOf(new CommandLine(new PlayCommand()))); // a release has only the players' options
    }

    private static string HelpOf(CommandLine line)
    {
        var before = Console.Out;
        using var said = new StringWriter();
        Console.SetOut(said);
        try { Assert.Equal(0, line.RunCommand(["--help"])); }
        finally { Console.SetOut(before); }
        return said.ToString();
    }
}
