using FumbleStar;

namespace Tests;

/// <summary>Feedback reaches the mail program as text, and can't add recipients or attachments.</summary>
public sealed class FeedbackMailTests
{
    [Theory]
    [InlineData("Two lines,\nand 100% \"quotes\" & more? #1 = ü")]
    [InlineData("Hi&bcc=somebody@else.example&attach=/etc/passwd")]
    [InlineData("Hi\nBcc: somebody@else.example")]
    public void Feedback_is_escaped_in_the_mail_address(string text)
    {
        var address = new FeedbackMail("coach@example.org", text, text, WithLog: false).Address.AbsoluteUri;
        var parts = address.Split('?', '&');
        Assert.Equal("mailto:coach@example.org", parts[0]);
        Assert.Equal(["subject", "body"], parts[1..].Select(static part => part.Split('=')[0]));
        Assert.Equal(text.ReplaceLineEndings("\r\n"), Uri.UnescapeDataString(parts[2]["body=".Length..]));
        Assert.DoesNotContain(address, static letter => char.IsControl(letter) || letter is '"' or ' ');
    }

    [Fact]
    public void The_latest_log_lines_are_added_up_to_the_longest_possible_mail_address()
    {
        GameLog.Begin();
        for (var i = 0; i < 300; i++) Engine.EngineLog.Message($"{{Ball}} [Ball.Throw] it is \"thrown\" for the {i}th time");
        var address = new FeedbackMail("coach@example.org", "An idea", "Let the coach play, too.", WithLog: true).Address.AbsoluteUri;
        Assert.InRange(address.Length, 1800, 2000);
        Assert.Contains("299th", address);
    }
}
