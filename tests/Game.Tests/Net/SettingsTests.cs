/*
 * Checks how the game finds its server and takes settings from it, with up to three recording
 * servers as hosts A, B and C. Tests put host names into ServerSettings.Current, open the page,
 * let the client ask, and then read what reached the game's store. An answer is JSON or a record
 * of nine fields. It is taken whole or changes nothing, and its server_num names the host to use
 * next. Further tests cover local keys, the cached list of move limits and the announcement
 * window. The static settings and move limits are read inside an entered world or through Do.
 */
using System.Net;
using Tarnvik.Server;

namespace Tarnvik.Game.Tests.Net;

public class SettingsTests
{
    /// <summary>
    /// movesRevision is the digest of the text of the moves list and movesCount its length, so
    /// changing a move here needs a new digest too, or the list is refused.
    /// </summary>
    private const string SettingsJson = """{"schemaVersion":1,"status":"ok","vn_kamtarin":1200,"N_marhale_cup":600,"online_status":0,"GrpBattle_status":1,"instaBtnStatus":0,"instaDisc":"-","iranCup_status":0,"ch_big_status":1,"server_num":1,"movesStatus":"ok","movesRevision":"5a68331a5a843737df106e126fe638aa00ea16e194b53e10bc00ba85d5f8f5c5","movesCount":2,"moves":[{"level":1,"moves":20},{"level":5,"moves":25}]}""";
    /// <summary>
    /// The values of SettingsJson in the same order, parted by semicolons and closed by a tilde:
    /// 1200 is vn_kamtarin, 600 is N_marhale_cup and the last 1 is server_num. The record has no
    /// field for move limits.
    /// </summary>
    private const string SettingsRecord = "1200;600;0;1;0;-;0;1;1~";

    /// <summary>A page that takes settings; the three hosts are three servers.</summary>
    private static (ConnectedTestGame Game, RecordingServer[] Hosts) OpenWithHosts()
    {
        var game = new ConnectedTestGame(online: null);
        RecordingServer[] hosts = [new(ConnectedTestGame.Keys), new(ConnectedTestGame.Keys), new(ConnectedTestGame.Keys)];
        game.Do(() =>
        {
            var names = Array.ConvertAll(hosts, static host => host.Address["http://".Length..]);
            ServerSettings.Current = new ServerSettings { HostA = names[0], HostB = names[1], HostC = names[2], secretKey2 = "k" };
        });
        // The page opens only after the hosts are set, so it starts with the three servers already
        // known.
        return (game.OpenPage(), hosts);
    }

    /// <summary>
    /// Null means that the text is refused. Spaces around it and a slash at the end are dropped,
    /// the scheme becomes lower case, and a path such as /old is kept. Another scheme, a space
    /// inside, a user name or a query makes the text unusable.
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
    public void A_host_is_taken_as_people_write_it(string written, string? plain, string? safe)
    {
        using var world = new World();
        using var _ = world.Enter();
        ServerSettings.Current = new ServerSettings { HostC = written, HostScores = written };
        // The bad text stands in two settings, HostC and HostScores, hence two log lines.
        // IsConfigured is evaluated before the lines are counted.
        Assert.Equal((plain != null, plain == null ? 2 : 0), (ServerAddress.IsConfigured(), world.Log.Lines.Count));
        string? Asked(string? host) => host == null ? null : host + ServerAddress.RouterPath;
        // Number 3 gives host C as it was written, and 33 gives the same host over https. The
        // scores address is https in each valid case and empty when the text is refused.
        Assert.Equal((Asked(plain), Asked(safe), safe ?? ""), (ServerAddress.FindByNumber(3), ServerAddress.FindByNumber(33), ServerAddress.ScoresUrl));
    }

    /// <summary>
    /// A 503 counts as passing trouble, so each host is asked a second time before the next one has
    /// its turn. A 404 is final for that host. In both cases B comes first, then A, then C.
    /// </summary>
    [Theory]
    [InlineData(503, "BBAACC")]
    [InlineData(404, "BAC")]
    public void One_host_is_asked_after_the_other(int status, string order)
    {
        var (game, hosts) = OpenWithHosts();
        foreach (var host in hosts)
        {
            // The three servers note their requests by the game's own clock; otherwise the times
            // could not be compared from one server to another.
            host.Clock = () => game.World.Clock.LocalNow;
            host.OverrideReply("", new Reply("", (HttpStatusCode)status));
        }
        game.CaptureRequests(game.Client.start_displayGameProperties, 5);
        // Each request becomes the letter of its host, and the letters are sorted by time.
        // Requests with equal times are put in the expected order, so a tie cannot make the result
        // vary from run to run.
        Assert.Equal(order, string.Concat(hosts.SelectMany(static (host, number) => host.Requests.Select(asked => (asked.Time, Name: "ABC"[number])))
            .OrderBy(static one => one.Time).ThenBy(one => order.IndexOf(one.Name)).Select(static one => one.Name)));
        Assert.Equal("GameProperties: settings unavailable; keeping local settings.", game.LogTexts.Last());
        CloseAll(game, hosts);
    }

