/*
 * Checks how requests are built, signed, sent, repeated and given up, and how replies are taken in
 * or turned down. Some tests drive the client and compare the addresses that reach the recording
 * server, others call the signature or error code directly, and one asks the server over plain
 * HTTP without a game. Failures come back through a callback as an ApiError, whose kind decides
 * whether another try is made. Replies are records ending in "~" with fields split by ";", and one
 * bad record must keep the whole reply out of the store.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;
using Tarnvik.Server;

namespace Tarnvik.Game.Tests.Net;

public class RequestTests
{
    /// <summary>What the server must hear, to the last sign; worked out apart from the game.</summary>
    public static TheoryData<string, string> RequestCases => new()
    {
        {
            "purchase",
            "/log_game/addKharid_row.php&code_user=dev_0001-AB&name_user=%D8%B9%D9%84%DB%8C+7&code_GRP=....&name_GRP=...."
            + "&kharid_type=storeTok1&kharid_hour=14&kharid_date=14020105&level=57&kharid_chandom=1&loction=1&vn_game=1335"
            + "&product_id=Epack3&cup=3&role=-1&numberEftekhar=2&coin_new=1234&gem_new=15&hash=d4eb7c8740ca405f5bfacbde6af1ca14"
        },
        {
            "report",
            "/log_game/addReport.php&code_user_Reported=dev_0009&name_user_Reported=Sara&code_GRP=....&name_GRP=....&payam=User"
            + "&code_user_Reporter=dev_0001-AB&name_user_Reporter=%D8%B9%D9%84%DB%8C+7&hash=45d42847afee9906c5c8c43fb7c1a53c"
        },
        {
            "profile",
            "/profile/addProfile5.php&code_user=dev_0001-AB&teamUser=20&this_vn=1335&timeSubmit=14020105&ExtraMoves=2&Stripes=1&Bomb=0"
            + "&ExplodeArea=0&FreeMove=0&MulticolorCandy=1&Marmalade=0&Avatar=0&hash=bf711d7dc6410fe91c24b2d75ff81c3d"
        },
        {
            "progress",
            "/Chalesh_Step_mgr/updateChalesh_users.php&code_user=dev_0001-AB&name_user=%D8%B9%D9%84%DB%8C+7&code_GRP=....&name_GRP=...."
            + "&cup=3&level=57&role=-1&coin_new=1234&code_Chalesh=ch_big5&user_step_num=3&user_step_value=120&status=in_step3"
            + "&mobile=00000&hash=0016042162f42de1125dd54be1016245"
        },
        {
            "ticket",
            "/Chalesh_Step_mgr/addChalesh_kharid.php&code_user=dev_0001-AB&name_user=%D8%B9%D9%84%DB%8C+7&code_GRP=....&name_GRP=...."
            + "&code_Chalesh=ch_big5&user_step_num=3&user_step_value=120&code_Config=30&step_param_kharid=250&price=99000"
            + "&product_id=Epack3&vn_game=1335&hash=55984889325da0a89c50604c6468f613"
        },
        {
            "club",
            "/pelvariClub/updatepelvariClub.php&code_user=dev_0001-AB&name_user=%D8%B9%D9%84%DB%8C+7&tedad_win_inDay_curr=4"
            + "&neshan30win_inDay=1&neshan50win_inDay=0&neshan100win_inDay=0&peyvastegi_Curr=12"
            + "&hash=8cc9704bbe10195d76e938c44f413449fb7adf063a8a9eafc6bf9dfd6ad169e2"
        },
        { "done", "/log_game/updateUserCtrl4.php&code_user=dev_0001-AB&name_user=%D8%B9%D9%84%DB%8C+7&hash=95ea2f93bc77d5b4ed5aaaf0accb85c2" },
    };

    [Theory]
    [MemberData(nameof(RequestCases))]
    public void Requests_are_built_and_signed_as_the_server_knows_them(string what, string expected)
    {
        using var game = ConnectedTestGame.CreateWithPlayer().OpenPage();
        // These values come back in the expected addresses. The step number 3 selects the entries
        // with 3 in their keys: "user_step_value_chbig_3" gives user_step_value=120, and
        // "step3_param_ch_big" gives step_param_kharid=250.
        foreach (var (key, value) in new[]
        {
            ("user_step_num_chbig", 3),
            ("user_step_value_chbig_3", 120),
            ("step3_param_ch_big", 250),
            ("code_Config", 30),
            ("win_inDay_gerefteShode", 4),
            ("neshan30win_inDay_gerefteShode", 1),
            ("my_peyvastegi_Curr", 12),
        })
        {
            game.Store.Set(key, value);
        }
        game.Store.Set("code_Chalesh", "ch_big5");
        var client = game.Client;
        // The report passes its own fields, while the last case passes none and still expects
        // code_user and name_user, so the client fills those in from the store. Any case not named
        // here, such as "done", falls through to it.
        var heard = game.CaptureRequests(what switch
        {
            "purchase" => () => client.start_Post_CreateKharid("storeTok1", "Epack3"),
            "report" => () => client.SendRequest(new(Endpoints.addReport, ("code_user_Reported", "dev_0009"),
                ("name_user_Reported", "Sara"), ("payam", "User"), ("code_user_Reporter", "dev_0001-AB"), ("name_user_Reporter", "علی 7"))),
            "profile" => client.startPost_Profile,
            "progress" => client.startupdateChalesh_users,
            "ticket" => () => client.startCreateNewChalesh_kharid(99_000, "Epack3"),
            "club" => () => client.startupdatepelvariClub(),
            _ => () => client.SendRequest(new(Endpoints.updateUserCtrlURL)),
        });
        Assert.Equal([expected], heard);
        // A request can look right on the wire and still have its reply turned down, which would
        // show up here as an error line.
        Assert.DoesNotContain(game.World.Log.Lines, static line => line.Level == LogLevel.Error);
    }

    [Theory]
    [InlineData("addBlackList_row", "58e48ceb5be24d7a0f3dce378cca9c1d")]
    [InlineData("UserLeaveGroup_2func", "2a09c08422ca2e2422f2f8a1fb4eb5ac")]
    [InlineData("empty_Inbox", "0296a6ed7c7c2e219e81f79f471c49e5")]
    [InlineData("get", "d934e4af702c08b811e9a00717081b8d84e0769edaa8af0463411cbe3e0005b7")]
    [InlineData("ack_initial", "428cd92b6f260cd80bd68e7a32855c209cdce447a523edd7df165e45f5b3c5e0")]
    [InlineData("addscore14", "6ebdd597f6b64b22e8d02085bf65f11e")]
    [InlineData("addLevelAttempt", "400333b754f29a73c3ed9811a8fd642123e2b562591e8bfb1809e20551b595aa")]
    public void Other_signatures_fit_too(string what, string expected)
    {
        // A name that matches no endpoint is tried on creditView instead, and goes in as its
        // "action" below. One endpoint can so be checked with several actions, each with its own
        // signature.
        var endpoint = Endpoints.All.Concat(ScoreEndpoints.All).FirstOrDefault(endpoint => endpoint.Name == what) ?? Endpoints.creditView;
        // The signature asks for its fields by name. A field missing from this list throws, so a
        // signature that starts to cover another value fails here with that value's name.
        Assert.Equal(expected, endpoint.Signature.Compute(name => name switch
        {
            "code_user" => "dev_0001-AB",
            "code_GRP" => "G1",
            "action" => what,
            "name" => "test_add2",
            "cup" => "160",
            "payload" => """{"schema_version":1,"attempt_id":"00000000000000000000000000000001","code_user":"dev_0001-AB"}""",
            _ => throw new ArgumentException(name),
        }, ConnectedTestGame.Keys));
    }

    /// <summary>
    /// Runs in two rounds over the same endpoints: first with the right keys, where the server must
    /// recognise them all, then with other keys, where a signed request must be refused.
    /// </summary>
    [Fact]
    public async Task The_stand_in_server_knows_everything_that_can_be_asked_and_believes_no_false_signature()
    {
        using var server = new RecordingServer(ConnectedTestGame.Keys);
        using var http = new HttpClient();
        server.Town.FindOrAdd("p1").Name = "Omid";
        // Builds the parameters and their hash with the given keys and sends them without the
        // game's own client, so the status and text are exactly what the server answered.
        async Task<(HttpStatusCode Status, string Text)> Ask(Endpoint endpoint, ServerSettings keys)
        {
            // Group codes and user codes are matched by prefix, so variants such as
            // code_user_Reported get "p1" too. The remaining fields get "2", which can be read
            // both as text and as a number.
            var values = endpoint.BuildParameters(static name =>
                name.StartsWith("code_GRP", StringComparison.Ordinal) ? "town01"
                    : name.StartsWith("code_user", StringComparison.Ordinal) ? "p1"
                    : name == "access_token" ? "" : "2", keys).ToArray();
            // Score endpoints are reached directly under the server's address; the others go
            // through the router, which takes the path as part of its query.
            var address = server.Address + (ScoreEndpoints.All.Contains(endpoint) ? "" : ServerAddress.RouterPath) + endpoint.Path;
            var token = TestContext.Current.CancellationToken;
            // Form endpoints carry their values in the body. For the rest the pairs are appended
            // straight to the path, so the path itself has to end in the sign that comes before
            // the first pair.
            using var answer = endpoint.IsForm
                ? await http.PostAsync(address, new FormUrlEncodedContent(values), token)
                : await http.GetAsync(address
                    + string.Join('&', values.Select(static pair => $"{pair.Key}={WebUtility.UrlEncode(pair.Value)}")), token);
            return (answer.StatusCode, await answer.Content.ReadAsStringAsync(token));
        }

        var all = Endpoints.All.Concat(ScoreEndpoints.All).ToArray();
        // Failures are collected before the check, so one run lists all the paths that the server
        // does not know.
        var unknown = new List<string>();
        foreach (var endpoint in all)
        {
            var (status, text) = await Ask(endpoint, ConnectedTestGame.Keys);
            // A refusal for another reason still counts as known, since the made-up values need
            // not make sense to the server. Only 501, 500 and a rejected hash count against it.
            if (status is HttpStatusCode.NotImplemented or HttpStatusCode.InternalServerError || text == "invalid_hash") unknown.Add(endpoint.Path);
        }
        Assert.Empty(unknown);
        // Endpoints without a signature have no hash to get wrong, so they are left out.
        foreach (var endpoint in all.Where(static endpoint => endpoint.Signature.Method != SignatureMethod.None))
        {
            // The path stands on both sides only so that a failed comparison names the endpoint.
            Assert.Equal((endpoint.Path, (HttpStatusCode.Forbidden, "invalid_hash")), (endpoint.Path, await Ask(endpoint, new ServerSettings())));
        }
    }

    /// <summary>
    /// The 404 is final after one try. The 503 and the cut connection are tried once more after
    /// about 0.6 seconds. A cut connection has no HTTP status, hence the 0.
    /// </summary>
    [Theory]
    [InlineData(404, "", new[] { 0.0 }, "Client4xx")]
    [InlineData(503, "", new[] { 0, 0.6 }, "Server5xx")]
    [InlineData(0, "cut", new[] { 0, 0.6 }, "Network")]
    public void A_failure_is_tried_again_if_there_is_hope(int status, string how, double[] tries, string kind)
    {
        using var game = ConnectedTestGame.CreateWithPlayer().OpenPage();
        game.Server.OverrideReply("", new Reply("", (HttpStatusCode)status) { DropsConnection = how == "cut" });
        var before = game.Server.Requests.Length;
        ApiError? error = null;
        game.Do(() => game.Client.RunCoroutine(group_mgr.ApiClient.Get(ServerAddress.Current + "/group/secret.php&hash=abc", null, found => error = found)));
        // Three seconds is well beyond the second try, so a third one at the same pace would be
        // seen.
        game.World.Run(3);

        var heard = game.Server.Requests.Skip(before).Select(static asked => asked.Time).ToArray();
        // Times are counted from the first request, which makes its own entry 0 and leaves the
        // pause as the second.
        Assert.Equal(tries, heard.Select(time => Math.Round((time - heard[0]).TotalSeconds, 1)));
        Assert.Equal((kind, status, kind != "Client4xx"), (error!.Kind.ToString(), (int)error.HttpStatus, error.IsRetryable));
        var lines = game.LogTexts.Where(static line => line.StartsWith("[API ERROR]", StringComparison.Ordinal)).ToArray();
        // There is one log line for each try. The line ends with the router's address, so the path
        // and the hash from the query do not follow it.
        Assert.Equal(tries.Length, lines.Length);
        Assert.All(lines, static line => Assert.EndsWith("/E_api.php", line));
        if (status > 0) Assert.StartsWith($"Kind={kind}, Http={status}, Retryable={error.IsRetryable}, Msg=", error.ToString());
    }

    [Fact]
    public void A_redirection_hands_no_code_on()
    {
        using var game = ConnectedTestGame.CreateWithPlayer();
        // Port 0 lets the system pick a free port, which is read back after Start.
        using var door = new TcpListener(IPAddress.Loopback, 0);
        door.Start();
        var port = ((IPEndPoint)door.LocalEndpoint).Port;
        // Accepting blocks, so it runs on another thread while the world goes on. It serves one
        // caller and sends it on to the recording server, where a followed redirection would be
        // counted.
        _ = Task.Run(() =>
        {
            using var caller = door.AcceptSocket();
            caller.Receive(new byte[4096]);
            caller.Send(Encoding.ASCII.GetBytes($"HTTP/1.1 302 Found\r\nLocation: {game.Server.Address}/stolen\r\nContent-Length: 0\r\n\r\n"));
        }, TestContext.Current.CancellationToken);
        game.OpenPage();
        // The address carries an access token. The redirection must therefore end as an error with
        // status 302, and nothing may reach the second server.
        ApiError? error = null;
        // No repetition is allowed, because the listener answers just one connection.
        var heard = game.CaptureRequests(() => game.Client.RunCoroutine(group_mgr.ApiClient.Get(
            $"http://127.0.0.1:{port}/E_api.php?path=/group/updateUser3.php&access_token=PV42", null, found => error = found, retries: 0)));
        Assert.Equal((302, 0), ((int)error!.HttpStatus, heard.Length));
    }

    [Fact]
    public void The_log_names_the_address_that_was_really_asked()
    {
        using var game = new ConnectedTestGame(online: false);
        // Replaces the empty address of the offline game with a local port where the connection is
        // expected to fail, so that the failure is logged with this address and not with the usual
        // one.
        LocalConnection.Join(game.World, "127.0.0.1:1");
        game.OpenPage();
        game.CaptureRequests(game.Client.startupdateUser, 2);
        Assert.Contains(game.LogTexts, static line => line.EndsWith("url=http://127.0.0.1:1/E_api.php", StringComparison.Ordinal));
    }

    /// <summary>
    /// A status decides first: 408 is Client4xx although its text speaks of a timeout. Without a
    /// status the text decides, and a timeout goes before SSL, as "SSL: timed out" shows.
    /// </summary>
    [Theory]
    [InlineData("Request timeout", 0, ApiErrorKind.Timeout)]
    [InlineData("SSL: timed out", 0, ApiErrorKind.Timeout)]
    [InlineData("Cannot resolve destination host", 0, ApiErrorKind.Dns)]
    [InlineData("SSL handshake failed", 0, ApiErrorKind.Ssl)]
    [InlineData("Connection refused", 0, ApiErrorKind.Network)]
    [InlineData("Request Timeout", 408, ApiErrorKind.Client4xx)]
    public void Failures_are_told_apart(string message, int status, ApiErrorKind kind) => Assert.Equal(kind, ApiError.Classify(message, status));

    [Fact]
    public void Nothing_is_asked_where_nothing_may_be()
    {
        using var game = new ConnectedTestGame().OpenPage();
        ApiError? error = null;
        // With retries at -1 not even a first try is made, whereas 0 still allows one. The
        // callback must be called all the same, or the caller would never learn that the request
        // is over.
        var heard = game.CaptureRequests(() => game.Client.RunCoroutine(group_mgr.ApiClient.Get(ServerAddress.Current, null, found => error = found, retries: -1)));
        Assert.Empty(heard);
        Assert.Equal("Kind=Unknown, Http=0, Retryable=False, Msg=Unknown error", error!.ToString());
    }

    /// <summary>
    /// Three fields are expected: code, name and role. The cases lack a field, carry a role that is
    /// no number, leave the code empty, or hold the bytes 0xFF and 0xC0, which do not occur in
    /// UTF-8. Others are about size: a name of 150,000 letters, 1,000,000 records of 6 bytes, which
    /// makes 6,000,000 bytes, and a single record of 300,000 digits.
    /// </summary>
    public static TheoryData<string, byte[]> BrokenAnswers => new()
    {
        { "too short", "....;....~"u8.ToArray() },
        { "no number", "G77;Lions;nine~"u8.ToArray() },
        { "one bad record after a good one", "G77;Lions;9~G78;Foxes;x~"u8.ToArray() },
        { "a group without a code", ";;9~"u8.ToArray() },
        { "an endless name", [.. "G77;"u8, .. Enumerable.Repeat((byte)'L', 150_000), .. ";9~"u8] },
        { "no text", [.. "G77;Li"u8, 0xFF, 0xC0, .. ";9~"u8] },
        { "a million records", [.. Enumerable.Repeat("G;L;9~"u8.ToArray(), 1_000_000).SelectMany(static bytes => bytes)] },
        { "one long record", [.. Enumerable.Repeat((byte)'9', 300_000), (byte)'~'] },
    };

    [Theory]
    [MemberData(nameof(BrokenAnswers))]
    public void A_broken_answer_changes_nothing_and_is_named(string what, byte[] answer)
    {
        using var game = ConnectedTestGame.CreateWithPlayer().OpenPage();
        // While this flag is "yes" the client does not ask for the player's group, and the broken
        // reply would never be read.
        game.Store.Set("niaz_be_updateUser", "no");
        game.Server.OverrideReply("/group/displayMyUser.php", new Reply { Bytes = answer });
        // The whole store is copied as text before the request, so a change to any key shows up,
        // and not just one to the group's entries.
        var before = game.Store.Keys.ToDictionary(static key => key, key => game.Store.GetAsText(key));
        game.CaptureRequests(game.Client.startdisplayMyUser, 3);
        Assert.Equal(before, game.Store.Keys.ToDictionary(static key => key, key => game.Store.GetAsText(key)));
        Assert.False(game.Client.displayMyUser_done);
        // The log has to name the request that failed. The case's label is passed on so that a
        // failing run tells which reply it was.
        Assert.True(game.LogTexts.Any(static line => line.Contains("displayMyUser", StringComparison.Ordinal)), what);
    }

    [Fact]
    public void A_challenge_with_one_bad_record_is_not_taken_in_part()
    {
        using var game = ConnectedTestGame.CreateWithPlayer().OpenPage();
        // The two records differ in their first field and in the ninth, which is 1 in the first
        // and 0 in the second. Reading record by record would already have stored the first when
        // the second is refused.
        game.Server.OverrideReply("", new Reply("77;evil;0;10;9;1;1;1;1;1;1;1;1;1;1~78;evil;0;10;9;1;1;1;0;1;1;1;1;1;1~"));
        game.CaptureRequests(() => game.Client.start_displayChalesh_Config());
        Assert.False(game.Store.Has("code_Config"));
    }

    [Fact]
    public void Without_a_server_nobody_is_bothered()
    {
        using var game = new ConnectedTestGame(online: false);
        // All three entries would normally lead to requests: questions at the start, a waiting
        // sync and a cup. Offline they have to keep their values, so that a later start can still
        // act on them.
        game.Store.Set("login_shode2", 1);
        game.Store.Set("niaz_be_updateUser", "yes");
        game.Store.Set("akharinMarhaleCUP", 3);
        game.OpenPage();
        var failed = 0;
        // Ten seconds also cover the questions that an opened page asks on its own within about
        // three seconds.
        game.CaptureRequests(() =>
        {
            game.Client.startupdateUser();
            game.Client.startCreateNewUser_in_Background();
            game.Client.SendRequest(new(Endpoints.displayUsersLeader) { Failed = () => failed++ });
        }, 10);
        // The caller is still told of its failure, exactly once, although nothing was sent and
        // nothing logged.
        Assert.Equal((1, "yes", 1), (failed, game.Store.Text("niaz_be_updateUser"), game.Store.Int("login_shode2")));
        Assert.Empty(game.LogTexts);
        Assert.Empty(game.Server.Requests);
    }
}
