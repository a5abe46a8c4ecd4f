/*
 * Checks how the game chooses a server and what it accepts from downloaded settings, including
 * move limits and announcements. ServerSettings.Current belongs to the current world, so tests set
 * it inside RunInWorld or after Enter, and before the main scene opens. Tests with several servers
 * get a game and the hosts A, B and C from OpenGameWithThreeHosts, replace the answers of some
 * hosts, start the download, and finally pass everything to DisposeGameAndHosts. Invalid data has
 * to leave the stored state as it was.
 */
using System.Net;
using Tarnvik.Server;

namespace Tarnvik.Game.Tests.Net;

public class ServerSettingsTests
{
    /// <summary>
    /// Contains the same nine settings as the semicolon-separated text below, and also a list of
    /// move limits. movesCount and movesRevision describe that list, so change them together with
    /// it.
    /// </summary>
    private const string SettingsJson =
        """{"schemaVersion":1,"status":"ok","vn_kamtarin":1200,"N_marhale_cup":600,"online_status":0,"GrpBattle_status":1,"instaBtnStatus":0,"instaDisc":"-","iranCup_status":0,"ch_big_status":1,"server_num":1,"movesStatus":"ok","movesRevision":"5a68331a5a843737df106e126fe638aa00ea16e194b53e10bc00ba85d5f8f5c5","movesCount":2,"moves":[{"level":1,"moves":20},{"level":5,"moves":25}]}""";
    /// <summary>
    /// The fields have the order of the JSON names above: vn_kamtarin, N_marhale_cup,
    /// online_status, GrpBattle_status, instaBtnStatus, instaDisc, iranCup_status, ch_big_status
    /// and server_num. A tilde ends the record.
    /// </summary>
    private const string SemicolonSeparatedSettings = "1200;600;0;1;0;-;0;1;1~";

    /// <summary>
    /// The hosts are in the order A, B, C, so hosts[1] is B. The caller owns the game and the
    /// servers and must dispose of them.
    /// </summary>
    private static (ServerRequestTestGame Game, RecordingServer[] Hosts) OpenGameWithThreeHosts()
    {
        var game = new ServerRequestTestGame(connectToServer: null);
        RecordingServer[] hosts = [
            new(ServerRequestTestGame.TestServerSettings), new(ServerRequestTestGame.TestServerSettings), new(ServerRequestTestGame.TestServerSettings)];
        game.RunInWorld(() =>
        {
            var names = Array.ConvertAll(hosts, static host => host.ServerUrl["http://".Length..]);
            ServerSettings.Current = new ServerSettings { HostA = names[0], HostB = names[1], HostC = names[2], secretKey2 = "k" };
        });
        return (game.OpenMainScene(), hosts);
    }

    /// <summary>
    /// The two expected URLs belong to the server numbers 3 and 33. Without a protocol, 3 gives
    /// HTTP and 33 gives HTTPS; an explicit HTTPS is kept for both. Surrounding spaces and the last
    /// slash are removed. The rejected rows have a malformed or foreign protocol, a space inside,
    /// user information, a query, or no host at all.
    /// </summary>
    [Theory]
    [InlineData("game.example.org", "http://game.example.org", "https://game.example.org")]
    [InlineData(" http://game.example.org/ ", "http://game.example.org", "https://game.example.org")]
    [InlineData("HTTPS://game.example.org/old/", "https://game.example.org/old", "https://game.example.org/old")]
    [InlineData("127.0.0.1:5000", "http://127.0.0.1:5000", "https://127.0.0.1:5000")]
    [InlineData("http:/game.example.org", null, null)]
    [InlineData("ftp://game.example.org", null, null)]
    [InlineData("our game", null, null)]
    [InlineData("me:word@game.example.org", null, null)]
    [InlineData("game.example.org?path=", null, null)]
    [InlineData("/", null, null)]
    public void A_host_setting_is_valid_with_or_without_protocol_and_trailing_slash(string hostSetting, string? expectedHttpUrl, string? expectedHttpsUrl)
    {
        using var world = new World();
        using var _ = world.Enter();
        ServerSettings.Current = new ServerSettings { HostC = hostSetting, HostScores = hostSetting };
        // The same text is in HostC and HostScores, so an invalid one is logged twice. Tuple
        // elements are evaluated from left to right, so the log is counted after IsConfigured has
        // run.
        Assert.Equal((expectedHttpUrl != null, expectedHttpUrl == null ? 2 : 0), (ServerAddress.IsConfigured(), world.Log.Lines.Count));
        // Keeps null as null, because appending the path to null would produce a text and hide the
        // missing URL.
        string? AddRouterPath(string? host) => host == null ? null : host + ServerAddress.RequestScriptPath;
        // The score server uses HTTPS even if the setting names no protocol, gets no script path,
        // and is an empty text instead of null if the setting is invalid.
        Assert.Equal((AddRouterPath(expectedHttpUrl), AddRouterPath(expectedHttpsUrl), expectedHttpsUrl ?? ""),
            (ServerAddress.FindServerUrl(3), ServerAddress.FindServerUrl(33), ServerAddress.ScoreServerUrl));
    }

