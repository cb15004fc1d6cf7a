using Engine;
using FumbleStar;

namespace Tests;

public sealed class HyperlinkTests : InterfaceFixture
{
    /// <summary>A text may come from elsewhere, and the system would run whatever it is given.</summary>
    [Theory]
    [InlineData("https://example.org/privacy", true)]
    [InlineData("http://example.org", true)]
    [InlineData("file:///bin/sh", false)]
    [InlineData("/bin/sh", false)]
    [InlineData("calculator:", false)]
    public void Only_pages_of_the_web_are_opened(string link, bool opens)
    {
        using var log = new LogListener();
        List<Uri> opened = [];
        PlatformServices.OpenPage = page =>
        {
            opened.Add(page);
            return true;
        };
        try
        {
            var label = Widgets.Text(Canvas.Transform, $"<link=\"{link}\">PRIVACY POLICY</link>", 40).Sized(600, 80).Pinned(Anchors.Center);
            label.Object.AddComponent<OpenHyperlinks>();
            label.Horizontal = HorizontalAlignment.Center;
            Frames(0.1);
            Click(label);
            Assert.Equal(opens ? [new Uri(link)] : [], opened);
        }
        finally { PlatformServices.OpenPage = null; }
    }
}
