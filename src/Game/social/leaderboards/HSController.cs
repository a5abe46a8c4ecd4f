using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>The scores of a player, as the game sends them to the high score server.</summary>
/// <param name="cup">The number of stars that the player has in all levels.</param>
/// <param name="cup_haftegi">The number of stars that the player has won this week.</param>
/// <param name="tajrobe">The highest level that the player has won.</param>
public sealed record PlayerHighScore(string id_phone, string name, int cup, int cup_haftegi, int tajrobe, int avator_and_team);

/// <summary>Sends and fetches high scores. The server has one weekly table for odd weeks ("fard") and one for even weeks ("zoj").</summary>
public sealed class HSController(group_mgr server)
{
    private static readonly DateTime Time_for_subtract = new(2019, 7, 6, 0, 1, 0);

    // At first, these are the addresses for last week's results. startGetScores_haftegi and startGetMyRank_haftegi replace them with the addresses for this
    // week.
    private Endpoint highscoreURL_haftegi = ScoreEndpoints.highscoreURL_haftegi, myscoreURL_haftegi = ScoreEndpoints.myscoreURL_haftegi;

    /// <summary>The number of the current week, counted from July 2019.</summary>
    public static int CurrentWeekNumber => GetWeekNumber(World.Current.Clock.LocalTime);

    private static bool IsCurrentWeekOdd => IsOdd(CurrentWeekNumber);

    public static int GetWeekNumber(DateTime localTime) => (localTime - Time_for_subtract).Days / 7;

    public static DateTime GetStartOfWeek(int weekNumber) => Time_for_subtract.AddDays(7 * weekNumber);

    /// <summary>
    /// Returns true for odd week numbers, including negative ones. A negative odd number has the remainder -1, so the remainder isn't compared with 1.
    /// </summary>
    public static bool IsOdd(int weekNumber) => weekNumber % 2 != 0;

    public void startPostScores(PlayerHighScore score) => SendScore(ScoreEndpoints.addScoreURL, score, score.cup);

    public void startPostScores_haftegi(PlayerHighScore score) =>
        // Odd and even weeks have separate tables. The other table still contains last week's scores.
        SendScore(IsCurrentWeekOdd ? ScoreEndpoints.addScoreURL_h_fard : ScoreEndpoints.addScoreURL_h_zoj, score, score.cup_haftegi);

    public void startGetScores(Action<ServerResponseRecord[]> onReceived, Action? onFailed = null) =>
        FetchScores(ScoreEndpoints.highscoreURL, onReceived, onFailed);

    public void startGetScores_haftegi(Action<ServerResponseRecord[]> onReceived, Action? onFailed = null) =>
        FetchScores(highscoreURL_haftegi = IsCurrentWeekOdd ? ScoreEndpoints.highscoreURL_h_fard : ScoreEndpoints.highscoreURL_h_zoj, onReceived, onFailed);

    public void startGetMyRank(Action<ServerResponseRecord[]> onReceived) => FetchScores(ScoreEndpoints.myscoreURL, onReceived);

    public void startGetMyRank_haftegi(Action<ServerResponseRecord[]> onReceived) =>
        FetchScores(myscoreURL_haftegi = IsCurrentWeekOdd ? ScoreEndpoints.myscoreURL_h_fard : ScoreEndpoints.myscoreURL_h_zoj, onReceived);

    /// <summary>
    /// Fetches last week's winner. Must be called before <see cref="startGetScores_haftegi"/>, which changes the address to this week's table.
    /// </summary>
    public void GetScores_haftegi_gozashte(Action<ServerResponseRecord[]> onReceived) =>
        FetchScores(highscoreURL_haftegi, records => onReceived([.. records.Take(1)]));

    public void GetMyRank_haftegi_gozashte(Action<ServerResponseRecord[]> onReceived) => FetchScores(myscoreURL_haftegi, onReceived);

    /// <summary>Sends a test score, to check manually whether a new server works.</summary>
    public void test() => startPostScores(new("350", "test_add2", cup: 160, cup_haftegi: 0, tajrobe: 22, avator_and_team: 102));

    private void SendScore(Endpoint endpoint, PlayerHighScore score, int cup) => SendRequest(new(endpoint,
        ("id_phone", score.id_phone), ("name", score.name), ("cup", cup),
        ("tajrobe", score.tajrobe), ("avator_and_team", score.avator_and_team)));

    /// <param name="onFailed">Called if the request fails. If this is null, a failed request counts as an empty list.</param>
    private void FetchScores(Endpoint endpoint, Action<ServerResponseRecord[]> onReceived, Action? onFailed = null) =>
        SendRequest(new(endpoint, ("id_phone", World.Current.DeviceId)) { RecordsReceived = onReceived, Failed = onFailed ?? (() => onReceived([])) });

    private void SendRequest(ServerRequest request) => server.SendRequest(request with { ServerUrl = ServerAddress.ScoreServerUrl, MaxRetries = 0 });
}