    /// <summary>
    /// The search begins at B and goes on to A and C. A 503 is tried twice at each host before the
    /// next one, which gives BBAACC; a 404 is not repeated, which gives BAC.
    /// </summary>
    [Theory]
    [InlineData(503, "BBAACC")]
    [InlineData(404, "BAC")]
    public void If_a_host_fails_the_settings_are_requested_from_the_next_host(int status, string expectedHostOrder)
    {
        var (game, hosts) = OpenGameWithThreeHosts();
        foreach (var host in hosts)
        {
            // All hosts use the game's clock, so that their request times can be compared with
            // each other.
            host.GetLocalTime = () => game.World.Clock.LocalTime;
            host.OverrideResponse("", new ServerResponse("", (HttpStatusCode)status));
        }
        game.CaptureRequests(game.ServerClient.start_displayGameProperties, 5);
        // Merges the requests of the three hosts into one text, ordered by time. Requests with
        // equal times are put in the expected order: for "BAC", B has index 0 and A has index 1,
        // so B comes first. Without this, equal times would follow the order of the array.
        Assert.Equal(expectedHostOrder,
            string.Concat(hosts.SelectMany(static (host, hostIndex) => host.ReceivedRequests.Select(request => (request.Time, Name: "ABC"[hostIndex])))
                .OrderBy(static candidate => candidate.Time).ThenBy(candidate => expectedHostOrder.IndexOf(candidate.Name))
                .Select(static candidate => candidate.Name)));
        Assert.Equal("GameProperties: settings unavailable; keeping local settings.", game.LogMessages.Last());
        DisposeGameAndHosts(game, hosts);
    }

