/*
 * Plays through the national cup against a local server: joining, counting stars, ranking, the end
 * of the month and the prize. The tests press buttons by name, win stars and move the clock with
 * SkipHours, then compare storage, visible objects and server state. Joining stores a number above
 * zero under user_IranCup_id, and several tests write that key directly to start with a joined
 * player. Won stars are sent when the main page is reopened, so the order of WinStars,
 * ReopenMainPage and SkipHours decides what the server knows when the cup ends. To simulate a
 * restart, a second game takes over the first one's server, storage and clock time.
 */
using System.Net;
using System.Text.RegularExpressions;
using Tarnvik.Server;
using Record = Tarnvik.Net.ServerResponseRecord;

namespace Tarnvik.Game.Tests.Social;

public class NationalCupTests
{
    private const string JoinButtonName = "btn_inter_inter_to_iranCup";

    [Fact]
    public void Joining_the_national_cup_needs_a_valid_player_number_and_earlier_stars_do_not_count()
    {
        using var game = new TestGameWithLocalServer(wonLevels: 40);
        game.WinStars(3);
        game.PressButton("icon_iranCup");
        // Three unusable answers: an error status with an empty body, a page of HTML instead of a
        // number, and the number 0. None may be stored as a player number. Each replaces one
        // response, so the press after the loop gets the real server's answer.
        foreach (var response in (ServerResponse[])[new("", HttpStatusCode.Forbidden), new("<html>"), new("0")])
        {
            game.ReplaceResponse(Endpoints.addIranCup_users, response, 1);
            game.PressButton(JoinButtonName);
            Assert.Equal((0, false), (game.Storage.GetInt("user_IranCup_id"), game.IsVisible("panel_check_net")));
        }
        game.PressButton(JoinButtonName);
        Assert.Equal((game.PlayerOnServer.CupNumber, true), (game.Storage.GetInt("user_IranCup_id"), game.IsVisible("btn_leaderboard_iranCup")));

        // The two wins add up to 3 stars and must be sent in one request, although the page is
        // reopened twice. If the 3 stars won before joining counted too, the server would have 6.
        game.WinStars(2);
        game.WinStars(1);
        game.ReopenMainPage();
        game.ReopenMainPage();
        Assert.Equal((3, 1), (game.PlayerOnServer.CupStars, game.GetReceivedRequests(Endpoints.updateIranCup_users).Length));

        game.PressButton("icon_iranCup");
        Assert.Equal($"The entry in the national cup: number {game.PlayerOnServer.CupNumber}, 3 stars, level {game.PlayerOnServer.Level}",
            Assert.Single(game.World.Log.Lines, static line => line.Text.Contains("national cup")).Text);
    }

    [Fact]
    public void After_the_server_ends_a_national_cup_the_next_one_starts_with_zero_stars()
    {
        using var game = new TestGameWithLocalServer(wonLevels: 40, prepareStorage: static storage => storage.Set("user_IranCup_id", 8412));
        game.WinStars(3);
        game.ReopenMainPage();
        var originalSettings = game.SendRequest(Endpoints.displayGameProperties)!;
        // The first settings switch the cup's status from 1 to -1, which must hide the icon, and
        // the original settings bring it back. The lookbehind keeps the key in the text, so just
        // the value changes.
        foreach (var settings in (string[])[Regex.Replace(originalSettings, "(?<=iranCup_status\": ?)1", "-1"), originalSettings])
        {
            game.RunInWorld(() => game.ServerClient.SettingsApplier.TryApplyResponse(settings));
            game.World.RunFrame();
            Assert.Equal(settings == originalSettings, game.IsVisible("icon_iranCup"));
        }
        game.PressButton("icon_iranCup");
        game.PressButton(JoinButtonName);
        // The 3 stars from the ended cup must not carry over. After three more are won, the server
        // must have 3 and not 6.
        Assert.Equal(0, game.PlayerOnServer.CupStars);
        game.WinStars(3);
        game.ReopenMainPage();
        Assert.Equal(3, game.PlayerOnServer.CupStars);
    }

