/*
 * Tests the local server as several clients use it at once, through its answers and the state it
 * keeps. GroupMemberClient is a whole game that talks to a shared RecordingServer, and
 * ExternalClient sends plain HTTP to the server of a running game. The tests cover what the server
 * refuses, who may speak for a player, how many players it keeps, the life of a group, and a game
 * that crashes while saving. Requests build on each other, so their order within a test matters.
 */
using System.Net;
using Tarnvik.Server;

namespace Tarnvik.Game.Tests.Net;

public class SharedServerTests
{
    /// <summary>
    /// One player with a game and a storage of their own. The server is passed in and shared, so
    /// each member sees what the others have done.
    /// </summary>
    private sealed class GroupMemberClient(RecordingServer server, string playerCode, string playerName) : IDisposable
    {
        private readonly ServerRequestTestGame game = CreateGame(server, playerCode, playerName);

        private static ServerRequestTestGame CreateGame(RecordingServer server, string playerCode, string playerName)
        {
            var game = new ServerRequestTestGame(server: server);
            // The code and the name must be in the storage before the main scene opens, so that
            // the game starts as this player.
            game.Storage.Set("code_user", playerCode);
            game.Storage.Set("username", playerName);
            return game.OpenMainScene();
        }

        public string SendRequest(Endpoint endpoint, params (string, object)[] values)
        {
            // Stays "failed" when no response is received, which keeps a refusal apart from the
            // empty text that many endpoints give on success.
            var responseText = "failed";
            game.CaptureRequests(() => game.ServerClient.SendRequest(new(endpoint, values) { ResponseReceived = text => responseText = text }));
            return responseText;
        }

        public string PlayerRecordOnServer
        {
            get
            {
                // Reading this property is not free of effects: it writes to the game's storage
                // and sends a request.
                game.Storage.Set("niaz_be_updateUser", "no");
                return SendRequest(Endpoints.MyUserURL);
            }
        }

        /// <summary>
        /// Only the game's world is closed. The server belongs to the test, and other members may
        /// still need it.
        /// </summary>
        public void Dispose() => game.World.Dispose();
    }

    /// <summary>Another program on the same computer, which sends requests to a game's local server and may claim to be any player.</summary>
    private sealed class ExternalClient(TestGameWithLocalServer hostGame) : IDisposable
    {
        private readonly HttpClient httpClient = new();
        /// <summary>
        /// Making the client starts the HTTP server of the host game, which otherwise need not be
        /// reachable from outside.
        /// </summary>
        private readonly string serverUrl = hostGame.Server.StartHttpServer() + ServerAddress.RequestScriptPath;

        /// <param name="playerCode">The code of the player in whose name this client sends the request.</param>
        /// <param name="clientKey">The key by which the server recognises this client.</param>
        public async Task<int> SendRequestAndGetHttpStatus(Endpoint endpoint, string playerCode, string clientKey)
        {
            // One set of values serves all the endpoints under test. The access token is worked
            // out from the player code and so always fits it; what a test varies is the client
            // key.
            var serverRequest = new ServerRequest(endpoint,
                ("code_user", playerCode), ("record", $"{playerCode};500"), ("level", 1), ("name_user", "false"),
                ("access_token", new ServerPlayer { Code = playerCode }.AccessCode),
                ("applied", 0), ("already", 0), ("state_before", ""), ("state_after", ""), ("effective_code_user", playerCode), ("code_status", 0),
                ("receipt_key", 1));
            // The path and query are built inside the host game's world, while the request itself
            // goes over HTTP like that of any other program.
            var httpRequest = new HttpRequestMessage(
                HttpMethod.Get, serverUrl + hostGame.RunInWorld(serverRequest.BuildPathAndQuery))
            { Headers = { { "game_key", clientKey } } };
            return (int)(await httpClient.SendAsync(httpRequest, TestContext.Current.CancellationToken)).StatusCode;
        }