    /// <summary>
    /// The settings have room for three server addresses: A, B and C. This test sets only one of them, and later changes it to the address of a new server.
    /// </summary>
    [Theory]
    [InlineData("A")]
    [InlineData("B")]
    [InlineData("C")]
    public void A_game_that_knows_only_one_server_reconnects_to_it_after_errors(string hostLetter)
    {
        using var game = new ServerRequestTestGame(connectToServer: null);
        using var oldServer = new RecordingServer(ServerRequestTestGame.TestServerSettings);
        using var newServer = new RecordingServer(ServerRequestTestGame.TestServerSettings);
        // Both servers take their time from the game's world, not from the computer's clock.
        oldServer.GetLocalTime = newServer.GetLocalTime = () => game.World.Clock.LocalTime;
        // Replaces the settings object as a whole, so the secret keys have to be copied again
        // along with the address. The two other hosts stay empty.
        void ConfigureHost(RecordingServer server)
        {
            var hostAddress = server.ServerUrl["http://".Length..];
            game.RunInWorld(() => ServerSettings.Current = new ServerSettings
            {
                HostA = hostLetter == "A" ? hostAddress : "", HostB = hostLetter == "B" ? hostAddress : "", HostC = hostLetter == "C" ? hostAddress : "",
                secretKey2 = ServerRequestTestGame.TestServerSettings.secretKey2, secretKey_group = ServerRequestTestGame.TestServerSettings.secretKey_group,
            });
        }
        // Returns, for example, "heard yes": the server has received a request, and the player's data must still be sent. The opposites are "unheard" and "no".
        string OpenPageAndSync(RecordingServer server)
        {
            // Marks the player's data as unsent in every round, so a "no" at the end can come only
            // from this round.
            game.Storage.Set("niaz_be_updateUser", "yes");
            game.OpenMainScene();
            // Gives the page time for its own requests before the count is taken; otherwise they
            // could be mistaken for the sync request.
            game.World.RunForSeconds(6);
            var previousRequestCount = server.ReceivedRequests.Length;
            game.RunInWorld(game.ServerClient.startCreateNewUser_in_Background);
            game.World.RunForSeconds(3);
            return (server.ReceivedRequests.Length > previousRequestCount ? "heard " : "unheard ") + game.Storage.GetText("niaz_be_updateUser");
        }

        ConfigureHost(oldServer);
        game.Storage.Set("login_shode2", 1);
        oldServer.OverrideResponse("", new ServerResponse("", HttpStatusCode.ServiceUnavailable));
        // The server receives the request but answers 503, so the data must stay marked as unsent.
        Assert.Equal("heard yes", OpenPageAndSync(oldServer));

        oldServer.ClearResponseOverrides();
        var settings = oldServer.State.GetService<PlayerSyncService>().Settings;
        // Names a host that has no address: 3 for B, and 2 for A and C. The game must ignore this
        // number, not store it, and stay with the one server that it knows.
        settings.server_num = hostLetter == "B" ? 3 : 2;
        Assert.Equal("heard no", OpenPageAndSync(oldServer));
        Assert.False(game.Storage.HasKey("server_num"));

        // The server numbers 11, 22 and 33 select HTTPS, which this test server doesn't support. The game must return to HTTP by itself.
        var hostNumber = hostLetter[0] - 'A' + 1;
        // For C, for example, this is 33. The server hears nothing, because the game now tries
        // HTTPS, and the data remains unsent.
        settings.server_num = 11 * hostNumber;
        game.Storage.Set("login_shode2", 1);
        Assert.Equal("unheard yes", OpenPageAndSync(oldServer));
        settings.server_num = hostNumber;
        // This result is not checked, since the game may need one opening of the page to find its
        // way back. The next round must succeed completely.
        OpenPageAndSync(oldServer);
        Assert.Equal("heard no", OpenPageAndSync(oldServer));

        // The stored state still comes from the old server. The new address in the settings has to
        // take precedence over it.
        ConfigureHost(newServer);
        Assert.Equal("heard no", OpenPageAndSync(newServer));
    }

    /// <summary>
    /// The JSON text sets level 5 to 25 moves. The semicolon-separated text has no move limits, so
    /// the 30 that the test passes as the level's own value remains.
    /// </summary>
    [Theory]
    [InlineData(SettingsJson, 25)]
    [InlineData(SemicolonSeparatedSettings, 30)]
    public void Downloaded_settings_are_applied_completely(string settingsText, int expectedMoves)
    {
        var (game, hosts) = OpenGameWithThreeHosts();
        // B alone needs an answer, because it is asked first. Its server_num of 1 then selects
        // host A, whose address must end up in MyDomain.
        hosts[1].OverrideResponse("", new ServerResponse(settingsText));
        game.CaptureRequests(game.ServerClient.start_displayGameProperties);
        Assert.Equal((hosts[0].ServerUrl + "/E_api.php?path=", 1200, 1),
            (game.Storage.GetText("MyDomain"), game.Storage.GetInt("vn_kamtarin"), game.Storage.GetInt("GrpBattle_status")));
        Assert.Equal(expectedMoves, game.RunInWorld(static () => BrenmarRemoteMoves.ResolveInitialMoves(5, 30, true).Moves));
        DisposeGameAndHosts(game, hosts);
    }

