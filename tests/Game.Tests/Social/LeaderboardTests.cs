using System.Globalization;
using System.Net;
using Record = Tarnvik.Net.ServerRecord;

namespace Tarnvik.Game.Tests.Social;

public class LeaderboardTests
{
    [Fact]
    public void Rows_show_what_their_records_say_and_a_broken_one_moves_nobody_up()
    {
        using var game = new TestGameWithTown();
        game.ReplaceReply(Endpoints.displayUsersLeader,
            new($"a;آوا;;....;0;12;1~b;نیما;;زاگرس;5;30;3~c;رها;;....;x;1;0~d;یاس;;....;0;9;7~{game.PlayerInTown.Code};سارا;;....;0;8;0~"));
        game.PressButton("tab_leaderbord");
        Assert.False(game.IsVisible("user_1/cup_frame") || game.IsVisible("user_1/lines//txt_second") || game.IsVisible("user_3"));
        Assert.Equal(("5", "4", "5"), (game.TextOf("user_2/cup_frame/txt_cup"), game.TextOf("user_4/txt_Rank"), game.TextOf("rows/user_me/txt_Rank")));

        game.PressButton("user_2");
        game.PressButton("btn_Profile");
        Assert.Equal("b", Assert.Single(game.RequestsTo(Endpoints.displayHonor_LeaderBoard))["code_user"]);
        Assert.Equal(("زاگرس", "30"), (game.TextOf("txt_GRPname_in_profile"), game.TextOf("txt_level_in_profile")));
    }

    [Fact]
    public void Each_list_is_fetched_until_it_has_come_and_then_keeps_its_rows_for_the_visit()
    {
        using var game = new TestGameWithTown(group: "town01");
        game.ReplaceReply(Endpoints.displayGroupsLeader, new(Status: HttpStatusCode.NotFound), times: 1);
        game.PressButton("tab_leaderbord");
        game.PressButton("btn_Teams");
        Assert.True(game.IsVisible("Scrol_Teams/failed") && game.IsVisible("panel_check_net"));
        game.PressButton("panel_check_net/answers/btn_ok");
        for (var round = 0; round < 2; round++)
        {
            game.PressButton("btn_Players");
            Assert.True(game.IsVisible("user_1") && game.IsVisible("pinned/user_me") && !game.IsVisible("myRankGRP"));
            game.PressButton("btn_Teams");
            Assert.True(game.IsVisible("group_1") && game.IsVisible("myRankGRP") && !game.IsVisible("user_me"));
            game.PressButton("tab_main");
            game.PressButton("tab_leaderbord");
            Assert.True(game.IsVisible("myRankGRP"));
        }
        int Asked(Endpoint endpoint) => game.RequestsTo(endpoint).Length;
        Assert.Equal((1, 2, 1), (Asked(Endpoints.displayUsersLeader), Asked(Endpoints.displayGroupsLeader), Asked(Endpoints.myRankGRP_)));

        game.ReopenMainPage();
        game.PressButton("tab_leaderbord");
        Assert.Equal(2, Asked(Endpoints.displayUsersLeader));
    }

    [Theory]
    [InlineData("2019-07-13T00:00:00", false)]
    [InlineData("2019-07-13T00:01:00", true)]
    [InlineData("2019-07-20T00:01:00", false)]
    [InlineData("2019-06-30T00:01:00", false)]
    [InlineData("2019-06-28T00:01:00", true)]
    public void Scores_go_to_the_table_of_their_week_and_come_back_from_it(string time, bool odd)
    {
        using var game = new TestGameWithTown();
        game.World.Clock.ShiftWallClock(DateTime.Parse(time, CultureInfo.InvariantCulture) - game.World.Clock.LocalNow);
        var scores = new HSController(game.Client);
        var score = new HighScore(game.Do(() => game.World.DeviceId), "سارا & رها", cup: 9000, cup_haftegi: 5000, 22, 102);
        game.Do(() => scores.startPostScores_haftegi(score));
        game.Do(() => scores.startPostScores(score));
        game.World.Run(0.1f);
        Assert.Single(game.RequestsTo(odd ? ScoreEndpoints.addScoreURL_h_fard : ScoreEndpoints.addScoreURL_h_zoj));

        Assert.Equal("1;سارا & رها;5000", Read(scores.startGetScores_haftegi)[0]);
        Assert.Equal(["1;سارا & رها;5000"], Read(scores.startGetMyRank_haftegi));
        Assert.Equal(["1;سارا & رها;9000"], Read(scores.startGetMyRank));
        game.SkipHours(7 * 24);
        Assert.Equal(["1;سارا & رها;5000"], Read(scores.GetScores_haftegi_gozashte));

        game.ReplaceReply(ScoreEndpoints.highscoreURL, new(Status: HttpStatusCode.ServiceUnavailable));
        Assert.Empty(Read(scores.startGetScores));
        Assert.Single(game.RequestsTo(ScoreEndpoints.highscoreURL));

        string[] Read(Action<Action<ServerRecord[]>> ask)
        {
            ServerRecord[]? rows = null;
            game.Do(() => ask(came => rows = came));
            Assert.True(game.World.RunUntil(() => rows != null, 5));
            return Array.ConvertAll(rows!, static row => row.RawText);
        }
    }

    [Fact]
    public void The_stars_of_a_week_are_counted_shown_beside_those_of_all_time_and_forgotten_with_it()
    {
        using var game = new TestGameWithTown();
        game.WinStars(60);
        game.WinStars(5);
        game.Do(static () => Common.Player.HasUnsentChanges = true);
        game.ReopenMainPage();
        game.PressButton("tab_leaderbord");
        Assert.False(game.IsVisible("week"));
        game.PressButton("btn_Stars");
        Assert.Equal(("سارا", "65", true), (game.TextOf("pinned/user_me/lines//txt_USER"), game.TextOf("pinned/user_me/stars/txt_star"), game.IsVisible("week")));
        game.PressButton("btn_ever");
        Assert.Equal(("90", false), (game.TextOf("pinned/user_me/stars/txt_star"), game.IsVisible("week")));
        game.PressButton("btn_Players");
        Assert.False(game.IsVisible("week"));

        game.SkipHours(7 * 24);
        game.ReopenMainPage();
        game.PressButton("tab_leaderbord");
        game.PressButton("btn_Stars");
        Assert.False(game.IsVisible("pinned/user_me"));
        Assert.Equal("هفتهٔ پیش تو اول شدی!", game.TextOf("last_week"));
        game.WinStars(1);
        Assert.Equal(1, game.Do(static () => WeekStars.cup_haftegi));
    }
}