    /// <summary>The way of a game with one server of its own: through failures, moves and wrong words, and each time back by itself.</summary>
    [Theory]
    [InlineData("A")]
    [InlineData("B")]
    [InlineData("C")]
    public void With_a_single_host_the_game_finds_its_way_back(string place)
    {
        using var game = new ConnectedTestGame(online: null);
        using var old = new RecordingServer(ConnectedTestGame.Keys);
        using var moved = new RecordingServer(ConnectedTestGame.Keys);
        // Both servers follow the game's clock, since the game's time is moved on by World.Run.
        old.Clock = moved.Clock = () => game.World.Clock.LocalNow;
        void Set(RecordingServer host)
        {
            var name = host.Address["http://".Length..];
            // The whole settings object is replaced, so the keys have to be given again. Only the
            // host at the tested place has a name; the two others stay empty.
            game.Do(() => ServerSettings.Current = new ServerSettings
            {
                HostA = place == "A" ? name : "", HostB = place == "B" ? name : "", HostC = place == "C" ? name : "",
                secretKey2 = ConnectedTestGame.Keys.secretKey2, secretKey_group = ConnectedTestGame.Keys.secretKey_group,
            });
        }
        // What a visit to the page brings about, with a sync.
        string Visit(RecordingServer host)
        {
            // "yes" asks for a sync, and a successful sync turns it into "no". All visits share
            // one store, so each begins with what the last one left there.
            game.Store.Set("niaz_be_updateUser", "yes");
            game.OpenPage();
            game.World.Run(6);
            // Counted after the page has had its six seconds, so that "heard" speaks of the sync
            // alone and not of the page's own requests.
            var before = host.Requests.Length;
            game.Do(game.Client.startCreateNewUser_in_Background);
            game.World.Run(3);
            return (host.Requests.Length > before ? "heard " : "unheard ") + game.Store.Text("niaz_be_updateUser");
        }

        Set(old);
        game.Store.Set("login_shode2", 1);
        old.OverrideReply("", new Reply("", HttpStatusCode.ServiceUnavailable));
        // The server was reached but refused, so the wish for a sync must stay in the store for
        // the next visit.
        Assert.Equal("heard yes", Visit(old));

        old.ClearOverrides();
        var settings = old.Town.Service<RegistrationService>().Settings;
        // The number names a host that is not configured: C when the game has only B, and B when
        // it has A or C. The game must stay with the host it has and must not store the number.
        settings.server_num = place == "B" ? 3 : 2;
        Assert.Equal("heard no", Visit(old));
        Assert.False(game.Store.Has("server_num"));

        // It sends the game to its https, where nobody answers, and takes that back.
        var number = place[0] - 'A' + 1;
        // Twice the same digit means https: for C the number is 3, and 11 * 3 gives 33. The test
        // server then hears nothing of the sync.
        settings.server_num = 11 * number;
        game.Store.Set("login_shode2", 1);
        Assert.Equal("unheard yes", Visit(old));
        settings.server_num = number;
        // The result of this visit is left open, because the game may still be on its way back
        // from https. Only the next visit has to succeed.
        Visit(old);
        Assert.Equal("heard no", Visit(old));

        // The address in the settings changes while the store stays the same, so nothing
        // remembered about the old server may hold the game there.
        Set(moved);
        Assert.Equal("heard no", Visit(moved));
    }

    [Theory]
    [InlineData(SettingsJson, 25)]
    [InlineData(SettingsRecord, 30)]
    public void Settings_are_taken_whole(string answer, int moves)
    {
        var (game, hosts) = OpenWithHosts();
        // Host B is the first to be asked, so its answer is the one that counts. The answer names
        // server 1, and therefore MyDomain must point to host A and not to the host that answered.
        hosts[1].OverrideReply("", new Reply(answer));
        game.CaptureRequests(game.Client.start_displayGameProperties);
        Assert.Equal((hosts[0].Address + "/E_api.php?path=", 1200, 1),
            (game.Store.Text("MyDomain"), game.Store.Int("vn_kamtarin"), game.Store.Int("GrpBattle_status")));
        // The level's own limit is 30. The JSON lists level 5 with 25 moves, while the record
        // lists no moves and leaves the 30 in force.
        Assert.Equal(moves, game.Do(static () => BrenmarRemoteMoves.ResolveInitialMoves(5, 30, true).Moves));
        CloseAll(game, hosts);
    }

