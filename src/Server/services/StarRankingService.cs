using Tarnvik.Social;

namespace Tarnvik.Server;

/// <summary>Ranks players by stars, for all time and for each week. The table of the previous week stays available.</summary>
public sealed class StarRankingService : LocalServerService
{
    private readonly ScoreBook data;

    public StarRankingService(ServerState state) : base(state)
    {
        data = state.GetOrCreateData<ScoreBook>();
        AddScoreTableHandlers(ScoreEndpoints.addScoreURL, ScoreEndpoints.highscoreURL, ScoreEndpoints.myscoreURL, static () => null);
        AddScoreTableHandlers(ScoreEndpoints.addScoreURL_h_fard, ScoreEndpoints.highscoreURL_h_fard, ScoreEndpoints.myscoreURL_h_fard,
            () => GetLatestOddOrEvenWeekNumber(isOdd: true));
        AddScoreTableHandlers(ScoreEndpoints.addScoreURL_h_zoj, ScoreEndpoints.highscoreURL_h_zoj, ScoreEndpoints.myscoreURL_h_zoj,
            () => GetLatestOddOrEvenWeekNumber(isOdd: false));
        AddScoreTableHandlers(postEndpoint: null, ScoreEndpoints.highscoreURL_haftegi, ScoreEndpoints.myscoreURL_haftegi, () => CurrentWeekNumber - 1);
    }

    private DateTime CurrentLocalTime => DateTime.UnixEpoch.AddSeconds(Now);

    private int CurrentWeekNumber => HSController.GetWeekNumber(CurrentLocalTime);

    /// <summary>Returns the number of this week or last week, whichever has the given parity. The game has separate requests for odd and even weeks.</summary>
    private int GetLatestOddOrEvenWeekNumber(bool isOdd) => HSController.IsOdd(CurrentWeekNumber) == isOdd ? CurrentWeekNumber : CurrentWeekNumber - 1;

    /// <param name="getWeekNumber">Returns the number of the week whose score table is used, or null for the all-time table.</param>
    private void AddScoreTableHandlers(Endpoint? postEndpoint, Endpoint tableEndpoint, Endpoint rankEndpoint, Func<int?> getWeekNumber)
    {
        if (postEndpoint != null)
        {
            AddHandlerWithoutResponse(
                postEndpoint, request =>
                    FindOrCreateScoreTable(getWeekNumber())[request["id_phone"]] = new PlayerScore(
                        request["id_phone"], request["name"], request.ReadInt("cup")));
        }
        AddRequestHandler(tableEndpoint, _ => FormatScores(RankScores(getWeekNumber()).Take(MaxLeaderboardRows)));
        AddRequestHandler(rankEndpoint, request => FormatScores(RankScores(getWeekNumber()).Where(row => row.Item.Device == request["id_phone"])));

        static string FormatScores(IEnumerable<(int Index, PlayerScore Item)> scores) =>
            FormatRecords(scores, static row => [row.Index + 1, row.Item.Name, row.Item.Cup], '-');
    }

    private IEnumerable<(int Index, PlayerScore Item)> RankScores(int? weekNumber) => data.Tables.GetValueOrDefault(GetScoreTableName(weekNumber), []).Values
        .Concat(State.SimulatedPlayers.Select(
            simulatedPlayer => new PlayerScore(simulatedPlayer.Code, simulatedPlayer.Name, CalculateStarsOfSimulatedPlayer(simulatedPlayer, weekNumber))))
        // Leave out players without stars. At the start of a week, nobody has any stars yet, and three of them would otherwise get medals.
        .Where(static score => score.Cup > 0).OrderByDescending(static score => score.Cup).Index();

    /// <summary>Returns the table of a week, or of all time if the week is null.</summary>
    private Dictionary<string, PlayerScore> FindOrCreateScoreTable(int? weekNumber)
    {
        if (data.Tables.TryGetValue(GetScoreTableName(weekNumber), out var existingTable)) return existingTable;
        // The game can request only the all-time table and the tables of this week and last week, so delete all others.
        string[] usedTableNames = [GetScoreTableName(null), GetScoreTableName(CurrentWeekNumber), GetScoreTableName(CurrentWeekNumber - 1)];
        foreach (var oldTableName in data.Tables.Keys.Except(usedTableNames).ToArray()) data.Tables.Remove(oldTableName);
        return data.Tables[GetScoreTableName(weekNumber)] = [];
    }

    private static string GetScoreTableName(int? weekNumber) => weekNumber is { } number ? ToInvariantText(number) : "ever";

    /// <summary>Returns the number of stars that a simulated player has won in a week, or in total if the week is null.</summary>
    private int CalculateStarsOfSimulatedPlayer(ServerPlayer simulatedPlayer, int? weekNumber)
    {
        var luck = State.CreateRandom("stars", simulatedPlayer.Code, weekNumber ?? 0).NextDouble();
        if (weekNumber is not { } number) return (int)(simulatedPlayer.Level * (2 + luck));
        var elapsedFraction = Math.Clamp((CurrentLocalTime - HSController.GetStartOfWeek(number)).TotalSeconds / ServerState.SecondsPerWeek, 0, 1);
        // The eighth power gives very many stars to only a few players, so that the scores at the top differ clearly.
        return (int)(simulatedPlayer.Zeal * (4 + 6 * Math.Pow(luck, 8)) * elapsedFraction);
    }

    internal sealed record PlayerScore(string Device, string Name, int Cup);

    internal sealed class ScoreBook
    {
        public Dictionary<string, Dictionary<string, PlayerScore>> Tables { get; } = [];
    }
}
