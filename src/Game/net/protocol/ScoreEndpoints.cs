namespace Tarnvik.Net;

/// <summary>What the server of the scores is asked. It is not the game's, and has other scripts for odd weeks than for even ones.</summary>
public static class ScoreEndpoints
{
    private const string
        PostError = "There was an error posting the high score: ",
        GetError = "There was an error getting the high score: ";

    /// <summary>Nobody waits for these, so they may take as long as a web client allows.</summary>
    private const int TimeoutSeconds = 100;

    public static readonly Endpoint
        addScoreURL = PostEndpoint("addscore14"), addScoreURL_h_fard = PostEndpoint("addscore_h_fard"), addScoreURL_h_zoj = PostEndpoint("addscore_h_zoj"),
        highscoreURL = TableEndpoint("display8"), highscoreURL_h_fard = TableEndpoint("display_h_fard"), highscoreURL_h_zoj = TableEndpoint("display_h_zoj"),
        myscoreURL = RankEndpoint("myRank"), myscoreURL_h_fard = RankEndpoint("myRank_h_fard"), myscoreURL_h_zoj = RankEndpoint("myRank_h_zoj");

    /// <summary>Where the weekly table is read until a week has been chosen.</summary>
    public static readonly Endpoint
        highscoreURL_haftegi = highscoreURL with { Path = "/display8_haftegi.php" },
        myscoreURL_haftegi = myscoreURL with { Path = "/myRank_haftegi.php?" };

    public static IReadOnlyList<Endpoint> All =>
    [
        highscoreURL_haftegi, myscoreURL_haftegi,
        addScoreURL, addScoreURL_h_fard, addScoreURL_h_zoj, highscoreURL, highscoreURL_h_fard, highscoreURL_h_zoj,
        myscoreURL, myscoreURL_h_fard, myscoreURL_h_zoj,
    ];

    private static Endpoint PostEndpoint(string script) =>
        CreateEndpoint($"{script}.php?", "id_phone name cup tajrobe avator_and_team hash", new Signature(SignatureMethod.ScoreMd5, "name", "cup"), AnswerFormat.Ignored, PostError);

    private static Endpoint TableEndpoint(string script) => CreateEndpoint($"{script}.php", "", Signature.None, AnswerFormat.DashedRecords, GetError);
    private static Endpoint RankEndpoint(string script) => CreateEndpoint($"{script}.php?", "id_phone", Signature.None, AnswerFormat.DashedRecords, GetError);

    private static Endpoint CreateEndpoint(string file, string pairs, Signature signature, AnswerFormat answer, string complaint) =>
        new($"/qev_php/{file}", pairs, signature, answer, FailureNotice.Never, complaint) { TimeoutSeconds = TimeoutSeconds };
}