    /// <summary>
    /// Each case breaks one rule: two records, eight or ten fields, a number out of range, a sign
    /// that is no number, server 4, cut-off JSON, missing values, "OK" in capitals, another schema
    /// version or wrong types.
    /// </summary>
    [Theory]
    [InlineData(SettingsRecord + SettingsRecord)]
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
    public void Settings_that_are_not_sound_change_nothing(string answer)
    {
        var (game, hosts) = OpenWithHosts();
        // All three give the same bad answer, so that no later host can save the attempt with a
        // sound one.
        foreach (var host in hosts) host.OverrideReply("", new Reply(answer));
        // Copied into an array, as the list of keys may change while the game runs.
        var before = game.Store.Keys.ToArray();
        game.CaptureRequests(game.Client.start_displayGameProperties, 1);
        Assert.Equal(before, game.Store.Keys);
        // An unsound answer sends the game on to the next host without a second try at the same
        // one.
        Assert.Equal([1, 1, 1], hosts.Select(static host => host.Requests.Length));
        Assert.Contains("GameProperties: invalid settings ignored.", game.LogTexts);
        CloseAll(game, hosts);
    }

    [Fact]
    public void Real_keys_come_from_a_file_of_their_own()
    {
        var assets = Assets.Open(AssetMode.NoPictures);
        assets.ReplaceText("Settings/Server.local", "secretKey = ab#cdefghijklmn");
        // The overrides must be in the assets' settings before the world is made from those
        // assets.
        ServerSettings.ApplyLocalOverrides(assets);
        using var world = new World(new WorldSetup { Assets = assets });
        var keys = world.Do(static () => ServerSettings.Current);
        // The "#" inside a value belongs to the value and begins no comment. The group key is not
        // named in the local text and keeps its value from the general settings.
        Assert.Equal(("ab#cdefghijklmn", "StandIn-Group15"), (keys.secretKey, keys.secretKey_group));
    }

    [Fact]
    public void A_long_answer_is_not_even_read()
    {
        using var game = new ConnectedTestGame();
        using var _ = game.World.Enter();
        // The spaces after the record do no harm by themselves, so the one character more in the
        // next line is the only reason for the null.
        Assert.NotNull(SettingsAnswer.Parse(SettingsRecord.PadRight(200_000)));
        Assert.Null(SettingsAnswer.Parse(SettingsRecord.PadRight(200_001)));
    }

    [Fact]
    public void Only_the_choice_of_the_server_can_be_sent()
    {
        var (game, hosts) = OpenWithHosts();
        hosts[1].OverrideReply("", new Reply("""{"schemaVersion":1,"status":"ok","server_num":33,"routingOnly":true,"vn_kamtarin":9}"""));
        game.CaptureRequests(game.Client.start_displayGameProperties);
        // The expected address is that of host C with the scheme exchanged and the port kept,
        // since 33 is host 3 over https. With routingOnly, vn_kamtarin is ignored although it was
        // sent.
        Assert.Equal((33, false, "https:" + hosts[2].Address["http:".Length..] + "/E_api.php?path="),
            (game.Store.Int("server_num"), game.Store.Has("vn_kamtarin"), game.Store.Text("MyDomain")));
        CloseAll(game, hosts);
    }

    /// <summary>Level 7 has 28 moves.</summary>
    private const string LevelSevenDigest = "5d8038712ec51958c99c630cfdace8f604482121b5fd370d6df98e1f35b694e5";
    /// <summary>
    /// The revision that goes with a list of no entries. Together with the count 0 it is a valid
    /// list, unlike an empty list under another revision.
    /// </summary>
    private const string EmptyMovesDigest = "4f53cda18c2baa0c0354bb5f9a3ecbe5ed12ab4d8e11ba873c2f11161202b945";

