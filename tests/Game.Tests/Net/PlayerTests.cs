/*
 * Checks that a player's saved state and the server's record stay in step through registration,
 * syncing, group changes, start-up questions and results that still have to be delivered. A test
 * fills the store, opens the page or calls the client, lets world time run, and compares the
 * addresses heard, the store and the town's record. The store entry "niaz_be_updateUser" links
 * many of these tests: "yes" means that state is still to be sent, "no" that the server has it.
 * Replies take world time to arrive, so the world must run before their effects are read.
 */
using System.Net;
using Tarnvik.Server;

namespace Tarnvik.Game.Tests.Net;

public class PlayerTests
{
    /// <summary>
    /// The address is cut at its first "&amp;" and then after its last "/", so
    /// "/group/updateUser3.php&amp;code_user=1" gives "updateUser3". The version digit stays, while
    /// values and hashes drop out, so a test can compare just which scripts were asked.
    /// </summary>
    private static string[] ScriptNamesOf(IEnumerable<string> heard) =>
        [.. heard.Select(static address => address.Split('&')[0].Split('/')[^1].Replace(".php", ""))];

    [Fact]
    public void A_guest_is_registered_without_a_word()
    {
        using var game = ConnectedTestGame.CreateWithPlayer();
        // The page opens with the cup at 0 and the store gets 3 only afterwards. The expected
        // "cup=3" therefore shows that the value is read when the request is built.
        game.Store.Set("akharinMarhaleCUP", 0);
        game.OpenPage();
        game.Store.Set("akharinMarhaleCUP", 3);
        var heard = game.CaptureRequests(game.Client.startCreateNewUser_in_Background);
        Assert.Equal(["/group/addUser.php&code_user=dev_0001-AB&name_user=%D8%B9%D9%84%DB%8C+7&code_GRP=....&name_GRP=....&cup=3&level=57&role=-1&numberEftekhar=2&coin_new=1234&gem_new=15&hash=ddebd3fabb814dbbf41c8ec74d273c0b"], heard);
        // Registration in the background leaves Guest2 at "ha", unlike registration through the
        // panel, after which Guest2 is "na".
        Assert.Equal(("ha", "na", "no"), (game.Store.Text("Guest2"), game.Store.Text("Guest3"), game.Store.Text("niaz_be_updateUser")));
        Assert.Equal(("علی 7", 57), (game.Server.Town.FindOrAdd("dev_0001-AB").Name, game.Server.Town.FindOrAdd("dev_0001-AB").Level));
    }

    /// <summary>
    /// A code already in the store is kept. With an empty one, null stands for the device id, which
    /// is known only once the game exists.
    /// </summary>
    [Theory]
    [InlineData("moved_1", "moved_1")]
    [InlineData("", null)]
    public void Who_registers_keeps_the_code_that_the_server_knows(string before, string? after)
    {
        using var game = ConnectedTestGame.CreateWithPlayer().OpenPage();
        game.Store.Set("code_user", before);
        game.Do(() =>
        {
            var panel = new btnRelateAccount(game.Client, new WindowStack("windows"));
            // A space, a zero-width non-joiner and a lone emoji leave nothing usable as a name, so
            // the panel returns false for them.
            Assert.All([" ", "\u200C", "🌹"], name => Assert.False(panel.onCompleteRegistration(name)));
            // The semicolon becomes a comma, and the hyphen and the tilde become underscores,
            // giving "a,b_c_d". Server replies in these tests use ";" between fields and "~" after
            // records, so a raw name could break such a reply apart.
            panel.onCompleteRegistration("a;b-c~d");
        });
        game.World.Run(0.2f);
        var code = after ?? game.World.DeviceId;
        Assert.Equal((code, "a,b_c_d", "na", "na", "no"), (game.Store.Text("code_user"),
            game.Store.Text("username"), game.Store.Text("Guest"), game.Store.Text("Guest2"), game.Store.Text("niaz_be_updateUser")));
        Assert.Equal("a,b_c_d", game.Server.Town.FindOrAdd(code).Name);
        Assert.NotEqual("314159", game.Store.Text("my_code_invite"));
    }

