using Tarnvik.Social;

namespace Tarnvik.Server;

/// <summary>
/// Ranks players by stars, in place of the separate score server. There is one table for all time, and one for each week, which can still
/// be read in the following week.
/// </summary>
public sealed class ScoreService : TownService
{
    private readonly ScoreBook data;

    public ScoreService(Town town) : base(town)
    {
        data = town.Data<ScoreBook>();
        AnswerTable(ScoreEndpoints.addScoreURL, ScoreEndpoints.highscoreURL, ScoreEndpoints.myscoreURL, static () => null);
        AnswerTable(ScoreEndpoints.addScoreURL_h_fard, ScoreEndpoints.highscoreURL_h_fard, ScoreEndpoints.myscoreURL_h_fard, () => LastWeek(odd: true));
        AnswerTable(ScoreEndpoints.addScoreURL_h_zoj, ScoreEndpoints.highscoreURL_h_zoj, ScoreEndpoints.myscoreURL_h_zoj, () => LastWeek(odd: false));
        AnswerTable(post: null, ScoreEndpoints.highscoreURL_haftegi, ScoreEndpoints.myscoreURL_haftegi, () => ThisWeek - 1);
    }

    private DateTime LocalTime => DateTime.UnixEpoch.AddSeconds(Now);

    private int ThisWeek => HSController.WeekOf(LocalTime);

    /// <summary>This week's number if it is odd or even as requested, else last week's.</summary>
    private int LastWeek(bool odd) => HSController.IsOdd(ThisWeek) == odd ? ThisWeek : ThisWeek - 1;

    /// <param name="week">Returns the week of the table, or null for the table of all time.</param>
    private void AnswerTable(Endpoint? post, Endpoint table, Endpoint rank, Func<int?> week)
    {
        if (post != null)
        {
            Receive(post, asked => FindOrCreateTable(week())[asked["id_phone"]] = new Score(asked["id_phone"], asked["name"], asked.Int("cup")));
        }
        Answer(table, _ => Table(RankedScores(week()).Take(LeaderboardRows)));
        Answer(rank, asked => Table(RankedScores(week()).Where(row => row.Item.Device == asked["id_phone"])));

        static string Table(IEnumerable<(int Index, Score Item)> rows) =>
            Rows(rows, static row => [row.Index + 1, row.Item.Name, row.Item.Cup], '-');
    }

    private IEnumerable<(int Index, Score Item)> RankedScores(int? week) => data.Tables.GetValueOrDefault(TableName(week), []).Values
        .Concat(Town.Residents.Select(resident => new Score(resident.Code, resident.Name, StarsOf(resident, week))))
        .OrderByDescending(static score => score.Cup).Index();

    /// <summary>Also deletes tables that can't be requested any more when it creates a new one.</summary>
    private Dictionary<string, Score> FindOrCreateTable(int? week)
    {
        if (data.Tables.TryGetValue(TableName(week), out var known)) return known;
        string[] read = [TableName(null), TableName(ThisWeek), TableName(ThisWeek - 1)];
        foreach (var old in data.Tables.Keys.Except(read).ToArray()) data.Tables.Remove(old);
        return data.Tables[TableName(week)] = [];
    }

    private static string TableName(int? week) => week is { } number ? Text(number) : "ever";

    /// <summary>
    /// A simulated player's stars: two or three per level for all time. In a week they grow steadily, faster for keen players. Few players
    /// get very many, so that the scores at the top differ.
    /// </summary>
    private int StarsOf(Citizen resident, int? week)
    {
        var luck = Town.RandomFor("stars", resident.Code, week ?? 0).NextDouble();
        if (week is not { } number) return (int)(resident.Level * (2 + luck));
        var share = Math.Clamp((LocalTime - HSController.StartOfWeek(number)).TotalSeconds / Town.Week, 0, 1);
        return (int)(resident.Zeal * (4 + 6 * Math.Pow(luck, 8)) * share);
    }

    internal sealed record Score(string Device, string Name, int Cup);

    internal sealed class ScoreBook
    {
        public Dictionary<string, Dictionary<string, Score>> Tables { get; } = [];
    }
}
