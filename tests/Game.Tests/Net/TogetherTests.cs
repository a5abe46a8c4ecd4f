/*
 * Lets several games and a foreign HTTP client meet at one local server and checks what its town
 * lets them do. GroupMember wraps a connected game for one player, and ExternalClient asks the
 * town of a host game over HTTP under a key of its choice. Tests compare the raw answers, in which
 * fields are parted by ";" and entries closed by "~", and also look into server.Town directly.
 * Each step in a test starts from what the earlier ones left in the town.
 */
using System.Net;
using Tarnvik.Server;

namespace Tarnvik.Game.Tests.Net;

public class TogetherTests
{
    /// <summary>
    /// A player is told apart by code and name alone; each has a separate game and store, and the
    /// server is the only thing they share.
    /// </summary>
    private sealed class GroupMember(RecordingServer server, string code, string name) : IDisposable
    {
        private readonly ConnectedTestGame game = CreateGame(server, code, name);

        private static ConnectedTestGame CreateGame(RecordingServer server, string code, string name)
        {
            var game = new ConnectedTestGame(server: server);
            // Written before the page opens, since the page starts with the player it finds in the
            // store.
            game.Store.Set("code_user", code);
            game.Store.Set("username", name);
            return game.OpenPage();
        }

        public string SendRequest(Endpoint endpoint, params (string, object)[] values)
        {
            // Remains when no answer comes back, so a refusal cannot be mistaken for the empty
            // answer of a request that succeeded.
            var said = "failed";
            game.CaptureRequests(() => game.Client.SendRequest(new(endpoint, values) { Answered = answer => said = answer }));
            return said;
        }

        public string OwnRecord
        {
            get
            {
                // The getter changes the store before it asks the server, so it is more than a
                // look at a value.
                game.Store.Set("niaz_be_updateUser", "no");
                return SendRequest(Endpoints.MyUserURL);
            }
        }

        /// <summary>
        /// Closes this player's world and leaves the shared server running for the others.
        /// </summary>
        public void Dispose() => game.World.Dispose();
    }

    /// <summary>Another program on this machine, which asks a game's town whatever it likes.</summary>
    private sealed class ExternalClient(TestGameWithTown host) : IDisposable
    {
        private readonly HttpClient httpClient = new();
        /// <summary>
        /// Listen opens the door of the host's server and gives its address, so the door is open as
        /// soon as this client exists.
        /// </summary>
        private readonly string address = host.Server.Listen() + ServerAddress.RouterPath;

        /// <param name="code">For whom it claims to speak.</param>
        /// <param name="key">What it calls itself.</param>
        public async Task<int> SendRequest(Endpoint endpoint, string code, string key)
        {
            // The same question carries the values for each endpoint tested. Its token is made
            // from the code given, so token and code agree and a 403 comes from the key.
            var question = new ServerRequest(endpoint,
                ("code_user", code), ("record", $"{code};500"), ("level", 1), ("name_user", "false"), ("access_token", new Citizen { Code = code }.AccessCode),
                ("applied", 0), ("already", 0), ("state_before", ""), ("state_after", ""), ("effective_code_user", code), ("code_status", 0), ("receipt_key", 1));
            // Do builds the query within the host's world; the key travels as a header beside it.
            var request = new HttpRequestMessage(HttpMethod.Get, address + host.Do(question.BuildPathAndQuery)) { Headers = { { "game_key", key } } };
            return (int)(await httpClient.SendAsync(request, TestContext.Current.CancellationToken)).StatusCode;
        }

        public async Task<int> ChangeLook(Citizen whom, string key)
        {
            // Sent without content: the headers name the key, the player and the token, and the
            // refusal needs no more than these.
            var request = new HttpRequestMessage(HttpMethod.Post, host.Server.Listen() + ServerAddress.LookSavePath)
            {
                Headers = { { "game_key", key }, { "code_user", whom.Code }, { "access_token", whom.AccessCode } },
            };
            return (int)(await httpClient.SendAsync(request, TestContext.Current.CancellationToken)).StatusCode;
        }

        public void Dispose() => httpClient.Dispose();
    }