    /// <summary>
    /// The first rows break the record format: two records, eight fields, ten fields. The next ones
    /// have single values out of range, such as a server number of 4, or "?" instead of a number.
    /// In the JSON rows the text is cut off, settings are missing without routingOnly, the status
    /// has the wrong case, or the schema version is 2 or a text.
    /// </summary>
    [Theory]
    [InlineData(SemicolonSeparatedSettings + SemicolonSeparatedSettings)]
    [InlineData("1200;600;0;1;0;-;0;1~")]
    [InlineData("1200;600;0;1;0;-;0;1;1;x~")]
    [InlineData("1200;0;0;1;0;-;0;1;1~")]
    [InlineData("1200;1000001;0;1;0;-;0;1;1~")]
    [InlineData("-1;600;0;1;0;-;0;1;1~")]
    [InlineData("1200;600;0;1;0;-;0;1;4~")]
    [InlineData("1200;600;0;?;0;-;0;1;1~")]
    [InlineData("")]
    [InlineData("{\"schemaVersion\":1")]
    [InlineData("{\"schemaVersion\":1,\"status\":\"ok\",\"server_num\":1}")]
    [InlineData("{\"schemaVersion\":1,\"status\":\"OK\",\"server_num\":1,\"routingOnly\":true}")]
    [InlineData("{\"schemaVersion\":2,\"status\":\"ok\",\"server_num\":1,\"routingOnly\":true}")]
    [InlineData("{\"schemaVersion\":\"1\",\"status\":5}")]
    public void Invalid_downloaded_settings_change_nothing(string settingsText)
    {
        var (game, hosts) = OpenGameWithThreeHosts();
        // Every host gives the same invalid text, so the game cannot recover by asking the next
        // one.
        foreach (var host in hosts) host.OverrideResponse("", new ServerResponse(settingsText));
        var keysBefore = game.Storage.Keys.ToArray();
        game.CaptureRequests(game.ServerClient.start_displayGameProperties, 1);
        Assert.Equal(keysBefore, game.Storage.Keys);
        // An invalid text sends the game on to the next host but is not requested again from the
        // same one, unlike a 503.
        Assert.Equal([1, 1, 1], hosts.Select(static host => host.ReceivedRequests.Length));
        Assert.Contains("GameProperties: invalid settings ignored.", game.LogMessages);
        DisposeGameAndHosts(game, hosts);
    }

    /// <summary>
    /// The text must be replaced before ApplyLocalOverrides reads it, and the world is created from
    /// the assets afterwards. The "#" inside the value must not cut it short, and secretKey_group,
    /// which the local text does not mention, keeps its value.
    /// </summary>
    [Fact]
    public void Secret_keys_are_read_from_a_separate_local_settings_file()
    {
        var assets = Assets.Open(AssetLoadingMode.NoImages);
        assets.OverwriteTextInMemory("Settings/Server.local", "secretKey = ab#cdefghijklmn");
        ServerSettings.ApplyLocalOverrides(assets);
        using var world = new World(new WorldOptions { Assets = assets });
        var settings = world.RunAsCurrentWorld(static () => ServerSettings.Current);
        Assert.Equal(("ab#cdefghijklmn", "StandIn-Group15"), (settings.secretKey, settings.secretKey_group));
    }

    /// <summary>
    /// A length of exactly 200,000 characters is still accepted. The padding consists of spaces
    /// after the closing tilde, which do not make the record invalid, so the length alone decides.
    /// </summary>
    [Fact]
    public void Downloaded_settings_above_the_length_limit_are_rejected()
    {
        using var game = new ServerRequestTestGame();
        using var _ = game.World.Enter();
        Assert.NotNull(GameSettingsResponse.Parse(SemicolonSeparatedSettings.PadRight(200_000)));
        Assert.Null(GameSettingsResponse.Parse(SemicolonSeparatedSettings.PadRight(200_001)));
    }

    [Fact]
    public void The_server_can_switch_the_game_to_another_server_without_changing_other_settings()
    {
        var (game, hosts) = OpenGameWithThreeHosts();
        hosts[1].OverrideResponse("", new ServerResponse("""{"schemaVersion":1,"status":"ok","server_num":33,"routingOnly":true,"vn_kamtarin":9}"""));
        game.CaptureRequests(game.ServerClient.start_displayGameProperties);
        Assert.Equal((33, false, "https:" + hosts[2].ServerUrl["http:".Length..] + "/E_api.php?path="),
            (game.Storage.GetInt("server_num"), game.Storage.HasKey("vn_kamtarin"), game.Storage.GetText("MyDomain")));
        DisposeGameAndHosts(game, hosts);
    }

