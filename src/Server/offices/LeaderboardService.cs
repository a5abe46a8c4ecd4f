namespace Tarnvik.Server;

public sealed partial class ServerPlayer
{
    /// <summary>How often the player has won each honour, by the honour's name.</summary>
    public Dictionary<string, int> Honors { get; } = [];
}

/// <summary>Sends leaderboards, honours and profiles. Also lets simulated players win levels every day.</summary>
public sealed class LeaderboardService : ServiceBase
{
    /// <summary>The last normal level. Players who have won it continue by replaying old levels.</summary>
    public const int LastNormalLevel = Progression.Main_marhaleHA.number_start_marhaleCup;

    private const string TenStepChallengeHonorName = "ch_big2";

    /// <summary>
    /// Players who have won all normal levels replay old levels in rounds. Every fifth round earns a trophy.
    /// After the twelfth trophy, the first one comes again.
    /// </summary>
    private const int StepsPerCupTrophy = 5, CupTrophyCount = 12;

    private readonly ResultBook countedContestResults;

    public LeaderboardService(ServerState state) : base(state)
    {
        countedContestResults = state.GetOrCreateData<ResultBook>();

        AddRequestHandler(Endpoints.displayUsersLeader, _ => FormatRecords(RankedPlayers.Take(MaxLeaderboardRows), (player, rankIndex) =>
            [player.Code, player.Name, "", State.GetGroupName(player), player.Cup, player.Level, GetMedalLevel(rankIndex)]));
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

        AddRequestHandler(Endpoints.displayHonor, FormatHonors);
        AddRequestHandler(Endpoints.displayHonor_LeaderBoard, FormatHonors);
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

    private string FormatHonors(Request request)
    {
        if (State.FindPlayer(request["code_user"]) is not { } player) return "";
        var honors = new Dictionary<string, int>(player.Honors);
        // The highest step that the player has reached in any season of the ten-step challenge.
        honors[TenStepChallengeHonorName] = player.Climbs.Values.Append(player.Step).Append(honors.GetValueOrDefault(TenStepChallengeHonorName)).Max();
        for (var cup = 1; cup <= CupTrophyCount; cup++)
            honors[$"cup_marhaleCup_{cup}"] = (player.Cup / StepsPerCupTrophy + CupTrophyCount - cup) / CupTrophyCount;
        if (player.IsSimulated) AddRandomPastHonors(player, honors);
        return FormatRecords(honors.Where(static honor => honor.Value > 0), static honor => [honor.Key, honor.Value]);
    }

    private void AddRandomPastHonors(ServerPlayer simulatedPlayer, Dictionary<string, int> honors)
    {
        var random = State.CreateRandom("honors", simulatedPlayer.Code);
        var maxSteps = simulatedPlayer.IsVeteran ? 10 : 9;
        foreach (var season in (string[])["ch_big3", "ch_big4"]) honors[season] = Math.Min(random.Next(-4, 7 + simulatedPlayer.Zeal), maxSteps);
        if (simulatedPlayer.IsVeteran) honors[TenStepChallengeHonorName] = maxSteps;
        foreach (var honorName in Enum.GetValues<DayOfWeek>().Select(NewsService.GetChallengeHonorName))
        {
            honors[honorName] = honors.GetValueOrDefault(honorName) + Math.Max(0, random.Next(-2, 3 * simulatedPlayer.Zeal));
        }
    }

    private void SaveContestResult(Request request)
    {
        if (!countedContestResults.Counted.Add(request["fc_event_id"])) return;
        var player = GetPlayer(request);
        var honor = request["name_Tur_Chalesh"] + request["rank_Tur_Chalesh"];
        player.Honors[honor] = request.ReadInt("Statue_tedad");
        State.GetService<NewsService>().AddHonorNews(player, honor, Now);
    }

    internal sealed class ResultBook
    {
        /// <summary>The event IDs of all counted results. If the game sends a result twice, it is counted only once.</summary>
        public HashSet<string> Counted { get; } = [];
    }
}
