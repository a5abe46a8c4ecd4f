/*
 * Checks the game's traffic with its server: the text and signature of requests, resending, error
 * kinds and the handling of unusable answers. A typical test creates a ServerRequestTestGame,
 * prepares storage and server answers, and then passes an action to CaptureRequests, which returns
 * the requests that the action caused. Prepared values have to be in place before the action runs,
 * because the client builds its parameters from storage. Two tests work without a game: one
 * computes signatures directly from the endpoint definitions, and one sends plain HTTP requests to
 * the local server.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;
using Tarnvik.Server;

namespace Tarnvik.Game.Tests.Net;

public class ServerRequestTests
{
    /// <summary>The exact text of each request. The hashes at the end were calculated without the game's own code.</summary>
    public static TheoryData<string, string> ExpectedRequests => new()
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

    /// <summary>
    /// Compares whole requests, so a changed parameter order, encoding or signature fails as well
    /// as a changed value. The row's name selects the client call, and the expected text is the
    /// complete result of that call.
    /// </summary>
    [Theory]
    [MemberData(nameof(ExpectedRequests))]
    public void Requests_have_the_parameters_and_signature_that_the_server_expects(string requestName, string expectedRequest)
    {
        using var game = ServerRequestTestGame.CreateWithExperiencedPlayer().OpenMainScene();
        // These values reappear in the expected texts. The 3 in user_step_num_chbig matches the
        // suffix of user_step_value_chbig_3, so "progress" and "ticket" contain user_step_num=3
        // and user_step_value=120. The 250 becomes step_param_kharid, the 30 code_Config, and the
        // last three values fill the "club" request.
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
            game.Storage.Set(key, value);
        }
        // Stored apart from the values above because it is text, while the array holds integers.
        game.Storage.Set("code_Chalesh", "ch_big5");
        var client = game.ServerClient;
        // The switch only chooses a delegate; nothing is sent until CaptureRequests calls it.
        // "report" passes its parameters itself, with the name unencoded, and the client must turn
        // "علی 7" into %D8%B9%D9%84%DB%8C+7. The last arm passes no parameters at all, yet
        // code_user and name_user are expected, so the client has to add them.
        var requests = game.CaptureRequests(requestName switch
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
        // Comparing with a list of one element also proves that the call sent nothing else and did
        // not repeat the request.
        Assert.Equal([expectedRequest], requests);
        Assert.DoesNotContain(game.World.Log.Lines, static line => line.Level == LogLevel.Error);
    }

    /// <summary>
    /// Tests the signature schemes without sending anything. The expected values have 32 or 64
    /// hexadecimal digits, so the endpoints do not share one hash length.
    /// </summary>
    [Theory]
    [InlineData("addBlackList_row", "58e48ceb5be24d7a0f3dce378cca9c1d")]
    [InlineData("UserLeaveGroup_2func", "2a09c08422ca2e2422f2f8a1fb4eb5ac")]
    [InlineData("empty_Inbox", "0296a6ed7c7c2e219e81f79f471c49e5")]
    [InlineData("get", "d934e4af702c08b811e9a00717081b8d84e0769edaa8af0463411cbe3e0005b7")]
    [InlineData("ack_initial", "428cd92b6f260cd80bd68e7a32855c209cdce447a523edd7df165e45f5b3c5e0")]
    [InlineData("addscore14", "6ebdd597f6b64b22e8d02085bf65f11e")]
    [InlineData("addLevelAttempt", "400333b754f29a73c3ed9811a8fd642123e2b562591e8bfb1809e20551b595aa")]
    public void Endpoints_compute_the_signature_that_the_server_expects(string endpointName, string expectedSignature)
    {
        // A name that belongs to no endpoint selects creditView, and the lookup below returns the
        // same name as the "action" value. A misspelt endpoint name therefore shows up as a wrong
        // signature, not as a failed search.
        var endpoint = Endpoints.All.Concat(ScoreEndpoints.All).FirstOrDefault(endpoint => endpoint.Name == endpointName) ?? Endpoints.creditView;
        // The scheme asks for parameters by name. A name that is not listed throws, so a scheme
        // that begins to sign another parameter fails here with that parameter's name.
        Assert.Equal(expectedSignature, endpoint.SignatureScheme.ComputeSignature(name => name switch
        {
            "code_user" => "dev_0001-AB",
            "code_GRP" => "G1",
            "action" => endpointName,
            "name" => "test_add2",
            "cup" => "160",
            "payload" => """{"schema_version":1,"attempt_id":"00000000000000000000000000000001","code_user":"dev_0001-AB"}""",
            _ => throw new ArgumentException(name),
        }, ServerRequestTestGame.TestServerSettings));
    }

    /// <summary>
    /// Goes through the endpoints twice: first signed with the server's own settings, where an
    /// endpoint must be implemented, then signed with default settings, where the server must
    /// refuse.
    /// </summary>
    [Fact]
    public async Task The_local_server_supports_every_endpoint_but_rejects_wrong_signatures()
    {
        using var server = new RecordingServer(ServerRequestTestGame.TestServerSettings);
        using var httpClient = new HttpClient();
        // The player must exist before the first request, because SendRequest gives "p1" for
        // parameters that begin with code_user.
        server.State.FindOrAddPlayer("p1").Name = "Omid";
        // Builds the parameters from the endpoint definition but sends them with a plain
        // HttpClient, so neither the game's retries nor its error handling affects the status and
        // text that come back.
        async Task<(HttpStatusCode Status, string Text)> SendRequest(Endpoint endpoint, ServerSettings settings)
        {
            // Chooses a value by the parameter's name: a group code, the player's code, or an
            // empty access token. Everything else gets "2", which can be read both as a number and
            // as text. The settings passed in determine the signature.
            var values = endpoint.BuildParameters(static name =>
                name.StartsWith("code_GRP", StringComparison.Ordinal) ? "town01"
                    : name.StartsWith("code_user", StringComparison.Ordinal) ? "p1"
                    : name == "access_token" ? "" : "2", settings).ToArray();
            // Score endpoints are addressed directly under the server URL; the others go through
            // the request script, whose path comes first.
            var address = server.ServerUrl + (ScoreEndpoints.All.Contains(endpoint) ? "" : ServerAddress.RequestScriptPath) + endpoint.Path;
            var token = TestContext.Current.CancellationToken;
            // A form request carries the pairs in its body. Otherwise the first pair follows the
            // address directly, so the separator before it has to come from endpoint.Path.
            using var response = endpoint.IsSentAsForm
                ? await httpClient.PostAsync(address, new FormUrlEncodedContent(values), token)
                : await httpClient.GetAsync(address
                    + string.Join('&', values.Select(static pair => $"{pair.Key}={WebUtility.UrlEncode(pair.Value)}")), token);
            return (response.StatusCode, await response.Content.ReadAsStringAsync(token));
        }

        var allEndpoints = Endpoints.All.Concat(ScoreEndpoints.All).ToArray();
        var unsupportedPaths = new List<string>();
        foreach (var endpoint in allEndpoints)
        {
            var (status, text) = await SendRequest(endpoint, ServerRequestTestGame.TestServerSettings);
            // An endpoint counts as unsupported if it answers 501 or 500, or if its correct
            // signature is refused. Other statuses, such as 400, pass. Paths are collected first
            // so that one failure lists all of them.
            if (status is HttpStatusCode.NotImplemented or HttpStatusCode.InternalServerError || text == "invalid_hash") unsupportedPaths.Add(endpoint.Path);
        }
        Assert.Empty(unsupportedPaths);
        // Endpoints without a signature are left out, because there is nothing in their requests
        // that could be signed wrongly.
        foreach (var endpoint in allEndpoints.Where(static endpoint => endpoint.SignatureScheme.Method != SignatureMethod.None))
        {
            // The path stands on both sides so that a failure message names the endpoint.
            Assert.Equal((endpoint.Path, (HttpStatusCode.Forbidden, "invalid_hash")), (endpoint.Path, await SendRequest(endpoint, new ServerSettings())));
        }
    }

    /// <summary>
    /// The expected times are seconds after the first request: { 0, 0.6 } means one repetition
    /// after 0.6 seconds, and a single 0.0 means none. Status 0 stands for a connection that was
    /// cut before an answer arrived.
    /// </summary>
    [Theory]
    [InlineData(404, "", new[] { 0.0 }, "Client4xx")]
    [InlineData(503, "", new[] { 0, 0.6 }, "Server5xx")]
    [InlineData(0, "cut", new[] { 0, 0.6 }, "Network")]
    public void Requests_are_retried_after_server_and_connection_errors_but_not_after_client_errors(
        int status, string failureType, double[] expectedRequestTimes, string expectedErrorKind)
    {
        using var game = ServerRequestTestGame.CreateWithExperiencedPlayer().OpenMainScene();
        // Set after the main scene has opened, so that opening it still gets normal answers. The
        // count on the next line then separates those earlier requests from the ones under test.
        game.Server.OverrideResponse("", new ServerResponse("", (HttpStatusCode)status) { DropsConnection = failureType == "cut" });
        var previousRequestCount = game.Server.ReceivedRequests.Length;
        ApiError? error = null;
        game.RunInWorld(() => game.ServerClient.RunCoroutine(
            group_mgr.ApiClient.Get(ServerAddress.Current + "/group/secret.php&hash=abc", null, receivedError => error = receivedError)));
        // Runs well past the repetition at 0.6 seconds, so that an unexpected third attempt within
        // this time would be noticed too.
        game.World.RunForSeconds(3);

        var requestTimes = game.Server.ReceivedRequests.Skip(previousRequestCount).Select(static request => request.Time).ToArray();
        // Times are taken relative to the first attempt and rounded to a tenth of a second. If
        // there was no request, the lambda does not run and the lists simply differ.
        Assert.Equal(expectedRequestTimes, requestTimes.Select(time => Math.Round((time - requestTimes[0]).TotalSeconds, 1)));
        // The error callback receives the final error. IsRetryable describes the kind of error, so
        // it is still true after the last attempt has been used up.
        Assert.Equal((expectedErrorKind, status, expectedErrorKind != "Client4xx"), (error!.Kind.ToString(), (int)error.HttpStatus, error.IsRetryable));
        var errorLines = game.LogMessages.Where(static line => line.StartsWith("[API ERROR]", StringComparison.Ordinal)).ToArray();
        // One line is logged per attempt, not one per call. Each line has to end with the script
        // name, so the query with its path and hash does not follow the address.
        Assert.Equal(expectedRequestTimes.Length, errorLines.Length);
        Assert.All(errorLines, static line => Assert.EndsWith("/E_api.php", line));
        if (status > 0) Assert.StartsWith($"Kind={expectedErrorKind}, Http={status}, Retryable={error.IsRetryable}, Msg=", error.ToString());
    }

    /// <summary>
    /// A small hand-written server answers with a redirect to the recording server. If the client
    /// followed it, the request for /stolen would appear among the captured requests.
    /// </summary>
    [Fact]
    public void Redirects_are_not_followed_so_the_access_code_is_not_sent_elsewhere()
    {
        using var game = ServerRequestTestGame.CreateWithExperiencedPlayer();
        // Port 0 lets the operating system choose a free port, which can be read only after Start.
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        var port = ((IPEndPoint)listener.LocalEndpoint).Port;
        // Runs in the background because AcceptSocket blocks until the game connects. It reads the
        // request, sends one complete response with an empty body, and closes the connection.
        _ = Task.Run(() =>
        {
            using var clientSocket = listener.AcceptSocket();
            clientSocket.Receive(new byte[4096]);
            clientSocket.Send(Encoding.ASCII.GetBytes($"HTTP/1.1 302 Found\r\nLocation: {game.Server.ServerUrl}/stolen\r\nContent-Length: 0\r\n\r\n"));
        }, TestContext.Current.CancellationToken);
        game.OpenMainScene();
        ApiError? error = null;
        // The listener answers a single connection, so retries is 0; a second attempt would get no
        // answer.
        var requests = game.CaptureRequests(() => game.ServerClient.RunCoroutine(group_mgr.ApiClient.Get(
            $"http://127.0.0.1:{port}/E_api.php?path=/group/updateUser3.php&access_token=PV42", null, receivedError => error = receivedError, retries: 0)));
        Assert.Equal((302, 0), ((int)error!.HttpStatus, requests.Length));
    }

    /// <summary>
    /// The address is set explicitly after the game was created without a server, and before the
    /// main scene opens. The logged URL must show that address and stop after the script name.
    /// </summary>
    [Fact]
    public void A_failed_request_is_logged_with_the_server_address_that_was_used()
    {
        using var game = new ServerRequestTestGame(connectToServer: false);
        LocalServerConnection.ConnectToServer(game.World, "127.0.0.1:1");
        game.OpenMainScene();
        game.CaptureRequests(game.ServerClient.startupdateUser, 2);
        Assert.Contains(game.LogMessages, static line => line.EndsWith("url=http://127.0.0.1:1/E_api.php", StringComparison.Ordinal));
    }

    /// <summary>
    /// The rows show which rule wins. "SSL: timed out" is a timeout although it mentions SSL, and
    /// "Request Timeout" with status 408 is a client error although it mentions a timeout. A
    /// message that matches nothing more specific, such as "Connection refused", is a network
    /// error.
    /// </summary>
    [Theory]
    [InlineData("Request timeout", 0, ApiErrorKind.Timeout)]
    [InlineData("SSL: timed out", 0, ApiErrorKind.Timeout)]
    [InlineData("Cannot resolve destination host", 0, ApiErrorKind.Dns)]
    [InlineData("SSL handshake failed", 0, ApiErrorKind.Ssl)]
    [InlineData("Connection refused", 0, ApiErrorKind.Network)]
    [InlineData("Request Timeout", 408, ApiErrorKind.Client4xx)]
    public void Request_errors_are_classified_by_message_and_HTTP_status(string message, int status, ApiErrorKind expectedKind) =>
        Assert.Equal(expectedKind, ApiError.Classify(message, status));

    /// <summary>
    /// With -1 not even the first attempt takes place. The error callback must still be called,
    /// with an unknown, non-retryable error, so that the caller is not left waiting.
    /// </summary>
    [Fact]
    public void A_request_with_a_negative_retry_limit_fails_without_being_sent()
    {
        using var game = new ServerRequestTestGame().OpenMainScene();
        ApiError? error = null;
        var requests = game.CaptureRequests(
            () => game.ServerClient.RunCoroutine(group_mgr.ApiClient.Get(ServerAddress.Current, null, receivedError => error = receivedError, retries: -1)));
        Assert.Empty(requests);
        Assert.Equal("Kind=Unknown, Http=0, Retryable=False, Msg=Unknown error", error!.ToString());
    }

    /// <summary>
    /// A valid answer consists of records such as "G77;Lions;9~": a code, a name and a number,
    /// ended by a tilde. Each row breaks this in one way or is far too large; the million records
    /// make 6,000,000 bytes. The bytes 0xFF and 0xC0 cannot occur in UTF-8.
    /// </summary>
    public static TheoryData<string, byte[]> InvalidResponses => new()
    {
        { "too short", "....;....~"u8.ToArray() },
        { "no number", "G77;Lions;nine~"u8.ToArray() },
        { "one bad record after a good one", "G77;Lions;9~G78;Foxes;x~"u8.ToArray() },
        { "a group without a code", ";;9~"u8.ToArray() },
        { "an endless name", [.. "G77;"u8, .. Enumerable.Repeat((byte)'L', 150_000), .. ";9~"u8] },
        { "a web page", "<!DOCTYPE html><title>Wi-Fi login</title>"u8.ToArray() },
        { "a web page that begins with a byte order mark and a comment", "\uFEFF<!-- Wi-Fi login --><html></html>"u8.ToArray() },
        { "no text", [.. "G77;Li"u8, 0xFF, 0xC0, .. ";9~"u8] },
        { "a million records", [.. Enumerable.Repeat("G;L;9~"u8.ToArray(), 1_000_000).SelectMany(static bytes => bytes)] },
        { "one long record", [.. Enumerable.Repeat((byte)'9', 300_000), (byte)'~'] },
    };

    [Theory]
    [MemberData(nameof(InvalidResponses))]
    public void An_invalid_response_is_logged_and_changes_no_saved_value(string responseDescription, byte[] responseBytes)
    {
        using var game = ServerRequestTestGame.CreateWithExperiencedPlayer().OpenMainScene();
        // "no" means that no player data is waiting to be sent.
        game.Storage.Set("niaz_be_updateUser", "no");
        game.Server.OverrideResponse("/group/displayMyUser.php", new ServerResponse { BinaryBody = responseBytes });
        // Copies the stored texts at once, after the preparation above. Comparing with a second
        // copy finds added, removed and changed values.
        var valuesBefore = game.Storage.Keys.ToDictionary(static key => key, key => game.Storage.GetAsText(key));
        game.CaptureRequests(game.ServerClient.startdisplayMyUser, 3);
        Assert.Equal(valuesBefore, game.Storage.Keys.ToDictionary(static key => key, key => game.Storage.GetAsText(key)));
        Assert.False(game.ServerClient.displayMyUser_done);
        Assert.True(game.LogMessages.Any(static line => line.Contains("displayMyUser", StringComparison.Ordinal)), responseDescription);
    }

    /// <summary>
    /// The records differ in their code and in the ninth field, which is 0 in the second one.
    /// Record 77 comes first and is complete, so code_Config may stay absent only if nothing is
    /// stored before both records have been checked.
    /// </summary>
    [Fact]
    public void A_challenge_configuration_with_one_invalid_record_is_rejected_entirely()
    {
        using var game = ServerRequestTestGame.CreateWithExperiencedPlayer().OpenMainScene();
        game.Server.OverrideResponse("", new ServerResponse("77;evil;0;10;9;1;1;1;1;1;1;1;1;1;1~78;evil;0;10;9;1;1;1;0;1;1;1;1;1;1~"));
        game.CaptureRequests(() => game.ServerClient.start_displayChalesh_Config());
        Assert.False(game.Storage.HasKey("code_Config"));
    }

    /// <summary>
    /// Unlike a server that cannot be reached, a missing server address must leave the log empty.
    /// The stored flags keep their values, so the changes can still be sent later.
    /// </summary>
    [Fact]
    public void Requests_fail_silently_and_unsent_changes_are_kept_if_no_server_is_connected()
    {
        using var game = new ServerRequestTestGame(connectToServer: false);
        game.Storage.Set("login_shode2", 1);
        game.Storage.Set("niaz_be_updateUser", "yes");
        game.Storage.Set("akharinMarhaleCUP", 3);
        game.OpenMainScene();
        var failureCount = 0;
        // Of the three calls, only the last has a Failed callback, which is why the expected
        // failure count is 1.
        game.CaptureRequests(() =>
        {
            game.ServerClient.startupdateUser();
            game.ServerClient.startCreateNewUser_in_Background();
            game.ServerClient.SendRequest(new(Endpoints.displayUsersLeader) { Failed = () => failureCount++ });
        }, 10);
        Assert.Equal((1, "yes", 1), (failureCount, game.Storage.GetText("niaz_be_updateUser"), game.Storage.GetInt("login_shode2")));
        Assert.Empty(game.LogMessages);
        Assert.Empty(game.Server.ReceivedRequests);
    }
}
