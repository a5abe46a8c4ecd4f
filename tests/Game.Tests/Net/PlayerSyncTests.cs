/*
 * Checks how the client keeps a player's data in step with the server: registration, the repeated
 * sync, access codes, group changes, challenge results and server time. A test builds a game with
 * its own storage and server, writes the starting values to storage, and then calls a ServerClient
 * method or opens the main page. Responses take effect only as the world's time runs, so the
 * checks come after RunForSeconds, CaptureRequests or a page visit. They compare the requests
 * sent, the player held by the server and the flags in storage. The flag niaz_be_updateUser links
 * many of these tests: "yes" means that data still has to be sent, "no" that the server has it.
 */
using System.Net;
using Tarnvik.Server;

namespace Tarnvik.Game.Tests.Net;

public class PlayerSyncTests
{
    /// <summary>
    /// Reduces a request path to its script name, so that tests can compare the order of requests
    /// without their parameters. "/group/addUser.php&amp;code_user=1" is cut at the first "&amp;",
    /// then after the last "/", and loses ".php", which leaves "addUser".
    /// </summary>
    private static string[] GetEndpointNames(IEnumerable<string> requestPaths) =>
        [.. requestPaths.Select(static path => path.Split('&')[0].Split('/')[^1].Replace(".php", ""))];

    [Fact]
    public void A_guest_is_registered_on_the_server_in_the_background()
    {
        using var game = ServerRequestTestGame.CreateWithExperiencedPlayer();
        game.Storage.Set("akharinMarhaleCUP", 0);
        game.OpenMainScene();
        // The cup is 0 while the scene opens and 3 when the request is made. The expected cup=3
        // therefore shows that the value is read from storage at the time of sending.
        game.Storage.Set("akharinMarhaleCUP", 3);
        var requests = game.CaptureRequests(game.ServerClient.startCreateNewUser_in_Background);
        // The whole path is compared, so a change to the parameter order, the encoding or the hash
        // input breaks this check. The name is sent as percent-encoded UTF-8 with its space as
        // "+", and the server must decode it back to the same text.
        Assert.Equal(["/group/addUser.php&code_user=dev_0001-AB&name_user=%D8%B9%D9%84%DB%8C+7&code_GRP=....&name_GRP=....&cup=3&level=57&role=-1&numberEftekhar=2&coin_new=1234&gem_new=15&hash=ddebd3fabb814dbbf41c8ec74d273c0b"], requests);
        Assert.Equal(("ha", "na", "no"), (game.Storage.GetText("Guest2"), game.Storage.GetText("Guest3"), game.Storage.GetText("niaz_be_updateUser")));
        Assert.Equal(("علی 7", 57), (game.Server.State.FindOrAddPlayer("dev_0001-AB").Name, game.Server.State.FindOrAddPlayer("dev_0001-AB").Level));
        // The player won the three cup rounds before the registration, so the news doesn't mention them.
        var news = "";
        game.CaptureRequests(() => game.ServerClient.SendRequest(new(Endpoints.displayHonorLater) { ResponseReceived = text => news = text }));
        // This check alone would also pass on the initial empty text. The NotEmpty check after it
        // proves that a response did arrive.
        Assert.DoesNotContain("dev_0001-AB", news);
        Assert.NotEmpty(news);
    }