    [Fact]
    public void A_sync_brings_everything_up_to_date_and_the_profile_once_an_hour()
    {
        using var game = ConnectedTestGame.CreateWithPlayer().OpenPage();
        game.Store.Set("user_step_num_chbig", 10);
        // One minute before six, so that a run of 60 seconds later in the test crosses into a new
        // hour.
        game.Do(() => game.World.Clock.SetLocalTime(new DateTime(2025, 3, 4, 5, 59, 0)));
        var heard = game.CaptureRequests(game.Client.startupdateUser);
        Assert.Equal("/group/updateUser3.php&code_user=dev_0001-AB&access_token=PV42&cup=3&level=57&numberEftekhar=2&coin_new=1234&gem_new=15&hash=9fede5e84f2e04b1af5cfa800fb99c3b217c3c1291c3ff661b380ddd4c6b8300", heard[0]);
        // Must stay in ordinal order, where "updateC" comes before "updatep", because the scripts
        // heard are sorted that way before they are compared. The order in which they arrive is
        // thus left open.
        string[] chain = ["addProfile5", "myRankCupStep", "updateChalesh_users", "updatepelvariClub"];
        Assert.Equal(chain, ScriptNamesOf(heard.Skip(1)).Order(StringComparer.Ordinal));
        // The profile stamp is year, month, day and hour: 2025-03-04 at 05:59 gives 2025030405. A
        // second sync in the same hour finds the same stamp and leaves the profile out.
        Assert.Equal(("no", 2025030405, 57, 3), (game.Store.Text("niaz_be_updateUser"), game.Store.Int("last_Daily_UpdateProfile"),
            game.Store.Int("Last_akharinMarhale_save"), game.Store.Int("Last_akharinMarhaleCUP_save")));
        // Skip(1) drops updateUser3 itself, and chain[1..] drops addProfile5, which has already
        // gone out this hour.
        Assert.Equal(chain[1..], ScriptNamesOf(game.CaptureRequests(game.Client.startupdateUser).Skip(1)).Order(StringComparer.Ordinal));
        game.World.Run(60);
        Assert.Contains("addProfile5", ScriptNamesOf(game.CaptureRequests(game.Client.startupdateUser)));
    }

    [Fact]
    public void What_is_earned_while_a_sync_is_on_its_way_is_still_to_be_sent()
    {
        using var game = ConnectedTestGame.CreateWithPlayer().OpenPage();
        // Both steps run in one action, so the coins change after the sync has begun but before
        // its reply can be handled. If that reply simply set the flag to "no", the 2000 coins
        // would not be sent.
        game.Do(() =>
        {
            game.Client.startupdateUser();
            game.Store.Set("coinNumber", 2000);
        });
        game.World.Run(0.2f);
        Assert.Equal("yes", game.Store.Text("niaz_be_updateUser"));
        game.CaptureRequests(game.Client.startupdateUser);
        Assert.Equal(("no", 2000), (game.Store.Text("niaz_be_updateUser"), game.Server.Town.FindOrAdd("dev_0001-AB").Coins));
    }

    [Fact]
    public void The_town_takes_a_state_only_with_the_access_code_which_the_game_asks_for_when_it_has_none()
    {
        using var game = new TestGameWithTown();
        game.Store.Set("code_support", "");
        game.Store.Set("coinNumber", 4321);
        // Sent directly, the update gets no reply, because the store holds no access code. The
        // same update through startupdateUser first obtains the code, stores it under
        // "code_support" and then delivers the coins.
        Assert.Null(game.SendRequest(Endpoints.updateUser));
        game.Do(game.Client.startupdateUser);
        game.World.Run(0.2f);
        Assert.Equal((4321, game.PlayerInTown.AccessCode), (game.PlayerInTown.Coins, game.Store.Text("code_support")));
    }

    [Fact]
    public void Each_visit_to_the_page_tells_how_the_player_stands()
    {
        using var game = new TestGameWithTown(won: 0, name: null);
        Assert.Equal("1", game.RequestsTo(Endpoints.addUser)[^1]["level"]);
        // Spent in a level.
        foreach (var left in (int[])[90, 70])
        {
            // The amount changes in the store alone, with no call to sync. Reopening the page has
            // to be enough to bring 90 and then 70 to the town.
            game.Store.Set("coinNumber", left);
            game.ReopenMainPage();
            Assert.Equal((left, "no"), (game.PlayerInTown.Coins, game.Store.Text("niaz_be_updateUser")));
        }
    }

    [Fact]
    public void A_failed_sync_is_made_again_when_the_server_is_back()
    {
        using var game = ConnectedTestGame.CreateWithPlayer().OpenPage();
        game.Server.OverrideReply("", new Reply("", HttpStatusCode.ServiceUnavailable));
        // Two seconds leave room for the repeated try that follows a 503 after about 0.6 seconds,
        // so the flag is read when the client has given up.
        game.CaptureRequests(game.Client.startupdateUser, 2);
        Assert.Equal("yes", game.Store.Text("niaz_be_updateUser"));
        Assert.Contains(game.LogTexts, static line => line.StartsWith("There was an error Post_updateUser: Kind=Server5xx", StringComparison.Ordinal));
        game.Server.ClearOverrides();
        game.CaptureRequests(game.Client.startupdateUser);
        Assert.Equal("no", game.Store.Text("niaz_be_updateUser"));
    }

