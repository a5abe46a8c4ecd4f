/*
 * Tests web requests end to end, with an HttpListener in the same process as the other side. Its
 * answer repeats the method, query, content type, X-Key header and body it received, and the tests
 * compare that text. SendAndWait holds the usual order: send, wait for the answers, take one step
 * of the world, and only then look at the result. The test with a routine steps the world itself
 * and pauses in between, so that the answer can arrive.
 */
using System.Collections;
using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Tarnvik.Engine.Tests;

public sealed class WebTests : IDisposable
{
    private readonly HttpListener server = new();
    private readonly string address;

    public WebTests()
    {
        // The port is looked up anew for each test, since xUnit creates the class again each time
        // and an earlier server may still hold its own.
        address = $"http://127.0.0.1:{FindFreePort()}/";
        server.Prefixes.Add(address);
        server.Start();
        _ = Task.Run(AnswerRequests);
    }

    /// <summary>
    /// Also stops AnswerRequests, whose waiting call fails once the listener is closed.
    /// </summary>
    public void Dispose() => server.Close();

    private static int FindFreePort()
    {
        using var probe = new TcpListener(IPAddress.Loopback, 0);
        probe.Start();
        return ((IPEndPoint)probe.LocalEndpoint).Port;
    }

    /// <summary>Says what it was asked; the path is the wanted status, "slow" never answers.</summary>
    private async Task AnswerRequests()
    {
        while (server.IsListening)
        {
            var context = await server.GetContextAsync();
            var path = context.Request.Url!.AbsolutePath.Trim('/');
            // Leaves the request open and takes the next one, so a slow request doesn't hold up
            // others.
            if (path == "slow") continue;
            var body = await new StreamReader(context.Request.InputStream).ReadToEndAsync();
            context.Response.StatusCode = int.Parse(path);
            // Missing parts become empty text but keep their spaces, which explains the double
            // spaces in the expected answers.
            await context.Response.OutputStream.WriteAsync(Encoding.UTF8.GetBytes(
                $"{context.Request.HttpMethod} {context.Request.Url.Query} {context.Request.ContentType} {context.Request.Headers["X-Key"]} {body}"));
            context.Response.Close();
        }
    }

    private static WebRequest SendAndWait(World world, Func<Web, WebRequest> send)
    {
        var request = send(world.Web);
        Assert.False(request.Done);
        world.Web.AwaitAnswers();
        // Done is checked after this step, not right after the wait, because the result is
        // expected to show in the world's own step.
        world.Step();
        Assert.True(request.Done);
        return request;
    }

    [Fact]
    public void Requests_carry_their_data_and_answers_their_body_also_on_an_error()
    {
        using var world = new World();
        var got = SendAndWait(world, web => web.Get(address + "200?name=" + Uri.EscapeDataString("علی")));
        Assert.True(got.Succeeded);
        // The query arrives percent-encoded as UTF-8, two bytes for each of the three letters.
        Assert.StartsWith("GET ?name=%D8%B9%D9%84%DB%8C", got.AnswerText);

        var form = SendAndWait(world, web => web.PostForm(address + "200", [new("a", "1 + 1"), new("b", "ب&")]));
        // The & inside a value has to become %26, or the server would see the start of another
        // field.
        Assert.Equal("POST  application/x-www-form-urlencoded  a=1%20%2B%201&b=%D8%A8%26", form.AnswerText);

        // Content-Type is passed like any other header, but it has to replace the type that the
        // body would otherwise get.
        var headers = new Dictionary<string, string> { ["Content-Type"] = "application/json; charset=utf-8", ["X-Key"] = "k" };
        var raw = SendAndWait(world, web => web.Post(address + "503", "{}"u8.ToArray(), headers));
        Assert.Equal((false, 503), (raw.Succeeded, raw.Status));
        Assert.Equal("POST  application/json; charset=utf-8 k {}", raw.AnswerText);
        Assert.NotEmpty(raw.Error);
    }

    [Fact]
    public void Without_an_answer_the_status_is_0_and_the_error_says_why()
    {
        using var world = new World();
        // The path is never answered, so 0.05 seconds suffice to reach the timeout without slowing
        // the test.
        var late = SendAndWait(world, web => web.Get(address + "slow", timeoutSeconds: 0.05f));
        Assert.Equal((false, 0, "Request timeout"), (late.Succeeded, late.Status, late.Error));

        // The port was free a moment ago and nobody listens there, so the connection fails. The
        // wording of the error is left open, and it just may not be empty.
        var refused = SendAndWait(world, web => web.Get($"http://127.0.0.1:{FindFreePort()}/"));
        Assert.Equal((false, 0), (refused.Succeeded, refused.Status));
        Assert.NotEmpty(refused.Error);

        var none = SendAndWait(world, web => web.Get("" + "/group/list.php?x=1"));
        Assert.Equal((false, 0, "No server"), (none.Succeeded, none.Status, none.Error));
        Assert.DoesNotContain(world.Log.Lines, line => line.Level == LogLevel.Error);
    }

    [Fact]
    public void A_routine_waits_for_its_answer_and_an_aborted_request_ends_at_once()
    {
        using var world = new World();
        // Makes this world the current one. The routine checks World.Current again after its wait,
        // when it is resumed by a step.
        using var _ = world.Enter();
        var said = new List<string>();

        IEnumerator Ask()
        {
            var request = world.Web.Get(address + "200");
            yield return request;
            said.Add($"{request.Status} inside {World.Current == world}");
            var slow = world.Web.Get(address + "slow");
            // Ends the wait for an answer that won't come. The routine then goes on and finds the
            // reason in Error.
            world.Tweens.CallAfter(0.1f, slow.Abort);
            yield return slow;
            said.Add(slow.Error);
        }

        world.Coroutines.Start(Ask());
        // The routine is still waiting at its first yield, so nothing may have been said yet.
        Assert.Empty(said);
        // Ends when the first answer is noted. Until then each check sleeps a millisecond through
        // Pause, whose constant true adds no end condition.
        world.RunUntil(() => said.Count == 1 || !Pause());
        world.Run(0.5f);
        Assert.Equal(["200 inside True", "Request aborted"], said);

        static bool Pause()
        {
            Thread.Sleep(1);
            return true;
        }
    }
}