    [Fact]
    public void Only_another_game_counts_as_a_guest_for_whom_the_window_never_pauses()
    {
        using (var alone = new TestGameWithTown())
        {
            alone.Server.Listen();
            // The game reaches its own town without HTTP. The answer proves that it did ask, and
            // the flag must stay false although the server is listening.
            Assert.NotNull(alone.SendRequest(Endpoints.MyUserURL));
            Assert.False(alone.Server.HasHttpClients);
        }
        using var server = new RecordingServer(ConnectedTestGame.Keys);
        using var sara = new GroupMember(server, "s1", "Sara");
        // One request from a game that is connected over HTTP is enough for the server to count a
        // guest.
        sara.SendRequest(Endpoints.MyUserURL);
        Assert.True(server.HasHttpClients);
    }

    [Fact]
    public async Task The_door_lets_in_nothing_too_large_no_false_codes_and_no_orders()
    {
        using var server = new LocalServer(ConnectedTestGame.Keys);
        // Two kinds of server side by side: the plain one as a game runs it, and the recording
        // one, which also takes orders.
        using var tested = new RecordingServer(ConnectedTestGame.Keys);
        using var web = new HttpClient();
        var door = server.Listen();
        async Task<HttpStatusCode> Get(string address) => (await web.GetAsync(address, TestContext.Current.CancellationToken)).StatusCode;
        async Task<HttpStatusCode> Post(int length) =>
            (await web.PostAsync(door + "/E_api.php", new StringContent(new string('a', length)), TestContext.Current.CancellationToken)).StatusCode;
        string Asking(string code) => $"{door}{ServerAddress.RouterPath}{Endpoints.MyUserURL.Path}code_user={code}";

        // The limit on size lies between the two lengths. The shorter text passes it and gets the
        // answer for a request that is not supported.
        Assert.Equal((HttpStatusCode.NotImplemented, HttpStatusCode.RequestEntityTooLarge), (await Post(400_000), await Post(600_000)));
        Assert.Equal((HttpStatusCode.NotImplemented, HttpStatusCode.OK), (await Get(door + "/order"), await Get(tested.Address + "/order")));
        Assert.Equal(HttpStatusCode.OK, await Get(Asking(new string('a', 64))));
        // One character above the longest code, a space and a null character, the last two written
        // in the query as percent codes.
        foreach (var code in (string[])[new string('a', 65), "a%20b", "%00"]) Assert.Equal(HttpStatusCode.BadRequest, await Get(Asking(code)));

        // Taken here because the question with 64 characters was answered just before and may have
        // added somebody.
        var players = server.Town.Citizens.Count();
        for (var i = 0; i < 100; i++) await Get(Asking($"stranger{i}"));
        // Of the hundred strangers at most 50 may remain, so asking under ever new codes cannot
        // make the town grow without limit.
        Assert.InRange(server.Town.Citizens.Count(), players, players + 50);
    }

    [Fact]
    public async Task Nobody_speaks_for_somebody_else_through_the_door()
    {
        using var host = new TestGameWithTown();
        using var door = new ExternalClient(host);
        foreach (var endpoint in (Endpoint[])
            [Endpoints.addUser, Endpoints.updateUser, Endpoints.displayProfile, Endpoints.displayInbox, Endpoints.updateUserCtrl6])
        {
            // The host's own game already speaks for this player, and "x" is not its key.
            Assert.Equal(403, await door.SendRequest(endpoint, host.PlayerInTown.Code, "x"));
        }
        Assert.Equal(403, await door.ChangeLook(host.PlayerInTown, "x"));
        // A question that got through would have brought level 1 in place of 30, so unchanged
        // values show that the refusals came before any change.
        Assert.Equal(("سارا", 30), (host.PlayerInTown.Name, host.PlayerInTown.Level));
        // "guest" belongs to nobody at first, so the first key that asks gets it. After "b" is
        // turned away, "a" must still be welcome.
        foreach (var (key, status) in new[] { ("a", 200), ("a", 200), ("b", 403), ("a", 200) })
        {
            Assert.Equal(status, await door.SendRequest(Endpoints.addUser, "guest", key));
        }

        // Whoever was quicker than the town's own game makes room for it.
        var omid = Signature.Md5Sum("امید");
        // Asked twice, to show that "x" really holds the code and was not merely let in once.
        for (var i = 0; i < 2; i++) Assert.Equal(200, await door.SendRequest(Endpoints.addUser, omid, "x"));
        // The same name gives the same code, and the shared server brings this game to the town
        // where "x" already uses it.
        using var late = new TestGameWithTown(name: "امید", server: host.Server);
        // With this question the game claims its player, and from here on "x" is refused.
        Assert.NotNull(late.SendRequest(Endpoints.displayProfile));
        Assert.Equal(403, await door.SendRequest(Endpoints.addUser, omid, "x"));
    }

