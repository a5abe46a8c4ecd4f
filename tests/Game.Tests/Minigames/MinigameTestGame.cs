/*
 * Starts the real game without images, with a fixed clock and an optional fake web connection, and
 * offers helpers to find and press things. The constructor only launches the game, so a test can
 * still change settings or progress before it calls OpenMap. Games that get the same folder share
 * their save files, while a game without a folder gets no storage from here.
 */
using System.Text;

namespace Tarnvik.Game.Tests.Minigames;

/// <summary>Runs the game for minigame tests, on the first day of a festival. The player has won 29 levels.</summary>
internal sealed class MinigameTestGame : GameTestBase
{
    public MinigameTestGame(TemporaryFolder? folder = null, string festivalSettings = "", string rescueSettings = "", IWebConnection? webConnection = null)
        : base(new WorldOptions
        {
            Assets = Assets.Open(AssetLoadingMode.NoImages),
            DataFolder = folder?.Path,
            Storage = folder == null ? null : DiskStorage.Open(Path.Combine(folder.Path, "store.db")),
            ClockStartTime = new DateTime(2026, 3, 21, 9, 0, 0),
        })
    {
        // Must run before the game is launched. The added lines come after the shipped ones and
        // take effect over them, as "usePersian = false" does.
        foreach (var (path, addedSettings) in new[] { ("Settings/Festival", festivalSettings), ("Settings/Rescue", $"unlockLevel = 30\n{rescueSettings}") })
        {
            World.Assets.OverwriteTextInMemory(path, $"{World.Assets.FindText(path)}\n{addedSettings}");
        }
        if (webConnection != null) World.WebRequests.Connection = webConnection;
        World.WebRequests.WaitsForResponsesInEachFrame = true;
        GameLauncher.Start(World, new LaunchOptions { HighestWonLevel = 29, SavedGameOverrides = [new("start_lvl1_newInstall", "1")] });
    }

    public MinigameTestGame OpenMap()
    {
        RunInWorld(() => World.Scenes.LoadScene("game"));
        World.RunForSeconds(0.2f);
        // Returns the game itself, so that a test can create it and open the map in one
        // expression.
        return this;
    }

    public T FindSingleComponent<T>() where T : class => RunInWorld(() => World.Scenes.GetAllComponents<T>().Single());

    /// <summary>
    /// The name must be unique among all objects of this type, or Single throws.
    /// </summary>
    public T FindObjectByName<T>(string objectName) where T : SceneObject =>
        RunInWorld(() => World.Scenes.GetAllObjects().OfType<T>().Single(element => element.Name == objectName));

    /// <summary>Presses a button. If this starts a scene transition, waits until the transition is over.</summary>
    public void PressButton(string buttonName)
    {
        RunInWorld(FindObjectByName<Button>(buttonName).ClickIfUsable);
        // Gives a transition time to begin. Without this, the wait below could end before the
        // transition has started.
        World.RunForSeconds(0.05f);
        World.RunUntil(() => !IsVisible("Panel_relodScene"));
    }

    /// <summary>Clicks a visible element with the pointer. If the click count is 2, makes a double click.</summary>
    public void Click(string elementName, int clickCount = 1)
    {
        World.Input.PostPointerPosition(RunInWorld(() =>
            World.Scenes.GetAllObjects().OfType<Element>().Single(element => element.Name == elementName && element.IsActiveInHierarchy).ScreenCentre));
        // Even steps press and odd steps release. A click count of 2 gives down, up, down, up,
        // with 0.05 seconds after each step.
        for (var i = 0; i < 2 * clickCount; i++)
        {
            World.Input.PostButton(PointerButton.Primary, isDown: i % 2 == 0);
            World.RunForSeconds(0.05f);
        }
    }
}

internal sealed class TimeServerStub : IWebConnection
{
    public string ResponseText { get; set; } = "{}";
    public int RequestCount { get; private set; }

    public Task<WebResponse> Send(WebRequest request, CancellationToken aborted)
    {
        RequestCount++;
        // The text is read when the request is sent, so a change to ResponseText affects only
        // later requests.
        return Task.FromResult(new WebResponse(200, Encoding.UTF8.GetBytes(ResponseText), null));
    }
}