        public async Task<int> ChangeAvatarAndGetHttpStatus(ServerPlayer player, string clientKey)
        {
            // The request has no body. Who is asking and for whom stands in the headers alone, and
            // that is enough for the server to refuse it.
            var request = new HttpRequestMessage(HttpMethod.Post, hostGame.Server.StartHttpServer() + ServerAddress.PlayerAppearanceUploadPath)
            {
                Headers = { { "game_key", clientKey }, { "code_user", player.Code }, { "access_token", player.AccessCode } },
            };
            return (int)(await httpClient.SendAsync(request, TestContext.Current.CancellationToken)).StatusCode;
        }

        public void Dispose() => httpClient.Dispose();
    }

    [Fact]
    public void The_local_server_detects_whether_another_game_is_connected()
    {
        using (var singleGame = new TestGameWithLocalServer())
        {
            // The HTTP server is running here, so the False below means that the game's own
            // request did not come over HTTP, not that nothing was listening.
            singleGame.Server.StartHttpServer();
            Assert.NotNull(singleGame.SendRequest(Endpoints.MyUserURL));
            Assert.False(singleGame.Server.HasReceivedHttpRequests);
        }
        // The second half takes the other way: a game connected to a RecordingServer sends its
        // requests over HTTP, and one of them is enough to set the flag.
        using var server = new RecordingServer(ServerRequestTestGame.TestServerSettings);
        using var sara = new GroupMemberClient(server, "s1", "Sara");
        sara.SendRequest(Endpoints.MyUserURL);
        Assert.True(server.HasReceivedHttpRequests);
    }

    [Fact]
    public async Task The_server_rejects_oversized_requests_invalid_player_codes_and_test_commands()
    {
        using var server = new LocalServer(ServerRequestTestGame.TestServerSettings);
        using var recordingServer = new RecordingServer(ServerRequestTestGame.TestServerSettings);
        using var httpClient = new HttpClient();
        var serverUrl = server.StartHttpServer();
        async Task<HttpStatusCode> GetStatus(string address) => (await httpClient.GetAsync(address, TestContext.Current.CancellationToken)).StatusCode;
        async Task<HttpStatusCode> PostAndGetStatus(int length) =>
            (await httpClient.PostAsync(
                serverUrl + "/E_api.php", new StringContent(new string('a', length)), TestContext.Current.CancellationToken)).StatusCode;
        string BuildPlayerRequestUrl(string code) => $"{serverUrl}{ServerAddress.RequestScriptPath}{Endpoints.MyUserURL.Path}code_user={code}";

        // The size is checked before anything else: 600,000 characters are too many, while 400,000
        // pass that check and fail only because the server does not handle such a POST.
        Assert.Equal((HttpStatusCode.NotImplemented, HttpStatusCode.RequestEntityTooLarge), (await PostAndGetStatus(400_000), await PostAndGetStatus(600_000)));
        // Test commands are open on the recording server and closed on an ordinary local one.
        Assert.Equal((HttpStatusCode.NotImplemented, HttpStatusCode.OK),
            (await GetStatus(serverUrl + "/order"), await GetStatus(recordingServer.ServerUrl + "/order")));
        // 64 characters are the longest code accepted, and 65 are refused. The code is checked
        // after decoding, so %20 counts as a space and %00 as a null character.
        Assert.Equal(HttpStatusCode.OK, await GetStatus(BuildPlayerRequestUrl(new string('a', 64))));
        foreach (var code in (string[])[new string('a', 65), "a%20b", "%00"])
            Assert.Equal(HttpStatusCode.BadRequest, await GetStatus(BuildPlayerRequestUrl(code)));

        // Counted after the valid request above, so that its player is not taken for one of the
        // strangers.
        var previousPlayerCount = server.State.AllPlayers.Count();
        for (var i = 0; i < 100; i++) await GetStatus(BuildPlayerRequestUrl($"stranger{i}"));
        // A hundred unknown codes may add no more than 50 players; merely asking does not fill the
        // server without end.
        Assert.InRange(server.State.AllPlayers.Count(), previousPlayerCount, previousPlayerCount + 50);
    }

