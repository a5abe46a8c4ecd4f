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
    private static readonly ILookup<string, Endpoint> known =
        Endpoints.All.Concat(ScoreEndpoints.All).ToLookup(static endpoint => endpoint.BarePath);

    private readonly Lock gate = new();
    private readonly List<(string Path, Func<Func<Reply>, Reply> Fault, int Left)> orders = [];
    private TownFile? file;
    private Town? town;
    private HttpDoor? door;
    private bool closed;

    /// <summary>The wall time for requests that come over HTTP. Those of a connected world bring their own.</summary>
    public Func<DateTime> Clock { get; set; } = static () => DateTime.Now;
    public Func<DateTime> UtcClock { get; set; } = static () => DateTime.UtcNow;

    /// <inheritdoc cref="Town.Season"/>
    public string Season { get; init; } = new Progression.StepSettings().Configuration();

    /// <summary>Whoever asks over HTTP may make faults, too: for tests.</summary>
    public bool TakesOrders { get; init; }

    /// <summary>Hears what has gone wrong, on any thread. Never of the values of a request, which hold codes and signatures.</summary>
    public Action<string>? Warns { get; set; }

    /// <summary>Hears each request before it is answered, on any thread.</summary>
    public event Action<Asked>? Hears;

    /// <summary>Another game has asked over HTTP.</summary>
    public bool HasGuests => door?.WasUsed == true;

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
            Season = world.Do(static () => Progression.StepSettings.Current.Configuration()),
        };

    /// <summary>Becomes the server of a world in this process, without any port.</summary>
    public void Connect(World world) => TownRoad.Lay(world, new InnerRoad(this, world.Clock));

    /// <summary>Listens on the loopback address too, such as "http://127.0.0.1:5000".</summary>
    public string Listen() => (door ??= new HttpDoor(this)).Address;

    /// <summary>The next requests for a path, or for any if it is empty, are not carried out and get this answer.</summary>
    public void Order(string path, Reply reply, int times = int.MaxValue) => Order(path, _ => reply, times);

    /// <summary>The same for a fault that may ask for the true answer, and then delay or lose it.</summary>
    public void Order(string path, Func<Func<Reply>, Reply> fault, int times = int.MaxValue)
    {
        lock (gate) orders.Add((path, fault, times));
    }

    /// <summary>All requests get true answers again.</summary>
    public void Forgive()
    {
        lock (gate) orders.Clear();
    }

    /// <summary>A request that is being answered is still saved; later ones are turned away.</summary>
    public void Dispose()
    {
        door?.Dispose();
        lock (gate)
        {
            if (!closed && town != null) file?.WriteLast(town);
            closed = true;
        }
        GC.SuppressFinalize(this);
    }

    internal Reply Answer(Asked asked)
    {
        lock (gate)
        {
            if (closed) return new Reply("", HttpStatusCode.ServiceUnavailable);
            Hears?.Invoke(asked);
            var at = orders.FindIndex(order => order.Path.Length == 0 || order.Path == asked.Path);
            if (at < 0) return CarryOut(asked);
            var (path, fault, left) = orders[at];
            if (left <= 1) orders.RemoveAt(at);
            else orders[at] = (path, fault, left - 1);
            return fault(() => CarryOut(asked));
        }
    }

    private Reply CarryOut(Asked asked)
    {
        try
        {
            Check(asked);
            Places.Check(asked, Town);
            var answer = Town.Answer(asked);
            file?.Write(Town);
            return new Reply(answer);
        }
        catch (Refusal refusal)
        {
            return new Reply(refusal.Message, refusal.Status);
        }
        catch (Exception error)
        {
            Warns?.Invoke($"The local server failed at {asked.Path}: {error}");
            return new Reply("", HttpStatusCode.InternalServerError);
        }
    }

    /// <summary>Every value has to be there, codes have to look like codes, and the signature has to fit.</summary>
    private void Check(Asked asked)
    {
        if (!known.Contains(asked.Path)) return;
        if (asked.Values.Any(static pair => IsCode(pair.Key) && pair.Value is not ("" or TownGroup.None) && !UserCtrlAccountIdentity.IsValidCode(pair.Value)))
        {
            throw new Refusal(HttpStatusCode.BadRequest, "no code");
        }
        var signature = known[asked.Path].FirstOrDefault(endpoint => endpoint.Names.All(asked.Values.ContainsKey))?.Signature
            ?? throw new Refusal(HttpStatusCode.BadRequest, "something is missing");
        if (signature.Seal == Seal.None) return;
        var given = asked[signature.Seal == Seal.Record ? "signature" : "hash"];
        if (given != signature.Of(name => asked[name], keys)) throw new Refusal(HttpStatusCode.Forbidden, "invalid_hash");
    }

    private static bool IsCode(string name) =>
        name.StartsWith("code_user", StringComparison.Ordinal) || name.StartsWith("code_GRP", StringComparison.Ordinal);

    private Town Open()
    {
        if (folder != null) file = new TownFile(folder, text => Warns?.Invoke(text));
        var opened = file?.Read(seed) ?? new Town(seed, folder, kept: null);
        opened.Season = Season;
        return opened;
    }
}
