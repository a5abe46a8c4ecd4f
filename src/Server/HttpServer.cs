/*
 * Answers HTTP requests on a loopback port by passing them to a LocalServer and writing its Reply
 * back. The constructor binds the port before it returns, so Address is valid at once, and then
 * starts an accept loop in the background that runs until Dispose closes the listener. Each
 * request is handled in a task of its own, so several can reach the server at the same time.
 * Delays and dropped connections that a Reply asks for are carried out here, on the real
 * connection.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Tarnvik.Server;

/// <summary>Lets other programs on this machine send requests to a <see cref="LocalServer"/> over HTTP.</summary>
internal sealed class HttpServer : IDisposable
{
    private const string OverridePath = "/order";

    /// <summary>Far more than any game sends.</summary>
    private const int MaxBodyBytes = 500_000;

    private readonly LocalServer server;
    private readonly HttpListener listener;
    /// <summary>
    /// Volatile because the accept loop sets it while other threads may read it through WasUsed.
    /// </summary>
    private volatile bool used;

    public HttpServer(LocalServer server)
    {
        this.server = server;
        (listener, Address) = Listen();
        _ = Task.Run(Serve);
    }

    public string Address { get; }

    /// <summary>
    /// Becomes true as soon as a request arrives, even one that is then refused, and never goes
    /// back to false.
    /// </summary>
    public bool WasUsed => used;

    public void Dispose() => listener.Close();

    private static (HttpListener, string) Listen()
    {
        for (var tries = 1; ; tries++)
        {
            // HttpListener needs a fixed port in its prefix, so a socket on port 0 lets the system
            // pick a free one, which is released again just before the listener takes it. The 20th
            // failure in a row is no longer caught and leaves the constructor.
            using var probe = new TcpListener(IPAddress.Loopback, 0);
            probe.Start();
            var address = $"http://127.0.0.1:{((IPEndPoint)probe.LocalEndpoint).Port}";
            probe.Stop();
            var listener = new HttpListener { Prefixes = { address + "/" } };
            try
            {
                listener.Start();
                return (listener, address);
            }
            catch (HttpListenerException) when (tries < 20)
            {
                // Another program took the port first. Try again.
            }
        }
    }

    private async Task Serve()
    {
        while (listener.IsListening)
        {
            HttpListenerContext context;
            // Closing the listener ends a pending wait with one of these exceptions, so this is
            // the normal way out of the loop.
            try { context = await listener.GetContextAsync(); }
            catch (Exception error) when (error is HttpListenerException or ObjectDisposedException) { return; }
            used = true;
            _ = Task.Run(() => Serve(context.Request, context.Response));
        }
    }

    private async Task Serve(HttpListenerRequest request, HttpListenerResponse response)
    {
        try
        {
            // A length below 0 means that the client didn't announce one, as with chunked bodies.
            // Such a body is refused unread, like one of 500,001 bytes, while exactly 500,000
            // still pass.
            var reply = request.HasEntityBody && request.ContentLength64 is < 0 or > MaxBodyBytes
                ? new Reply("", HttpStatusCode.RequestEntityTooLarge)
                : Answer(request, await new StreamReader(request.InputStream, Encoding.UTF8).ReadToEndAsync());
            if (reply.Delay > TimeSpan.Zero) await Task.Delay(reply.Delay);
            if (reply.DropsConnection)
            {
                // Abort after the first byte. If nothing has been written yet, HttpListener sends an empty response instead.
                response.ContentLength64 = 2;
                await response.OutputStream.WriteAsync(new byte[1]);
                response.Abort();
                return;
            }
            var answer = reply.Body;
            response.StatusCode = (int)reply.Status;
            response.ContentLength64 = answer.Length;
            await response.OutputStream.WriteAsync(answer);
            response.Close();
        }
        catch (Exception error) when (error is HttpListenerException or ObjectDisposedException or IOException)
        {
            // The client has disconnected.
        }
    }

    private Reply Answer(HttpListenerRequest request, string body)
    {
        var headers = request.Headers.AllKeys.Select(name => KeyValuePair.Create(name!, request.Headers[name]!));
        var asked = Request.Parse(server.Clock(), request.HttpMethod, request.RawUrl ?? "/", headers, body) with { Utc = server.UtcClock() };
        // Unless the server allows overrides, this path goes to it like any other.
        return server.AllowsOverrides && asked.Path == OverridePath ? OverrideReply(asked) : server.Answer(asked);
    }

    /// <summary>
    /// Sets fake replies for the next requests, for tests with a game in another process. An example is
    /// /order?path=/group/addUser.php&amp;status=503&amp;times=2&amp;delay=3&amp;cut=1&amp;text=... Without parameters, it removes all fake
    /// replies.
    /// </summary>
    private Reply OverrideReply(Request asked)
    {
        string Text(string name) => asked.Values.GetValueOrDefault(name, "");
        // A value that is missing or doesn't parse gives the default, so "status=abc" means 200.
        int Number(string name, int missing) => ServerRecord.TryInt(Text(name), out var number) ? number : missing;

        var reply = new Reply(Text("text"), (HttpStatusCode)Number("status", 200))
        {
            Delay = TimeSpan.FromSeconds(Number("delay", 0)),
            DropsConnection = Number("cut", 0) != 0,
        };
        if (asked.Values.Count == 0) server.ClearOverrides();
        else server.OverrideReply(Text("path"), reply, Number("times", int.MaxValue));
        return new Reply("ok");
    }
}