    [Fact]
    public async Task In_a_full_town_who_never_came_back_makes_room()
    {
        using var host = new TestGameWithTown();
        using var door = new ExternalClient(host);
        await door.SendRequest(Endpoints.addUser, "friend", "a");
        // By coming a second time "friend" earns a lasting place, which none of the flood players
        // does.
        Assert.Equal(200, await door.SendRequest(Endpoints.updateUser, "friend", "a"));
        // Each newcomer is let in, even when the town is full; room is made by removing somebody
        // else.
        for (var i = 0; i < 250; i++) Assert.Equal(200, await door.SendRequest(Endpoints.addUser, $"flood{i}", "x"));
        // Residents and strangers do not count towards the 200. With 250 newcomers and "friend"
        // the limit is surely passed, and yet "friend", the host's player and the last newcomer
        // must all be there.
        Assert.Equal((200, true, true, true),
            (host.Town.Citizens.Count(static one => one is { IsResident: false, IsStranger: false }),
            host.Town.Find("friend") != null, host.Town.Find(host.PlayerInTown.Code) != null, host.Town.Find("flood249") != null));
    }

    [Fact]
    public void Players_meet_in_a_group()
    {
        using var server = new RecordingServer(ConnectedTestGame.Keys);
        using var sara = new GroupMember(server, "s1", "Sara");
        using var omid = new GroupMember(server, "o1", "Omid");
        using var nima = new GroupMember(server, "n1", "Nima");
        const string Group = "s11";
        (string, object)[] at = [("code_GRP", Group), ("name_GRP", "Li-ons~")];
        Assert.Equal("", sara.SendRequest(Endpoints.CreateGroups_2func,
        [
            .. at,
            ("avator", 3),
            ("disc_GRP", "a;b"),
            ("level_need", 0),
            ("type_GRP", 1),
            ("ad_rank", 20),
        ]));
        // Signs that divide this answer are replaced: "a;b" turns into "a,b" and "Li-ons~" into
        // "Li_ons_". The search text is matched without regard to case and finds the group by a
        // part of its name.
        Assert.Equal("s11;Li_ons_;3;a,b;0;1;1;0;0-", omid.SendRequest(Endpoints.searchGroupURL, ("name_GRP", "li-ON")));

        // Omid asks to be let in, and Sara lets him; Nima is barred.
        foreach (var guest in new[] { omid, nima })
        {
            // These requests share their list with the ordinary requests for hearts, where the
            // counter comes back just as it was sent, here -10.
            Assert.Equal("", guest.SendRequest(Endpoints.addHeart_Req_row_GRP_private, [.. at, ("help_Req_counter", -10), ("time_heart", 100)]));
        }
        Assert.Equal("o1;Omid;-10;100~n1;Nima;-10;100~", sara.SendRequest(Endpoints.heartGroupURL, at));
        // code_user names the guest who is let in. Sara may decide because she founded the group.
        Assert.Equal("", sara.SendRequest(Endpoints.JoinGroup_2func_GRP_private, [.. at, ("code_user", "o1")]));
        Assert.Equal("", sara.SendRequest(Endpoints.addBlackList_row_GRP_private, [.. at, ("code_user", "n1")]));
        Assert.Equal("user_block_shode", nima.SendRequest(Endpoints.JoinGroup_2func, at));
        // The 9 in Omid's record is that of a plain member. Both guests have left the list, one
        // accepted and one barred.
        Assert.Equal(("s11;Li-ons_;9~", ""), (omid.OwnRecord, sara.SendRequest(Endpoints.heartGroupURL, at)));

        // The newest message first, and only what is new.
        foreach (var time in (int[])[10, 20, 30]) sara.SendRequest(Endpoints.addChat_row, [.. at, ("payam", $"m{time}"), ("time_payam", time)]);
        // With 10 as the last known time, only 20 and 30 are new, and 30 comes first.
        Assert.Equal("s1;Sara;m30;30~s1;Sara;m20;20~", omid.SendRequest(Endpoints.chatGroupURL2, [.. at, ("time_payam_akhar", 10)]));

        // A heart for Omid: it is given once, and stays until his game has fetched it.
        omid.SendRequest(Endpoints.addHeart_Req_row, [.. at, ("help_Req_counter", 0), ("time_heart", 200)]);
        for (var i = 0; i < 2; i++)
        {
            sara.SendRequest(Endpoints.help_Req_4func, [.. at, ("code_user_req_dahande", "o1"), ("name_user_helped", "Sara"), ("week_num_help", 5)]);
        }
        // His game has not fetched the heart yet, so emptying the inbox now must leave it there.
        omid.SendRequest(Endpoints.empty_Inbox);
        // One heart counted for two sent. Showing the inbox is the fetching, which is why the same
        // empty_Inbox works only afterwards.
        Assert.Equal(("o1;Omid;1;200~", "1;Sara~"), (omid.SendRequest(Endpoints.heartGroupURL, at), omid.SendRequest(Endpoints.displayInbox)));
        omid.SendRequest(Endpoints.empty_Inbox);
        Assert.Equal("", omid.SendRequest(Endpoints.displayInbox));

        // Who leads and goes hands over; who is sent away reads it in the chat.
        sara.SendRequest(Endpoints.UserLeaveGroup_2func, [.. at, ("code_user_jaaneshin_admin", "o1")]);
        // The 1 shows that Omid now leads the group in place of Sara.
        Assert.Equal("s11;Li-ons_;1~", omid.OwnRecord);
        // The group is still private, and having led it once gives no right to come back without
        // being let in.
        Assert.Equal("user_block_shode", sara.SendRequest(Endpoints.JoinGroup_2func, at));
        // Type 0 opens the group that was founded with type 1, and so the next request of Sara can
        // succeed.
        omid.SendRequest(Endpoints.updateGroup_edit, [.. at, ("disc_GRP", ""), ("level_need", 0), ("type_GRP", 0)]);
        sara.SendRequest(Endpoints.JoinGroup_2func, at);
        omid.SendRequest(Endpoints.ShootUser_from_Grp_3func, [.. at, ("code_user", "s1"), ("name_user", "Sara"), ("time_payam", 40)]);
        // The message carries the time 40 and is found by asking for what came after 30. Her own
        // record shows that she has no group any more.
        Assert.Equal(("s1;Sara;shootQeV_fLage;40~", "....;....;-2~"),
            (sara.SendRequest(Endpoints.chatGroupURL2, [.. at, ("time_payam_akhar", 30)]), sara.OwnRecord));
    }

