namespace Tarnvik.Net;

/// <summary>What the server of the scores is asked. It is not the game's, and has other scripts for odd weeks than for even ones.</summary>
public static class ScoreEndpoints
{
    private const string
        Posting = "There was an error posting the high score: ",
        Getting = "There was an error getting the high score: ";

    /// <summary>Nobody waits for these, so they may take as long as a web client allows.</summary>
    private const int Patience = 100;

    public static readonly Endpoint
        addScoreURL = Post("addscore14"), addScoreURL_h_fard = Post("addscore_h_fard"), addScoreURL_h_zoj = Post("addscore_h_zoj"),
        highscoreURL = Table("display8"), highscoreURL_h_fard = Table("display_h_fard"), highscoreURL_h_zoj = Table("display_h_zoj"),
        myscoreURL = Rank("myRank"), myscoreURL_h_fard = Rank("myRank_h_fard"), myscoreURL_h_zoj = Rank("myRank_h_zoj");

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

    private static Endpoint Post(string script) =>
        Of($"{script}.php?", "id_phone name cup tajrobe avator_and_team hash", new Signature(Seal.Score, "name", "cup"), Answer.Any, Posting);

    private static Endpoint Table(string script) => Of($"{script}.php", "", Signature.None, Answer.Dashed, Getting);
    private static Endpoint Rank(string script) => Of($"{script}.php?", "id_phone", Signature.None, Answer.Dashed, Getting);

    private static Endpoint Of(string file, string pairs, Signature signature, Answer answer, string complaint) =>
        new($"/qev_php/{file}", pairs, signature, answer, Notice.Never, complaint) { Patience = Patience };
}