    /// <summary>
    /// The player returns in the next month. The game must show the result of the old cup even if some stars haven't been sent to the server yet.
    /// </summary>
    [Theory]
    [InlineData(5000, 3, 1, 1000), InlineData(5000, 0, 1, 1000), InlineData(0, 3, 0, 0)]
    public void The_national_cup_prize_is_paid_once_and_a_new_cup_starts_next_month(int stars, int lateStars, int expectedRank, int expectedReward)
    {
        using var game = new TestGameWithLocalServer(wonLevels: 40);
        game.PressButton("icon_iranCup");
        game.PressButton(JoinButtonName);
        game.PressButton("btn_leaderboard_iranCup", 2);
        game.PressButton("btn_close");
        game.WinStars(stars);
        game.ReopenMainPage();
        var (coinsBefore, oldEntryNumber) = (game.Coins, game.Storage.GetInt("user_IranCup_id"));

        // A Persian month has at most 31 days, so this skip passes the end of the cup whatever the
        // starting day. The late stars are won after it and the first game doesn't reopen its
        // page, so they are still unsent when the second game starts.
        game.SkipHours(31 * 24);
        if (lateStars > 0) game.WinStars(lateStars);
        // The second game shares the server and the storage, but has its own world. Its clock must
        // be set to the first game's time, or the month wouldn't have ended for it.
        using var restartedGame = new TestGameWithLocalServer(
            server: game.Server, storage: game.Storage, prepareStorage: _ => World.Current.Clock.SetLocalTime(game.World.Clock.LocalTime));
        restartedGame.World.RunForSeconds(2);
        // Showing the result clears both the entry number and the locally counted stars, and pays
        // the prize. With 0 stars in time and 3 late ones, the panel still appears, but there is
        // no prize, so the rank title isn't checked.
        Assert.Equal((0, 0, coinsBefore + expectedReward),
            (restartedGame.Storage.GetInt("user_IranCup_id"), restartedGame.Storage.GetInt("star_user_IranCup"), restartedGame.Coins));
        Assert.True(restartedGame.IsVisible("panel_iranCup_end"));
        if (expectedRank > 0) Assert.Equal($"رتبهٔ {expectedRank} در جام", restartedGame.GetLabelText("panel_iranCup_end/ribbon/title"));
        restartedGame.PressButton("btn_ok", 1);
        Assert.Contains("IranCup", restartedGame.SendRequest(Endpoints.displayHonorLater));

        restartedGame.PressButton("icon_iranCup");
        restartedGame.PressButton(JoinButtonName);
        // The new entry needs a higher number than the old one. The page is then reopened to prove
        // that the prize isn't paid again and that the late stars don't count in the new cup.
        Assert.True(restartedGame.Storage.GetInt("user_IranCup_id") > oldEntryNumber);
        restartedGame.ReopenMainPage(2);
        Assert.Equal((0, coinsBefore + expectedReward), (restartedGame.PlayerOnServer.CupStars, restartedGame.Coins));
        Assert.Empty(restartedGame.LoggedErrors);
    }

    /// <summary>A player who plays for half an hour a day always has rivals with a similar number of stars. Playing more leads to a better rank.</summary>
    [Theory]
    [InlineData(0), InlineData(26)]
    public void Regular_players_always_have_close_rivals_in_the_national_cup(int serverAgeWeeks)
    {
        const int UsualStarsPerDay = 18;
        // The cup begins on 22 December, the first day of a Persian month. By then, the server has been running for serverAgeWeeks.
        var start = new DateTime(2026, 12, 22, 20, 0, 0).AddDays(-7 * serverAgeWeeks);
        // With 26 weeks, the clock starts on 23 June, and the loop below moves it forward to 22
        // December in weekly steps, with one request to the server after each step.
        using var game = new TestGameWithLocalServer(wonLevels: 300, prepareStorage: _ => World.Current.Clock.SetLocalTime(start));
        for (var week = 0; week < serverAgeWeeks; week++)
        {
            game.SkipHours(24 * 7);
            game.SendRequest(Endpoints.updateUser);
        }
        game.Storage.Set("user_IranCup_id", 9000);
        int[] ranks = [];
        for (var day = 1; day <= 29; day++)
        {
            // Tries three kinds of player on the same evening, with 9, 18 and 36 stars a day. On
            // day 10 they report 90, 180 and 360 stars. Later days overwrite the array, so the
            // final check sees the ranks of day 29.
            ranks = Array.ConvertAll((int[])[UsualStarsPerDay / 2, UsualStarsPerDay, 2 * UsualStarsPerDay], starsPerDay =>
            {
                game.SendRequest(Endpoints.updateIranCup_users, ("username1", 9000), ("round", 300), ("result1", starsPerDay * day));
                var others = ServerResponseRecord.SplitRecords(game.SendRequest(Endpoints.displayIranCup_users)!, '~')
                    .Where(row => row.ReadText(0) != game.PlayerOnServer.Code).ToArray();
                // Field 4 holds the stars. They must lie between 0 and three times field 5, so a
                // row with 20 in field 5 may have at most 60 stars.
                Assert.All(others, static row => Assert.InRange(row.ReadInt(4), 0, 3 * row.ReadInt(5)));
                var starLeads = others.Select(row => row.ReadInt(4) - starsPerDay * day).ToArray();
                // The usual player needs one rival at most 36 stars ahead and one at most 36
                // behind; a rival with equal stars counts as both. If one side has no rival, Min
                // or Max throws on the empty sequence and the test fails too.
                if (starsPerDay == UsualStarsPerDay)
                    Assert.True(starLeads.Where(static lead => lead >= 0).Min() <= 2 * UsualStarsPerDay
                        && starLeads.Where(static lead => lead <= 0).Max() >= -2 * UsualStarsPerDay);
                // The rank is counted here from the other players' rows. Rivals with equal stars
                // don't push the player down: leads of 5, 0 and -3 give rank 2.
                return 1 + starLeads.Count(static lead => lead > 0);
            });
            game.SkipHours(24);
        }
        Assert.True(ranks[0] > 30 && ranks[1] is > 5 and < 20 && ranks[2] <= 5, string.Join(' ', ranks));
    }