    [Fact]
    public void The_town_grants_only_what_an_admin_or_a_member_may()
    {
        using var game = new TestGameWithTown(group: "town01");
        var resident = game.Town.Members(game.Town.RequireGroup("town01")).First(static one => one.IsResident);
        var outsider = game.Town.Members(game.Town.RequireGroup("town03"))[0];
        // Each endpoint picks what it needs from this one set of values. Null stands for a
        // refusal, and an empty text for a request that was granted.
        string? Ask(Endpoint endpoint, Citizen whom, string payam = "hi") => game.SendRequest(endpoint,
            ("code_user", whom.Code), ("code_GRP", "town01"), ("payam", payam), ("time_payam", 1), ("time_payam_akhar", 0),
            ("disc_GRP", ""), ("level_need", 0), ("type_GRP", 1), ("help_Req_counter", 0), ("time_heart", 1),
            ("code_user_req_dahande", resident.Code), ("name_user_helped", "n"), ("week_num_help", 1), ("code_user_jaaneshin_admin", ""));

        Endpoint[] ofAdmin =
        [
            Endpoints.updateGroup_edit, Endpoints.ShootUser_from_Grp_3func, Endpoints.JoinGroup_2func_GRP_private,
            Endpoints.addBlackList_row, Endpoints.addBlackList_row_GRP_private,
        ];
        // As a plain member the player may use none of these, not even on himself.
        Assert.All(ofAdmin, endpoint => Assert.Null(Ask(endpoint, game.PlayerInTown)));
        // Writing in the chat, asking for a heart and giving one need membership, which somebody
        // from town03 does not have.
        Assert.All([Endpoints.addChat_row, Endpoints.addHeart_Req_row, Endpoints.help_Req_4func], endpoint => Assert.Null(Ask(endpoint, outsider)));
        // The resident is a member, but the text that announces a removal is not accepted as a
        // message.
        Assert.Null(Ask(Endpoints.addChat_row, resident, payam: MsgClass.RemovedNotice));
        Assert.Equal("", Ask(Endpoints.chatGroupURL2, outsider));

        // Changed in the town itself, without a request, to repeat the questions with an admin's
        // rights.
        game.PlayerInTown.Role = GroupRole.Admin;
        Assert.Null(Ask(Endpoints.ShootUser_from_Grp_3func, game.PlayerInTown));
        // An admin can let in only a guest who asked. This one did not, and lives in another group
        // besides.
        Assert.Equal(GroupRecord.BarredAnswer, Ask(Endpoints.JoinGroup_2func_GRP_private, outsider));
        Ask(Endpoints.addBlackList_row_GRP_private, outsider);
        Ask(Endpoints.UserLeaveGroup_2func, outsider);
        // The two answers before are not looked at; what counts is that the outsider kept his
        // group and that nobody was barred.
        Assert.Equal(("town03", 0), (outsider.GroupCode, game.Town.RequireGroup("town01").Barred.Count));
    }

