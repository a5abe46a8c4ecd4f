using System.Globalization;
using System.Net;
using System.Text.Json;
using System.Text.Json.Serialization.Metadata;
using Tarnvik.Engine;

namespace Tarnvik.Server;

/// <summary>
/// Holds the players and groups of the local server, and passes each request to the service that answers it. Some of the players are simulated.
/// </summary>
public sealed class ServerState
{
    public const int SecondsPerMinute = 60, SecondsPerHour = 60 * SecondsPerMinute, SecondsPerDay = 24 * SecondsPerHour, SecondsPerWeek = 7 * SecondsPerDay;

    /// <summary>The interval at which the server plans the next actions of simulated players, such as writing in a chat.</summary>
    public const int SimulatedPlayerActionIntervalSeconds = 20 * SecondsPerMinute;

    /// <summary>After a long pause, the server simulates only the last week of player activity. A new server starts by simulating the last day.</summary>
    private const int MaxPastSecondsToSimulate = SecondsPerWeek, InitialHistorySeconds = SecondsPerDay;

    /// <summary>These limits protect the server from too much data. Normal use on one machine never reaches them.</summary>
    private const int MaxPlayers = 200, MaxUnregisteredPlayers = 50, MaxGroups = 500;

    private readonly SortedDictionary<string, object> dataByTypeName = new(StringComparer.Ordinal);
    private readonly Dictionary<string, JsonElement> unreadSavedData;
    private readonly Dictionary<string, Func<Request, string>> requestHandlers = [];
    private readonly Census playersAndGroups;
    private readonly LocalServerService[] services;

    internal ServerState(int seed, string? dataFolder, Dictionary<string, JsonElement>? savedData)
    {
        this.unreadSavedData = savedData ?? [];
        DataFolder = dataFolder;
        playersAndGroups = GetOrCreateData<Census>();
        if (playersAndGroups.Groups.Count == 0)
        {
            playersAndGroups.Seed = seed;
            SimulatedPlayerGenerator.AddStartingGroups(this);
        }
        services =
        [
            new PlayerSyncService(this),
            new LeaderboardService(this),
            new StarRankingService(this),
            new GroupService(this),
            new ChatService(this),
            new SimulatedPlayerService(this),
            new BattleService(this),
            new NewsService(this),
            new NationalCupService(this),
            new AccountEditCommandService(this),
            new PrizeCreditService(this),
            new AppearanceService(this),
            new ChallengeAndClubService(this),
            new SaleOfferService(this),
        ];
    }

    /// <summary>The folder in which the data is saved. Null if the data is kept only in memory.</summary>
    public string? DataFolder { get; }

    /// <summary>The settings of the ten-step challenge (ten larger tasks in a row), in the text format that the game receives.</summary>
    public string TenStepChallengeConfiguration { get; internal set; } = "";

    /// <summary>The local time of the current request, in seconds since 1970.</summary>
    public long Now { get; private set; }

    public IEnumerable<ServerPlayer> AllPlayers => playersAndGroups.Citizens.Values;
    public IEnumerable<PlayerGroup> Groups => playersAndGroups.Groups.Values;

    public IEnumerable<ServerPlayer> SimulatedPlayers => AllPlayers.Where(static player => player.IsSimulated);

    /// <summary>The groups with at least one real player. Only the chats of these groups are simulated, because nobody sees the other chats.</summary>
    public IEnumerable<PlayerGroup> GroupsWithRealPlayers =>
        AllPlayers.Where(static player => !player.IsSimulated).Select(FindGroup).OfType<PlayerGroup>().Distinct();

    internal IReadOnlyDictionary<string, object> DataToSave => dataByTypeName;

    /// <summary>Reads a text file that was put into <see cref="DataFolder"/> by hand. Returns an empty text if the file doesn't exist.</summary>
    public string ReadTextFileFromDataFolder(string fileName) =>
        DataFolder != null && Path.Combine(DataFolder, fileName) is var file && File.Exists(file) ? File.ReadAllText(file).Trim() : "";

    public T GetService<T>() where T : LocalServerService => services.OfType<T>().First();

    /// <summary>
    /// Returns the single object of type T, in which a service saves its data. T must be listed in <see cref="ServerStateJsonContext"/>.
    /// </summary>
    public T GetOrCreateData<T>() where T : class, new()
    {
        var typeName = typeof(T).Name;
        if (dataByTypeName.TryGetValue(typeName, out var existingData)) return (T)existingData;
        var typeInfo = (JsonTypeInfo<T>)ServerStateFile.JsonOptions.GetTypeInfo(typeof(T));
        // Rules for T: its collections must start empty, because loading adds the saved items to them. Refer to players and groups by their codes, because
        // loading would create copies.
        var newData = (unreadSavedData.Remove(typeName, out var savedJson) ? savedJson.Deserialize(typeInfo) : null) ?? new T();
        dataByTypeName[typeName] = newData;
        return newData;
    }

    /// <summary>Creates a random number generator that depends only on the server's seed and the given values, so that results can be reproduced.</summary>
    public Random CreateRandom(params ReadOnlySpan<object> seedParts)
    {
        const uint Prime = 16_777_619;
        var hash = (uint)playersAndGroups.Seed * Prime;
        foreach (var part in seedParts)
        {
            foreach (var letter in Convert.ToString(part, CultureInfo.InvariantCulture) + "/") hash = (hash ^ letter) * Prime;
        }
        return new Random((int)(new RandomStream(hash).NextULong() >> 33));
    }