    [Fact]
    public async Task An_external_client_cannot_send_requests_for_the_player_of_another_game()
    {
        using var hostGame = new TestGameWithLocalServer();
        using var externalClient = new ExternalClient(hostGame);
        foreach (var endpoint in (Endpoint[])
            [Endpoints.addUser, Endpoints.updateUser, Endpoints.displayProfile, Endpoints.displayInbox, Endpoints.updateUserCtrl6])
        {
            // The code and its token are right, but the player's own game already holds that code,
            // so a client with another key is refused at each of the five endpoints.
            Assert.Equal(403, await externalClient.SendRequestAndGetHttpStatus(endpoint, hostGame.PlayerOnServer.Code, "x"));
        }
        Assert.Equal(403, await externalClient.ChangeAvatarAndGetHttpStatus(hostGame.PlayerOnServer, "x"));
        // The refused requests carried level 1 and another name. Had one of them taken effect, it
        // would show here.
        Assert.Equal(("سارا", 30), (hostGame.PlayerOnServer.Name, hostGame.PlayerOnServer.Level));
        // The first key to use a free code keeps it. "a" may come again and "b" is refused, and
        // the last "a" shows that the attempt of "b" took nothing away.
        foreach (var (clientKey, status) in new[] { ("a", 200), ("a", 200), ("b", 403), ("a", 200) })
        {
            Assert.Equal(status, await externalClient.SendRequestAndGetHttpStatus(Endpoints.addUser, "guest", clientKey));
        }

        // Another program may use a player's code until the player's own game connects. From then on, the server refuses the program.
        var omidCode = SignatureScheme.Md5Sum("امید");
        for (var i = 0; i < 2; i++) Assert.Equal(200, await externalClient.SendRequestAndGetHttpStatus(Endpoints.addUser, omidCode, "x"));
        // This game plays under the same name on the same server and so has the code that the
        // program has been using.
        using var laterGame = new TestGameWithLocalServer(playerName: "امید", server: hostGame.Server);
        // The game's first request is what takes the code over; until then the program was served.
        Assert.NotNull(laterGame.SendRequest(Endpoints.displayProfile));
        Assert.Equal(403, await externalClient.SendRequestAndGetHttpStatus(Endpoints.addUser, omidCode, "x"));
    }

    [Fact]
    public async Task A_server_with_too_many_players_removes_those_who_never_returned()
    {
        using var hostGame = new TestGameWithLocalServer();
        using var externalClient = new ExternalClient(hostGame);
        await externalClient.SendRequestAndGetHttpStatus(Endpoints.addUser, "friend", "a");
        // The second request of "friend" makes it a player who returned. The flood players below
        // send only one each.
        Assert.Equal(200, await externalClient.SendRequestAndGetHttpStatus(Endpoints.updateUser, "friend", "a"));
        for (var i = 0; i < 250; i++) Assert.Equal(200, await externalClient.SendRequestAndGetHttpStatus(Endpoints.addUser, $"flood{i}", "x"));
        // The 250 flood players and "friend" alone are 251, more than the 200 that may stay.
        // Players who returned and the newest arrival are kept, so older flood players have to go.
        // No registration is refused meanwhile.
        Assert.Equal((200, true, true, true),
            (hostGame.ServerState.AllPlayers.Count(static player => player is { IsSimulated: false, IsStranger: false }),
            hostGame.ServerState.FindPlayer("friend") != null, hostGame.ServerState.FindPlayer(hostGame.PlayerOnServer.Code) != null,
            hostGame.ServerState.FindPlayer("flood249") != null));
    }