    /// <summary>
    /// A stored code is kept as it is. With an empty stored code the second value is null, and the
    /// test then expects the device id as the player code.
    /// </summary>
    [Theory]
    [InlineData("moved_1", "moved_1")]
    [InlineData("", null)]
    public void Registering_a_name_keeps_the_player_code_that_the_server_knows(string storedCode, string? codeOnServer)
    {
        using var game = ServerRequestTestGame.CreateWithExperiencedPlayer().OpenMainScene();
        game.Storage.Set("code_user", storedCode);
        game.RunInWorld(() =>
        {
            var panel = new btnRelateAccount(game.ServerClient, new WindowStack("windows"));
            // A space, a zero-width non-joiner and a lone emoji are refused as names, so
            // onCompleteRegistration returns false for them.
            Assert.All([" ", "\u200C", "🌹"], name => Assert.False(panel.onCompleteRegistration(name)));
            // The name is changed before it is stored and sent: ";" becomes ",", while "-" and "~"
            // become "_", which gives "a,b_c_d". Both ";" and "~" also act as separators in
            // response texts such as "G77;Lions;9~", so a raw name could break their parsing.
            panel.onCompleteRegistration("a;b-c~d");
        });
        game.World.RunForSeconds(0.2f);
        var expectedCode = codeOnServer ?? game.World.DeviceId;
        Assert.Equal((expectedCode, "a,b_c_d", "na", "na", "no"), (game.Storage.GetText("code_user"),
            game.Storage.GetText("username"), game.Storage.GetText("Guest"), game.Storage.GetText("Guest2"), game.Storage.GetText("niaz_be_updateUser")));
        Assert.Equal("a,b_c_d", game.Server.State.FindOrAddPlayer(expectedCode).Name);
        Assert.NotEqual("314159", game.Storage.GetText("my_code_invite"));
    }

    [Fact]
    public void A_sync_sends_all_player_data_and_updates_the_profile_at_most_once_an_hour()
    {
        using var game = ServerRequestTestGame.CreateWithExperiencedPlayer().OpenMainScene();
        game.Storage.Set("user_step_num_chbig", 10);
        // One minute before the hour changes. The profile is limited by clock hour and not by
        // elapsed time: the first sync stores 2025030405 (year, month, day, hour), and a sync just
        // 60 seconds later falls into hour 06 and sends the profile again.
        game.RunInWorld(() => game.World.Clock.SetLocalTime(new DateTime(2025, 3, 4, 5, 59, 0)));
        var requests = game.CaptureRequests(game.ServerClient.startupdateUser);
        Assert.Equal("/group/updateUser3.php&code_user=dev_0001-AB&access_token=PV42&cup=3&level=57&numberEftekhar=2&coin_new=1234&gem_new=15&hash=9fede5e84f2e04b1af5cfa800fb99c3b217c3c1291c3ff661b380ddd4c6b8300", requests[0]);
        // Kept in ordinal order, because the captured names are sorted that way before the
        // comparison; the test doesn't fix the order in which these scripts are called. The
        // profile script must stay first, since the range [1..] drops it for the second sync in
        // the same hour.
        string[] followUpScripts = ["addProfile5", "myRankCupStep", "updateChalesh_users", "updatepelvariClub"];
        Assert.Equal(followUpScripts, GetEndpointNames(requests.Skip(1)).Order(StringComparer.Ordinal));
        Assert.Equal(("no", 2025030405, 57, 3), (game.Storage.GetText("niaz_be_updateUser"), game.Storage.GetInt("last_Daily_UpdateProfile"),
            game.Storage.GetInt("Last_akharinMarhale_save"), game.Storage.GetInt("Last_akharinMarhaleCUP_save")));
        Assert.Equal(followUpScripts[1..], GetEndpointNames(game.CaptureRequests(game.ServerClient.startupdateUser).Skip(1)).Order(StringComparer.Ordinal));
        game.World.RunForSeconds(60);
        Assert.Contains("addProfile5", GetEndpointNames(game.CaptureRequests(game.ServerClient.startupdateUser)));
    }

    [Fact]
    public void Coins_earned_during_a_sync_are_sent_with_the_next_sync()
    {
        using var game = ServerRequestTestGame.CreateWithExperiencedPlayer().OpenMainScene();
        game.RunInWorld(() =>
        {
            game.ServerClient.startupdateUser();
            // The coins change after the request has been built but before its response is
            // handled. The success of that request must not set the flag to "no", or the 2000
            // coins would never be reported.
            game.Storage.Set("coinNumber", 2000);
        });
        game.World.RunForSeconds(0.2f);
        Assert.Equal("yes", game.Storage.GetText("niaz_be_updateUser"));
        game.CaptureRequests(game.ServerClient.startupdateUser);
        Assert.Equal(("no", 2000), (game.Storage.GetText("niaz_be_updateUser"), game.Server.State.FindOrAddPlayer("dev_0001-AB").Coins));
    }

