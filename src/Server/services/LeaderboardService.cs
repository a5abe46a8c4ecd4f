namespace Tarnvik.Server;

public sealed partial class ServerPlayer
{
    /// <summary>
    /// How often the player has won each trophy, by the trophy's key. Simulated players also store their highest step in the ten-step challenge here.
    /// </summary>
    public Dictionary<string, int> Honors { get; } = [];
}

/// <summary>Sends leaderboards, trophies and the players' access codes. Also lets simulated players win levels every day.</summary>
public sealed class LeaderboardService : LocalServerService
{
    /// <summary>The last normal level. Players who have won it continue by replaying old levels.</summary>
    public const int LastNormalLevel = Progression.Main_marhaleHA.number_start_marhaleCup;

    private const string TenStepChallengeTrophyKey = "ch_big2";

    /// <summary>
    /// After the last normal level, players replay old levels in rounds, and get a trophy at every fifth round. There are twelve trophies, which repeat in the
    /// same order.
    /// </summary>
    private const int ReplayRoundsPerTrophy = 5, ReplayTrophyCount = 12;

    private readonly ResultBook processedContestResults;

    public LeaderboardService(ServerState state) : base(state)
    {
        processedContestResults = state.GetOrCreateData<ResultBook>();

        AddRequestHandler(Endpoints.displayUsersLeader, _ => FormatRecords(RankedPlayers.Take(MaxLeaderboardRows), player =>
            [player.Code, player.Name, "", State.GetGroupName(player), player.Cup, player.Level, GetFootballAwardLevel(player)]));
        AddRequestHandler(Endpoints.displayGroupsLeader,
            _ => FormatRecords(RankedGroups.Take(MaxLeaderboardRows), group => [group.Code, group.Name, GetGroupScore(group)]));
        AddRequestHandler(Endpoints.myRankCupStep_, request =>
        {
            var player = GetPlayer(request);
            return FormatRecord(GetPlayerRank(player), player.Code, player.Cup);
        });
        AddRequestHandler(Endpoints.myRank_, request =>
        {
            var player = GetPlayer(request);
            return FormatRecord(GetPlayerRank(player), "", player.Name, State.GetGroupName(player), player.Level, player.Cup);
        });
        AddRequestHandler(Endpoints.myRankGRP_, request => State.FindGroup(request["code_GRP"]) is { } group
            ? FormatRecord(GetRank(RankedGroups, group), "", group.Name, GetGroupScore(group))
            : FormatRecord(0, "", PlayerGroup.None, 0));

        AddRequestHandler(Endpoints.displayHonor, FormatTrophies);
        AddRequestHandler(Endpoints.displayHonor_LeaderBoard, FormatTrophies);
        AddRequestHandler(Endpoints.displayProfile, request => FormatRecord(request["code_user"], GetPlayer(request).AccessCode));
        AddRequestHandler(Endpoints.addProfile, static _ => "SUCCESS");
        AddHandlerWithoutResponse(Endpoints.addTur_Chalesh_Result, SaveContestResult);
    }

    private IEnumerable<ServerPlayer> RankedPlayers => ServerPlayer.OrderByRankingPoints(State.AllPlayers.Where(static player => !player.IsStranger));

    private IEnumerable<PlayerGroup> RankedGroups => State.Groups.OrderByDescending(GetGroupScore).ThenBy(static group => group.Number);

    /// <summary>Returns the player's rank in the leaderboard (1 is the best), or 0 if the player isn't registered.</summary>
    private int GetPlayerRank(ServerPlayer player) => player.IsStranger ? 0 : GetRank(RankedPlayers, player);

    public int GetGroupScore(PlayerGroup group) => State.AllPlayers.Sum(player => player.GroupCode == group.Code ? player.Points : 0);

    /// <summary>
    /// Lets simulated players win levels. Even the most active players win only two or three levels a day, so that a real player can overtake them by playing
    /// daily.
    /// </summary>
    protected internal override void SimulatePlayers(TimeRange timeRange)
    {
        foreach (var simulatedTime in timeRange.GetMultiplesOf(4 * ServerState.SecondsPerHour))
        {
            var random = State.CreateRandom("levels", simulatedTime);
            foreach (var simulatedPlayer in State.SimulatedPlayers.Where(simulatedPlayer => random.Next(12) < simulatedPlayer.Zeal))
            {
                if (simulatedPlayer.Level < LastNormalLevel) simulatedPlayer.Level++;
                else simulatedPlayer.Cup++;
            }
        }
    }

    private string FormatTrophies(Request request)
    {
        if (State.FindPlayer(request["code_user"]) is not { } player) return "";
        var trophyCounts = new Dictionary<string, int>(player.Honors);
        // The highest step that the player has reached in any season of the ten-step challenge.
        trophyCounts[TenStepChallengeTrophyKey] = player.Climbs.Values.Append(player.Step).Append(trophyCounts.GetValueOrDefault(TenStepChallengeTrophyKey))
            .Max();
        for (var cup = 1; cup <= ReplayTrophyCount; cup++)
            trophyCounts[$"cup_marhaleCup_{cup}"] = (player.Cup / ReplayRoundsPerTrophy + ReplayTrophyCount - cup) / ReplayTrophyCount;
        if (player.IsSimulated) AddRandomPastTrophies(player, trophyCounts);
        return FormatRecords(trophyCounts.Where(static trophy => trophy.Value > 0), static trophy => [trophy.Key, trophy.Value]);
    }

    private void AddRandomPastTrophies(ServerPlayer simulatedPlayer, Dictionary<string, int> trophyCounts)
    {
        var random = State.CreateRandom("honors", simulatedPlayer.Code);
        var maxSteps = simulatedPlayer.IsVeteran ? 10 : 9;
        foreach (var season in (string[])["ch_big3", "ch_big4"]) trophyCounts[season] = Math.Min(random.Next(-4, 7 + simulatedPlayer.Zeal), maxSteps);
        if (simulatedPlayer.IsVeteran) trophyCounts[TenStepChallengeTrophyKey] = maxSteps;
        foreach (var trophyKey in Enum.GetValues<DayOfWeek>().Select(NewsService.GetDailyChallengeTrophyKey))
        {
            trophyCounts[trophyKey] = trophyCounts.GetValueOrDefault(trophyKey) + Math.Max(0, random.Next(-2, 3 * simulatedPlayer.Zeal));
        }
    }

    private void SaveContestResult(Request request)
    {
        if (!processedContestResults.Counted.Add(request["fc_event_id"])) return;
        var player = GetPlayer(request);
        var trophyKey = request["name_Tur_Chalesh"] + request["rank_Tur_Chalesh"];
        player.Honors[trophyKey] = request.ReadInt("Statue_tedad");
        State.GetService<NewsService>().AddTrophyNews(player, trophyKey, Now);
    }

    internal sealed class ResultBook
    {
        /// <summary>The event IDs of all counted results. If the game sends a result twice, it is counted only once.</summary>
        public HashSet<string> Counted { get; } = [];
    }
}