    /// <summary>The SHA-256 hash of a list with a single entry: level 7 has 28 moves.</summary>
    private const string HashOfMoveLimitListWithOneEntry = "5d8038712ec51958c99c630cfdace8f604482121b5fd370d6df98e1f35b694e5";
    /// <summary>
    /// An empty list is hashed as the text "[]".
    /// </summary>
    private const string HashOfEmptyMoveLimitList = "4f53cda18c2baa0c0354bb5f9a3ecbe5ed12ab4d8e11ba873c2f11161202b945";

    /// <summary>
    /// Follows one saved list through its life: accepted, defended against invalid replacements,
    /// read again from storage by new worlds, and finally replaced by an empty list.
    /// </summary>
    [Fact]
    public void Valid_downloaded_move_limits_are_saved_and_invalid_ones_are_ignored()
    {
        using var game = new ServerRequestTestGame();
        using var _ = game.World.Enter();
        static BrenmarRemoteMoves.Entry[] CreateEntries(params (int Level, int Moves)[] moveLimits) =>
            Array.ConvertAll(moveLimits, static candidate => new BrenmarRemoteMoves.Entry { level = candidate.Level, moves = candidate.Moves });
        // Returns the moves and their source. The source is "asset" if the 35 passed in is used
        // because no list is saved, and otherwise the hash of the saved list.
        static (int, string) GetLevelSevenMoves() => BrenmarRemoteMoves.ResolveInitialMoves(7, 35, true);

        Assert.Equal((35, "asset"), GetLevelSevenMoves());
        Assert.True(BrenmarRemoteMoves.TryReplace(HashOfMoveLimitListWithOneEntry, 1, CreateEntries((7, 28))));
        // The first rows have a hash, count or entry that does not fit the rest; even upper-case
        // hash digits are refused. The last four have a correct hash, so they fail by their
        // content: level 3 twice, 0 moves, 501 moves, and level 1,000,001.
        foreach (var (revision, count, entries) in new (string?, int, BrenmarRemoteMoves.Entry?[]?)[]
        {
            (HashOfMoveLimitListWithOneEntry.ToUpperInvariant(), 1, CreateEntries((7, 28))), (HashOfMoveLimitListWithOneEntry, 1, CreateEntries((7, 29))),
            (HashOfMoveLimitListWithOneEntry, 2, CreateEntries((7, 28))), (HashOfMoveLimitListWithOneEntry, 0, []), (HashOfMoveLimitListWithOneEntry, 1, null),
            (null, 1, CreateEntries((7, 28))), (HashOfMoveLimitListWithOneEntry, 1, [null]),
            (ComputeDigest((3, 10), (3, 12)), 2, CreateEntries((3, 10), (3, 12))), (ComputeDigest((3, 0)), 1, CreateEntries((3, 0))),
            (ComputeDigest((3, 501)), 1, CreateEntries((3, 501))), (ComputeDigest((1_000_001, 5)), 1, CreateEntries((1_000_001, 5))),
        })
        {
            Assert.False(BrenmarRemoteMoves.TryReplace(revision, count, entries));
            // Checked after each attempt, so that a rejected list cannot have replaced the valid
            // one.
            Assert.Equal((28, HashOfMoveLimitListWithOneEntry), GetLevelSevenMoves());
        }
        // Level 8 is not in the list, so its own 30 moves remain, but the source is still the
        // list. A level that is not limited by moves does not use the list at all.
        Assert.Equal((30, HashOfMoveLimitListWithOneEntry), BrenmarRemoteMoves.ResolveInitialMoves(8, 30, true));
        Assert.Equal((30, "not_move_limited"), BrenmarRemoteMoves.ResolveInitialMoves(7, 30, false));
        Assert.Equal($$"""{"revision":"{{HashOfMoveLimitListWithOneEntry}}","count":1,"entries":[{"level":7,"moves":28}]}""",
            game.Storage.GetText(BrenmarRemoteMoves.CacheKey));

        // The cached text is intact, broken, or changed from 28 to 99 moves. The last one is
        // readable and its hash no longer fits, so it is dropped without a log line, while broken
        // JSON is logged once.
        foreach (var (cachedText, moves, expectedLogLines) in new[]
        {
            (game.Storage.GetText(BrenmarRemoteMoves.CacheKey), 28, 0),
            ("{broken", 35, 1),
            (game.Storage.GetText(BrenmarRemoteMoves.CacheKey).Replace("28", "99"), 35, 0),
        })
        {
            // A new storage and world contain nothing but the cached text, so the result cannot
            // come from a list still held in memory.
            var storage = new KeyValueStorage();
            storage.Set(BrenmarRemoteMoves.CacheKey, cachedText);
            using var nextWorld = new World(new WorldOptions { Storage = storage });
            using var nextWorldScope = nextWorld.Enter();
            Assert.Equal((moves, expectedLogLines), (GetLevelSevenMoves().Item1, nextWorld.Log.Lines.Count));
        }

        // An empty list is valid and removes the earlier limit. Level 7 goes back to 35 moves, but
        // the source is now the empty list's hash, not "asset".
        Assert.True(BrenmarRemoteMoves.TryReplace(HashOfEmptyMoveLimitList, 0, []));
        Assert.Equal((35, HashOfEmptyMoveLimitList), GetLevelSevenMoves());
        // Writes the list as JSON without spaces and hashes it. One entry (3, 10) gives
        // [{"level":3,"moves":10}]. Another spacing or order of names would give another hash.
        static string ComputeDigest(params (int Level, int Moves)[] moveLimits) =>
            SignatureScheme.Sha256Sum(
                "[" + string.Join(",", moveLimits.Select(static limit => $$"""{"level":{{limit.Level}},"moves":{{limit.Moves}}}""")) + "]");
    }

