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
    public const int Beat = 20 * Minute;

    /// <summary>Of a longer absence only the end is lived; a new town has so much of a past.</summary>
    private const int LongestAbsence = Week, Past = Day;

    /// <summary>Far more than ever play on one machine.</summary>
    private const int MostPlayers = 200, MostStrangers = 50, MostGroups = 500;

    private readonly SortedDictionary<string, object> books = new(StringComparer.Ordinal);
    private readonly Dictionary<string, JsonElement> kept;
    private readonly Dictionary<string, Func<Asked, string>> answers = [];
    private readonly Census census;
    private readonly Office[] offices;

    internal Town(int seed, string? folder, Dictionary<string, JsonElement>? kept)
    {
        this.kept = kept ?? [];
        Folder = folder;
        census = Book<Census>();
        if (census.Groups.Count == 0)
        {
            census.Seed = seed;
            Settlers.Settle(this);
        }
        offices =
        [
            new RegistryOffice(this),
            new RankOffice(this),
            new ScoreOffice(this),
            new GroupOffice(this),
            new ChatOffice(this),
            new NeighbourOffice(this),
            new BattleOffice(this),
            new NewsOffice(this),
            new CupOffice(this),
            new CommandOffice(this),
            new CreditOffice(this),
            new LookOffice(this),
            new ChallengeOffice(this),
            new SaleOffice(this),
        ];
    }

    /// <summary>Where the town is kept; null for one in memory.</summary>
    public string? Folder { get; }

    /// <summary>The configuration of the ten steps: that of the game's own settings.</summary>
    public string Season { get; internal set; } = "";

    /// <summary>Seconds since 1970 by the players' wall clock, at the request that is being answered.</summary>
    public long Now { get; private set; }

    public IEnumerable<Citizen> Citizens => census.Citizens.Values;
    public IEnumerable<TownGroup> Groups => census.Groups.Values;

    /// <summary>The made-up ones.</summary>
    public IEnumerable<Citizen> Residents => Citizens.Where(static citizen => citizen.IsResident);

    /// <summary>The groups that have a real player. Only in them does anybody look.</summary>
    public IEnumerable<TownGroup> Watched => Citizens.Where(static citizen => !citizen.IsResident).Select(GroupOf).OfType<TownGroup>().Distinct();

    internal IReadOnlyDictionary<string, object> Books => books;

    /// <summary>A text that somebody has put into the town's folder; empty when there is none.</summary>
    public string Note(string name) =>
        Folder != null && Path.Combine(Folder, name) is var file && File.Exists(file) ? File.ReadAllText(file).Trim() : "";

    public T Office<T>() where T : Office => offices.OfType<T>().First();

    /// <summary>
    /// The one record of this type, kept with the town under the type's name. What is kept are its public fields, settable properties
    /// and collections, which must begin empty. <see cref="BookForms"/> lists it. It names citizens and groups by their codes.
    /// </summary>
    public T Book<T>() where T : class, new()
    {
        var name = typeof(T).Name;
        if (books.TryGetValue(name, out var book)) return (T)book;
        var form = (JsonTypeInfo<T>)TownFile.Form.GetTypeInfo(typeof(T));
        var begun = (kept.Remove(name, out var page) ? page.Deserialize(form) : null) ?? new T();
        books[name] = begun;
        return begun;
    }

    /// <summary>Random numbers that are the same whenever this town is asked for the same occasion.</summary>
    public Random Dice(params ReadOnlySpan<object> occasion)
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
    public Citizen Of(string code)
    {
        if (Find(code) is { } known) return known;
        if (Citizens.Where(static one => one.IsStranger).ToArray() is { Length: >= MostStrangers } strangers) Remove(strangers[0]);
        return Add(new Citizen { Code = code, IsStranger = true });
    }

    public Citizen? Find(string code) => census.Citizens.GetValueOrDefault(code);

    public Citizen Add(Citizen citizen) => census.Citizens[citizen.Code] = citizen;

    public void Remove(Citizen citizen) => census.Citizens.Remove(citizen.Code);

    public TownGroup? GroupOf(string code) => census.Groups.GetValueOrDefault(code);

    public TownGroup? GroupOf(Citizen citizen) => GroupOf(citizen.GroupCode);

    /// <exception cref="Refusal">There is no such group.</exception>
    public TownGroup Known(string code) => GroupOf(code) ?? throw new Refusal(HttpStatusCode.NotFound, "no such group");

    public string GroupName(Citizen citizen) => GroupOf(citizen)?.Name ?? TownGroup.None;

    /// <exception cref="Refusal">There are too many.</exception>
    public TownGroup Found(string code, string name)
    {
        if (census.Groups.Count >= MostGroups) throw Full();
        return census.Groups[code] = new TownGroup { Code = code, Name = name, Number = census.Groups.Count + 1 };
    }

    /// <summary>A stranger tells who they are. In a full town the first who never came back makes room.</summary>
    /// <exception cref="Refusal">There are too many players.</exception>
    public void Register(Citizen player)
    {
        var players = Citizens.Where(static one => one is { IsStranger: false, IsResident: false });
        if (player.IsStranger && players.Count() >= MostPlayers)
        {
            var gone = players.FirstOrDefault(static one => one is { IsNew: true, IsHost: false }) ?? throw Full();
            Office<GroupOffice>().Leave(gone, successor: "", Now);
            Remove(gone);
        }
        player.IsNew |= player.IsStranger;
        player.IsStranger = false;
    }

    /// <summary>The strongest first.</summary>
    public Citizen[] Members(TownGroup group) => [.. Citizen.Ranked(Citizens.Where(citizen => citizen.GroupCode == group.Code))];

    /// <summary>The real player who leads a group; null where a resident does.</summary>
    public Citizen? LeaderOf(TownGroup group) => Array.Find(Members(group), static member => member is { Role: Role.Admin, IsResident: false });

    private static Refusal Full() => new(HttpStatusCode.ServiceUnavailable, "the town is full");

    // ---- requests

    internal void Route(string path, Func<Asked, string> answer) => answers.Add(path, answer);

    internal string Answer(Asked asked)
    {
        if (!answers.TryGetValue(asked.Path, out var answer)) throw new Refusal(HttpStatusCode.NotImplemented, "");
        LiveUntil((long)Math.Round((asked.Time - DateTime.UnixEpoch).TotalSeconds));
        return answer(asked);
    }

    /// <summary>Nothing runs between requests: each one first makes up for the time since the last.</summary>
    private void LiveUntil(long now)
    {
        Now = now;
        // The clocks of two games may differ a little. One that was set back must not stop the town until it has caught up.
        if (now < census.LivedUntil - Hour) census.LivedUntil = now;
        var from = census.LivedUntil == 0 ? now - Past : Math.Max(census.LivedUntil, now - LongestAbsence);
        if (now <= from) return;
        // What comes after the last beat leaves a trace of its own: so an open chat doesn't write the town anew with each question.
        census.LivedUntil = now - now % Beat;
        foreach (var office in offices) office.Live(new Stretch(from, now));
    }

    internal sealed class Census
    {
        public int Seed { get; set; }
        public long LivedUntil { get; set; }
        public OrderedDictionary<string, Citizen> Citizens { get; } = [];
        public OrderedDictionary<string, TownGroup> Groups { get; } = [];
    }
}