    [Fact]
    public void The_game_requests_a_missing_access_code_and_then_syncs_the_player()
    {
        using var game = new TestGameWithLocalServer();
        game.Storage.Set("code_support", "");
        game.Storage.Set("coinNumber", 4321);
        // Without an access code the update request gives no response at all. startupdateUser has
        // to fetch the code first and then send the 4321 coins without a second call.
        Assert.Null(game.SendRequest(Endpoints.updateUser));
        game.RunInWorld(game.ServerClient.startupdateUser);
        game.World.RunForSeconds(0.2f);
        Assert.Equal((4321, game.PlayerOnServer.AccessCode), (game.PlayerOnServer.Coins, game.Storage.GetText("code_support")));
    }

    [Fact]
    public void Opening_the_main_page_sends_the_current_level_and_coins_to_the_server()
    {
        using var game = new TestGameWithLocalServer(wonLevels: 0, playerName: null);
        Assert.Equal("1", game.GetReceivedRequests(Endpoints.addUser)[^1]["level"]);
        // The player has spent coins in a level, and returns to the main page.
        foreach (var remainingCoins in (int[])[90, 70])
        {
            game.Storage.Set("coinNumber", remainingCoins);
            game.ReopenMainPage();
            Assert.Equal((remainingCoins, "no"), (game.PlayerOnServer.Coins, game.Storage.GetText("niaz_be_updateUser")));
        }
    }

    [Fact]
    public void A_failed_sync_can_be_repeated_when_the_server_is_available_again()
    {
        using var game = ServerRequestTestGame.CreateWithExperiencedPlayer().OpenMainScene();
        game.Server.OverrideResponse("", new ServerResponse("", HttpStatusCode.ServiceUnavailable));
        game.CaptureRequests(game.ServerClient.startupdateUser, 2);
        Assert.Equal("yes", game.Storage.GetText("niaz_be_updateUser"));
        // Status 503 is logged as the kind Server5xx. The flag stays "yes" after such a failure,
        // which is what lets the same call succeed once the overrides are gone.
        Assert.Contains(game.LogMessages, static line => line.StartsWith("There was an error Post_updateUser: Kind=Server5xx", StringComparison.Ordinal));
        game.Server.ClearResponseOverrides();
        game.CaptureRequests(game.ServerClient.startupdateUser);
        Assert.Equal("no", game.Storage.GetText("niaz_be_updateUser"));
    }

    [Fact]
    public void A_chosen_player_name_is_resent_until_the_server_accepts_it()
    {
        using var game = new TestGameWithLocalServer(playerName: null);
        Assert.StartsWith("Guest", game.PlayerOnServer.Name, StringComparison.Ordinal);
        // The last argument limits the failure to two responses, so a later addUser request
        // reaches the normal server again.
        game.ReplaceResponse(Endpoints.addUser, new ServerResponse("", HttpStatusCode.ServiceUnavailable), 2);
        game.RunInWorld(() => new btnRelateAccount(game.ServerClient, game.Page.Windows).onCompleteRegistration("نگار"));
        game.World.RunForSeconds(2);
        Assert.True(game.IsVisible("panel_check_net"));
        game.ReopenMainPage();
        Assert.Equal(("نگار", "na"), (game.PlayerOnServer.Name, game.Storage.GetText("Guest2")));
        // Counted after the server has accepted the name. Another visit must leave the count
        // unchanged, which shows that the resending has stopped.
        var requestCount = game.GetReceivedRequests(Endpoints.addUser).Length;
        game.ReopenMainPage();
        Assert.Equal(requestCount, game.GetReceivedRequests(Endpoints.addUser).Length);
    }