    /// <summary>
    /// Three games share one storage and one server. The first downloads the announcement while
    /// another window is open, the second must show it, and the third must not.
    /// </summary>
    [Fact]
    public void A_server_announcement_is_shown_once_and_scrolls_if_it_is_long()
    {
        var storage = new KeyValueStorage();
        using var firstGame = new TestGameWithLocalServer(storage: storage);
        var settings = firstGame.ServerState.GetService<PlayerSyncService>().Settings;
        (settings.instaBtnStatus, settings.instaDisc) = (1, string.Join(' ', Enumerable.Repeat("خبر", 5000)));
        // This window is open before the download starts, and the announcement must not appear
        // over it in this game.
        firstGame.RunInWorld(() => firstGame.Page.Windows.Open(WindowBuilder.CreateMessageWindow("other", "", "")));
        firstGame.RunInWorld(firstGame.ServerClient.start_displayGameProperties);
        firstGame.World.RunForSeconds(2);
        Assert.False(firstGame.IsVisible("Panel_dialog_instagram"));

        foreach (var shouldBeVisible in (bool[])[true, false])
        {
            using var nextGame = new TestGameWithLocalServer(storage: storage, server: firstGame.Server);
            nextGame.World.RunForSeconds(2);
            Assert.Equal(shouldBeVisible, nextGame.IsVisible("Panel_dialog_instagram"));
            if (!shouldBeVisible) continue;
            var window = (Window)nextGame.Page.Windows.Find("Panel_dialog_instagram")!;
            // The text has 5,000 words, but the window's height must stay within limits. The part
            // that does not fit must be reachable through the window's single scroll view.
            Assert.InRange(window.Height, 400, 1100);
            Assert.InRange(window.GetSelfAndDescendants().OfType<ScrollView>().Single().MaxScrollOffset, 100, 10_000);
        }
    }

    /// <summary>
    /// The game is disposed of first, so that it does not outlive the servers it is connected to.
    /// </summary>
    private static void DisposeGameAndHosts(ServerRequestTestGame game, RecordingServer[] hosts)
    {
        game.Dispose();
        foreach (var host in hosts) host.Dispose();
    }
}
