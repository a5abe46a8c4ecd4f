using System.Globalization;
using System.Net;
using System.Text.Json;
using System.Text.Json.Serialization.Metadata;
using Tarnvik.Engine;

namespace Tarnvik.Server;

/// <summary>
/// The data of the local server: all players, real and simulated, and their groups. Its services answer requests and store all other data.
/// </summary>
public sealed class Town
{
    public const int Minute = 60, Hour = 60 * Minute, Day = 24 * Hour, Week = 7 * Day;

    /// <summary>Simulated players do their regular actions at multiples of this time.</summary>
    public const int TickSeconds = 20 * Minute;

    /// <summary>After a long break, only the last week is simulated. A new town begins with one simulated day, so that it isn't empty.</summary>
    private const int MaxCatchUp = Week, InitialHistory = Day;

    /// <summary>Limits that are never reached in normal use on one machine.</summary>
    private const int MaxPlayers = 200, MaxStrangers = 50, MaxGroups = 500;

    private readonly SortedDictionary<string, object> data = new(StringComparer.Ordinal);
    private readonly Dictionary<string, JsonElement> savedData;
    private readonly Dictionary<string, Func<Request, string>> handlers = [];
    private readonly Census census;
    private readonly TownService[] services;

    internal Town(int seed, string? folder, Dictionary<string, JsonElement>? kept)
    {
        this.savedData = kept ?? [];
        Folder = folder;
        census = Data<Census>();
        if (census.Groups.Count == 0)
        {
            census.Seed = seed;
            ResidentGenerator.Populate(this);
        }
        services =
        [
            new RegistrationService(this),
            new LeaderboardService(this),
            new ScoreService(this),
            new GroupService(this),
            new ChatService(this),
            new ResidentActions(this),
            new BattleService(this),
            new NewsService(this),
            new CupService(this),
            new AccountCommandService(this),
            new CreditService(this),
            new LookService(this),
            new ChallengeService(this),
            new SaleService(this),
        ];
    }

    /// <summary>Where the data is saved. Null if it is only kept in memory.</summary>
    public string? Folder { get; }

    /// <summary>The configuration of the challenge of ten steps, from the game's own settings.</summary>
    public string StepConfiguration { get; internal set; } = "";

    /// <summary>The player's local time at the current request, in seconds since 1970.</summary>
    public long Now { get; private set; }

    public IEnumerable<Citizen> Citizens => census.Citizens.Values;
    public IEnumerable<TownGroup> Groups => census.Groups.Values;

    /// <summary>The simulated players.</summary>
    public IEnumerable<Citizen> Residents => Citizens.Where(static citizen => citizen.IsResident);

    /// <summary>The groups that have a real player. Nobody sees what happens in the others.</summary>
    public IEnumerable<TownGroup> GroupsWithPlayers => Citizens.Where(static citizen => !citizen.IsResident).Select(GroupOf).OfType<TownGroup>().Distinct();

    internal IReadOnlyDictionary<string, object> AllData => data;

    /// <summary>Reads a file that was put into <see cref="Folder"/> by hand. Empty if there is none.</summary>
    public string ReadTextFile(string name) =>
        Folder != null && Path.Combine(Folder, name) is var file && File.Exists(file) ? File.ReadAllText(file).Trim() : "";

    public T Service<T>() where T : TownService => services.OfType<T>().First();

    /// <summary>
    /// The single object of type T, in which a service stores its data. It is saved under the type's name, and T must be listed in
    /// <see cref="TownJsonContext"/>. Saved are public fields, settable properties, and collections, which must be empty at first. Refer to
    /// players and groups by their codes.
    /// </summary>
    public T Data<T>() where T : class, new()
    {
        var name = typeof(T).Name;
        if (data.TryGetValue(name, out var book)) return (T)book;
        var form = (JsonTypeInfo<T>)TownFile.JsonOptions.GetTypeInfo(typeof(T));
        var begun = (savedData.Remove(name, out var page) ? page.Deserialize(form) : null) ?? new T();
        data[name] = begun;
        return begun;
    }

    /// <summary>Creates random numbers that depend only on the server's seed and on these values, so that they can be repeated.</summary>
    public Random RandomFor(params ReadOnlySpan<object> occasion)
    {
        const uint Prime = 16_777_619;
        var hash = (uint)census.Seed * Prime;
        foreach (var part in occasion)
        {
            foreach (var letter in Convert.ToString(part, CultureInfo.InvariantCulture) + "/") hash = (hash ^ letter) * Prime;
        }
        return new Random((int)(new RandomStream(hash).Next() >> 33));
    }

