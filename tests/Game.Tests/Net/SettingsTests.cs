using System.Net;
using Tarnvik.Server;

namespace Tarnvik.Game.Tests.Net;

public class SettingsTests
{
    private const string Answer = """{"schemaVersion":1,"status":"ok","vn_kamtarin":1200,"N_marhale_cup":600,"online_status":0,"GrpBattle_status":1,"instaBtnStatus":0,"instaDisc":"-","iranCup_status":0,"ch_big_status":1,"server_num":1,"movesStatus":"ok","movesRevision":"5a68331a5a843737df106e126fe638aa00ea16e194b53e10bc00ba85d5f8f5c5","movesCount":2,"moves":[{"level":1,"moves":20},{"level":5,"moves":25}]}""";
    private const string Record = "1200;600;0;1;0;-;0;1;1~";

    /// <summary>A page that takes settings; the three hosts are three servers.</summary>
    private static (ServedGame Game, StandInServer[] Hosts) Open()
    {
        var game = new ServedGame(online: null);
        StandInServer[] hosts = [new(ServedGame.Keys), new(ServedGame.Keys), new(ServedGame.Keys)];
        game.Do(() =>
        {
            var names = Array.ConvertAll(hosts, static host => host.Address["http://".Length..]);
            ServerSettings.Current = new ServerSettings { HostA = names[0], HostB = names[1], HostC = names[2], secretKey2 = "k" };
        });
        return (game.Open(), hosts);
    }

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
        Assert.Equal((plain != null, plain == null ? 2 : 0), (ServerAddress.IsSet(), world.Log.Lines.Count));
        string? Asked(string? host) => host == null ? null : host + ServerAddress.Router;
        Assert.Equal((Asked(plain), Asked(safe), safe ?? ""), (ServerAddress.Of(3), ServerAddress.Of(33), ServerAddress.Scores));
    }

    [Theory]
    [InlineData(503, "BBAACC")]
    [InlineData(404, "BAC")]
    public void One_host_is_asked_after_the_other(int status, string order)
    {
        var (game, hosts) = Open();
        foreach (var host in hosts)
        {
            host.Clock = () => game.World.Clock.LocalNow;
            host.Order("", new Reply("", (HttpStatusCode)status));
        }
        game.Hear(game.Client.start_displayGameProperties, 5);
        Assert.Equal(order, string.Concat(hosts.SelectMany(static (host, number) => host.Heard.Select(asked => (asked.Time, Name: "ABC"[number])))
            .OrderBy(static one => one.Time).ThenBy(one => order.IndexOf(one.Name)).Select(static one => one.Name)));
        Assert.Equal("GameProperties: settings unavailable; keeping local settings.", game.Said.Last());
        Close(game, hosts);
    }

    /// <summary>The way of a game with one server of its own: through failures, moves and wrong words, and each time back by itself.</summary>
    [Theory]
    [InlineData("A")]
    [InlineData("B")]
    [InlineData("C")]
    public void With_a_single_host_the_game_finds_its_way_back(string place)
    {
        using var game = new ServedGame(online: null);
        using var old = new StandInServer(ServedGame.Keys);
        using var moved = new StandInServer(ServedGame.Keys);
        old.Clock = moved.Clock = () => game.World.Clock.LocalNow;
        void Set(StandInServer host)
        {
            var name = host.Address["http://".Length..];
            game.Do(() => ServerSettings.Current = new ServerSettings
            {
                HostA = place == "A" ? name : "", HostB = place == "B" ? name : "", HostC = place == "C" ? name : "",
                secretKey2 = ServedGame.Keys.secretKey2, secretKey_group = ServedGame.Keys.secretKey_group,
            });
        }
        // What a visit to the page brings about, with a sync.
        string Visit(StandInServer host)
        {
            game.Store.Set("niaz_be_updateUser", "yes");
            game.Open();
            game.World.Run(6);
            var before = host.Heard.Length;
            game.Do(game.Client.startCreateNewUser_in_Background);
            game.World.Run(3);
            return (host.Heard.Length > before ? "heard " : "unheard ") + game.Store.Text("niaz_be_updateUser");
        }

        Set(old);
        game.Store.Set("login_shode2", 1);
        old.Order("", new Reply("", HttpStatusCode.ServiceUnavailable));
        Assert.Equal("heard yes", Visit(old));

        old.Forgive();
        var settings = old.Town.Office<RegistryOffice>().Settings;
        settings.server_num = place == "B" ? 3 : 2;
        Assert.Equal("heard no", Visit(old));
        Assert.False(game.Store.Has("server_num"));

        // It sends the game to its https, where nobody answers, and takes that back.
        var number = place[0] - 'A' + 1;
        settings.server_num = 11 * number;
        game.Store.Set("login_shode2", 1);
        Assert.Equal("unheard yes", Visit(old));
        settings.server_num = number;
        Visit(old);
        Assert.Equal("heard no", Visit(old));

        Set(moved);
        Assert.Equal("heard no", Visit(moved));
    }

    [Theory]
    [InlineData(Answer, 25)]
    [InlineData(Record, 30)]
    public void Settings_are_taken_whole(string answer, int moves)
    {
        var (game, hosts) = Open();
        hosts[1].Order("", new Reply(answer));
        game.Hear(game.Client.start_displayGameProperties);
        Assert.Equal((hosts[0].Address + "/E_api.php?path=", 1200, 1),
            (game.Store.Text("MyDomain"), game.Store.Int("vn_kamtarin"), game.Store.Int("GrpBattle_status")));
        Assert.Equal(moves, game.Do(static () => BrenmarRemoteMoves.ResolveInitialMoves(5, 30, true).Moves));
        Close(game, hosts);
    }

    [Theory]
    [InlineData(Record + Record)]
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
        var (game, hosts) = Open();
        foreach (var host in hosts) host.Order("", new Reply(answer));
        var before = game.Store.Keys.ToArray();
        game.Hear(game.Client.start_displayGameProperties, 1);
        Assert.Equal(before, game.Store.Keys);
        Assert.Equal([1, 1, 1], hosts.Select(static host => host.Heard.Length));
        Assert.Contains("GameProperties: invalid settings ignored.", game.Said);
        Close(game, hosts);
    }

    [Fact]
    public void Real_keys_come_from_a_file_of_their_own()
    {
        var assets = Assets.Open(AssetMode.NoPictures);
        assets.Replace("Settings/Server.local", "secretKey = ab#cdefghijklmn");
        ServerSettings.TakeLocal(assets);
        using var world = new World(new WorldSetup { Assets = assets });
        var keys = world.Do(static () => ServerSettings.Current);
        Assert.Equal(("ab#cdefghijklmn", "StandIn-Group15"), (keys.secretKey, keys.secretKey_group));
    }

    [Fact]
    public void A_long_answer_is_not_even_read()
    {
        using var game = new ServedGame();
        using var _ = game.World.Enter();
        Assert.NotNull(SettingsAnswer.Read(Record.PadRight(200_000)));
        Assert.Null(SettingsAnswer.Read(Record.PadRight(200_001)));
    }

    [Fact]
    public void Only_the_choice_of_the_server_can_be_sent()
    {
        var (game, hosts) = Open();
        hosts[1].Order("", new Reply("""{"schemaVersion":1,"status":"ok","server_num":33,"routingOnly":true,"vn_kamtarin":9}"""));
        game.Hear(game.Client.start_displayGameProperties);
        Assert.Equal((33, false, "https:" + hosts[2].Address["http:".Length..] + "/E_api.php?path="),
            (game.Store.Int("server_num"), game.Store.Has("vn_kamtarin"), game.Store.Text("MyDomain")));
        Close(game, hosts);
    }

    /// <summary>Level 7 has 28 moves.</summary>
    private const string Seven = "5d8038712ec51958c99c630cfdace8f604482121b5fd370d6df98e1f35b694e5";
    private const string Nothing = "4f53cda18c2baa0c0354bb5f9a3ecbe5ed12ab4d8e11ba873c2f11161202b945";

    [Fact]
    public void Move_limits_are_taken_as_a_whole_and_kept()
    {
        using var game = new ServedGame();
        using var _ = game.World.Enter();
        static BrenmarRemoteMoves.Entry[] Entries(params (int Level, int Moves)[] some) =>
            Array.ConvertAll(some, static one => new BrenmarRemoteMoves.Entry { level = one.Level, moves = one.Moves });
        static (int, string) Seventh() => BrenmarRemoteMoves.ResolveInitialMoves(7, 35, true);

        Assert.Equal((35, "asset"), Seventh());
        Assert.True(BrenmarRemoteMoves.TryReplace(Seven, 1, Entries((7, 28))));
        foreach (var (revision, count, entries) in new (string?, int, BrenmarRemoteMoves.Entry?[]?)[]
        {
            (Seven.ToUpperInvariant(), 1, Entries((7, 28))), (Seven, 1, Entries((7, 29))),
            (Seven, 2, Entries((7, 28))), (Seven, 0, []), (Seven, 1, null), (null, 1, Entries((7, 28))), (Seven, 1, [null]),
            (Digest((3, 10), (3, 12)), 2, Entries((3, 10), (3, 12))), (Digest((3, 0)), 1, Entries((3, 0))),
            (Digest((3, 501)), 1, Entries((3, 501))), (Digest((1_000_001, 5)), 1, Entries((1_000_001, 5))),
        })
        {
            Assert.False(BrenmarRemoteMoves.TryReplace(revision, count, entries));
            Assert.Equal((28, Seven), Seventh());
        }
        Assert.Equal((30, Seven), BrenmarRemoteMoves.ResolveInitialMoves(8, 30, true));
        Assert.Equal((30, "not_move_limited"), BrenmarRemoteMoves.ResolveInitialMoves(7, 30, false));
        Assert.Equal($$"""{"revision":"{{Seven}}","count":1,"entries":[{"level":7,"moves":28}]}""", game.Store.Text(BrenmarRemoteMoves.CacheKey));

        foreach (var (cache, moves, said) in new[]
        {
            (game.Store.Text(BrenmarRemoteMoves.CacheKey), 28, 0),
            ("{broken", 35, 1),
            (game.Store.Text(BrenmarRemoteMoves.CacheKey).Replace("28", "99"), 35, 0),
        })
        {
            var store = new Store();
            store.Set(BrenmarRemoteMoves.CacheKey, cache);
            using var next = new World(new WorldSetup { Store = store });
            using var inside = next.Enter();
            Assert.Equal((moves, said), (Seventh().Item1, next.Log.Lines.Count));
        }

        Assert.True(BrenmarRemoteMoves.TryReplace(Nothing, 0, []));
        Assert.Equal((35, Nothing), Seventh());
        static string Digest(params (int Level, int Moves)[] some) =>
            Signature.Sha256Sum("[" + string.Join(",", some.Select(static one => $$"""{"level":{{one.Level}},"moves":{{one.Moves}}}""")) + "]");
    }

    [Fact]
    public void An_announcement_counts_as_shown_when_it_is_shown_and_a_long_one_scrolls()
    {
        var store = new Store();
        using var first = new TownGame(store: store);
        var settings = first.Town.Office<RegistryOffice>().Settings;
        (settings.instaBtnStatus, settings.instaDisc) = (1, string.Join(' ', Enumerable.Repeat("خبر", 5000)));
        first.Do(() => first.Page.Windows.Open(Panels.Tell("other", "", "")));
        first.Do(first.Client.start_displayGameProperties);
        first.World.Run(2);
        Assert.False(first.Shows("Panel_dialog_instagram"));

        foreach (var shows in (bool[])[true, false])
        {
            using var next = new TownGame(store: store, server: first.Server);
            next.World.Run(2);
            Assert.Equal(shows, next.Shows("Panel_dialog_instagram"));
            if (!shows) continue;
            var window = (Window)next.Page.Windows.Find("Panel_dialog_instagram")!;
            Assert.InRange(window.Height, 400, 1100);
            Assert.InRange(window.Tree().OfType<ScrollView>().Single().Range, 100, 10_000);
        }
    }

    private static void Close(ServedGame game, StandInServer[] hosts)
    {
        game.Dispose();
        foreach (var host in hosts) host.Dispose();
    }
}
