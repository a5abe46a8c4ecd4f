using Tarnvik.Engine;
using Tarnvik.MainPage;
using Tarnvik.Server;

namespace Tarnvik.Bench;

/// <summary>The main page of a player who has a name and a group, and for whom everything has opened.</summary>
internal sealed class FullMainPage : IDisposable
{
    private static readonly LaunchOptions experiencedPlayer = new()
    {
        WonLevels = 60,
        StoreValues = [new("Guest", "na"), new("Guest2", "na"), new("username", "نیلوفر"), new("code_GRP", "town01"), new("eventEg_arr.done", "1")],
    };

    private readonly LocalServer server;
    private readonly BenchmarkDisplay? display;

    /// <param name="display">Null: nothing is drawn.</param>
    public FullMainPage(BenchmarkDisplay? display)
    {
        this.display = display;
        World = new World(new WorldSetup { Assets = Assets.Open(display == null ? AssetMode.NoPictures : AssetMode.Pictures1x) });
        World.Web.WaitsForAnswers = true;
        server = LocalServer.For(World);
        server.Connect(World);
        display?.AttachTo(World);
        TarnvikGame.Start(World, experiencedPlayer);
        World.Stage.IsDrawingEnabled = false;
        World.RunUntil(() => World.Scenes.AllComponents<Page>().Count > 0);
        World.Stage.IsDrawingEnabled = true;
        // No player meets the page before the curtain has risen, and with it the room that all fades share.
        display?.RunWarmUpFrames(World);
        ReturnToPage();
    }

    public World World { get; }

    public Page Page => World.Do(() => World.Scenes.AllComponents<Page>()[0]);

    /// <summary>Comes back from wherever a button has led, and closes whatever is open or opens by itself.</summary>
    public void ReturnToPage()
    {
        World.Stage.IsDrawingEnabled = false;
        if (World.Scenes.AllComponents<Page>().Count == 0)
        {
            World.Do(() => World.Scenes.Load("main"));
            World.RunUntil(() => World.Scenes.AllComponents<Page>().Count > 0);
        }
        for (var tries = 0; tries < 20; tries++)
        {
            World.Run(3);
            if (World.Do(() => Page.IsHomeUncovered)) break;
            World.Do(() => World.Coroutines.Start(Script.Read("key Escape", "back").Run()));
        }
        World.Stage.IsDrawingEnabled = true;
        display?.RunWarmUpFrames(World);
    }

    public void Dispose()
    {
        server.Dispose();
        World.Dispose();
    }
}
