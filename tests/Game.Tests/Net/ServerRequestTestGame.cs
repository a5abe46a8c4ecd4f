/*
 * Sets up a game world and a recording server that share one clock and one set of keys, so that
 * requests sent by the game can be compared to the letter. The constructor prepares the server,
 * the settings and scene 1; OpenMainScene then loads that scene, which creates the client.
 * CaptureRequests runs an action and returns the addresses that arrived during it. ServerClient
 * can be used only after the scene has been opened.
 */
using Tarnvik.Server;

namespace Tarnvik.Game.Tests.Net;

/// <summary>A minimal game that can only send requests to a server. The server runs within the test and records all requests.</summary>
internal sealed class ServerRequestTestGame : GameTestBase
{
    /// <summary>
    /// The server and the game both use these keys. If one side had others, signatures would no
    /// longer match.
    /// </summary>
    public static readonly ServerSettings TestServerSettings = new()
    {
        secretKey_group = "TestGroupKey-15", secretKey2 = "TestStateKey-20chars", secretKey = "TestScoreKey-15",
        komakiSec = "AuxKey1 AuxKey2 AuxKey3 AuxKey4 AuxKey5",
    };

    public ServerRequestTestGame(KeyValueStorage? storage = null, RecordingServer? server = null, bool? connectToServer = true, string? dataFolder = null)
        : base(new WorldOptions { ClockStartTime = new DateTime(2023, 3, 25, 14, 5, 0), Storage = storage, DataFolder = dataFolder })
    {
        Server = server ?? new RecordingServer(TestServerSettings);
        World.WebRequests.WaitsForResponsesInEachFrame = true;
        // The server reads the game's clock, so moving the clock in a test moves the server's time
        // too.
        Server.GetLocalTime = () => World.Clock.LocalTime;
        // The settings below are made inside this world, which is left again when the constructor
        // ends.
        using var _ = World.Enter();
        ServerSettings.Current = TestServerSettings;
        // If connectToServer is null, the game uses the addresses in its settings.
        if (connectToServer is { } shouldConnect) ServerAddress.OverrideAllServers(shouldConnect ? Server.ServerUrl : "");
        World.Assets.OnMissingAsset = static _ => { };
        group_mgr.ServerAvailable.Add(BrenmarLevelTelemetry.SetupBrenmarLevelTelemetry);
        World.Scenes.DefineScene(1, "main", static root =>
        {
            // The automatic requests are registered before the client joins the scene, so they are
            // in place once it starts.
            var client = new group_mgr(isOnMainPage: true);
            TenStepChallengeRequests.RegisterAutomaticRequests(client, static () => { });
            ClubRequests.RegisterAutomaticRequests(client);
            root.Add(new SceneObject("server") { Components = [client] });
        });
    }

    public static ServerRequestTestGame CreateWithExperiencedPlayer()
    {
        var game = new ServerRequestTestGame();
        // The store is filled before any page opens, so the client finds a finished player. Values
        // must be int or string, as anything else fails in the cast below.
        foreach (var (key, value) in new (string, object)[]
        {
            ("code_user", "dev_0001-AB"), ("username", "علی 7"), ("code_GRP", "...."), ("name_GRP", "...."), ("role", -1),
            ("akharinMarhale", 57), ("akharinMarhaleCUP", 3), ("coinNumber", 1234), ("gemNumber", 15), ("numberEftekhar", 2),
            ("code_support", "PV42"), ("ExtraMoves", 2), ("Stripes", 1), ("MulticolorCandy", 1),
            ("Guest2", "ha"), ("Guest3", "ha"), ("niaz_be_updateUser", "yes"), ("cupNmber1", 3),
        })
        {
            if (value is int number) game.Storage.Set(key, number);
            else game.Storage.Set(key, (string)value);
        }
        // The code and the access code repeat "code_user" and "code_support" from the store. Both
        // must match for the server to know the player.
        game.Server.State.AddPlayer(new ServerPlayer { Code = "dev_0001-AB", AccessCode = "PV42" });
        return game;
    }

    public RecordingServer Server { get; }
    public group_mgr ServerClient => FindComponent<group_mgr>();
    public IEnumerable<string> LogMessages => World.Log.Lines.Select(static line => line.Text);

    /// <summary>Opens the main page, and waits for the requests that the page sends immediately.</summary>
    public ServerRequestTestGame OpenMainScene()
    {
        RunInWorld(() => World.Scenes.LoadScene(1));
        World.RunForSeconds(0.1f);
        return this;
    }

    public string[] CaptureRequests(Action action, float seconds = 0.2f)
    {
        // The server's list keeps growing, so the count before the action marks where the new
        // requests begin.
        var previousRequestCount = Server.ReceivedRequests.Length;
        RunInWorld(action);
        World.RunForSeconds(seconds);
        // Routed addresses keep only what follows "?path="; an address without it is returned
        // whole.
        return [.. Server.ReceivedRequests.Skip(previousRequestCount).Select(static request => request.PathAndQuery.Split("?path=")[^1])];
    }

    /// <summary>
    /// The game ends before the server it talks to. A server handed to the constructor is disposed
    /// here as well.
    /// </summary>
    public override void Dispose()
    {
        base.Dispose();
        Server.Dispose();
    }
}
