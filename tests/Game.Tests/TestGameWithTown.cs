using System.Collections.Concurrent;
using Tarnvik.Server;

namespace Tarnvik.Game.Tests;

/// <summary>The main page with a town in the same process, on the stepped clock. Each answer is there in the next frame.</summary>
internal sealed class TestGameWithTown : MainScene.MainPage
{
    private readonly TownConnection townConnection;

    /// <param name="name">Of a player who has registered; null for a guest.</param>
    /// <param name="group">Where the player is a member: "town01" is open, "town02" is private.</param>
    /// <param name="server">That of another game: for a second player, or for the next start on the same <paramref name="store"/>.</param>
    /// <param name="prepare">Changes the store before the page is built.</param>
    public TestGameWithTown(
        int won = 30, string? name = "سارا", string? group = null, LocalServer? server = null, Store? store = null, Action<Store>? prepare = null)
        : this(new TownConnection(server), store, made => PrepareStore(made, won, name, group, prepare))
    {
        // The questions of a start.
        World.Run(3.5f);
    }

    private TestGameWithTown(TownConnection link, Store? store, Action<Store> prepare) : base(store, prepare, connect: link.Connect) => this.townConnection = link;

    /// <summary>Takes orders for faults.</summary>
    public LocalServer Server => townConnection.Server!;

    public Town Town => Server.Town;

    /// <summary>The player as the town knows them.</summary>
    public Citizen PlayerInTown => Town.FindOrAdd(Store.Text("code_user"));

    public group_mgr Client => FindComponent<group_mgr>();

    /// <summary>What the server has heard at one address since this game began.</summary>
    public Request[] RequestsTo(Endpoint endpoint) => [.. townConnection.Requests.Where(asked => asked.Path == endpoint.PathWithoutSeparator)];

    /// <summary>The next requests there are not carried out and get this answer.</summary>
    public void ReplaceReply(Endpoint endpoint, Reply reply, int times = int.MaxValue) => Server.OverrideReply(endpoint.PathWithoutSeparator, reply, times);

    /// <summary>They are carried out, and the true answer is changed: <c>reply => reply with { Cut = true }</c>, or with a delay.</summary>
    public void ChangeReply(Endpoint endpoint, Func<Reply, Reply> change, int times = int.MaxValue) =>
        Server.OverrideReply(endpoint.PathWithoutSeparator, truth => change(truth()), times);

    /// <summary>The server's answer as it comes; null after a failure.</summary>
    public string? SendRequest(Endpoint endpoint, params (string, object)[] values)
    {
        string? said = null;
        var ended = false;
        Do(() => Client.SendRequest(new(endpoint, values) { HidesFailure = true, Answered = answer => said = answer, Ended = () => ended = true }));
        Assert.True(World.RunUntil(() => ended, 60));
        return said;
    }

    /// <summary>The wall clock jumps.</summary>
    public void SkipHours(double hours) => World.Clock.ShiftWallClock(TimeSpan.FromHours(hours));

    /// <summary>Opens the page anew, as after a level.</summary>
    public void ReopenMainPage(float seconds = 1)
    {
        Do(() => World.Scenes.Load(World.Scenes.ActiveIndex));
        World.Run(seconds);
    }

    /// <summary>A store that has been played with stays as it is.</summary>
    private static void PrepareStore(Store store, int won, string? name, string? group, Action<Store>? prepare)
    {
        if (store.Int("txt_help_num") == 1)
        {
            TarnvikGame.MarkLevelsWon(store, won);
            if (name != null)
            {
                store.Set("code_user", Signature.Md5Sum(name));
                store.Set("username", name);
                foreach (var flag in (string[])["Guest", "Guest2"]) store.Set(flag, "na");
            }
            if (group != null) store.Set("code_GRP", group);
        }
        prepare?.Invoke(store);
    }

    private sealed class TownConnection(LocalServer? server)
    {
        public LocalServer? Server { get; private set; } = server;
        public ConcurrentQueue<Request> Requests { get; } = [];

        public void Connect(World world)
        {
            world.Web.WaitsForAnswers = true;
            Server ??= LocalServer.For(world);
            Server.RequestReceived += Requests.Enqueue;
            Server.Connect(world);
        }
    }
}
