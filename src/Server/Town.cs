using System.Globalization;
using System.Net;
using System.Text.Json;
using System.Text.Json.Serialization.Metadata;
using Tarnvik.Engine;

namespace Tarnvik.Server;

/// <summary>Everybody who plays, real or made up, and their groups. Its offices answer the requests and keep what else is known.</summary>
public sealed class Town
{
    public const int Minute = 60, Hour = 60 * Minute, Day = 24 * Hour, Week = 7 * Day;

    /// <summary>Whatever the residents do at regular times, they do at multiples of this.</summary>
    public const int TickSeconds = 20 * Minute;

    /// <summary>Of a longer absence only the end is lived; a new town has so much of a past.</summary>
    private const int MaxCatchUp = Week, InitialHistory = Day;

    /// <summary>Far more than ever play on one machine.</summary>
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

    /// <summary>Where the town is kept; null for one in memory.</summary>
    public string? Folder { get; }

    /// <summary>The configuration of the ten steps: that of the game's own settings.</summary>
    public string StepConfiguration { get; internal set; } = "";

    /// <summary>Seconds since 1970 by the players' wall clock, at the request that is being answered.</summary>
    public long Now { get; private set; }

    public IEnumerable<Citizen> Citizens => census.Citizens.Values;
    public IEnumerable<TownGroup> Groups => census.Groups.Values;

    /// <summary>The made-up ones.</summary>
    public IEnumerable<Citizen> Residents => Citizens.Where(static citizen => citizen.IsResident);

    /// <summary>The groups that have a real player. Only in them does anybody look.</summary>
    public IEnumerable<TownGroup> GroupsWithPlayers => Citizens.Where(static citizen => !citizen.IsResident).Select(GroupOf).OfType<TownGroup>().Distinct();

    internal IReadOnlyDictionary<string, object> AllData => data;

    /// <summary>A text that somebody has put into the town's folder; empty when there is none.</summary>
    public string ReadTextFile(string name) =>
        Folder != null && Path.Combine(Folder, name) is var file && File.Exists(file) ? File.ReadAllText(file).Trim() : "";

    public T Service<T>() where T : TownService => services.OfType<T>().First();

    /// <summary>
    /// The one record of this type, kept with the town under the type's name. What is kept are its public fields, settable properties
    /// and collections, which must begin empty. <see cref="TownJsonContext"/> lists it. It names citizens and groups by their codes.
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

    /// <summary>Random numbers that are the same whenever this town is asked for the same occasion.</summary>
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

    /// <summary>Somebody who is not known yet is taken in as a stranger. Of those who never register only the last are remembered.</summary>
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

    /// <exception cref="RequestException">There is no such group.</exception>
    public TownGroup RequireGroup(string code) => GroupOf(code) ?? throw new RequestException(HttpStatusCode.NotFound, "no such group");

    public string GroupName(Citizen citizen) => GroupOf(citizen)?.Name ?? TownGroup.None;

    /// <exception cref="RequestException">There are too many.</exception>
    public TownGroup CreateGroup(string code, string name)
    {
        if (census.Groups.Count >= MaxGroups) throw TownFull();
        return census.Groups[code] = new TownGroup { Code = code, Name = name, Number = census.Groups.Count + 1 };
    }

    /// <summary>A stranger tells who they are. In a full town the first who never came back makes room.</summary>
    /// <exception cref="RequestException">There are too many players.</exception>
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

    /// <summary>The strongest first.</summary>
    public Citizen[] Members(TownGroup group) => [.. Citizen.OrderByPoints(Citizens.Where(citizen => citizen.GroupCode == group.Code))];

    /// <summary>The real player who leads a group; null where a resident does.</summary>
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

    /// <summary>Nothing runs between requests: each one first makes up for the time since the last.</summary>
    private void SimulateUntil(long now)
    {
        Now = now;
        // The clocks of two games may differ a little. One that was set back must not stop the town until it has caught up.
        if (now < census.LivedUntil - Hour) census.LivedUntil = now;
        var from = census.LivedUntil == 0 ? now - InitialHistory : Math.Max(census.LivedUntil, now - MaxCatchUp);
        if (now <= from) return;
        // What comes after the last beat leaves a trace of its own: so an open chat doesn't write the town anew with each question.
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
