using System.Collections.Concurrent;
using System.Net;
using Engine;

namespace Tests;

public sealed class WebRequestsTests : IDisposable
{
    private readonly TestWebServer server = new(Answer);
    private readonly WebRequests requests = new();

    public void Dispose()
    {
        requests.Dispose();
        server.Dispose();
    }

    [Fact]
    public void A_form_keeps_its_fields_in_order()
    {
        var post = requests.Post(server.Address + "echo", ["b", "x y&z=ü", "a", "1", "b", ""]);
        WaitFor(post);
        Assert.Equal(("b=x+y%26z%3D%C3%BC&a=1&b=", null, 200), (post.Text, post.Error, post.StatusCode));
    }

    [Fact]
    public void A_request_is_done_only_after_an_update_on_the_main_thread()
    {
        var get = requests.Get(server.Address + "bytes");
        Thread.Sleep(200);
        Assert.False(get.Done);
        WaitFor(get);
        Assert.Equal([0xEF, 0xBB, 0xBF, (byte)'a'], get.Bytes);
        Assert.Equal("a", get.Text);
    }

    [Theory]
    [InlineData("busy", 503, "503 Service Unavailable")]
    [InlineData("slow", 0, "Request timeout")]
    [InlineData("cut", 0, "")]
    [InlineData("http://127.0.0.1:1/", 0, "")]
    [InlineData("Check.php", 0, "")]
    public void A_failure_becomes_the_requests_error(string path, int status, string error)
    {
        var url = path is "busy" or "slow" or "cut" ? server.Address + path : path;
        var get = requests.Get(url, timeout: path == "slow" ? 0.2f : 10);
        WaitFor(get);
        Assert.Equal(status, get.StatusCode);
        Assert.NotEqual("", get.Error!);
        Assert.StartsWith(error, get.Error);
    }

    [Fact]
    public void Requests_to_this_machine_bypass_the_systems_proxy()
    {
        var system = HttpClient.DefaultProxy;
        HttpClient.DefaultProxy = new WebProxy("http://127.0.0.1:1/");
        try
        {
            var get = requests.Get(server.Address + "bytes");
            WaitFor(get);
            Assert.Null(get.Error);
        }
        finally
        {
            HttpClient.DefaultProxy = system;
        }
    }

    [Fact]
    public void Posts_are_sent_and_answered_in_the_order_in_which_they_were_made()
    {
        var heard = new ConcurrentQueue<string>();
        using var hesitant = new TestWebServer(async call =>
        {
            heard.Enqueue(await new StreamReader(call.Request.InputStream).ReadToEndAsync());
            await Task.Delay(heard.Count % 2 * 20);
        });
        var posts = Enumerable.Range(0, 20).Select(number => requests.Post(hesitant.Address + "note", ["number", $"{number}"])).ToList();
        WaitFor(posts[^1]);
        Assert.All(posts, static post => Assert.True(post.Done));
        Assert.Equal(Enumerable.Range(0, 20).Select(static number => $"number={number}"), heard);
    }

    [Fact]
    public void Posts_queued_behind_an_unanswered_one_are_all_sent_unless_taken_back()
    {
        var heard = new ConcurrentQueue<string>();
        var answer = new TaskCompletionSource();
        using var slow = new TestWebServer(async call =>
        {
            heard.Enqueue(await new StreamReader(call.Request.InputStream).ReadToEndAsync());
            await answer.Task;
        });
        var posts = Enumerable.Range(0, 5)
            .Select(number => requests.Post(slow.Address + "note", ["number", $"{number}"], timeout: 60))
            .ToList();
        posts[3].CancelUnsent();
        answer.SetResult();
        WaitFor(posts[4]);
        Assert.Equal(["number=0", "number=1", "number=2", "number=4"], heard);
        Assert.Equal([false, false, false, true, false], posts.Select(static post => post.Error is not null));
    }

    /// <summary>
    /// Timeouts run in real time, so a busy machine may miss a short one. The test then repeats itself with a longer timeout.
    /// </summary>
    [Fact]
    public void The_timeout_of_a_post_begins_when_the_earlier_posts_are_answered() => Assert.Contains([0.3f, 3, 30], timeout =>
    {
        using var slow = new TestWebServer(call =>
            call.Request.Url!.AbsolutePath == "/first" ? Task.Delay(TimeSpan.FromSeconds(1.2 * timeout)) : Task.CompletedTask);
        requests.Post(slow.Address + "first", [], timeout: 60);
        var second = requests.Post(slow.Address + "second", [], timeout);
        WaitFor(second);
        return second.Error is null;
    });

    [Fact]
    public void Disposing_cancels_unfinished_requests()
    {
        var done = requests.Get(server.Address + "bytes");
        WaitFor(done);
        var slow = requests.Get(server.Address + "slow");
        requests.Dispose();
        Assert.True(slow.Done);
        Assert.NotNull(slow.Error);
        Assert.Null(done.Error);
    }

    /// <summary>Otherwise, the same simulated run could have different results.</summary>
    [Fact]
    public void Disposing_awaits_the_last_requests_in_runs_that_await_all_answers()
    {
        var arrived = 0;
        using var counting = new TestWebServer(() => $"{++arrived}");
        requests.AwaitAnswers();
        requests.Post(counting.Address, ["a", "1"]);
        requests.Dispose();
        Assert.Equal(1, arrived);
    }

    /// <summary>For runs that test the game with a bad connection.</summary>
    [Fact]
    public void A_simulated_bad_connection_delays_requests_and_loses_answers()
    {
        var now = 0.0;
        requests.AwaitAnswers();
        var line = requests.BadConnection = new BadConnection(() => now) { Delay = 3 };
        var late = requests.Post(server.Address + "echo", ["a", "1"]);
        Assert.Equal([false, false, true], new[] { 2.9, 3, 3.1 }.Select(IsDoneAt));
        Assert.Equal(("a=1", null), (late.Text, late.Error));

        (line.Delay, line.DropsAnswers) = (0, true);
        var lost = requests.Post(server.Address + "echo", ["b", "2"]);
        IsDoneAt(4);
        Assert.Equal(("", "Request timeout"), (lost.Text, lost.Error));

        bool IsDoneAt(double time)
        {
            now = time;
            requests.AwaitAnswers();
            requests.Update();
            return late.Done;
        }
    }

    private void WaitFor(WebCall request)
    {
        for (var i = 0; i < 6000 && !request.Done; i++)
        {
            Thread.Sleep(10);
            requests.Update();
        }
        Assert.True(request.Done);
    }

    private static async Task Answer(HttpListenerContext call)
    {
        var response = call.Response;
        switch (call.Request.Url!.AbsolutePath)
        {
            case "/echo":
                await call.Request.InputStream.CopyToAsync(response.OutputStream);
                break;
            case "/bytes":
                response.OutputStream.Write([0xEF, 0xBB, 0xBF, (byte)'a']);
                break;
            case "/busy":
                response.StatusCode = 503;
                response.StatusDescription = "Back soon";
                break;
            case "/slow":
                await Task.Delay(Timeout.Infinite);
                break;
            case "/cut":
                response.ContentLength64 = 100;
                response.OutputStream.Write([1, 2, 3]);
                response.Abort();
                break;
        }
    }
}