    [Fact]
    public void Group_members_can_chat_and_exchange_hearts_and_the_admin_can_block_players()
    {
        using var server = new RecordingServer(ServerRequestTestGame.TestServerSettings);
        using var sara = new GroupMemberClient(server, "s1", "Sara");
        using var omid = new GroupMemberClient(server, "o1", "Omid");
        using var nima = new GroupMemberClient(server, "n1", "Nima");
        const string Group = "s11";
        (string, object)[] groupValues = [("code_GRP", Group), ("name_GRP", "Li-ons~")];
        // The name and the description hold signs that also divide records, to see what the server
        // makes of them.
        Assert.Equal("", sara.SendRequest(Endpoints.CreateGroups_2func,
        [
            .. groupValues,
            ("avator", 3),
            ("disc_GRP", "a;b"),
            ("level_need", 0),
            ("type_GRP", 1),
            ("ad_rank", 20),
        ]));
        // The search ignores case. In this list ";" becomes "," and both "~" and "-" become "_",
        // since a "-" ends each entry here. The player's own record further down ends with "~" and
        // so keeps the "-" in the name.
        Assert.Equal("s11;Li_ons_;3;a,b;0;1;1;0;0-", omid.SendRequest(Endpoints.searchGroupURL, ("name_GRP", "li-ON")));

        // Omid and Nima ask to join the private group. Its admin Sara accepts Omid and blocks Nima.
        foreach (var applicant in new[] { omid, nima })
        {
            Assert.Equal("", applicant.SendRequest(Endpoints.addHeart_Req_row_GRP_private, [.. groupValues, ("help_Req_counter", -10), ("time_heart", 100)]));
        }
        Assert.Equal("o1;Omid;-10;100~n1;Nima;-10;100~", sara.SendRequest(Endpoints.heartGroupURL, groupValues));
        // The added code_user is the player to be accepted, not the sender, who is Sara.
        Assert.Equal("", sara.SendRequest(Endpoints.JoinGroup_2func_GRP_private, [.. groupValues, ("code_user", "o1")]));
        Assert.Equal("", sara.SendRequest(Endpoints.addBlackList_row_GRP_private, [.. groupValues, ("code_user", "n1")]));
        Assert.Equal("user_block_shode", nima.SendRequest(Endpoints.JoinGroup_2func, groupValues));
        // Omid's record shows the group with 9 for an ordinary member. The list of requests is
        // empty, as both accepting and blocking remove the applicant from it.
        Assert.Equal(("s11;Li-ons_;9~", ""), (omid.PlayerRecordOnServer, sara.SendRequest(Endpoints.heartGroupURL, groupValues)));

        // The server returns only messages after the requested time, the newest first.
        foreach (var time in (int[])[10, 20, 30]) sara.SendRequest(Endpoints.addChat_row, [.. groupValues, ("payam", $"m{time}"), ("time_payam", time)]);
        // The message of time 10 is left out: the server returns what is later than the given
        // time, not what is equal to it.
        Assert.Equal("s1;Sara;m30;30~s1;Sara;m20;20~", omid.SendRequest(Endpoints.chatGroupURL2, [.. groupValues, ("time_payam_akhar", 10)]));

        // Omid asks for a heart. Sara sends the same heart twice, but only one counts. The server keeps the heart until Omid's game has fetched it.
        omid.SendRequest(Endpoints.addHeart_Req_row, [.. groupValues, ("help_Req_counter", 0), ("time_heart", 200)]);
        for (var i = 0; i < 2; i++)
        {
            sara.SendRequest(Endpoints.help_Req_4func, [.. groupValues, ("code_user_req_dahande", "o1"), ("name_user_helped", "Sara"), ("week_num_help", 5)]);
        }
        // Emptied before Omid has fetched anything, so this must not lose the heart.
        omid.SendRequest(Endpoints.empty_Inbox);
        // The counter went from 0 to 1 although Sara sent twice. The second request fetches the
        // inbox, and only after that may the next empty_Inbox clear it.
        Assert.Equal(("o1;Omid;1;200~", "1;Sara~"), (omid.SendRequest(Endpoints.heartGroupURL, groupValues), omid.SendRequest(Endpoints.displayInbox)));
        omid.SendRequest(Endpoints.empty_Inbox);
        Assert.Equal("", omid.SendRequest(Endpoints.displayInbox));

        // The admin Sara leaves the group and makes Omid its admin. She can return only after he has made the group public. He then removes her, and a chat
        // message tells her so.
        sara.SendRequest(Endpoints.UserLeaveGroup_2func, [.. groupValues, ("code_user_jaaneshin_admin", "o1")]);
        // The 9 has become 1, which marks the admin.
        Assert.Equal("s11;Li-ons_;1~", omid.PlayerRecordOnServer);
        // Sara is not blocked, but a private group gives the same answer to anyone who tries to
        // join without being accepted.
        Assert.Equal("user_block_shode", sara.SendRequest(Endpoints.JoinGroup_2func, groupValues));
        omid.SendRequest(Endpoints.updateGroup_edit, [.. groupValues, ("disc_GRP", ""), ("level_need", 0), ("type_GRP", 0)]);
        sara.SendRequest(Endpoints.JoinGroup_2func, groupValues);
        omid.SendRequest(Endpoints.ShootUser_from_Grp_3func, [.. groupValues, ("code_user", "s1"), ("name_user", "Sara"), ("time_payam", 40)]);
        // The notice stands in the chat under the name of the player removed. Sara can read it
        // although she is no longer a member, and her record now holds dots and -2 in place of a
        // group.
        Assert.Equal(("s1;Sara;shootQeV_fLage;40~", "....;....;-2~"),
            (sara.SendRequest(Endpoints.chatGroupURL2, [.. groupValues, ("time_payam_akhar", 30)]), sara.PlayerRecordOnServer));
    }

