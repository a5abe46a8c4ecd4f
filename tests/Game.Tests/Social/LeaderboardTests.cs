/*
 * Checks the leaderboard page and the score tables behind it, mostly by replacing server responses
 * with errors, broken records or delays and then reading the rows shown. The player's own row can
 * appear twice, inside the list and pinned beside it, and both have to agree. Weekly scores are
 * split between two tables chosen by the date, so some tests shift the clock. One test skips the
 * page and calls HSController directly, turning its callbacks into return values. GetListHeight
 * serves the tests that watch the layout.
 */
using System.Globalization;
using System.Net;
using Record = Tarnvik.Net.ServerResponseRecord;

namespace Tarnvik.Game.Tests.Social;

public class LeaderboardTests
{
    /// <summary>
    /// The second case has a success status but holds a login page instead of records, so the
    /// status alone must not decide whether loading worked.
    /// </summary>
    [Theory]
    [InlineData(HttpStatusCode.ServiceUnavailable, "")]
    [InlineData(HttpStatusCode.OK, "<!DOCTYPE html><title>Wi-Fi login</title>")]
    public void The_star_leaderboard_can_be_loaded_again_after_an_error(HttpStatusCode status, string responseText)
    {
        using var game = new TestGameWithLocalServer();
        // The current date decides which of the two weekly tables is read, so both get the error.
        // It lasts for one request, which lets the retry succeed.
        foreach (var endpoint in (Endpoint[])[ScoreEndpoints.highscoreURL_h_fard, ScoreEndpoints.highscoreURL_h_zoj])
            game.ReplaceResponse(endpoint, new(responseText, status), requestCount: 1);
        game.PressButton("tab_leaderbord");
        game.PressButton("btn_Stars");
        // An error must not look like a leaderboard without players.
        Assert.Equal((true, false), (game.IsVisible("Scrol_Stars/failed"), game.IsVisible("Scrol_Stars/empty")));
        game.PressButton("Scrol_Stars/failed/btn_retry");
        Assert.False(game.IsVisible("Scrol_Stars/failed"));
    }

    /// <summary>
    /// A streak of 2 shows the silver shoe and a streak of 0 shows none. Neither case may show a
    /// gold one, even with 800 levels won.
    /// </summary>
    [Theory]
    [InlineData(0, false)]
    [InlineData(2, true)]
    public void The_best_player_only_has_a_shoe_for_football_levels_won_in_a_row(int footballWinStreak, bool hasSilverShoe)
    {
        using var game = new TestGameWithLocalServer(wonLevels: 800, prepareStorage: storage => storage.Set("numberEftekhar", footballWinStreak));
        game.PressButton("tab_leaderbord");
        foreach (var row in (string[])["rows/user_me", "pinned/user_me"])
            Assert.Equal((hasSilverShoe, false), (game.IsVisible($"{row}/lines//shoe_silver"), game.IsVisible($"{row}/lines//shoe_gold")));
    }

    [Fact]
    public void An_unreadable_leaderboard_record_is_skipped_without_changing_other_players_ranks()
    {
        using var game = new TestGameWithLocalServer();
        // The first record has 0 cups and "...." as its group, so neither is shown. The third has
        // "x" for its cups and can't be read.
        game.ReplaceResponse(Endpoints.displayUsersLeader,
            new($"a;آوا;;....;0;12;1~b;نیما;;زاگرس;5;30;3~c;رها;;....;x;1;0~d;یاس;;....;0;9;7~{game.PlayerOnServer.Code};سارا;;....;0;8;0~"));
        game.PressButton("tab_leaderbord");
        Assert.False(game.IsVisible("user_1/cup_frame") || game.IsVisible("user_1/lines//txt_second") || game.IsVisible("user_3"));
        // The broken record still uses up its place: the next player remains user_4 with rank 4,
        // and the player's own row has rank 5. Renumbering after the skip would give 3 and 4.
        Assert.Equal(("5", "4", "5"),
            (game.GetLabelText("user_2/cup_frame/txt_cup"), game.GetLabelText("user_4/txt_Rank"), game.GetLabelText("rows/user_me/txt_Rank")));

        game.PressButton("user_2");
        game.PressButton("btn_Profile");
        // The request must carry the code of the clicked row. The group and level shown in the
        // profile match the fourth and sixth fields of that record.
        Assert.Equal("b", Assert.Single(game.GetReceivedRequests(Endpoints.displayHonor_LeaderBoard))["code_user"]);
        Assert.Equal(("زاگرس", "30"), (game.GetLabelText("txt_GRPname_in_profile"), game.GetLabelText("txt_level_in_profile")));
    }

