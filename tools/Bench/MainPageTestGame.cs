using Tarnvik.Engine;
using Tarnvik.MainPage;
using Tarnvik.Server;

namespace Tarnvik.Bench;

/// <summary>A game that shows the main page with everything on it: the player has a name and a group, and has unlocked all features.</summary>
internal sealed class MainPageTestGame : IDisposable
{
    private static readonly LaunchOptions experiencedPlayerOptions = new()
    {
        HighestWonLevel = 60,
        SavedGameOverrides = [new("Guest", "na"), new("Guest2", "na"), new("username", "نیلوفر"), new("code_GRP", "town01"), new("eventEg_arr.done", "1")],
    };

    private readonly LocalServer server;
    private readonly BenchmarkRenderTarget? display;

    /// <param name="display">Null if nothing should be drawn.</param>
    public MainPageTestGame(BenchmarkRenderTarget? display)
    {
        this.display = display;
        World = new World(new WorldOptions { Assets = Assets.Open(display == null ? AssetLoadingMode.NoImages : AssetLoadingMode.Images1x) });
        World.WebRequests.WaitsForResponsesInEachFrame = true;
        server = LocalServer.CreateForGame(World);
        server.ConnectGame(World);
        display?.ShowWorld(World);
        GameLauncher.Start(World, experiencedPlayerOptions);
        World.WorldRenderer.IsDrawingEnabled = false;
        World.RunUntil(() => World.Scenes.GetAllComponents<MainPageController>().Count > 0);
        World.WorldRenderer.IsDrawingEnabled = true;
        // Draw the first scene transition before the benchmark starts. It is slower than later ones, because it creates a buffer that they reuse.
        display?.RunWarmUpFrames(World);
        ReturnToMainPage();
    }

    public World World { get; }

    public MainPageController Page => World.RunAsCurrentWorld(() => World.Scenes.GetAllComponents<MainPageController>()[0]);

    /// <summary>Returns to the main page from any other scene, and closes all windows, including those that open automatically.</summary>
    public void ReturnToMainPage()
    {
        World.WorldRenderer.IsDrawingEnabled = false;
        if (World.Scenes.GetAllComponents<MainPageController>().Count == 0)
        {
            World.RunAsCurrentWorld(() => World.Scenes.LoadScene("main"));
            World.RunUntil(() => World.Scenes.GetAllComponents<MainPageController>().Count > 0);
        }
        for (var attempt = 0; attempt < 20; attempt++)
        {
            World.RunForSeconds(3);
            if (World.RunAsCurrentWorld(() => Page.IsHomeViewFullyVisible)) break;
            World.RunAsCurrentWorld(() => World.Coroutines.Start(AutomationScript.Parse("key Escape", "back").RunSteps()));
        }
        World.WorldRenderer.IsDrawingEnabled = true;
        display?.RunWarmUpFrames(World);
    }

    public void Dispose()
    {
        server.Dispose();
        World.Dispose();
    }
}