    // ---- citizens and groups

    /// <summary>Adds an unknown player as a stranger, which means that they haven't registered. Only the latest strangers are kept.</summary>
    public Citizen FindOrAdd(string code)
    {
        if (Find(code) is { } known) return known;
        if (Citizens.Where(static one => one.IsStranger).ToArray() is { Length: >= MaxStrangers } strangers) Remove(strangers[0]);
        return Add(new Citizen { Code = code, IsStranger = true });
    }

    public Citizen? Find(string code) => census.Citizens.GetValueOrDefault(code);

    public Citizen Add(Citizen citizen) => census.Citizens[citizen.Code] = citizen;

    public void Remove(Citizen citizen) => census.Citizens.Remove(citizen.Code);

    public TownGroup? GroupOf(string code) => census.Groups.GetValueOrDefault(code);

    public TownGroup? GroupOf(Citizen citizen) => GroupOf(citizen.GroupCode);

    public TownGroup RequireGroup(string code) => GroupOf(code) ?? throw new RequestException(HttpStatusCode.NotFound, "no such group");

    public string GroupName(Citizen citizen) => GroupOf(citizen)?.Name ?? TownGroup.None;

    public TownGroup CreateGroup(string code, string name)
    {
        if (census.Groups.Count >= MaxGroups) throw TownFull();
        return census.Groups[code] = new TownGroup { Code = code, Name = name, Number = census.Groups.Count + 1 };
    }

    /// <summary>Marks a player as registered. If the server is full, removes the first player who never came back after registering.</summary>
    /// <exception cref="RequestException">The server is full, and nobody can be removed.</exception>
    public void Register(Citizen player)
    {
        var players = Citizens.Where(static one => one is { IsStranger: false, IsResident: false });
        if (player.IsStranger && players.Count() >= MaxPlayers)
        {
            var gone = players.FirstOrDefault(static one => one is { IsNew: true, IsHost: false }) ?? throw TownFull();
            Service<GroupService>().Leave(gone, successor: "", Now);
            Remove(gone);
        }
        player.IsNew |= player.IsStranger;
        player.IsStranger = false;
    }

    /// <summary>Sorted by points, the highest first.</summary>
    public Citizen[] Members(TownGroup group) => [.. Citizen.OrderByPoints(Citizens.Where(citizen => citizen.GroupCode == group.Code))];

    /// <summary>The group's admin if that is a real player. Null if it is a simulated one.</summary>
    public Citizen? PlayerLeaderOf(TownGroup group) => Array.Find(Members(group), static member => member is { Role: GroupRole.Admin, IsResident: false });

    private static RequestException TownFull() => new(HttpStatusCode.ServiceUnavailable, "the town is full");

    // ---- requests

    internal void Route(string path, Func<Request, string> answer) => handlers.Add(path, answer);

    internal string Answer(Request asked)
    {
        if (!handlers.TryGetValue(asked.Path, out var answer)) throw new RequestException(HttpStatusCode.NotImplemented, "");
        SimulateUntil((long)Math.Round((asked.Time - DateTime.UnixEpoch).TotalSeconds));
        return answer(asked);
    }

    /// <summary>Nothing happens between requests. Instead, each request first simulates the time since the last one.</summary>
    private void SimulateUntil(long now)
    {
        Now = now;
        // Players' clocks may differ a little. But if a clock was set back by more than an hour, go on from the new time at once.
        if (now < census.LivedUntil - Hour) census.LivedUntil = now;
        var from = census.LivedUntil == 0 ? now - InitialHistory : Math.Max(census.LivedUntil, now - MaxCatchUp);
        if (now <= from) return;
        // Rounded down, so that the file isn't written for every request of an open chat. Regular actions still happen only once, at their
        // exact times.
        census.LivedUntil = now - now % TickSeconds;
        foreach (var office in services) office.Simulate(new TimeRange(from, now));
    }

    internal sealed class Census
    {
        public int Seed { get; set; }
        public long LivedUntil { get; set; }
        public OrderedDictionary<string, Citizen> Citizens { get; } = [];
        public OrderedDictionary<string, TownGroup> Groups { get; } = [];
    }
}