    [Fact]
    public void A_chosen_name_is_sent_until_the_server_has_it()
    {
        using var game = new TestGameWithTown(name: null);
        Assert.StartsWith("Guest", game.PlayerInTown.Name, StringComparison.Ordinal);
        // Two failures use up the first try and its repetition. The registration then fails as a
        // whole and the network panel appears, while the name stays in the store for the next
        // visit.
        game.ReplaceReply(Endpoints.addUser, new Reply("", HttpStatusCode.ServiceUnavailable), 2);
        game.Do(() => new btnRelateAccount(game.Client, game.Page.Windows).onCompleteRegistration("نگار"));
        game.World.Run(2);
        Assert.True(game.IsVisible("panel_check_net"));
        game.ReopenMainPage();
        Assert.Equal(("نگار", "na"), (game.PlayerInTown.Name, game.Store.Text("Guest2")));
        // The count is taken after the name has arrived, so one more visit must add no
        // registration.
        var heard = game.RequestsTo(Endpoints.addUser).Length;
        game.ReopenMainPage();
        Assert.Equal(heard, game.RequestsTo(Endpoints.addUser).Length);
    }

    [Fact]
    public void An_outdated_access_code_is_replaced_at_once()
    {
        using var game = ConnectedTestGame.CreateWithPlayer().OpenPage();
        game.Server.Town.FindOrAdd("dev_0001-AB").AccessCode = "PV43";
        // The client still holds PV42, so its first update is refused. It asks for the profile,
        // stores PV43 and repeats the update. Take(3) leaves out the requests that follow a
        // successful sync.
        Assert.Equal(["updateUser3", "displayProfile3", "updateUser3"], ScriptNamesOf(game.CaptureRequests(game.Client.startupdateUser, 1)).Take(3));
        Assert.Equal(("PV43", "no"), (game.Store.Text("code_support"), game.Store.Text("niaz_be_updateUser")));

        // What is refused for another reason is not asked for ever.
        game.Server.OverrideReply("/group/updateUser3.php", new Reply("", HttpStatusCode.Forbidden));
        // The profile brings the same PV43 that was just refused, so a second update would be
        // pointless and is not sent.
        Assert.Equal(["updateUser3", "displayProfile3"], ScriptNamesOf(game.CaptureRequests(game.Client.startupdateUser, 3)));
        // Now the profile brings a new code each time, PV50 first. The update is still refused,
        // and the list must end after one repetition, or fresh codes would keep the client asking
        // without end.
        var codes = 50;
        game.Server.OverrideReply(Endpoints.displayProfile.PathWithoutSeparator, _ => new Reply($"dev_0001-AB;PV{codes++}~"));
        Assert.Equal(["updateUser3", "displayProfile3", "updateUser3"], ScriptNamesOf(game.CaptureRequests(game.Client.startupdateUser, 3)));
    }

    /// <summary>
    /// Roles 9 and -2 bring the group's code into the store and call the listener. Role 1 is stored
    /// as well, but the group stays "...." and the listener is not called.
    /// </summary>
    [Theory]
    [InlineData(9, "G77", true)]
    [InlineData(-2, "G77", true)]
    [InlineData(1, "....", false)]
    public void The_server_puts_a_player_into_a_group(int role, string group, bool changed)
    {
        using var game = ConnectedTestGame.CreateWithPlayer().OpenPage();
        game.Server.OverrideReply("/group/displayMyUser.php", new Reply($"G77;Lions;{role}~"));
        Assert.Empty(game.CaptureRequests(game.Client.startdisplayMyUser));
        // The call above sent nothing. Once the flag says that no state is waiting to be sent, the
        // same call does ask.
        game.Store.Set("niaz_be_updateUser", "no");
        // Zero means that the listener was not called; otherwise it holds the world time of the
        // call, expected about one second after the question.
        var heard = 0.0;
        game.Do(() => game.Client.GroupChangedByServer.Add(() => heard = game.World.Clock.Time));
        var began = game.World.Clock.Time;
        game.CaptureRequests(game.Client.startdisplayMyUser, 2);
        Assert.Equal((role, group, changed), (game.Store.Int("role"), game.Store.Text("code_GRP"), heard > 0));
        if (changed) Assert.Equal(1, heard - began, 0.1);
    }

