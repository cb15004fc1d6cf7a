namespace FumbleStar;

/// <summary>Opens the link under a click on a text, such as the privacy policy. Only http and https addresses are opened.</summary>
public sealed class OpenHyperlinks : Component, IClickable
{
    /// <summary>Invoked with a link's address after the system was asked to open it.</summary>
    public readonly Listeners<string> Opened = new();

    private Label label = null!;

    protected override void OnWake()
    {
        label = GetComponent<Label>()!;
        (label.CatchesPointers, label.IsRich) = (true, true);
    }

    public void OnPointerClick(Pointer pointer)
    {
        if (label.LinkAt(pointer) is { } link) Open(link);
    }

    /// <summary>Opens a link without a click, for users who have no pointer.</summary>
    public void Open(string link)
    {
        if (!Uri.TryCreate(link, UriKind.Absolute, out var address)
            || address.Scheme != Uri.UriSchemeHttp && address.Scheme != Uri.UriSchemeHttps)
        {
            EngineLog.Warning($"Not a web address: {link}");
            return;
        }
        PlatformServices.OpenPage?.Invoke(address);
        Opened.Invoke(link);
    }
}
