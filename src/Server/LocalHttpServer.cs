using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Tarnvik.Server;

/// <summary>Lets other programs on this machine send requests to a <see cref="LocalServer"/> over HTTP.</summary>
internal sealed class LocalHttpServer : IDisposable
{
    private const string ResponseOverrideUrlPath = "/order";

    /// <summary>Larger requests are refused. The game's own requests are much smaller than this.</summary>
    private const int MaxBodyBytes = 500_000;

    private readonly LocalServer requestHandler;
    private readonly HttpListener listener;
    private volatile bool hasReceivedRequests;

    public LocalHttpServer(LocalServer requestHandler)
    {
        this.requestHandler = requestHandler;
        (listener, Address) = StartListener();
        _ = Task.Run(HandleHttpRequests);
    }

    public string Address { get; }

    public bool HasReceivedRequests => hasReceivedRequests;

    public void Dispose() => listener.Close();

    private static (HttpListener, string) StartListener()
    {
        for (var attempt = 1; ; attempt++)
        {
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
            catch (HttpListenerException) when (attempt < 20)
            {
                // Another program has taken the free port before the listener could start. Try again with another port.
            }
        }
    }

    private async Task HandleHttpRequests()
    {
        while (listener.IsListening)
        {
            HttpListenerContext context;
            try { context = await listener.GetContextAsync(); }
            catch (Exception error) when (error is HttpListenerException or ObjectDisposedException) { return; }
            hasReceivedRequests = true;
            _ = Task.Run(() => HandleHttpRequests(context.Request, context.Response));
        }
    }

    private async Task HandleHttpRequests(HttpListenerRequest request, HttpListenerResponse response)
    {
        try
        {
            var serverResponse = request.HasEntityBody && request.ContentLength64 is < 0 or > MaxBodyBytes
                ? new ServerResponse("", HttpStatusCode.RequestEntityTooLarge)
                : CreateResponse(request, await new StreamReader(request.InputStream, Encoding.UTF8).ReadToEndAsync());
            if (serverResponse.Delay > TimeSpan.Zero) await Task.Delay(serverResponse.Delay);
            if (serverResponse.DropsConnection)
            {
                // To simulate a lost connection, announce two bytes, but send only one and abort. Without this byte, HttpListener would send an empty response.
                response.ContentLength64 = 2;
                await response.OutputStream.WriteAsync(new byte[1]);
                response.Abort();
                return;
            }
            var responseBody = serverResponse.Body;
            response.StatusCode = (int)serverResponse.Status;
            response.ContentLength64 = responseBody.Length;
            await response.OutputStream.WriteAsync(responseBody);
            response.Close();
        }
        catch (Exception error) when (error is HttpListenerException or ObjectDisposedException or IOException)
        {
            // The client has disconnected, so the response can't be sent.
        }
    }

    private ServerResponse CreateResponse(HttpListenerRequest httpRequest, string body)
    {
        var headers = httpRequest.Headers.AllKeys.Select(name => KeyValuePair.Create(name!, httpRequest.Headers[name]!));
        var request = Request.Parse(
            requestHandler.GetLocalTime(), httpRequest.HttpMethod, httpRequest.RawUrl ?? "/", headers, body) with
        { UtcTime = requestHandler.GetUtcTime() };
        return requestHandler.AllowsResponseOverrides && request.Path == ResponseOverrideUrlPath
            ? UpdateResponseOverrides(request)
            : requestHandler.HandleRequest(request);
    }

    /// <summary>
    /// Sets a fake response for the next requests, for tests with a game in another process. Without parameters, removes all fake responses.
    /// Example: /order?path=/group/addUser.php&amp;status=503&amp;times=2&amp;delay=3&amp;cut=1&amp;text=...
    /// "times" is the number of requests, "delay" is in seconds, and "cut=1" drops the connection.
    /// </summary>
    private ServerResponse UpdateResponseOverrides(Request request)
    {
        string Text(string name) => request.Values.GetValueOrDefault(name, "");
        int Number(string name, int defaultValue) => ServerResponseRecord.TryParseInt(Text(name), out var number) ? number : defaultValue;

        var response = new ServerResponse(Text("text"), (HttpStatusCode)Number("status", 200))
        {
            Delay = TimeSpan.FromSeconds(Number("delay", 0)),
            DropsConnection = Number("cut", 0) != 0,
        };
        if (request.Values.Count == 0) requestHandler.ClearResponseOverrides();
        else requestHandler.OverrideResponse(Text("path"), response, Number("times", int.MaxValue));
        return new ServerResponse("ok");
    }
}