    [Fact]
    public void A_leaderboard_keeps_its_height_while_the_players_own_row_is_loading()
    {
        using var game = new TestGameWithLocalServer(groupCode: "town01");
        game.RunInWorld(static () => ContestSettings.Current.starTable = true);
        // Delays the own row on each star table, so that frames are measured both before and after
        // it arrives.
        foreach (var endpoint in (Endpoint[])[ScoreEndpoints.myscoreURL, ScoreEndpoints.myscoreURL_h_fard, ScoreEndpoints.myscoreURL_h_zoj])
            game.ReplaceResponse(endpoint, new("5;سارا;14-") { Delay = TimeSpan.FromSeconds(0.2) });
        var heights = new List<float>();
        foreach (var buttonName in (string[])["tab_leaderbord", "btn_Teams", "btn_Players", "btn_Stars", "btn_ever"])
        {
            // No time may pass inside the press, or the first frames of the new leaderboard would
            // go unmeasured.
            game.PressButton(buttonName, secondsAfter: 0);
            for (var frame = 0; frame < 40; frame++)
            {
                game.World.RunFrame();
                // The height is null while the list doesn't exist, and such frames are skipped.
                if (GetListHeight(game) is { } height) heights.Add(height);
            }
        }
        // Fails if any two frames differ, and also if no height was measured at all.
        Assert.Single(heights.Distinct());
    }

    /// <summary>
    /// Either the list or the player's rank is missing. Both cases expect the same height, so no
    /// space may stay reserved for a part that never arrives.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_leaderboard_fills_the_page_if_its_list_or_the_players_rank_cannot_be_loaded(bool isListMissing)
    {
        using var game = new TestGameWithLocalServer();
        game.ReplaceResponse(isListMissing ? Endpoints.displayUsersLeader : Endpoints.myRank_, new(Status: HttpStatusCode.NotFound));
        game.PressButton("tab_leaderbord");
        Assert.Equal(898, GetListHeight(game));
    }

    [Fact]
    public void Each_leaderboard_is_loaded_once_per_visit_and_again_only_after_an_error()
    {
        using var game = new TestGameWithLocalServer(groupCode: "town01");
        // Each leaderboard loses one part once: Teams its list, Players the own rank. Either loss
        // must count as an error that allows another load.
        foreach (var endpoint in (Endpoint[])[Endpoints.displayGroupsLeader, Endpoints.myRank_])
            game.ReplaceResponse(endpoint, new(Status: HttpStatusCode.NotFound), requestCount: 1);
        game.PressButton("tab_leaderbord");
        game.PressButton("btn_Teams");
        Assert.True(game.IsVisible("Scrol_Teams/failed") && game.IsVisible("panel_check_net"));
        // The connection message has to be closed before the tabs are used again.
        game.PressButton("panel_check_net/answers/btn_ok");
        for (var round = 0; round < 2; round++)
        {
            game.PressButton("btn_Players");
            Assert.True(game.IsVisible("user_1") && game.IsVisible("pinned/user_me") && !game.IsVisible("myRankGRP"));
            game.PressButton("btn_Teams");
            Assert.True(game.IsVisible("group_1") && game.IsVisible("myRankGRP") && !game.IsVisible("user_me"));
            game.PressButton("tab_main");
            game.PressButton("tab_leaderbord");
            // Returning to the page must bring back the leaderboard that was open last, here
            // Teams.
            Assert.True(game.IsVisible("myRankGRP"));
        }
        int CountRequests(Endpoint endpoint) => game.GetReceivedRequests(endpoint).Length;
        // Both lists are requested twice, once for the failed load and once for the repeat. The
        // group's rank never failed and is requested once. The second round adds nothing.
        Assert.Equal((2, 2, 1), (CountRequests(Endpoints.displayUsersLeader), CountRequests(Endpoints.displayGroupsLeader),
            CountRequests(Endpoints.myRankGRP_)));

        game.ReopenMainPage();
        game.PressButton("tab_leaderbord");
        // Reopening the main page starts a new visit, so the list is loaded a third time.
        Assert.Equal(3, CountRequests(Endpoints.displayUsersLeader));
    }