    [Fact]
    public void A_sync_with_an_outdated_access_code_requests_a_new_code_and_is_repeated()
    {
        using var game = ServerRequestTestGame.CreateWithExperiencedPlayer().OpenMainScene();
        // The game still holds PV42, so its first update is refused. It then fetches the profile,
        // stores PV43 and repeats the update.
        game.Server.State.FindOrAddPlayer("dev_0001-AB").AccessCode = "PV43";
        // Only the first three requests are compared, because a successful sync is followed by
        // further scripts.
        Assert.Equal(["updateUser3", "displayProfile3", "updateUser3"],
            GetEndpointNames(game.CaptureRequests(game.ServerClient.startupdateUser, 1)).Take(3));
        Assert.Equal(("PV43", "no"), (game.Storage.GetText("code_support"), game.Storage.GetText("niaz_be_updateUser")));

        // If the server refuses the data although the access code is right, the game must not repeat the request endlessly.
        game.Server.OverrideResponse("/group/updateUser3.php", new ServerResponse("", HttpStatusCode.Forbidden));
        // The fetched code is PV43 again, equal to the stored one, so a repeat would be pointless
        // and the sequence ends after two requests.
        Assert.Equal(["updateUser3", "displayProfile3"], GetEndpointNames(game.CaptureRequests(game.ServerClient.startupdateUser, 3)));
        // Now each profile response carries a new code, PV50, then PV51 and so on. A rule that
        // only compares codes would loop forever here; the expected three requests show that a
        // sync is repeated once at most.
        var nextCodeNumber = 50;
        game.Server.OverrideResponse(Endpoints.displayProfile.PathWithoutQuerySeparator, _ => new ServerResponse($"dev_0001-AB;PV{nextCodeNumber++}~"));
        Assert.Equal(["updateUser3", "displayProfile3", "updateUser3"], GetEndpointNames(game.CaptureRequests(game.ServerClient.startupdateUser, 3)));
    }

    /// <summary>
    /// Roles 9 and -2 bring the group G77 and a notification. With role 1 the role is stored too,
    /// but the group stays "....", and nobody is notified.
    /// </summary>
    [Theory]
    [InlineData(9, "G77", true)]
    [InlineData(-2, "G77", true)]
    [InlineData(1, "....", false)]
    public void The_server_can_change_the_group_and_role_of_a_player(int role, string expectedGroup, bool shouldNotify)
    {
        using var game = ServerRequestTestGame.CreateWithExperiencedPlayer().OpenMainScene();
        game.Server.OverrideResponse("/group/displayMyUser.php", new ServerResponse($"G77;Lions;{role}~"));
        // Nothing is sent while niaz_be_updateUser isn't "no". Once the flag is set to "no", the
        // same call goes out.
        Assert.Empty(game.CaptureRequests(game.ServerClient.startdisplayMyUser));
        game.Storage.Set("niaz_be_updateUser", "no");
        // Zero stands for "not notified". This works because the game time is already above zero
        // when the handler can run.
        var notifiedAt = 0.0;
        game.RunInWorld(() => game.ServerClient.GroupChangedByServer.Add(() => notifiedAt = game.World.Clock.GameTime));
        var startedAt = game.World.Clock.GameTime;
        game.CaptureRequests(game.ServerClient.startdisplayMyUser, 2);
        Assert.Equal((role, expectedGroup, shouldNotify), (game.Storage.GetInt("role"), game.Storage.GetText("code_GRP"), notifiedAt > 0));
        // The notification comes about one second after the call, with a tolerance of 0.1 seconds.
        if (shouldNotify) Assert.Equal(1, notifiedAt - startedAt, 0.1);
    }

    [Fact]
    public void Interrupted_startup_requests_are_sent_on_the_next_visit_and_only_once()
    {
        using var game = new ServerRequestTestGame();
        game.Storage.Set("login_shode2", 1);
        game.OpenMainScene();
        // The player leaves the page before it has sent all requests, so the next visit must send them.
        game.World.RunForSeconds(1.5f);
        game.OpenMainScene();
        var startedAt = game.World.Clock.LocalTime;
        var previousRequestCount = game.Server.ReceivedRequests.Length;
        game.World.RunForSeconds(5);
        // The second visit starts the sequence from its beginning and doesn't continue where the
        // first one stopped. The times count from the moment the page was opened, rounded to a
        // tenth of a second.
        Assert.Equal(
            [("displayUserCtrl6", 0.9), ("displayChalesh_Config", 1.9), ("displayGameProperties7", 2.9)],
            game.Server.ReceivedRequests.Skip(previousRequestCount)
                .Select(request => (GetEndpointNames([request.Path])[0], Math.Round((request.Time - startedAt).TotalSeconds, 1))));
        Assert.Equal((30, 250, 0), (game.Storage.GetInt("code_Config"), game.Storage.GetInt("step3_param_ch_big"), game.Storage.GetInt("login_shode2")));
        game.OpenMainScene();
        // The empty action starts nothing itself, so only requests made by the page could appear.
        // The wait of 5 covers the last expected time of 2.9 seconds.
        Assert.Empty(game.CaptureRequests(static () => { }, 5));
    }

