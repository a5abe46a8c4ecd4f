using System.Net;
using Tarnvik.Engine;

namespace Tarnvik.Server;

/// <summary>
/// A server that runs inside the game if no other server is configured, or if a second player on the same machine may join. Saves its data before sending
/// each response.
/// </summary>
/// <param name="dataFolder">The folder in which the data is saved. If null, the data is kept only in memory.</param>
public class LocalServer(ServerSettings settings, int randomSeed = 1, string? dataFolder = null) : IDisposable
{
    private static readonly ILookup<string, Endpoint> endpointsByPath =
        Endpoints.All.Concat(ScoreEndpoints.All).ToLookup(static endpoint => endpoint.PathWithoutQuerySeparator);

    private readonly Lock requestLock = new();
    private readonly List<(string Path, Func<Func<ServerResponse>, ServerResponse> CreateResponse, int RemainingUses)> responseOverrides = [];
    private ServerStateFile? stateFile;
    private ServerState? state;
    private LocalHttpServer? httpServer;
    private bool isClosed;

    /// <summary>Returns the server's local time, which is used for HTTP requests. For requests from a game in this process, the game's clock is used.</summary>
    public Func<DateTime> GetLocalTime { get; set; } = static () => DateTime.Now;
    public Func<DateTime> GetUtcTime { get; set; } = static () => DateTime.UtcNow;

    public string TenStepChallengeConfiguration { get; init; } = new Progression.TenStepChallengeSettings().FormatAsServerRecord();

    /// <summary>Whether clients may set fake responses over HTTP. Only meant for tests.</summary>
    public bool AllowsResponseOverrides { get; init; }

    /// <summary>
    /// Called with each warning, on any thread. Warnings must not contain the values of a request, because these include player codes and signatures.
    /// </summary>
    public Action<string>? OnWarning { get; set; }

    /// <summary>Raised on any thread, before the request is handled.</summary>
    public event Action<Request>? RequestReceived;

    public bool HasReceivedHttpRequests => httpServer?.HasReceivedRequests == true;

    /// <summary>The players, groups and other data of this server. Use it only between requests. Changes are saved with the next request.</summary>
    public ServerState State
    {
        get
        {
            lock (requestLock) return state ??= LoadOrCreateState();
        }
    }

    public static LocalServer CreateForGame(World world, int randomSeed = 1, string? dataFolder = null) =>
        new(world.RunAsCurrentWorld(static () => ServerSettings.Current), randomSeed, dataFolder)
        {
            GetLocalTime = () => world.Clock.LocalTime,
            GetUtcTime = () => world.Clock.UtcNow,
            TenStepChallengeConfiguration = world.RunAsCurrentWorld(static () => Progression.TenStepChallengeSettings.Current.FormatAsServerRecord()),
        };

    /// <summary>Makes a game in this process send its requests to this server directly, without opening a network port.</summary>
    public void ConnectGame(World world) => LocalServerConnection.UseConnection(world, new InProcessConnection(this, world.Clock));

    /// <summary>Lets other programs on this machine send requests over HTTP. Returns the server's address, such as "http://127.0.0.1:5000".</summary>
    public string StartHttpServer() => (httpServer ??= new LocalHttpServer(this)).Address;

    /// <summary>Answers the next requests for a path with this response, instead of processing them. An empty path stands for all paths.</summary>
    public void OverrideResponse(string path, ServerResponse response, int requestCount = int.MaxValue) => OverrideResponse(path, _ => response, requestCount);

    /// <summary>Answers the next requests for a path with responses that a function creates.</summary>
    /// <param name="createResponse">Returns the response to send. Its argument is a function that handles the request normally and returns the normal
    /// response.</param>
    public void OverrideResponse(string path, Func<Func<ServerResponse>, ServerResponse> createResponse, int requestCount = int.MaxValue)
    {
        lock (requestLock) responseOverrides.Add((path, createResponse, requestCount));
    }

    public void ClearResponseOverrides()
    {
        lock (requestLock) responseOverrides.Clear();
    }

    /// <summary>Stops the server after the current request has been handled and saved. Later requests are refused.</summary>
    public void Dispose()
    {
        httpServer?.Dispose();
        lock (requestLock)
        {
            if (!isClosed && state != null) stateFile?.RetryFailedSave(state);
            isClosed = true;
        }
        GC.SuppressFinalize(this);
    }

    internal ServerResponse HandleRequest(Request request)
    {
        lock (requestLock)
        {
            if (isClosed) return new ServerResponse("", HttpStatusCode.ServiceUnavailable);
            RequestReceived?.Invoke(request);
            var overrideIndex = responseOverrides.FindIndex(responseOverride => responseOverride.Path.Length == 0 || responseOverride.Path == request.Path);
            if (overrideIndex < 0) return ProcessRequest(request);
            var (path, createResponse, remainingUses) = responseOverrides[overrideIndex];
            if (remainingUses <= 1) responseOverrides.RemoveAt(overrideIndex);
            else responseOverrides[overrideIndex] = (path, createResponse, remainingUses - 1);
            return createResponse(() => ProcessRequest(request));
        }
    }

    private ServerResponse ProcessRequest(Request request)
    {
        try
        {
            ValidateRequest(request);
            GameAuthentication.CheckSender(request, State);
            var responseText = State.HandleRequest(request);
            stateFile?.SaveIfChanged(State);
            return new ServerResponse(responseText);
        }
        catch (RequestRefusedException refusal)
        {
            return new ServerResponse(refusal.Message, refusal.Status);
        }
        catch (Exception error)
        {
            OnWarning?.Invoke($"The local server failed to handle {request.Path}: {error}");
            return new ServerResponse("", HttpStatusCode.InternalServerError);
        }
    }

    /// <summary>Refuses a request if a value is missing, a code is malformed or the signature is wrong.</summary>
    private void ValidateRequest(Request request)
    {
        if (!endpointsByPath.Contains(request.Path)) return;
        if (request.Values.Any(static pair => ContainsPlayerOrGroupCode(pair.Key) && pair.Value is not ("" or PlayerGroup.None)
            && !UserCtrlAccountIdentity.IsValidCode(pair.Value)))
        {
            throw new RequestRefusedException(HttpStatusCode.BadRequest, "invalid player or group code");
        }
        var signatureScheme = endpointsByPath[request.Path].FirstOrDefault(endpoint => endpoint.ParameterNames.All(request.Values.ContainsKey))?.SignatureScheme
            ?? throw new RequestRefusedException(HttpStatusCode.BadRequest, "a parameter is missing");
        if (signatureScheme.Method == SignatureMethod.None) return;
        var sentSignature = request[signatureScheme.Method == SignatureMethod.HmacSha256 ? "signature" : "hash"];
        if (sentSignature != signatureScheme.ComputeSignature(name => request[name], settings))
            throw new RequestRefusedException(HttpStatusCode.Forbidden, "invalid_hash");
    }

    private static bool ContainsPlayerOrGroupCode(string parameterName) =>
        parameterName.StartsWith("code_user", StringComparison.Ordinal) || parameterName.StartsWith("code_GRP", StringComparison.Ordinal);

    private ServerState LoadOrCreateState()
    {
        if (dataFolder != null) stateFile = new ServerStateFile(dataFolder, text => OnWarning?.Invoke(text));
        var loadedState = stateFile?.Load(randomSeed) ?? new ServerState(randomSeed, dataFolder, savedData: null);
        loadedState.TenStepChallengeConfiguration = TenStepChallengeConfiguration;
        return loadedState;
    }
}
