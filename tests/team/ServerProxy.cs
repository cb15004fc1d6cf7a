using System.Net;

namespace Tests;

/// <summary>Proxy between the game and the server, which can hold back or refuse requests.</summary>
internal sealed class ServerProxy : IDisposable
{
    private readonly TestWebServer webServer;
    private readonly HttpClient caller = new();
    private readonly string target;

    public ServerProxy(string target)
    {
        this.target = target;
        webServer = new TestWebServer(Pass);
    }

    public string Address => webServer.Address;

    /// <summary>Requests are held back until this task has ended.</summary>
    public Task Open { get; set; } = Task.CompletedTask;

    public bool Cut { get; set; }

    private async Task Pass(HttpListenerContext call)
    {
        await Open;
        if (Cut)
        {
            call.Response.StatusCode = 502;
            return;
        }
        using var said = new StreamContent(call.Request.InputStream);
        said.Headers.TryAddWithoutValidation("Content-Type", call.Request.ContentType);
        var address = target + call.Request.RawUrl!.TrimStart('/');
        using var answer = call.Request.HttpMethod == "GET" ? await caller.GetAsync(address) : await caller.PostAsync(address, said);
        await answer.Content.CopyToAsync(call.Response.OutputStream);
    }

    public void Dispose()
    {
        webServer.Dispose();
        caller.Dispose();
    }
}
