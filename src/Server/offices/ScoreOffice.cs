using Tarnvik.Social;

namespace Tarnvik.Server;

/// <summary>
/// The scores, which have a server of their own: stars. There is a table of all times, and one for each week, which can still be read
/// in the next.
/// </summary>
public sealed class ScoreOffice : Office
{
    private readonly ScoreBook book;

    public ScoreOffice(Town town) : base(town)
    {
        book = town.Book<ScoreBook>();
        Keep(ScoreEndpoints.addScoreURL, ScoreEndpoints.highscoreURL, ScoreEndpoints.myscoreURL, static () => null);
        Keep(ScoreEndpoints.addScoreURL_h_fard, ScoreEndpoints.highscoreURL_h_fard, ScoreEndpoints.myscoreURL_h_fard, () => Last(odd: true));
        Keep(ScoreEndpoints.addScoreURL_h_zoj, ScoreEndpoints.highscoreURL_h_zoj, ScoreEndpoints.myscoreURL_h_zoj, () => Last(odd: false));
        Keep(post: null, ScoreEndpoints.highscoreURL_haftegi, ScoreEndpoints.myscoreURL_haftegi, () => ThisWeek - 1);
    }

    private DateTime Local => DateTime.UnixEpoch.AddSeconds(Now);

    private int ThisWeek => HSController.WeekOf(Local);

    /// <summary>The week that runs, or the one before it.</summary>
    private int Last(bool odd) => HSController.IsOdd(ThisWeek) == odd ? ThisWeek : ThisWeek - 1;

    /// <param name="week">Null for the table of all times.</param>
    private void Keep(Endpoint? post, Endpoint table, Endpoint rank, Func<int?> week)
    {
        if (post != null)
        {
            Take(post, asked => Begin(week())[asked["id_phone"]] = new Score(asked["id_phone"], asked["name"], asked.Int("cup")));
        }
        Answer(table, _ => Table(Best(week()).Take(Board)));
        Answer(rank, asked => Table(Best(week()).Where(row => row.Item.Device == asked["id_phone"])));

        static string Table(IEnumerable<(int Index, Score Item)> rows) =>
            Rows(rows, static row => [row.Index + 1, row.Item.Name, row.Item.Cup], '-');
    }

    private IEnumerable<(int Index, Score Item)> Best(int? week) => book.Tables.GetValueOrDefault(NameOf(week), []).Values
        .Concat(Town.Residents.Select(resident => new Score(resident.Code, resident.Name, StarsOf(resident, week))))
        .OrderByDescending(static score => score.Cup).Index();

    /// <summary>A new table takes the place of those that nobody can read any more.</summary>
    private Dictionary<string, Score> Begin(int? week)
    {
        if (book.Tables.TryGetValue(NameOf(week), out var known)) return known;
        string[] read = [NameOf(null), NameOf(ThisWeek), NameOf(ThisWeek - 1)];
        foreach (var old in book.Tables.Keys.Except(read).ToArray()) book.Tables.Remove(old);
        return book.Tables[NameOf(week)] = [];
    }

    private static string NameOf(int? week) => week is { } number ? Text(number) : "ever";

    /// <summary>Two or three for each level; in a week so many as somebody is eager, and evenly. Few have a great week, so that the best differ.</summary>
    private int StarsOf(Citizen resident, int? week)
    {
        var luck = Town.Dice("stars", resident.Code, week ?? 0).NextDouble();
        if (week is not { } number) return (int)(resident.Level * (2 + luck));
        var share = Math.Clamp((Local - HSController.StartOf(number)).TotalSeconds / Town.Week, 0, 1);
        return (int)(resident.Zeal * (4 + 6 * Math.Pow(luck, 8)) * share);
    }

    internal sealed record Score(string Device, string Name, int Cup);

    internal sealed class ScoreBook
    {
        public Dictionary<string, Dictionary<string, Score>> Tables { get; } = [];
    }
}
