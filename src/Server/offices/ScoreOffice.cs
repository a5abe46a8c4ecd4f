namespace Tarnvik.Server;

/// <summary>The high scores, which have a server of their own. All times, odd weeks and even weeks have a table each.</summary>
public sealed class ScoreOffice : Office
{
    private const int ListedResidents = 20;

    private readonly ScoreBook book;

    public ScoreOffice(Town town) : base(town)
    {
        book = town.Book<ScoreBook>();
        Keep(ScoreEndpoints.addScoreURL, ScoreEndpoints.highscoreURL, ScoreEndpoints.myscoreURL);
        Keep(ScoreEndpoints.addScoreURL_h_fard, ScoreEndpoints.highscoreURL_h_fard, ScoreEndpoints.myscoreURL_h_fard);
        Keep(ScoreEndpoints.addScoreURL_h_zoj, ScoreEndpoints.highscoreURL_h_zoj, ScoreEndpoints.myscoreURL_h_zoj);
        Keep(post: null, ScoreEndpoints.highscoreURL_haftegi, ScoreEndpoints.myscoreURL_haftegi);
    }

    private void Keep(Endpoint? post, Endpoint table, Endpoint rank)
    {
        book.Tables.TryAdd(table.Name, []);
        var scores = book.Tables[table.Name];

        IEnumerable<(int Index, Score Item)> Best() => scores.Values
            .Concat(Town.Residents.Take(ListedResidents).Select(static resident => new Score(resident.Code, resident.Name, resident.Points)))
            .OrderByDescending(static score => score.Cup).Index();
        static string Table(IEnumerable<(int Index, Score Item)> rows) =>
            Rows(rows, static row => [row.Index + 1, row.Item.Name, row.Item.Cup], '-');

        if (post != null) Take(post, asked => scores[asked["id_phone"]] = new Score(asked["id_phone"], asked["name"], asked.Int("cup")));
        Answer(table, _ => Table(Best().Take(Board)));
        Answer(rank, asked => Table(Best().Where(row => row.Item.Device == asked["id_phone"])));
    }

    private sealed record Score(string Device, string Name, int Cup);

    private sealed class ScoreBook
    {
        public Dictionary<string, Dictionary<string, Score>> Tables { get; } = [];
    }
}