    /// <summary>
    /// The cup ends with the Persian month, here on 20 January. A player who is first that evening must win, even if the game sends some of the player's stars
    /// later.
    /// </summary>
    [Theory]
    [InlineData(3, 0), InlineData(24, 0), InlineData(24 * 4, 3), InlineData(24 * 40, 3)]
    public void National_cup_ranks_no_longer_change_after_the_end_of_the_month(double hoursUntilRestart, int unsentStars)
    {
        using var game = new TestGameWithLocalServer(wonLevels: 40, prepareStorage: static storage =>
        {
            World.Current.Clock.SetLocalTime(new(2027, 1, 20, 22, 0, 0));
            storage.Set("user_IranCup_id", 9000);
        });
        // The total lead is 5 stars. If the best row has 100 and 3 stars stay unsent, the server
        // first learns of 102, which must be enough to win.
        var highestStars = ServerResponseRecord.SplitRecords(game.SendRequest(Endpoints.displayIranCup_users)!, '~').Max(static row => row.ReadInt(4));
        // The cup lasts for another two hours, in which the simulated players may still win a few stars. So the player needs a small lead.
        game.WinStars(highestStars + 5 - unsentStars);
        game.ReopenMainPage();
        // These stars are won after the page was reopened, so the server doesn't have them when
        // the month ends two hours after the start.
        game.WinStars(unsentStars);
        game.SkipHours(hoursUntilRestart);
        using var restartedGame = new TestGameWithLocalServer(
            server: game.Server, storage: game.Storage, prepareStorage: _ => World.Current.Clock.SetLocalTime(game.World.Clock.LocalTime));
        restartedGame.World.RunForSeconds(2);
        Assert.Equal("رتبهٔ 1 در جام", restartedGame.GetLabelText("panel_iranCup_end/ribbon/title"));
        Assert.StartsWith("سارا", restartedGame.ServerState.GetService<NationalCupService>().LastChampionName);
    }

    /// <summary>
    /// The clock goes from 23:00 to just after midnight while the page stays open. The panel must
    /// appear without a restart or a reopened page, unlike in the tests above.
    /// </summary>
    [Fact]
    public void An_open_game_shows_the_national_cup_result_when_the_month_ends()
    {
        using var game = new TestGameWithLocalServer(wonLevels: 40, prepareStorage: static storage =>
        {
            World.Current.Clock.SetLocalTime(new(2027, 1, 20, 23, 0, 0));
            storage.Set("user_IranCup_id", 9000);
        });
        game.WinStars(3);
        game.ReopenMainPage(3);
        Assert.False(game.IsVisible("panel_iranCup_end"));
        game.SkipHours(1.1);
        game.World.RunForSeconds(3);
        Assert.True(game.IsVisible("panel_iranCup_end"));
    }

