using System.Collections.Concurrent;
using Tarnvik.Server;

namespace Tarnvik.Game.Tests;

/// <summary>The main page with a town in the same process, on the stepped clock. Each answer is there in the next frame.</summary>
internal sealed class TestGameWithLocalServer : MainScene.MainPage
{
    private readonly RecordingServerConnection serverConnection;

    /// <param name="playerName">Of a player who has registered; null for a guest.</param>
    /// <param name="groupCode">Where the player is a member: "town01" is open, "town02" is private.</param>
    /// <param name="server">That of another game: for a second player, or for the next start on the same <paramref name="store"/>.</param>
    /// <param name="prepareStore">Changes the store before the page is built.</param>
    public TestGameWithLocalServer(
        int wonLevels = 30, string? playerName = "سارا", string? groupCode = null, LocalServer? server = null, KeyValueStorage? store = null, Action<KeyValueStorage>? prepareStore = null)
        : this(new RecordingServerConnection(server), store, newStore => PrepareStore(newStore, wonLevels, playerName, groupCode, prepareStore))
    {
        // The questions of a start.
        World.RunForSeconds(3.5f);
    }

    private TestGameWithLocalServer(RecordingServerConnection connection, KeyValueStorage? store, Action<KeyValueStorage> prepareStore) : base(store, prepareStore, configureWorld: connection.Connect) => this.serverConnection = connection;

    /// <summary>Takes orders for faults.</summary>
    public LocalServer Server => serverConnection.Server!;

    public Town Town => Server.Town;

    /// <summary>The player as the town knows them.</summary>
    public TownPlayer PlayerOnServer => Town.FindOrAddPlayer(Store.GetText("code_user"));

    public group_mgr ServerClient => FindComponent<group_mgr>();

    /// <summary>What the server has heard at one address since this game began.</summary>
    public Request[] GetReceivedRequests(Endpoint endpoint) => [.. serverConnection.ReceivedRequests.Where(request => request.Path == endpoint.PathWithoutQuerySeparator)];

    /// <summary>The next requests there are not carried out and get this answer.</summary>
    public void ReplaceResponse(Endpoint endpoint, ServerResponse response, int requestCount = int.MaxValue) => Server.OverrideResponse(endpoint.PathWithoutQuerySeparator, response, requestCount);

    /// <summary>They are carried out, and the true answer is changed: <c>reply => reply with { Cut = true }</c>, or with a delay.</summary>
    public void ModifyResponse(Endpoint endpoint, Func<ServerResponse, ServerResponse> modify, int requestCount = int.MaxValue) =>
        Server.OverrideResponse(endpoint.PathWithoutQuerySeparator, createResponse => modify(createResponse()), requestCount);

    /// <summary>The server's answer as it comes; null after a failure.</summary>
    public string? SendRequest(Endpoint endpoint, params (string, object)[] values)
    {
        string? responseText = null;
        var hasEnded = false;
        RunInWorld(() => ServerClient.SendRequest(new(endpoint, values) { HidesFailure = true, ResponseReceived = text => responseText = text, RequestEnded = () => hasEnded = true }));
        Assert.True(World.RunUntil(() => hasEnded, 60));
        return responseText;
    }

    /// <summary>The wall clock jumps.</summary>
    public void SkipHours(double hours) => World.Clock.ShiftWallClock(TimeSpan.FromHours(hours));

    /// <summary>Opens the page anew, as after a level.</summary>
    public void ReopenMainPage(float secondsToRun = 1)
    {
        RunInWorld(() => World.Scenes.LoadScene(World.Scenes.ActiveSceneIndex));
        World.RunForSeconds(secondsToRun);
    }

    /// <summary>A store that has been played with stays as it is.</summary>
    private static void PrepareStore(KeyValueStorage store, int wonLevels, string? playerName, string? groupCode, Action<KeyValueStorage>? prepareStore)
    {
        if (store.GetInt("txt_help_num") == 1)
        {
            TarnvikGame.MarkLevelsWon(store, wonLevels);
            if (playerName != null)
            {
                store.Set("code_user", Signature.Md5Sum(playerName));
                store.Set("username", playerName);
                foreach (var flag in (string[])["Guest", "Guest2"]) store.Set(flag, "na");
            }
            if (groupCode != null) store.Set("code_GRP", groupCode);
        }
        prepareStore?.Invoke(store);
    }

    private sealed class RecordingServerConnection(LocalServer? server)
    {
        public LocalServer? Server { get; private set; } = server;
        public ConcurrentQueue<Request> ReceivedRequests { get; } = [];

        public void Connect(World world)
        {
            world.Web.WaitsForResponses = true;
            Server ??= LocalServer.CreateForGame(world);
            Server.RequestReceived += ReceivedRequests.Enqueue;
            Server.ConnectGame(world);
        }
    }
}