    /// <summary>
    /// The odd week begins just after midnight on July 13: at 00:00 the even table is still used,
    /// and a minute later the odd one. A week later it is even again. The two June cases pin the
    /// choice for earlier dates.
    /// </summary>
    [Theory]
    [InlineData("2019-07-13T00:00:00", false)]
    [InlineData("2019-07-13T00:01:00", true)]
    [InlineData("2019-07-20T00:01:00", false)]
    [InlineData("2019-06-30T00:01:00", false)]
    [InlineData("2019-06-28T00:01:00", true)]
    public void Weekly_scores_are_saved_to_and_read_from_the_table_of_their_week(string time, bool isOddWeek)
    {
        using var game = new TestGameWithLocalServer();
        // Shifts by the difference to the current local time, so the clock lands on the given time
        // wherever it stood before.
        game.World.Clock.ShiftWallClock(DateTime.Parse(time, CultureInfo.InvariantCulture) - game.World.Clock.LocalTime);
        var scores = new HSController(game.ServerClient);
        // The "&" in the name would split the request's fields if it were sent unescaped. The two
        // scores differ, so a mix-up of weekly and all-time tables shows in the rows.
        var score = new PlayerHighScore(game.RunInWorld(() => game.World.DeviceId), "سارا & رها", cup: 9000, cup_haftegi: 5000, 22, 102);
        game.RunInWorld(() => scores.startPostScores_haftegi(score));
        game.RunInWorld(() => scores.startPostScores(score));
        game.World.RunForSeconds(0.1f);
        Assert.Single(game.GetReceivedRequests(isOddWeek ? ScoreEndpoints.addScoreURL_h_fard : ScoreEndpoints.addScoreURL_h_zoj));

        var rowsOfThisWeek = FetchRows(onReceived => scores.startGetScores_haftegi(onReceived));
        Assert.Equal("1;سارا & رها;5000", rowsOfThisWeek[0]);
        // Players without points this week must not be listed.
        Assert.DoesNotContain(rowsOfThisWeek, static row => row.EndsWith(";0", StringComparison.Ordinal));
        Assert.Equal(["1;سارا & رها;5000"], FetchRows(scores.startGetMyRank_haftegi));
        Assert.Equal(["1;سارا & رها;9000"], FetchRows(scores.startGetMyRank));
        game.SkipHours(7 * 24);
        // A week later the same score has to come from the table of the week before, which is the
        // one that isn't current.
        Assert.Equal(["1;سارا & رها;5000"], FetchRows(scores.GetScores_haftegi_gozashte));

        game.ReplaceResponse(ScoreEndpoints.highscoreURL, new(Status: HttpStatusCode.ServiceUnavailable));
        // On an error the callback still runs, with an empty array, and the request isn't
        // repeated. Without that call the wait in FetchRows would fail.
        Assert.Empty(FetchRows(onReceived => scores.startGetScores(onReceived)));
        Assert.Single(game.GetReceivedRequests(ScoreEndpoints.highscoreURL));

        // Starts a fetch and runs the world until its callback has delivered, for at most 5
        // seconds. Null means no answer yet, while an empty array is a valid answer.
        string[] FetchRows(Action<Action<ServerResponseRecord[]>> fetchScores)
        {
            ServerResponseRecord[]? rows = null;
            game.RunInWorld(() => fetchScores(records => rows = records));
            Assert.True(game.World.RunUntil(() => rows != null, 5));
            return Array.ConvertAll(rows!, static row => row.RecordText);
        }
    }

