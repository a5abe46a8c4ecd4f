/*
 * Sends real HTTP requests from a World to a small server in the same process and checks what both
 * ends see. The constructor starts the server on a free port, and a background task answers with a
 * description of each request, so a test can read from the response what was sent. Most requests
 * go through SendAndWait, which waits for the network and then runs one frame, after which the
 * request has to be done. The coroutine test runs frames itself instead.
 */
using System.Collections;
using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Tarnvik.Engine.Tests;

public sealed class WebRequestTests : IDisposable
{
    private readonly HttpListener server = new();
    private readonly string serverUrl;

    public WebRequestTests()
    {
        // Requests to this computer must not use the player's proxy. No proxy runs at this address.
        HttpClient.DefaultProxy = new WebProxy("http://127.0.0.1:9");
        serverUrl = $"http://127.0.0.1:{FindFreePort()}/";
        server.Prefixes.Add(serverUrl);
        server.Start();
        // Runs beside the tests without being awaited. Closing the server in Dispose makes the
        // pending GetContextAsync throw, which ends the loop.
        _ = Task.Run(RespondToRequests);
    }

    public void Dispose() => server.Close();

    /// <summary>
    /// Port 0 lets the system choose. The probe is closed on return, so the port can be used by the
    /// server, or serve as an address where nobody listens.
    /// </summary>
    private static int FindFreePort()
    {
        using var probe = new TcpListener(IPAddress.Loopback, 0);
        probe.Start();
        return ((IPEndPoint)probe.LocalEndpoint).Port;
    }

    /// <summary>
    /// Responds to each request with the status code in the requested path and a description of the request. Never responds to the path "slow".
    /// </summary>
    private async Task RespondToRequests()
    {
        while (server.IsListening)
        {
            var context = await server.GetContextAsync();
            var path = context.Request.Url!.AbsolutePath.Trim('/');
            // The context is dropped without a response, so the client waits until its own timeout
            // or abort. The loop is free for the next request.
            if (path == "slow") continue;
            var body = await new StreamReader(context.Request.InputStream).ReadToEndAsync();
            // A path other than "slow" has to be a number, or the parsing throws and the loop
            // ends.
            context.Response.StatusCode = int.Parse(path);
            await context.Response.OutputStream.WriteAsync(Encoding.UTF8.GetBytes(
                $"{context.Request.HttpMethod} {context.Request.Url.Query} {context.Request.ContentType} {context.Request.Headers["X-Key"]} {body}"));
            context.Response.Close();
        }
    }

    private static WebRequest SendAndWait(World world, Func<WebRequestQueue, WebRequest> send)
    {
        var request = send(world.WebRequests);
        // Even a request that is bound to fail may not be done at once, so callers can rely on one
        // order of events.
        Assert.False(request.IsDone);
        world.WebRequests.WaitForAllResponses();
        world.RunFrame();
        Assert.True(request.IsDone);
        return request;
    }

    [Fact]
    public void Request_sends_its_data_and_receives_the_body_even_on_an_error()
    {
        using var world = new World();
        var got = SendAndWait(world, web => web.Get(serverUrl + "200?name=" + Uri.EscapeDataString("علی")));
        Assert.True(got.HasSucceeded);
        Assert.StartsWith("GET ?name=%D8%B9%D9%84%DB%8C", got.ResponseText);

        var form = SendAndWait(world, web => web.PostForm(serverUrl + "200", [new("a", "1 + 1"), new("b", "ب&")]));
        // The double spaces stand for the missing query and the missing X-Key. In the form a space
        // becomes %20 and not a plus sign, and the real plus becomes %2B.
        Assert.Equal("POST  application/x-www-form-urlencoded  a=1%20%2B%201&b=%D8%A8%26", form.ResponseText);

        var headers = new Dictionary<string, string> { ["Content-Type"] = "application/json; charset=utf-8", ["X-Key"] = "k" };
        // Status 503 counts as a failure, but the body must still be readable, and Error must hold
        // some text as well.
        var raw = SendAndWait(world, web => web.Post(serverUrl + "503", "{}"u8.ToArray(), headers));
        Assert.Equal((false, 503), (raw.HasSucceeded, raw.Status));
        Assert.Equal("POST  application/json; charset=utf-8 k {}", raw.ResponseText);
        Assert.NotEmpty(raw.Error);
    }

    [Fact]
    public void Request_without_a_response_has_status_0_and_an_error_text()
    {
        using var world = new World();
        var late = SendAndWait(world, web => web.Get(serverUrl + "slow", timeoutSeconds: 0.05f));
        Assert.Equal((false, 0, "Request timeout"), (late.HasSucceeded, late.Status, late.Error));

        var refused = SendAndWait(world, web => web.Get($"http://127.0.0.1:{FindFreePort()}/"));
        Assert.Equal((false, 0), (refused.HasSucceeded, refused.Status));
        Assert.NotEmpty(refused.Error);

        var none = SendAndWait(world, web => web.Get("" + "/group/list.php?x=1"));
        Assert.Equal((false, 0, "No server"), (none.HasSucceeded, none.Status, none.Error));
        // Failed requests are reported through the request itself and leave no line of level Error
        // in the log.
        Assert.DoesNotContain(world.Log.Lines, line => line.Level == LogLevel.Error);
    }

    [Fact]
    public void Coroutine_waits_for_the_response_and_an_aborted_request_ends_at_once()
    {
        using var world = new World();
        using var _ = world.Enter();
        var recordedEvents = new List<string>();

        IEnumerator Ask()
        {
            var request = world.WebRequests.Get(serverUrl + "200");
            yield return request;
            recordedEvents.Add($"{request.Status} inside {World.Current == world}");
            var slow = world.WebRequests.Get(serverUrl + "slow");
            // The server never answers this one, so the abort after 0.1 seconds is what lets the
            // coroutine go on.
            world.Tweens.CallAfter(0.1f, slow.Abort);
            yield return slow;
            recordedEvents.Add(slow.Error);
        }

        world.Coroutines.Start(Ask());
        Assert.Empty(recordedEvents);
        // Pause always returns true, so its negation never ends the wait. It is called just for
        // the sleep, which gives the real network time between frames.
        world.RunUntil(() => recordedEvents.Count == 1 || !Pause());
        // Half a second leaves ample room for the abort after 0.1 seconds.
        world.RunForSeconds(0.5f);
        Assert.Equal(["200 inside True", "Request aborted"], recordedEvents);

        static bool Pause()
        {
            Thread.Sleep(1);
            return true;
        }
    }
}