    [Fact]
    public void The_end_of_the_program_at_any_save_loses_and_doubles_nothing()
    {
        // One round for each save at which the program may end, up to 40, and a last one in which
        // it lives on.
        foreach (var kill in SimulatedCrash.AtEachSave(upTo: 40))
        {
            using var server = new RecordingServer(ConnectedTestGame.Keys);
            var store = kill.Store;
            store.Set("code_user", "u1");
            store.Set("username", "Sara");
            foreach (var flag in (string[])["Guest2", "Guest3"]) store.Set(flag, "ha");
            store.Set("niaz_be_updateUser", "yes");
            kill.StartCounting();
            Play(store, server);
            // Asked of the store that went through the run, so it has to come before the store is
            // reopened.
            var hasOutlived = store.SavesUntilCrash > 0;

            store = kill.ReopenStore();
            // Settings are there as a whole or not at all.
            string[] settings =
            [
                "N_marhale_cup", "vn_kamtarin", "online_status", "GrpBattle_status", "IranCup_status", "ch_big_status", "server_num",
            ];
            // Has gives true or false for each key, and a single distinct value means that they
            // agree.
            Assert.Single(settings.Select(store.Has).Distinct());
            // The two marks of a finished registration have to change together, or the next start
            // would misread how far the game had come.
            Assert.Equal(store.Text("Guest3") == "na", store.Text("niaz_be_updateUser") == "no");
            // The second start meets a server that may have heard the player already, while the
            // store may know nothing of it.
            Play(store, server);
            store = kill.ReopenStore();
            Assert.Equal(("na", "no", 600, 250),
                (store.Text("Guest3"), store.Text("niaz_be_updateUser"), store.Int("N_marhale_cup"), store.Int("step3_param_ch_big")));
            // However often the registration was sent, the town must know one Sara.
            Assert.Single(server.Town.Citizens, static player => player.Name == "Sara");
            store.Dispose();
            if (hasOutlived) return;
        }
        // Reached only if each round ended early, and then 40 saves were too few to cover a whole
        // run.
        Assert.Fail("it never comes to an end");

        // A start of the game, as far as the server is concerned.
        static void Play(Store store, RecordingServer server)
        {
            store.Set("login_shode2", 1);
            var game = new ConnectedTestGame(store, server);
            game.OpenPage();
            game.Do(() =>
            {
                // Only a player who still has something to register does so, as at a normal start.
                if (store.Text("niaz_be_updateUser") == "yes") game.Client.startCreateNewUser_in_Background();
            });
            game.World.Run(4);
            game.Do(store.Save);
            game.World.Dispose();
        }
    }
}
