using System.Collections.Concurrent;
using Tarnvik.Server;

namespace Tarnvik.Game.Tests;

/// <summary>
/// The main page of the game, connected to a local server with simulated players. Time only passes when the test runs frames, and each response arrives in the
/// next frame, unless the test delays the response.
/// </summary>
internal sealed class TestGameWithLocalServer : MainScene.MainPage
{
    private readonly RecordingServerConnection serverConnection;

    /// <param name="playerName">The name of a registered player. Null for a guest.</param>
    /// <param name="groupCode">The player's group: "town01" is open to everybody, "town02" is private. Null for no group.</param>
    /// <param name="server">The server of an earlier game, for a second player or for a restart with the same <paramref name="storage"/>. Null for a new
    /// server.</param>
    /// <param name="prepareStorage">Changes the stored values before the page is created.</param>
    public TestGameWithLocalServer(
        int wonLevels = 30, string? playerName = "سارا", string? groupCode = null, LocalServer? server = null, KeyValueStorage? storage = null,
        Action<KeyValueStorage>? prepareStorage = null)
        : this(new RecordingServerConnection(server), storage, newStorage => PrepareStorage(newStorage, wonLevels, playerName, groupCode, prepareStorage))
    {
        // Wait for the requests that the game sends at each start.
        World.RunForSeconds(3.5f);
    }

    private TestGameWithLocalServer(
        RecordingServerConnection connection, KeyValueStorage? storage, Action<KeyValueStorage> prepareStorage) : base(
            storage, prepareStorage, configureWorld: connection.Connect) => this.serverConnection = connection;

    public LocalServer Server => serverConnection.Server!;

    public ServerState ServerState => Server.State;

    public ServerPlayer PlayerOnServer => ServerState.FindOrAddPlayer(Storage.GetText("code_user"));

    public group_mgr ServerClient => FindComponent<group_mgr>();

    /// <summary>The requests to this endpoint that the server has received since this game started.</summary>
    public Request[] GetReceivedRequests(
        Endpoint endpoint) => [.. serverConnection.ReceivedRequests.Where(request => request.Path == endpoint.PathWithoutQuerySeparator)];

    /// <summary>Makes the server answer the next requests to this endpoint with the given response, without carrying them out.</summary>
    public void ReplaceResponse(Endpoint endpoint, ServerResponse response, int requestCount = int.MaxValue) =>
        Server.OverrideResponse(endpoint.PathWithoutQuerySeparator, response, requestCount);

    /// <summary>
    /// Lets the server handle the next requests to this endpoint as usual, but changes the responses.
    /// For example, <c>response => response with { DropsConnection = true }</c> means that the game never receives the response.
    /// </summary>
    public void ModifyResponse(Endpoint endpoint, Func<ServerResponse, ServerResponse> modify, int requestCount = int.MaxValue) =>
        Server.OverrideResponse(endpoint.PathWithoutQuerySeparator, createResponse => modify(createResponse()), requestCount);

    /// <returns>The text of the response. Null if the request failed.</returns>
    public string? SendRequest(Endpoint endpoint, params (string, object)[] values)
    {
        string? responseText = null;
        var hasEnded = false;
        RunInWorld(() => ServerClient.SendRequest(
            new(endpoint, values) { HidesErrorMessage = true, ResponseReceived = text => responseText = text, RequestEnded = () => hasEnded = true }));
        Assert.True(World.RunUntil(() => hasEnded, 60));
        return responseText;
    }

    /// <summary>Changes the device's clock without running any frames.</summary>
    public void SkipHours(double hours) => World.Clock.ShiftWallClock(TimeSpan.FromHours(hours));

    public void ReopenMainPage(float secondsToRun = 1)
    {
        RunInWorld(() => World.Scenes.LoadScene(World.Scenes.ActiveSceneIndex));
        World.RunForSeconds(secondsToRun);
    }

    /// <summary>Sets up a new player, unless the storage already contains the player of an earlier game.</summary>
    private static void PrepareStorage(KeyValueStorage storage, int wonLevels, string? playerName, string? groupCode, Action<KeyValueStorage>? prepareStorage)
    {
        if (storage.GetInt("txt_help_num") == 1)
        {
            GameLauncher.MarkLevelsWon(storage, wonLevels);
            if (playerName != null)
            {
                storage.Set("code_user", SignatureScheme.Md5Sum(playerName));
                storage.Set("username", playerName);
                foreach (var flag in (string[])["Guest", "Guest2"]) storage.Set(flag, "na");
            }
            if (groupCode != null) storage.Set("code_GRP", groupCode);
        }
        prepareStorage?.Invoke(storage);
    }

    private sealed class RecordingServerConnection(LocalServer? server)
    {
        public LocalServer? Server { get; private set; } = server;
        public ConcurrentQueue<Request> ReceivedRequests { get; } = [];

        public void Connect(World world)
        {
            world.WebRequests.WaitsForResponsesInEachFrame = true;
            Server ??= LocalServer.CreateForGame(world);
            Server.RequestReceived += ReceivedRequests.Enqueue;
            Server.ConnectGame(world);
        }
    }
}
