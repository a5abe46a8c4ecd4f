/*
 * Builds the fixed set of requests for posting a score, reading a score table and reading the
 * player's own rank. One factory per kind settles the parameters, signing and response format,
 * then passes them to CreateEndpoint, which adds the shared folder, timeout and notice rule. The
 * endpoints are created once, when the class is initialized.
 */
namespace Tarnvik.Net;

/// <summary>Defines the requests to the leaderboard server, which has separate tables for odd weeks ("fard") and even weeks ("zoj").</summary>
public static class ScoreEndpoints
{
    private const string
        FailedPostLogPrefix = "There was an error posting the high score: ",
        GetErrorLogPrefix = "There was an error getting the high score: ";

    /// <summary>The timeout is long, because the player doesn't have to wait for these requests.</summary>
    private const int RequestTimeoutSeconds = 100;

    /// <summary>
    /// These must stay above the endpoints for last week, because static fields are initialized in
    /// textual order and those copy highscoreURL and myscoreURL. The copies keep everything except
    /// the path, which has no /qev_php/ folder there.
    /// </summary>
    public static readonly Endpoint
        addScoreURL = CreatePostScoreEndpoint("addscore14"), addScoreURL_h_fard = CreatePostScoreEndpoint("addscore_h_fard"),
        addScoreURL_h_zoj = CreatePostScoreEndpoint("addscore_h_zoj"),
        highscoreURL = CreateScoreTableEndpoint("display8"), highscoreURL_h_fard = CreateScoreTableEndpoint("display_h_fard"),
        highscoreURL_h_zoj = CreateScoreTableEndpoint("display_h_zoj"),
        myscoreURL = CreateOwnRankEndpoint("myRank"), myscoreURL_h_fard = CreateOwnRankEndpoint("myRank_h_fard"),
        myscoreURL_h_zoj = CreateOwnRankEndpoint("myRank_h_zoj");

    /// <summary>Requests for last week's scores.</summary>
    public static readonly Endpoint
        highscoreURL_haftegi = highscoreURL with { Path = "/display8_haftegi.php" },
        myscoreURL_haftegi = myscoreURL with { Path = "/myRank_haftegi.php?" };

    /// <summary>
    /// This list is kept by hand, so a new endpoint must be added here too.
    /// </summary>
    public static IReadOnlyList<Endpoint> All =>
    [
        highscoreURL_haftegi, myscoreURL_haftegi,
        addScoreURL, addScoreURL_h_fard, addScoreURL_h_zoj, highscoreURL, highscoreURL_h_fard, highscoreURL_h_zoj,
        myscoreURL, myscoreURL_h_fard, myscoreURL_h_zoj,
    ];

    /// <summary>
    /// The name and cup are joined without a separator, so "Ali" and "12" are hashed as "Ali12"
    /// followed by the score key. Swapping the two names would change the hash.
    /// </summary>
    private static Endpoint CreatePostScoreEndpoint(string scriptName) =>
        CreateEndpoint($"{scriptName}.php?", "id_phone name cup tajrobe avator_and_team hash", new SignatureScheme(SignatureMethod.ScoreMd5, "name", "cup"),
            ResponseFormat.Ignored, FailedPostLogPrefix);

    private static Endpoint CreateScoreTableEndpoint(string scriptName) =>
        CreateEndpoint($"{scriptName}.php", "", SignatureScheme.None, ResponseFormat.DashedRecords, GetErrorLogPrefix);
    private static Endpoint CreateOwnRankEndpoint(string scriptName) =>
        CreateEndpoint($"{scriptName}.php?", "id_phone", SignatureScheme.None, ResponseFormat.DashedRecords, GetErrorLogPrefix);

    private static Endpoint CreateEndpoint(
        string scriptFile, string parameterList, SignatureScheme signatureScheme, ResponseFormat responseFormat, string failureLogPrefix) =>
        new($"/qev_php/{scriptFile}", parameterList, signatureScheme, responseFormat, FailureNoticeRule.Never,
            failureLogPrefix)
        { RequestTimeoutSeconds = RequestTimeoutSeconds };
}