    [Fact]
    public void A_challenge_result_that_failed_to_send_is_resent_on_the_next_visit()
    {
        using var game = ServerRequestTestGame.CreateWithExperiencedPlayer();
        game.Storage.Set("akharinMarhaleCUP", 0);
        game.Storage.Set("CreateTurChaleshResult", -1);
        game.Storage.Set("post_url", "/log_game/addTur_Chalesh_Result4.php&code_user=1&fc_event_id=7");
        // The first attempt gets this refusal, and later ones get the plain response set next. The
        // state therefore goes from -1 to 1 on the second visit.
        game.Server.OverrideResponse("/log_game/addTur_Chalesh_Result4.php", new ServerResponse("", HttpStatusCode.Forbidden), 1);
        game.Server.OverrideResponse("/log_game/addTur_Chalesh_Result4.php", new ServerResponse());
        foreach (var expectedState in (int[])[-1, 1, 1])
        {
            game.OpenMainScene();
            Assert.Equal(expectedState, game.Storage.GetInt("CreateTurChaleshResult"));
        }
        // Three visits make two requests, as the third finds the state 1 and sends nothing. This
        // counts everything the server received, so a setup that triggers other requests would
        // break it.
        Assert.Equal(2, game.Server.ReceivedRequests.Length);
    }

    [Fact]
    public void A_challenge_result_that_cannot_be_sent_interrupts_the_player_only_on_the_main_page()
    {
        using var game = new TestGameWithLocalServer();
        // No limit is given, so the connection keeps dropping while the player closes the panel
        // and goes on to the menu.
        game.ReplaceResponse(Endpoints.addTur_Chalesh_Result, new ServerResponse { DropsConnection = true });
        game.RunInWorld(() => game.ServerClient.start_Post_CreateTurChaleshResult(new ContestResult("setare", 5, 24, 10, 0, 0)));
        Assert.True(game.World.RunUntil(() => game.IsVisible("panel_check_net"), 5));
        game.PressButton("btn_ok");
        game.PressButton("btnStart", 5);
        Assert.Equal((true, false), (game.IsVisible("MenuPlay"), game.IsVisible("LevelNotice")));
    }

    [Fact]
    public void Requests_interrupted_by_leaving_the_main_page_are_repeated_on_the_next_visit()
    {
        using var game = new TestGameWithLocalServer();
        // The delay is far longer than the 5 seconds of a visit, so the page is left while the
        // request is still waiting.
        var slowResponse = new ServerResponse { Delay = TimeSpan.FromSeconds(60) };
        // The two flags use different values: login_shode2 goes from 1 to 0, and
        // CreateTurChaleshResult from -1 to 1. The flag may change only after a completed
        // response, so it must still be pending after the first visit.
        foreach (var (endpoint, flagKey, pendingValue, completedValue) in new[]
        {
            (Endpoints.displayGameProperties, "login_shode2", 1, 0), (Endpoints.UserCtrlURL, "login_shode2", 1, 0),
            (Endpoints.addTur_Chalesh_Result, "CreateTurChaleshResult", -1, 1),
        })
        {
            game.Storage.Set("post_url", Endpoints.addTur_Chalesh_Result.Path);
            game.Storage.Set(flagKey, pendingValue);
            game.ReplaceResponse(endpoint, slowResponse, 1);
            if (endpoint == Endpoints.addTur_Chalesh_Result) game.ReplaceResponse(endpoint, new ServerResponse());
            var previousRequestCount = game.GetReceivedRequests(endpoint).Length;
            game.ReopenMainPage(5);
            Assert.Equal(pendingValue, game.Storage.GetInt(flagKey));
            game.ReopenMainPage(5);
            // One interrupted request and one repeat make two more than before. The earlier count
            // is subtracted because the endpoint may already have been called while the game was
            // set up.
            Assert.Equal((completedValue, previousRequestCount + 2), (game.Storage.GetInt(flagKey), game.GetReceivedRequests(endpoint).Length));
        }
    }