    [Fact]
    public void The_server_allows_group_actions_only_to_members_and_admins()
    {
        using var game = new TestGameWithLocalServer(groupCode: "town01");
        var simulatedPlayer = game.ServerState.GetMembers(game.ServerState.GetExistingGroup("town01")).First(static member => member.IsSimulated);
        var outsider = game.ServerState.GetMembers(game.ServerState.GetExistingGroup("town03"))[0];
        // Sends all the values that any of these endpoints needs, so a null answer is a refusal
        // and not a lack of data. An empty text is a success.
        string? SendGroupRequest(Endpoint endpoint, ServerPlayer targetPlayer, string message = "hi") => game.SendRequest(endpoint,
            ("code_user", targetPlayer.Code), ("code_GRP", "town01"), ("payam", message), ("time_payam", 1), ("time_payam_akhar", 0),
            ("disc_GRP", ""), ("level_need", 0), ("type_GRP", 1), ("help_Req_counter", 0), ("time_heart", 1),
            ("code_user_req_dahande", simulatedPlayer.Code), ("name_user_helped", "n"), ("week_num_help", 1), ("code_user_jaaneshin_admin", ""));

        Endpoint[] adminEndpoints =
        [
            Endpoints.updateGroup_edit, Endpoints.ShootUser_from_Grp_3func, Endpoints.JoinGroup_2func_GRP_private,
            Endpoints.addBlackList_row, Endpoints.addBlackList_row_GRP_private,
        ];
        // The player is a member of town01 but not its admin, which is too little for these
        // endpoints.
        Assert.All(adminEndpoints, endpoint => Assert.Null(SendGroupRequest(endpoint, game.PlayerOnServer)));
        Assert.All([Endpoints.addChat_row, Endpoints.addHeart_Req_row, Endpoints.help_Req_4func],
            endpoint => Assert.Null(SendGroupRequest(endpoint, outsider)));
        // The sender is a member this time. The text itself is the marker of a removal, which must
        // not come in as an ordinary message.
        Assert.Null(SendGroupRequest(Endpoints.addChat_row, simulatedPlayer, message: MsgClass.RemovedNoticeMarker));
        // Reading the chat is open to players outside the group: the answer is empty, not null.
        Assert.Equal("", SendGroupRequest(Endpoints.chatGroupURL2, outsider));

        // The role is set directly in the server's state, so the calls below differ from those
        // above only in the player's rights.
        game.PlayerOnServer.Role = GroupRole.Admin;
        // Even an admin cannot remove himself this way.
        Assert.Null(SendGroupRequest(Endpoints.ShootUser_from_Grp_3func, game.PlayerOnServer));
        // The outsider belongs to town03 and has no request waiting here, so the admin cannot
        // bring him in.
        Assert.Equal(GroupRecord.PlayerBlockedResponse, SendGroupRequest(Endpoints.JoinGroup_2func_GRP_private, outsider));
        SendGroupRequest(Endpoints.addBlackList_row_GRP_private, outsider);
        SendGroupRequest(Endpoints.UserLeaveGroup_2func, outsider);
        // Neither blocking nor leaving may touch a player of another group: he stays in town03,
        // and town01 has nobody on its list.
        Assert.Equal(("town03", 0), (outsider.GroupCode, game.ServerState.GetExistingGroup("town01").Barred.Count));
    }

