using System.Net;
using System.Net.Sockets;
using System.Text;
using Tarnvik.Net;

namespace Tarnvik.GameServer;

/// <summary>
/// Stands in for the game's server on the loopback address, with players, groups and boards in memory. It checks every signature,
/// and can be told to be slow, to fail, to cut the line or to answer nonsense.
/// </summary>
public sealed class StandInServer : IDisposable
{
    private const string Router = "/E_api.php", Orders = "/order";

    private static readonly Dictionary<string, Endpoint[]> known = Endpoints.All.Concat(ScoreEndpoints.All)
        .GroupBy(static endpoint => endpoint.Path.TrimEnd('&', '?')).ToDictionary(static group => group.Key, static group => group.ToArray());

    private readonly HttpListener listener;
    private readonly Lock gate = new();
    private readonly List<Asked> heard = [];
    private readonly List<(string Path, Reply Reply, int Left)> orders = [];
    private readonly ServerSettings keys;

    public StandInServer(ServerSettings keys)
    {
        this.keys = keys;
        (listener, Address) = Listen();
        _ = Task.Run(Serve);
    }

    /// <summary>Such as "http://127.0.0.1:5000".</summary>
    public string Address { get; }

    /// <summary>What the server knows. Only between requests.</summary>
    public Town Town { get; } = new();

    /// <summary>Hears of each answer: the path and the status. Never of the values, which hold codes and signatures.</summary>
    public Action<string>? Tells { get; set; }

    /// <summary>The device's time as the players have it.</summary>
    public Func<DateTime> Clock { get => Town.Clock; set => Town.Clock = value; }

    /// <summary>All requests so far.</summary>
    public Asked[] Heard
    {
        get
        {
            lock (gate) return [.. heard];
        }
    }

    /// <summary>The next requests for a path, or for any if it is empty, get this answer instead of the true one.</summary>
    public void Order(string path, Reply reply, int times = int.MaxValue)
    {
        lock (gate) orders.Add((path, reply, times));
    }

    /// <summary>All requests get true answers again.</summary>
    public void Forgive()
    {
        lock (gate) orders.Clear();
    }

    public void Dispose() => listener.Close();

    private static (HttpListener, string) Listen()
    {
        while (true)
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
            catch (HttpListenerException)
            {
                // Somebody was quicker to take the port.
            }
        }
    }

    private async Task Serve()
    {
        while (listener.IsListening)
        {
            HttpListenerContext context;
            try { context = await listener.GetContextAsync(); }
            catch (Exception error) when (error is HttpListenerException or ObjectDisposedException) { return; }
            _ = Task.Run(() => Serve(context));
        }
    }

    private async Task Serve(HttpListenerContext context)
    {
        try
        {
            var body = await new StreamReader(context.Request.InputStream, Encoding.UTF8).ReadToEndAsync();
            var asked = Read(context.Request, body);
            var reply = Answer(asked);
            if (reply.Delay > TimeSpan.Zero) await Task.Delay(reply.Delay);
            if (reply.Cut)
            {
                // In the middle of an answer: before its first byte the listener would make an empty one of it.
                context.Response.ContentLength64 = 2;
                await context.Response.OutputStream.WriteAsync(new byte[1]);
                context.Response.Abort();
                return;
            }
            context.Response.StatusCode = (int)reply.Status;
            var answer = reply.Bytes ?? Encoding.UTF8.GetBytes(reply.Text);
            context.Response.ContentLength64 = answer.Length;
            await context.Response.OutputStream.WriteAsync(answer);
            context.Response.Close();
            Tells?.Invoke($"{asked.Path} {(int)reply.Status}");
        }
        catch (Exception error) when (error is HttpListenerException or ObjectDisposedException or IOException)
        {
            // Who asked has gone.
        }
    }

    private Asked Read(HttpListenerRequest request, string body)
    {
        var address = request.RawUrl ?? "/";
        var parts = address.Split('?', 2);
        var values = Asked.Pairs(parts.ElementAtOrDefault(1) ?? "");
        var path = parts[0] == Router ? values.GetValueOrDefault("path", "") : parts[0];
        if (request.ContentType?.StartsWith("application/x-www-form-urlencoded", StringComparison.Ordinal) == true)
        {
            foreach (var (name, value) in Asked.Pairs(body)) values[name] = value;
        }
        return new Asked(Clock(), request.HttpMethod, path, address, values, body);
    }

    private Reply Answer(Asked asked)
    {
        lock (gate)
        {
            try
            {
                if (asked.Path == Orders) return Take(asked);
                heard.Add(asked);
                if (Ordered(asked.Path) is { } ordered) return ordered;
                if (known.TryGetValue(asked.Path, out var endpoints)) Check(asked, endpoints);
                return Town.Answers.TryGetValue(asked.Path, out var answer) ? new Reply(answer(asked)) : new Reply("", HttpStatusCode.NotImplemented);
            }
            catch (Refusal refusal)
            {
                return new Reply(refusal.Message, refusal.Status);
            }
            catch (Exception error)
            {
                Tells?.Invoke(error.ToString());
                return new Reply("", HttpStatusCode.InternalServerError);
            }
        }
    }

    private Reply? Ordered(string path)
    {
        var at = orders.FindIndex(order => order.Path.Length == 0 || order.Path == path);
        if (at < 0) return null;
        var (wanted, reply, left) = orders[at];
        if (left <= 1) orders.RemoveAt(at);
        else orders[at] = (wanted, reply, left - 1);
        return reply;
    }

    /// <summary>Every value has to be there, and the signature has to fit them.</summary>
    private void Check(Asked asked, Endpoint[] endpoints)
    {
        if (!Array.Exists(endpoints, endpoint => endpoint.Names.All(asked.Values.ContainsKey))) throw new Refusal(HttpStatusCode.BadRequest, "something is missing");
        var signature = endpoints[0].Signature;
        if (signature.Seal == Seal.None) return;
        var given = asked[signature.Seal == Seal.Record ? "signature" : "hash"];
        if (given != signature.Of(name => asked[name], keys)) throw new Refusal(HttpStatusCode.Forbidden, "invalid_hash");
    }

    /// <summary>Orders for a server that runs by itself: /order?path=/group/addUser.php&amp;status=503&amp;times=2&amp;delay=3&amp;cut=1&amp;text=...; without values all are forgotten.</summary>
    private Reply Take(Asked asked)
    {
        if (asked.Values.Count == 0) orders.Clear();
        else
        {
            int Number(string name, int missing) => asked.Values.ContainsKey(name) ? asked.Int(name) : missing;
            var reply = new Reply(asked.Values.GetValueOrDefault("text", ""), (HttpStatusCode)Number("status", 200))
            {
                Delay = TimeSpan.FromSeconds(Number("delay", 0)), Cut = Number("cut", 0) != 0,
            };
            orders.Add((asked.Values.GetValueOrDefault("path", ""), reply, Number("times", int.MaxValue)));
        }
        return new Reply("ok");
    }
}
