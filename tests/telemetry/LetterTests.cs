using FumbleStar;

namespace Tests;

/// <summary>What players write reaches the mail program as they wrote it, and does nothing else there.</summary>
public sealed class LetterTests
{
    [Theory]
    [InlineData("Two lines,\nand 100% \"quotes\" & more? #1 = ü")]
    [InlineData("Hi&bcc=somebody@else.example&attach=/etc/passwd")]
    [InlineData("Hi\nBcc: somebody@else.example")]
    public void Whatever_is_written_stays_text(string text)
    {
        var address = new Letter("coach@example.org", text, text, WithDiary: false).Address.AbsoluteUri;
        var parts = address.Split('?', '&');
        Assert.Equal("mailto:coach@example.org", parts[0]);
        Assert.Equal(["subject", "body"], parts[1..].Select(static part => part.Split('=')[0]));
        Assert.Equal(text.ReplaceLineEndings("\r\n"), Uri.UnescapeDataString(parts[2]["body=".Length..]));
        Assert.DoesNotContain(address, static letter => char.IsControl(letter) || letter is '"' or ' ');
    }

    [Fact]
    public void The_diary_adds_as_much_as_an_address_can_hold()
    {
        GameLog.Begin();
        for (var i = 0; i < 300; i++) Engine.EngineLog.Message($"{{Ball}} [Ball.Throw] it is \"thrown\" for the {i}th time");
        var address = new Letter("coach@example.org", "An idea", "Let the coach play, too.", WithDiary: true).Address.AbsoluteUri;
        Assert.InRange(address.Length, 1800, 2000);
        Assert.Contains("299th", address);
    }
}