    /// <summary>
    /// The stars are set to 0, 7, 14 and so on up to 133. A score plan made from them, 9 days into
    /// a cup of 29 days, must give back exactly these numbers for the present moment.
    /// </summary>
    [Fact]
    public void Simulated_players_of_an_existing_server_keep_their_national_cup_stars()
    {
        using var game = new TestGameWithLocalServer();
        ServerPlayer[] simulatedPlayers = [.. game.ServerState.SimulatedPlayers.Take(20)];
        foreach (var (index, player) in simulatedPlayers.Index()) player.CupStars = 7 * index;
        var now = game.ServerState.Now;
        var rivals = SimulatedCupScores.CreateFromCurrentStars(
            game.ServerState, simulatedPlayers, now - 9 * ServerState.SecondsPerDay, now + 20 * ServerState.SecondsPerDay);
        Assert.Equal(simulatedPlayers.Select(static simulatedPlayer => simulatedPlayer.CupStars),
            simulatedPlayers.Select(simulatedPlayer => rivals.GetStars(game.ServerState, simulatedPlayer.Code, now)));
    }

    [Fact]
    public void A_wrong_device_clock_does_not_delay_the_end_of_the_national_cup()
    {
        using var game = new TestGameWithLocalServer(wonLevels: 40, prepareStorage: static _ => World.Current.Clock.SetLocalTime(new(2026, 12, 20, 12, 0, 0)));
        // The clock jumps 400 days ahead, back again, and then 3 days on, from 20 to 23 December,
        // past the end of the month. A jump back must not end the cup, and the earlier wrong dates
        // must not stop the last round from ending it.
        foreach (var days in (int[])[400, -400, 3])
        {
            // Clears the entry by hand so that each round can join anew, even after the round that
            // shows no result.
            game.Storage.Set("user_IranCup_id", 0);
            game.PressButton("icon_iranCup");
            game.PressButton(JoinButtonName);
            game.WinStars(3);
            game.ReopenMainPage();
            game.SkipHours(24 * days);
            game.WinStars(1);
            game.ReopenMainPage(3);
            Assert.Equal(days > 0, game.IsVisible("panel_iranCup_end"));
            if (days > 0) game.PressButton("btn_ok", 1);
        }
    }

    [Fact]
    public void Joining_a_new_national_cup_from_the_old_leaderboard_shows_the_newly_assigned_player_number()
    {
        using var game = new TestGameWithLocalServer(wonLevels: 40, prepareStorage: static storage => storage.Set("user_IranCup_id", 8412));
        game.PressButton("icon_iranCup");
        // The entry disappears while the leaderboard is open, so the player joins from there. The
        // label must then end with the number from the server and not with the old 8412.
        game.Storage.Set("user_IranCup_id", 0);
        game.World.RunForSeconds(3);
        foreach (var button in (string[])["btn_join_cup", JoinButtonName, "btn_leaderboard_iranCup"]) game.PressButton(button);
        Assert.EndsWith($"{game.PlayerOnServer.CupNumber}", Assert.Single(game.ReadVisibleLabels("txt_code_in_iranCup")));
    }

    [Fact]
    public void The_national_cup_leaderboard_is_requested_only_once_per_visit()
    {
        using var game = new TestGameWithLocalServer(wonLevels: 40, prepareStorage: static storage => storage.Set("user_IranCup_id", 8412));
        // In this record, field 0 is the rank, field 4 the level and field 5 the stars. The row
        // for the player must show them in the matching labels.
        game.ReplaceResponse(Endpoints.myRank_IranCup, new ServerResponse("86;;سارا;8412;30;9~"));
        game.PressButton("icon_iranCup");
        Assert.Equal(["86", "30", "9"],
            ((string[])["txt_Rank", "level_frame/txt_level", "star_frame/txt_cup"]).Select(text => game.GetLabelText($"own/user_me/{text}")));
        game.PressButton("btn_close");
        game.PressButton("tab_leaderbord");
        game.PressButton("btn_chalesh_naghdi");
        Assert.True(game.IsVisible("champions/list"));
        // The list is reached twice, by the icon and by the leaderboard tab, but may be requested
        // once. Requests with code_user are left out of the count.
        Assert.Single(game.GetReceivedRequests(Endpoints.displayIranCup_users), static request => !request.Values.ContainsKey("code_user"));
    }
}