    [Fact]
    public void A_start_asks_for_three_things_once()
    {
        using var game = new ConnectedTestGame();
        game.Store.Set("login_shode2", 1);
        game.OpenPage();
        // Who leaves too early is asked for again.
        game.World.Run(1.5f);
        game.OpenPage();
        var began = game.World.Clock.LocalNow;
        var before = game.Server.Requests.Length;
        game.World.Run(5);
        // Times count from the moment OpenPage returned and are rounded to a tenth of a second.
        // The questions follow one another at intervals of one second.
        Assert.Equal(
            [("displayUserCtrl6", 0.9), ("displayChalesh_Config", 1.9), ("displayGameProperties7", 2.9)],
            game.Server.Requests.Skip(before).Select(asked => (ScriptNamesOf([asked.Path])[0], Math.Round((asked.Time - began).TotalSeconds, 1))));
        // With the answers stored, login_shode2 falls from 1 to 0, and that is why the visit below
        // asks nothing.
        Assert.Equal((30, 250, 0), (game.Store.Int("code_Config"), game.Store.Int("step3_param_ch_big"), game.Store.Int("login_shode2")));
        game.OpenPage();
        Assert.Empty(game.CaptureRequests(static () => { }, 5));
    }

    [Fact]
    public void A_lost_result_is_sent_again_on_the_next_visit()
    {
        using var game = ConnectedTestGame.CreateWithPlayer();
        game.Store.Set("akharinMarhaleCUP", 0);
        game.Store.Set("CreateTurChaleshResult", -1);
        game.Store.Set("post_url", "/log_game/addTur_Chalesh_Result4.php&code_user=1&fc_event_id=7");
        // The refusal is used up by one request and the good reply serves afterwards. The first
        // visit therefore leaves -1, the second turns it into 1, and the third finds nothing to
        // send, which makes two requests in all.
        game.Server.OverrideReply("/log_game/addTur_Chalesh_Result4.php", new Reply("", HttpStatusCode.Forbidden), 1);
        game.Server.OverrideReply("/log_game/addTur_Chalesh_Result4.php", new Reply());
        foreach (var state in (int[])[-1, 1, 1])
        {
            game.OpenPage();
            Assert.Equal(state, game.Store.Int("CreateTurChaleshResult"));
        }
        Assert.Equal(2, game.Server.Requests.Length);
    }

    [Fact]
    public void What_was_on_its_way_when_the_page_was_left_is_asked_again()
    {
        using var game = new TestGameWithTown();
        // The delay of 60 seconds is far longer than the 5 seconds of a visit, so the page is left
        // while the request is still open.
        var slow = new Reply { Delay = TimeSpan.FromSeconds(60) };
        foreach (var (endpoint, flag, owed, done) in new[]
        {
            (Endpoints.displayGameProperties, "login_shode2", 1, 0), (Endpoints.addTur_Chalesh_Result, "CreateTurChaleshResult", -1, 1),
        })
        {
            // The stored address is what gets sent again for the result. It is set in both rounds,
            // though only the second one needs it.
            game.Store.Set("post_url", Endpoints.addTur_Chalesh_Result.Path);
            game.Store.Set(flag, owed);
            game.ReplaceReply(endpoint, slow, 1);
            if (endpoint == Endpoints.addTur_Chalesh_Result) game.ReplaceReply(endpoint, new Reply());
            var before = game.RequestsTo(endpoint).Length;
            game.ReopenMainPage(5);
            Assert.Equal(owed, game.Store.Int(flag));
            game.ReopenMainPage(5);
            // One request was abandoned and one answered, hence two more than before. The flag
            // moves from owed to done only with the answer.
            Assert.Equal((done, before + 2), (game.Store.Int(flag), game.RequestsTo(endpoint).Length));
        }
    }

    [Fact]
    public void A_player_in_the_cup_comes_into_sync()
    {
        using var game = new TestGameWithTown(won: 760, prepare: static store => store.Set("akharinMarhaleCUP", 3));
        game.ReopenMainPage();
        game.Do(game.Client.startupdateUser);
        game.World.Run(1);
        Assert.Equal((3, "no"), (game.PlayerInTown.Cup, game.Store.Text("niaz_be_updateUser")));
    }

    [Fact]
    public void A_time_that_is_none_leaves_the_clock_alone()
    {
        using var game = new ConnectedTestGame().OpenPage();
        // Midnight on 2 January 1970 is one day after the Unix epoch, so 86400 seconds. One day
        // later it is 172800.
        game.Do(() => game.World.Clock.SetLocalTime(new DateTime(1970, 1, 2)));
        game.Do(() =>
        {
            game.Client.start_getCurrTime_just();
            Assert.Equal("86400", group_mgr.timeServer2);
        });
        // The page of HTML is no number, so the earlier 86400 must survive. It is served once, and
        // the next question gets the real time again.
        game.Server.OverrideReply("/log_game/getCurrTime.php", new Reply("<html>"), 1);
        game.CaptureRequests(game.Client.getCurrTime_from_server_just);
        Assert.Equal("86400", game.Do(static () => group_mgr.timeServer2));
        game.Do(() => game.World.Clock.SetLocalTime(new DateTime(1970, 1, 3)));
        game.CaptureRequests(game.Client.getCurrTime_from_server_just);
        Assert.Equal("172800", game.Do(static () => group_mgr.timeServer2));
    }
}
