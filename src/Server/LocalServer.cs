using System.Net;
using Tarnvik.Engine;

namespace Tarnvik.Server;

/// <summary>
/// Answers the game's requests where no real server is set, one at a time, and checks every signature. Its town is read with
/// the first request and is on disk before an answer leaves. Tests can tell it to be slow, to fail or to answer nonsense.
/// </summary>
/// <param name="folder">Where the town is kept; null for one that lives in memory only.</param>
public class LocalServer(ServerSettings keys, int seed = 1, string? folder = null) : IDisposable
{
    private static readonly ILookup<string, Endpoint> endpoints =
        Endpoints.All.Concat(ScoreEndpoints.All).ToLookup(static endpoint => endpoint.PathWithoutSeparator);

    private readonly Lock gate = new();
    private readonly List<(string Path, Func<Func<Reply>, Reply> Fault, int Left)> overrides = [];
    private TownFile? file;
    private Town? town;
    private HttpServer? http;
    private bool closed;

    /// <summary>The wall time for requests that come over HTTP. Those of a connected world bring their own.</summary>
    public Func<DateTime> Clock { get; set; } = static () => DateTime.Now;
    public Func<DateTime> UtcClock { get; set; } = static () => DateTime.UtcNow;

    /// <inheritdoc cref="Town.StepConfiguration"/>
    public string StepConfiguration { get; init; } = new Progression.StepSettings().Configuration();

    /// <summary>Whoever asks over HTTP may make faults, too: for tests.</summary>
    public bool AllowsOverrides { get; init; }

    /// <summary>Hears what has gone wrong, on any thread. Never of the values of a request, which hold codes and signatures.</summary>
    public Action<string>? OnWarning { get; set; }

    /// <summary>Hears each request before it is answered, on any thread.</summary>
    public event Action<Request>? RequestReceived;

    /// <summary>Another game has asked over HTTP.</summary>
    public bool HasHttpClients => http?.WasUsed == true;

    /// <summary>What the server knows. Only between requests; what is changed here is saved with the next.</summary>
    public Town Town
    {
        get
        {
            lock (gate) return town ??= Open();
        }
    }

    /// <summary>A server with the keys and the clock of a world.</summary>
    public static LocalServer For(World world, int seed = 1, string? folder = null) =>
        new(world.Do(static () => ServerSettings.Current), seed, folder)
        {
            Clock = () => world.Clock.LocalNow,
            UtcClock = () => world.Clock.UtcNow,
            StepConfiguration = world.Do(static () => Progression.StepSettings.Current.Configuration()),
        };

    /// <summary>Becomes the server of a world in this process, without any port.</summary>
    public void Connect(World world) => LocalConnection.Attach(world, new InProcessConnection(this, world.Clock));

    /// <summary>Listens on the loopback address too, such as "http://127.0.0.1:5000".</summary>
    public string Listen() => (http ??= new HttpServer(this)).Address;

    /// <summary>The next requests for a path, or for any if it is empty, are not carried out and get this answer.</summary>
    public void OverrideReply(string path, Reply reply, int times = int.MaxValue) => OverrideReply(path, _ => reply, times);

    /// <summary>The same for a fault that may ask for the true answer, and then delay or lose it.</summary>
    public void OverrideReply(string path, Func<Func<Reply>, Reply> fault, int times = int.MaxValue)
    {
        lock (gate) overrides.Add((path, fault, times));
    }

    /// <summary>All requests get true answers again.</summary>
    public void ClearOverrides()
    {
        lock (gate) overrides.Clear();
    }

    /// <summary>A request that is being answered is still saved; later ones are turned away.</summary>
    public void Dispose()
    {
        http?.Dispose();
        lock (gate)
        {
            if (!closed && town != null) file?.RetryFailedWrite(town);
            closed = true;
        }
        GC.SuppressFinalize(this);
    }

    internal Reply Answer(Request asked)
    {
        lock (gate)
        {
            if (closed) return new Reply("", HttpStatusCode.ServiceUnavailable);
            RequestReceived?.Invoke(asked);
            var at = overrides.FindIndex(order => order.Path.Length == 0 || order.Path == asked.Path);
            if (at < 0) return Process(asked);
            var (path, fault, left) = overrides[at];
            if (left <= 1) overrides.RemoveAt(at);
            else overrides[at] = (path, fault, left - 1);
            return fault(() => Process(asked));
        }
    }

    private Reply Process(Request asked)
    {
        try
        {
            Check(asked);
            GameKeys.CheckSender(asked, Town);
            var answer = Town.Answer(asked);
            file?.Write(Town);
            return new Reply(answer);
        }
        catch (RequestException refusal)
        {
            return new Reply(refusal.Message, refusal.Status);
        }
        catch (Exception error)
        {
            OnWarning?.Invoke($"The local server failed at {asked.Path}: {error}");
            return new Reply("", HttpStatusCode.InternalServerError);
        }
    }

    /// <summary>Every value has to be there, codes have to look like codes, and the signature has to fit.</summary>
    private void Check(Request asked)
    {
        if (!endpoints.Contains(asked.Path)) return;
        if (asked.Values.Any(static pair => IsCodeField(pair.Key) && pair.Value is not ("" or TownGroup.None) && !UserCtrlAccountIdentity.IsValidCode(pair.Value)))
        {
            throw new RequestException(HttpStatusCode.BadRequest, "no code");
        }
        var signature = endpoints[asked.Path].FirstOrDefault(endpoint => endpoint.ParameterNames.All(asked.Values.ContainsKey))?.Signature
            ?? throw new RequestException(HttpStatusCode.BadRequest, "something is missing");
        if (signature.Method == SignatureMethod.None) return;
        var given = asked[signature.Method == SignatureMethod.HmacSha256 ? "signature" : "hash"];
        if (given != signature.Compute(name => asked[name], keys)) throw new RequestException(HttpStatusCode.Forbidden, "invalid_hash");
    }

    private static bool IsCodeField(string name) =>
        name.StartsWith("code_user", StringComparison.Ordinal) || name.StartsWith("code_GRP", StringComparison.Ordinal);

    private Town Open()
    {
        if (folder != null) file = new TownFile(folder, text => OnWarning?.Invoke(text));
        var opened = file?.Read(seed) ?? new Town(seed, folder, kept: null);
        opened.StepConfiguration = StepConfiguration;
        return opened;
    }
}