    [Fact]
    public void After_a_crash_while_saving_the_player_is_registered_once_and_has_all_settings()
    {
        // The simulated crash comes at a different save in each round, until one round gets
        // through without it.
        foreach (var crash in SimulatedCrash.CreateCrashForEachSave(maxSaves: 40))
        {
            // A new server for each round, so that the count of players at the end belongs to this
            // round alone.
            using var server = new RecordingServer(ServerRequestTestGame.TestServerSettings);
            var storage = crash.StorageBeforeCrash;
            storage.Set("code_user", "u1");
            storage.Set("username", "Sara");
            foreach (var flag in (string[])["Guest2", "Guest3"]) storage.Set(flag, "ha");
            storage.Set("niaz_be_updateUser", "yes");
            // Counting begins after the preparation, so only the saves of the game itself can meet
            // the crash.
            crash.StartCountingSaves();
            StartGameAndSync(storage, server);
            // Saves left over mean that the crash never came. This is read before the storage is
            // opened anew, because the variable then refers to another object.
            var hasSurvived = storage.SavesUntilSimulatedCrash > 0;

            storage = crash.ReopenStorageAfterCrash();
            // The game must have saved either all of the downloaded settings or none.
            string[] settingKeys =
            [
                "N_marhale_cup", "vn_kamtarin", "online_status", "GrpBattle_status", "IranCup_status", "ch_big_status", "server_num",
            ];
            // Distinct leaves one value only if all the keys are present or all are absent.
            Assert.Single(settingKeys.Select(storage.HasKey).Distinct());
            // Both flags tell that the registration is done and must reach the storage in the same
            // save; one without the other would repeat or skip a step.
            Assert.Equal(storage.GetText("Guest3") == "na", storage.GetText("niaz_be_updateUser") == "no");
            // The second run uses the same server, which may already know the player from before
            // the crash.
            StartGameAndSync(storage, server);
            // Opened anew, so that the check sees only what was really saved.
            storage = crash.ReopenStorageAfterCrash();
            Assert.Equal(("na", "no", 600, 250),
                (storage.GetText("Guest3"), storage.GetText("niaz_be_updateUser"), storage.GetInt("N_marhale_cup"), storage.GetInt("step3_param_ch_big")));
            // A registration sent again after the crash must find the player and not add a second
            // one.
            Assert.Single(server.State.AllPlayers, static player => player.Name == "Sara");
            storage.Dispose();
            // A full run without a crash has now been checked too, so no later save is left to
            // try.
            if (hasSurvived) return;
        }
        Assert.Fail("the simulated crash came before the end of every attempt");

        // Starts the game, registers the player if necessary, and requests the settings. Then saves and closes the game.
        static void StartGameAndSync(KeyValueStorage storage, RecordingServer server)
        {
            storage.Set("login_shode2", 1);
            var game = new ServerRequestTestGame(storage, server);
            game.OpenMainScene();
            game.RunInWorld(() =>
            {
                // After a crash the flag may already be "no", and then nothing is left to
                // register.
                if (storage.GetText("niaz_be_updateUser") == "yes") game.ServerClient.startCreateNewUser_in_Background();
            });
            game.World.RunForSeconds(4);
            // The last save of a run, which is also counted and can meet the crash.
            game.RunInWorld(storage.Save);
            game.World.Dispose();
        }
    }
}