    [Fact]
    public void A_player_unknown_to_the_server_returns_to_their_group_even_if_that_fails_at_first()
    {
        using var game = new TestGameWithLocalServer(groupCode: "town01");
        game.ReplaceResponse(Endpoints.updateUser, new ServerResponse("user_not_found\n"), 1);
        // Both failures are used up before the page is reopened. The server then has no group for
        // the player, so the return to town01 depends on what the game has remembered.
        game.ReplaceResponse(Endpoints.myGroupURL, new ServerResponse("", HttpStatusCode.ServiceUnavailable), 2);
        game.RunInWorld(game.ServerClient.startupdateUser);
        game.World.RunForSeconds(2);
        Assert.Equal(PlayerGroup.None, game.PlayerOnServer.GroupCode);
        game.ReopenMainPage();
        Assert.Equal(("town01", "town01"), (game.PlayerOnServer.GroupCode, game.Storage.GetText("code_GRP")));
    }

    [Fact]
    public void If_returning_to_the_group_has_failed_the_game_tries_again_at_its_next_start()
    {
        using var game = new TestGameWithLocalServer();
        foreach (var key in (string[])["code_GRP", "code_GRP_to_rejoin"]) game.Storage.Set(key, "town01");
        // The second game takes over the storage and server of the first, as after a restart.
        // Using declarations are disposed in reverse order, so it ends before the game that it
        // borrows them from.
        using var restartedGame = new TestGameWithLocalServer(storage: game.Storage, server: game.Server);
        Assert.Equal("town01", restartedGame.PlayerOnServer.GroupCode);
    }

    [Fact]
    public void A_sync_reports_the_players_current_cup_round_to_the_server()
    {
        // The cup is written before the game starts, so the startup requests already see it too.
        using var game = new TestGameWithLocalServer(wonLevels: 760, prepareStorage: static storage => storage.Set("akharinMarhaleCUP", 3));
        game.ReopenMainPage();
        game.RunInWorld(game.ServerClient.startupdateUser);
        game.World.RunForSeconds(1);
        Assert.Equal((3, "no"), (game.PlayerOnServer.Cup, game.Storage.GetText("niaz_be_updateUser")));
    }

    [Fact]
    public void An_invalid_server_time_does_not_replace_the_last_valid_one()
    {
        using var game = new ServerRequestTestGame().OpenMainScene();
        // The time is kept as text in seconds since 1 January 1970, so one day later is 86400 and
        // two days later 172800.
        game.RunInWorld(() => game.World.Clock.SetLocalTime(new DateTime(1970, 1, 2)));
        game.RunInWorld(() =>
        {
            game.ServerClient.start_getCurrTime_just();
            // Checked inside the same action, because start_getCurrTime_just sets the value before
            // it returns. The value belongs to the type and not to this game, so the test gives it
            // a known start here.
            Assert.Equal("86400", group_mgr.timeServer2);
        });
        // The text "<html>" isn't a number and must leave 86400 in place. The override holds for
        // one response, so the next request gets a valid time and replaces the value.
        game.Server.OverrideResponse("/log_game/getCurrTime.php", new ServerResponse("<html>"), 1);
        game.CaptureRequests(game.ServerClient.getCurrTime_from_server_just);
        Assert.Equal("86400", game.RunInWorld(static () => group_mgr.timeServer2));
        game.RunInWorld(() => game.World.Clock.SetLocalTime(new DateTime(1970, 1, 3)));
        game.CaptureRequests(game.ServerClient.getCurrTime_from_server_just);
        Assert.Equal("172800", game.RunInWorld(static () => group_mgr.timeServer2));
    }
}