    [Fact]
    public void Move_limits_are_taken_as_a_whole_and_kept()
    {
        using var game = new ConnectedTestGame();
        using var _ = game.World.Enter();
        static BrenmarRemoteMoves.Entry[] Entries(params (int Level, int Moves)[] some) =>
            Array.ConvertAll(some, static one => new BrenmarRemoteMoves.Entry { level = one.Level, moves = one.Moves });
        // Level 7 with its own limit of 35; the second part of the result tells where the number
        // came from.
        static (int, string) Seventh() => BrenmarRemoteMoves.ResolveInitialMoves(7, 35, true);

        Assert.Equal((35, "asset"), Seventh());
        Assert.True(BrenmarRemoteMoves.TryReplace(LevelSevenDigest, 1, Entries((7, 28))));
        // The first seven cases differ from the accepted call in revision, count or entries. The
        // last four carry a matching digest, so they fail by their content alone: a level listed
        // twice, 0 moves, 501 moves, and a level above the highest allowed.
        foreach (var (revision, count, entries) in new (string?, int, BrenmarRemoteMoves.Entry?[]?)[]
        {
            (LevelSevenDigest.ToUpperInvariant(), 1, Entries((7, 28))), (LevelSevenDigest, 1, Entries((7, 29))),
            (LevelSevenDigest, 2, Entries((7, 28))), (LevelSevenDigest, 0, []), (LevelSevenDigest, 1, null), (null, 1, Entries((7, 28))), (LevelSevenDigest, 1, [null]),
            (Digest((3, 10), (3, 12)), 2, Entries((3, 10), (3, 12))), (Digest((3, 0)), 1, Entries((3, 0))),
            (Digest((3, 501)), 1, Entries((3, 501))), (Digest((1_000_001, 5)), 1, Entries((1_000_001, 5))),
        })
        {
            Assert.False(BrenmarRemoteMoves.TryReplace(revision, count, entries));
            Assert.Equal((28, LevelSevenDigest), Seventh());
        }
        // A level missing from the list keeps its own limit, yet the revision in force is still
        // named as the source.
        Assert.Equal((30, LevelSevenDigest), BrenmarRemoteMoves.ResolveInitialMoves(8, 30, true));
        Assert.Equal((30, "not_move_limited"), BrenmarRemoteMoves.ResolveInitialMoves(7, 30, false));
        Assert.Equal($$"""{"revision":"{{LevelSevenDigest}}","count":1,"entries":[{"level":7,"moves":28}]}""", game.Store.Text(BrenmarRemoteMoves.CacheKey));

        // An intact cache gives 28 again. Broken JSON is logged and ignored. Where 28 was changed
        // to 99, the entries no longer match the stored revision, and the level falls back to 35
        // without a log line.
        foreach (var (cache, moves, said) in new[]
        {
            (game.Store.Text(BrenmarRemoteMoves.CacheKey), 28, 0),
            ("{broken", 35, 1),
            (game.Store.Text(BrenmarRemoteMoves.CacheKey).Replace("28", "99"), 35, 0),
        })
        {
            // A new store and a new world do the work of a restart, so the limits can come only
            // from the cache text.
            var store = new Store();
            store.Set(BrenmarRemoteMoves.CacheKey, cache);
            using var next = new World(new WorldSetup { Store = store });
            using var inside = next.Enter();
            Assert.Equal((moves, said), (Seventh().Item1, next.Log.Lines.Count));
        }

        // A valid empty list replaces the old one and thereby lifts its limits: level 7 is back at
        // 35.
        Assert.True(BrenmarRemoteMoves.TryReplace(EmptyMovesDigest, 0, []));
        Assert.Equal((35, EmptyMovesDigest), Seventh());
        // The digest covers the exact text, with level before moves and no spaces; a single (7,
        // 28) gives [{"level":7,"moves":28}].
        static string Digest(params (int Level, int Moves)[] some) =>
            Signature.Sha256Sum("[" + string.Join(",", some.Select(static one => $$"""{"level":{{one.Level}},"moves":{{one.Moves}}}""")) + "]");
    }

    [Fact]
    public void An_announcement_counts_as_shown_when_it_is_shown_and_a_long_one_scrolls()
    {
        var store = new Store();
        using var first = new TestGameWithTown(store: store);
        var settings = first.Town.Service<RegistrationService>().Settings;
        (settings.instaBtnStatus, settings.instaDisc) = (1, string.Join(' ', Enumerable.Repeat("خبر", 5000)));
        // Another window is already open when the settings arrive, so the announcement cannot be
        // shown and must not count as shown.
        first.Do(() => first.Page.Windows.Open(Panels.MessageWindow("other", "", "")));
        first.Do(first.Client.start_displayGameProperties);
        first.World.Run(2);
        Assert.False(first.IsVisible("Panel_dialog_instagram"));

        // The next two games share the store and the server. The first shows the announcement,
        // which the store remembers, and the second therefore does not.
        foreach (var shows in (bool[])[true, false])
        {
            using var next = new TestGameWithTown(store: store, server: first.Server);
            next.World.Run(2);
            Assert.Equal(shows, next.IsVisible("Panel_dialog_instagram"));
            if (!shows) continue;
            var window = (Window)next.Page.Windows.Find("Panel_dialog_instagram")!;
            // The text has 5000 words, or 19,999 characters. The window must stay within the
            // page's height all the same and leave the rest to the scroll view.
            Assert.InRange(window.Height, 400, 1100);
            Assert.InRange(window.SelfAndDescendants().OfType<ScrollView>().Single().Range, 100, 10_000);
        }
    }

    private static void CloseAll(ConnectedTestGame game, RecordingServer[] hosts)
    {
        // The game goes first, so that it sends nothing to a server that is already closed.
        game.Dispose();
        foreach (var host in hosts) host.Dispose();
    }
}