    [Fact]
    public void The_leaderboard_shows_the_players_new_name_and_group_on_the_same_visit()
    {
        using var game = new TestGameWithLocalServer(wonLevels: 40, playerName: null, prepareStorage: static storage => storage.Set("user_IranCup_id", 9000));
        (string Name, bool HasGroup) ReadOwnRow()
        {
            game.PressButton("tab_leaderbord");
            game.PressButton("btn_chalesh_naghdi");
            var nameInNationalCup = game.GetLabelText("pinned/own/user_me/lines//txt_USER");
            game.PressButton("btn_Players");
            Assert.Equal(nameInNationalCup, game.GetLabelText("pinned/user_me/lines//txt_USER"));
            return (nameInNationalCup, game.IsVisible("pinned/user_me/lines//txt_second"));
        }

        Assert.StartsWith("Guest", ReadOwnRow().Name, StringComparison.Ordinal);
        // The main page isn't reopened after registering or joining, so the new name and group
        // must reach rows that were already loaded on this visit.
        game.RunInWorld(() => new btnRelateAccount(game.ServerClient, game.Page.Windows).onCompleteRegistration("نگار"));
        game.OpenFriendsTab();
        Assert.Equal(("نگار", false), ReadOwnRow());
        game.OpenFriendsTab().JoinGroup("town01");
        Assert.Equal(("نگار", true), ReadOwnRow());
    }

    [Fact]
    public void The_leaderboard_shows_weekly_and_all_time_stars_and_resets_the_weekly_ones()
    {
        using var game = new TestGameWithLocalServer();
        game.WinStars(60);
        game.WinStars(5);
        game.RunInWorld(static () => Common.Player.HasUnsentChanges = true);
        game.ReopenMainPage();
        game.PressButton("tab_leaderbord");
        Assert.False(game.IsVisible("week"));
        game.PressButton("btn_Stars");
        // 60 and 5 stars make 65 for the week. The all-time figure checked below is 90, so the two
        // can't be confused, and the "week" element belongs to the weekly view only.
        Assert.Equal(("سارا", "65", true),
            (game.GetLabelText("pinned/user_me/lines//txt_USER"), game.GetLabelText("pinned/user_me/stars/txt_star"), game.IsVisible("week")));
        game.PressButton("btn_ever");
        Assert.Equal(("90", false), (game.GetLabelText("pinned/user_me/stars/txt_star"), game.IsVisible("week")));
        game.PressButton("btn_Players");
        Assert.False(game.IsVisible("week"));

        game.SkipHours(7 * 24);
        game.ReopenMainPage();
        game.ModifyResponse(ScoreEndpoints.highscoreURL_haftegi, static response => response with { Delay = TimeSpan.FromSeconds(0.5) });
        game.PressButton("tab_leaderbord");
        game.PressButton("btn_Stars");
        // In the new week the player has no stars yet and therefore no pinned row, while the text
        // about first place refers to the week that ended.
        Assert.False(game.IsVisible("pinned/user_me"));
        Assert.Equal("هفتهٔ پیش تو اول شدی!", game.GetLabelText("last_week"));
        game.WinStars(1);
        // One new star gives 1 and not 66, so the old week's count must be dropped before the new
        // star is added.
        Assert.Equal(1, game.RunInWorld(static () => WeeklyStars.cup_haftegi));
    }

    /// <summary>
    /// Returns null if the scene object or its "frame/tabs" child is missing, or if the child isn't
    /// an Element. Callers either skip null or fail when comparing it with a number.
    /// </summary>
    private static float? GetListHeight(TestGameWithLocalServer game) =>
        game.RunInWorld(() => (game.World.Scenes.FindObject("Scrol_LeaderBoard_new")?.Find("frame/tabs") as Element)?.Height);
}