    // ---- players and groups

    /// <summary>
    /// Returns the player with this code. An unknown player is added as unregistered. If there are too many unregistered players, the oldest is removed.
    /// </summary>
    public ServerPlayer FindOrAddPlayer(string playerCode)
    {
        if (FindPlayer(playerCode) is { } player) return player;
        if (AllPlayers.Where(static candidate => candidate.IsStranger).ToArray() is { Length: >= MaxUnregisteredPlayers } strangers) RemovePlayer(strangers[0]);
        return AddPlayer(new ServerPlayer { Code = playerCode, IsStranger = true });
    }

    public ServerPlayer? FindPlayer(string playerCode) => playersAndGroups.Citizens.GetValueOrDefault(playerCode);

    public ServerPlayer AddPlayer(ServerPlayer player) => playersAndGroups.Citizens[player.Code] = player;

    public void RemovePlayer(ServerPlayer player) => playersAndGroups.Citizens.Remove(player.Code);

    public PlayerGroup? FindGroup(string groupCode) => playersAndGroups.Groups.GetValueOrDefault(groupCode);

    public PlayerGroup? FindGroup(ServerPlayer player) => FindGroup(player.GroupCode);

    public PlayerGroup GetExistingGroup(string groupCode) =>
        FindGroup(groupCode) ?? throw new RequestRefusedException(HttpStatusCode.NotFound, "no such group");

    public string GetGroupName(ServerPlayer player) => FindGroup(player)?.Name ?? PlayerGroup.None;

    public PlayerGroup CreateGroup(string code, string name)
    {
        if (playersAndGroups.Groups.Count >= MaxGroups) throw CreateServerFullError();
        return playersAndGroups.Groups[code] = new PlayerGroup { Code = code, Name = name, Number = playersAndGroups.Groups.Count + 1 };
    }

    /// <summary>Marks a player as registered. If the server is full, removes the first player who never came back after registering.</summary>
    /// <exception cref="RequestRefusedException">The server is full, and nobody can be removed.</exception>
    public void RegisterPlayer(ServerPlayer player)
    {
        var players = AllPlayers.Where(static candidate => candidate is { IsStranger: false, IsSimulated: false });
        if (player.IsStranger && players.Count() >= MaxPlayers)
        {
            var inactivePlayer = players.FirstOrDefault(static candidate => candidate is { IsNew: true, IsHost: false }) ?? throw CreateServerFullError();
            GetService<GroupService>().LeaveGroup(inactivePlayer, newAdminCode: "", Now);
            RemovePlayer(inactivePlayer);
        }
        player.IsNew |= player.IsStranger;
        player.IsStranger = false;
    }

    public ServerPlayer[] GetMembers(PlayerGroup group) => [.. ServerPlayer.OrderByRankingPoints(AllPlayers.Where(player => player.GroupCode == group.Code))];

    public ServerPlayer? FindAdminIfRealPlayer(PlayerGroup group) =>
        Array.Find(GetMembers(group), static member => member is { Role: GroupRole.Admin, IsSimulated: false });

    private static RequestRefusedException CreateServerFullError() => new(HttpStatusCode.ServiceUnavailable, "the server is full");

    // ---- requests

    internal void AddRequestHandler(string path, Func<Request, string> createResponse) => requestHandlers.Add(path, createResponse);

    internal string HandleRequest(Request request)
    {
        if (!requestHandlers.TryGetValue(request.Path, out var createResponse)) throw new RequestRefusedException(HttpStatusCode.NotImplemented, "");
        SimulateUntil((long)Math.Round((request.Time - DateTime.UnixEpoch).TotalSeconds));
        return createResponse(request);
    }

    /// <summary>Calculates what the simulated players have done since the last request, for example in chats. Called before each request is handled.</summary>
    private void SimulateUntil(long now)
    {
        Now = now;
        // Ignore small jumps back in time, for example after a clock was corrected. After a jump of more than an hour, continue from the new time.
        if (now < playersAndGroups.LivedUntil - SecondsPerHour)
        {
            playersAndGroups.LivedUntil = now;
            // Nobody can have joined a group in the future. Otherwise, these members would have negative scores in battles.
            foreach (var player in AllPlayers) player.Joined = Math.Min(player.Joined, now);
        }
        var from = playersAndGroups.LivedUntil == 0 ? now - InitialHistorySeconds : Math.Max(playersAndGroups.LivedUntil, now - MaxPastSecondsToSimulate);
        if (now <= from) return;
        // Round down to 20 minutes, so that the data is saved less often. The next time range then overlaps this one. To avoid duplicates, services must plan
        // actions only at multiples of 20 minutes.
        playersAndGroups.LivedUntil = now - now % SimulatedPlayerActionIntervalSeconds;
        foreach (var service in services) service.SimulatePlayers(new TimeRange(from, now));
    }

    /// <summary>The part of the saved data that contains all players and groups.</summary>
    internal sealed class Census
    {
        public int Seed { get; set; }

        /// <summary>The server has simulated its players up to this time, in seconds since 1970. The next simulation continues from here.</summary>
        public long LivedUntil { get; set; }
        public OrderedDictionary<string, ServerPlayer> Citizens { get; } = [];
        public OrderedDictionary<string, PlayerGroup> Groups { get; } = [];
    }
}
