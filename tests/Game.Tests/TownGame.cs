using System.Collections.Concurrent;
using Tarnvik.Server;

namespace Tarnvik.Game.Tests;

/// <summary>The main page with a town in the same process, on the stepped clock. Each answer is there in the next frame.</summary>
internal sealed class TownGame : MainScene.MainPage
{
    private readonly Link link;

    /// <param name="name">Of a player who has registered; null for a guest.</param>
    /// <param name="group">Where the player is a member: "town01" is open, "town02" is private.</param>
    /// <param name="server">That of another game: for a second player, or for the next start on the same <paramref name="store"/>.</param>
    /// <param name="prepare">Changes the store before the page is built.</param>
    public TownGame(
        int won = 30, string? name = "سارا", string? group = null, LocalServer? server = null, Store? store = null, Action<Store>? prepare = null)
        : this(new Link(server), store, made => Settle(made, won, name, group, prepare))
    {
        // The questions of a start.
        World.Run(3.5f);
    }

    private TownGame(Link link, Store? store, Action<Store> prepare) : base(store, prepare, connect: link.Connect) => this.link = link;

    /// <summary>Takes orders for faults.</summary>
    public LocalServer Server => link.Server!;

    public Town Town => Server.Town;

    /// <summary>The player as the town knows them.</summary>
    public Citizen Me => Town.Of(Store.Text("code_user"));

    public group_mgr Client => One<group_mgr>();

    /// <summary>What the server has heard at one address since this game began.</summary>
    public Asked[] Heard(Endpoint endpoint) => [.. link.Heard.Where(asked => asked.Path == endpoint.BarePath)];

    /// <summary>The next requests there are not carried out and get this answer.</summary>
    public void Order(Endpoint endpoint, Reply reply, int times = int.MaxValue) => Server.Order(endpoint.BarePath, reply, times);

    /// <summary>They are carried out, and the true answer is changed: <c>reply => reply with { Cut = true }</c>, or with a delay.</summary>
    public void Spoil(Endpoint endpoint, Func<Reply, Reply> change, int times = int.MaxValue) =>
        Server.Order(endpoint.BarePath, truth => change(truth()), times);

    /// <summary>The server's answer as it comes; null after a failure.</summary>
    public string? Ask(Endpoint endpoint, params (string, object)[] values)
    {
        string? said = null;
        var ended = false;
        Do(() => Client.Ask(new(endpoint, values) { Quiet = true, Answered = answer => said = answer, Ended = () => ended = true }));
        Assert.True(World.RunUntil(() => ended, 60));
        return said;
    }

    /// <summary>The wall clock jumps.</summary>
    public void Later(double hours) => World.Clock.Turn(TimeSpan.FromHours(hours));

    /// <summary>Opens the page anew, as after a level.</summary>
    public void Return(float seconds = 1)
    {
        Do(() => World.Scenes.Load(World.Scenes.ActiveIndex));
        World.Run(seconds);
    }

    /// <summary>A store that has been played with stays as it is.</summary>
    private static void Settle(Store store, int won, string? name, string? group, Action<Store>? prepare)
    {
        if (store.Int("txt_help_num") == 1)
        {
            TarnvikGame.Win(store, won);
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

    private sealed class Link(LocalServer? server)
    {
        public LocalServer? Server { get; private set; } = server;
        public ConcurrentQueue<Asked> Heard { get; } = [];

        public void Connect(World world)
        {
            world.Web.Immediate = true;
            Server ??= LocalServer.For(world);
            Server.Hears += Heard.Enqueue;
            Server.Connect(world);
        }
    }
}
