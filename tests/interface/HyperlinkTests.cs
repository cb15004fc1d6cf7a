using Engine;
using FumbleStar;

namespace Tests;

public sealed class HyperlinkTests : InterfaceFixture
{
    /// <summary>Texts may come from a server, and the system would execute any other link.</summary>
    [Theory]
    [InlineData("https://example.org/privacy", true)]
    [InlineData("http://example.org", true)]
    [InlineData("file:///bin/sh", false)]
    [InlineData("/bin/sh", false)]
    [InlineData("calculator:", false)]
    public void Only_http_and_https_links_are_opened(string link, bool opens)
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
