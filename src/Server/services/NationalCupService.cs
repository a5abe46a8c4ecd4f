using System.Globalization;
using Tarnvik.Social;

namespace Tarnvik.Server;

public sealed partial class ServerPlayer
{
    /// <summary>The player's ID as a participant of the current national cup. 0 if the player hasn't joined.</summary>
    public int CupNumber { get; set; }
    public int CupStars { get; set; }

    /// <summary>The player's ID as a participant of their last finished cup. The game sends this ID to claim the prize. 0 if there is none.</summary>
    public int EndedCupNumber { get; set; }

    public int EndedCupPlace { get; set; }
}

/// <summary>Runs the national cup, a competition for stars that lasts a month. Also chooses opponents for tournaments and football matches.</summary>
public sealed class NationalCupService : LocalServerService
{
    private const int TournamentOpponentCount = 40, MinParticipantId = 8000, MonthsInYear = 12;

    /// <summary>The number of levels that a player must have won to see the national cup.</summary>
    private const int RequiredLevel = 37;

    private static readonly PersianCalendar calendar = new();

    private readonly CupBook data;

    public NationalCupService(ServerState state) : base(state)
    {
        data = state.GetOrCreateData<CupBook>();

        AddRequestHandler(Endpoints.displayUsersForTur, _ =>
        {
            var names = SimulatedPlayerGenerator.FirstNames.ToArray();
            State.CreateRandom("opponents", Now).Shuffle(names);
            return string.Concat(names.Take(TournamentOpponentCount).Select(static name => name + ";"));
        });

        AddRequestHandler(Endpoints.addIranCup_users, request =>
        {
            var player = GetPlayer(request);
            player.CupStars = request.ReadInt("result1");
            // Never reuse a participant's ID, because the game uses the old ID to claim the prize after the cup has ended.
            if (player.CupNumber == 0)
            {
                var highest = State.AllPlayers.Max(static candidate => candidate.CupNumber);
                player.CupNumber = data.LastNumber = Math.Max(Math.Max(MinParticipantId, data.LastNumber), highest) + 1;
            }
            return ToInvariantText(player.CupNumber);
        });
        AddRequestHandler(Endpoints.updateIranCup_users, request =>
        {
            var (player, number) = (GetPlayer(request), request.ReadInt("username1"));
            if (number > 0 && number == player.EndedCupNumber)
                return CupResultHandler.CreateCupEndedResponse(UpdateFinalRank(player, request.ReadInt("result1")));
            player.CupStars = request.ReadInt("result1");
            // If the server has lost its data, restore the participant's ID from the request.
            if (player.CupNumber == 0) player.CupNumber = number;
            return "";
        });
        AddRequestHandler(Endpoints.displayIranCup_users, request => FormatRecords(
            request.Values.TryGetValue("code_user", out var code)
                ? RankedCupParticipants.Where(player => player.Code == code)
                : RankedCupParticipants.Take(MaxLeaderboardRows),
            player => [player.Code, player.Name, "", player.CupNumber, GetCupStars(player), player.Level, GetFootballAwardLevel(player)]));
        AddRequestHandler(Endpoints.myRank_IranCup, request => GetPlayer(request) is { CupNumber: > 0 } player
            ? FormatRecord(GetRank(RankedCupParticipants, player), "", player.Name, player.CupNumber, player.Level, player.CupStars)
            : "");

        AddRequestHandler(Endpoints.displayUsersForOnline, request =>
        {
            var others = State.SimulatedPlayers.Where(
                simulatedPlayer => simulatedPlayer.GroupCode != PlayerGroup.None && simulatedPlayer.GroupCode != request["code_GRP"]);
            var opponent = PickRandom(State.CreateRandom("opponent", Now), [.. others]);
            return FormatRecord(opponent.Code, opponent.Name, opponent.GroupCode, State.GetGroupName(opponent));
        });
    }

    /// <summary>
    /// Returns true if the player may see the national cup. Players who have joined a cup may see it at any level, because they need to see their result.
    /// </summary>
    public static bool CanSeeCup(ServerPlayer player) => player.Level >= RequiredLevel || player.CupNumber > 0 || player.EndedCupNumber > 0;

    private IEnumerable<ServerPlayer> RankedCupParticipants => State.AllPlayers.Where(static player => player.CupNumber > 0)
        .OrderByDescending(GetCupStars).ThenBy(static player => player.CupNumber);

    /// <summary>The name of the last cup's winner, for one week after the server has determined the winner. Null at other times.</summary>
    public string? LastChampionName => Now >= data.EndedAt && Now < data.EndedAt + ServerState.SecondsPerWeek ? data.Champion : null;

