using System.Net;
using Tarnvik.Engine;

namespace Tarnvik.Server;

/// <summary>
/// Stands in for the game's server if none is configured. It handles one request at a time, checks the signatures, and saves its data
/// before each answer is sent. Tests can replace its replies, for example with errors.
/// </summary>
/// <param name="folder">Where the data is saved. Null keeps it in memory only.</param>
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

    /// <summary>The local time for requests over HTTP. Requests from a game in this process carry their own.</summary>
    public Func<DateTime> Clock { get; set; } = static () => DateTime.Now;
    public Func<DateTime> UtcClock { get; set; } = static () => DateTime.UtcNow;

    /// <inheritdoc cref="Town.StepConfiguration"/>
    public string StepConfiguration { get; init; } = new Progression.StepSettings().Configuration();

    /// <summary>Lets clients replace replies over HTTP, for tests.</summary>
    public bool AllowsOverrides { get; init; }

    /// <summary>Called on any thread. A warning must not contain the values of a request, as these include player codes and signatures.</summary>
    public Action<string>? OnWarning { get; set; }

    /// <summary>Raised on any thread, before the request is answered.</summary>
    public event Action<Request>? RequestReceived;

    /// <summary>True once another program has sent a request over HTTP.</summary>
    public bool HasHttpClients => http?.WasUsed == true;

    /// <summary>Use it only between requests. Changes are saved with the next request.</summary>
    public Town Town
    {
        get
        {
            lock (gate) return town ??= Open();
        }
    }

    /// <summary>Creates a server with a game's secret keys and clock.</summary>
    public static LocalServer For(World world, int seed = 1, string? folder = null) =>
        new(world.Do(static () => ServerSettings.Current), seed, folder)
        {
            Clock = () => world.Clock.LocalNow,
            UtcClock = () => world.Clock.UtcNow,
            StepConfiguration = world.Do(static () => Progression.StepSettings.Current.Configuration()),
        };

    /// <summary>Answers the requests of a game in this process, without opening a port.</summary>
    public void Connect(World world) => LocalConnection.Attach(world, new InProcessConnection(this, world.Clock));

    /// <summary>Also accepts requests over HTTP from this machine. Returns the address, such as "http://127.0.0.1:5000".</summary>
    public string Listen() => (http ??= new HttpServer(this)).Address;

    /// <summary>The next requests for this path get this reply and are not processed. An empty path stands for all paths.</summary>
    public void OverrideReply(string path, Reply reply, int times = int.MaxValue) => OverrideReply(path, _ => reply, times);

    /// <summary>Lets a function create the replies. It can get the real reply from its argument, and then delay or drop it.</summary>
    public void OverrideReply(string path, Func<Func<Reply>, Reply> fault, int times = int.MaxValue)
    {
        lock (gate) overrides.Add((path, fault, times));
    }

    public void ClearOverrides()
    {
        lock (gate) overrides.Clear();
    }

    /// <summary>Lets the current request finish and be saved. Later requests are refused.</summary>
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

    /// <summary>Refuses a request if a value is missing, a code is malformed or the signature is wrong.</summary>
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