    private int GetCupStars(ServerPlayer player) =>
        player.IsSimulated && data.Rivals is { } rivals ? rivals.GetStars(State, player.Code, Now) : player.CupStars;

    /// <summary>Ends the national cup and starts the next one, at the first request in a new month of the Persian calendar.</summary>
    protected internal override void SimulatePlayers(TimeRange timeRange)
    {
        var date = DateTime.UnixEpoch.AddSeconds(timeRange.To);
        var month = calendar.GetYear(date) * MonthsInYear + calendar.GetMonth(date);
        var simulatedPlayers = State.SimulatedPlayers.Where(static simulatedPlayer => simulatedPlayer.CupNumber > 0);
        // Data from an older version lacks the final stars of the simulated players. Estimate them from the current stars.
        if (data is { Rivals: null, Month: > 0 })
            data.Rivals = SimulatedCupScores.CreateFromCurrentStars(State, simulatedPlayers, GetMonthStartTime(data.Month), GetMonthStartTime(data.Month + 1));
        if (month == data.Month) return;
        // If the saved month is in the future, the clock was wrong when it was saved, and no cup has ended.
        if (month > data.Month && data.Rivals is { } rivals) EndCup(new FinalCupScores(rivals));
        data.Month = month;
        data.Rivals = SimulatedCupScores.Create(State, simulatedPlayers, GetMonthStartTime(month), GetMonthStartTime(month + 1));
    }

    /// <param name="monthNumber">Year × 12 + month of the Persian calendar.</param>
    private static long GetMonthStartTime(int monthNumber)
    {
        var (year, index) = Math.DivRem(monthNumber - 1, MonthsInYear);
        return (long)(calendar.ToDateTime(year, index + 1, 1, 0, 0, 0, 0) - DateTime.UnixEpoch).TotalSeconds;
    }

    private void EndCup(FinalCupScores finalScores)
    {
        ServerPlayer[] players = [.. RankedCupParticipants.Where(static player => !player.IsSimulated)];
        foreach (var player in players) finalScores.Players[player.Code] = player.CupStars;
        foreach (var player in players)
        {
            (player.EndedCupNumber, player.EndedCupPlace) = (player.CupNumber, finalScores.GetRank(player.Code));
            (player.CupNumber, player.CupStars) = (0, 0);
            data.LastNumber = Math.Max(data.LastNumber, player.EndedCupNumber);
        }
        data.Ended.Add(finalScores);
        KeepLastItems(data.Ended, MonthsInYear);
        data.EndedAt = Now;
        if ((players.FirstOrDefault(static player => player.EndedCupPlace == 1) ?? State.FindPlayer(finalScores.Rivals.BestPlayerCode)) is { } champion)
            SaveChampion(champion);
    }

    /// <summary>Returns the player's final rank in their last finished cup. Stars that the game sends only after the end of the cup still count.</summary>
    private int UpdateFinalRank(ServerPlayer player, int stars)
    {
        if (data.Ended.FindLast(cup => cup.Players.ContainsKey(player.Code)) is { } cup && stars > cup.Players[player.Code])
        {
            cup.Players[player.Code] = stars;
            var rank = cup.GetRank(player.Code);
            if (rank == 1 && player.EndedCupPlace > 1 && cup == data.Ended[^1]) SaveChampion(player);
            player.EndedCupPlace = rank;
        }
        return player.EndedCupPlace;
    }

    private void SaveChampion(ServerPlayer champion)
    {
        data.Champion = champion.Name;
        State.GetService<NewsService>().AddNews(NewsKind.Honor, champion, NewsService.NationalCupTrophyKey, Now);
    }

    /// <summary>The final scores of a national cup. <paramref name="Rivals"/> contains those of the simulated players.</summary>
    internal sealed record FinalCupScores(SimulatedCupScores Rivals)
    {
        /// <summary>The stars of the real players, by player code.</summary>
        public Dictionary<string, int> Players { get; set; } = [];

        public int GetRank(string playerCode) =>
            1 + Rivals.Goals.Values.Count(stars => stars >= Players[playerCode]) + Players.Values.Count(stars => stars > Players[playerCode]);
    }

    internal sealed class CupBook
    {
        /// <summary>The month of the current cup, as year × 12 + month of the Persian calendar.</summary>
        public int Month { get; set; }

        public SimulatedCupScores? Rivals { get; set; }

        /// <summary>The last twelve finished cups. They are kept because a player's game may request the result much later.</summary>
        public List<FinalCupScores> Ended { get; } = [];

        /// <summary>The highest ID assigned to a participant of any cup so far. The next participant gets a higher ID.</summary>
        public int LastNumber { get; set; }
        public string? Champion { get; set; }
        public long EndedAt { get; set; }
    }
}
