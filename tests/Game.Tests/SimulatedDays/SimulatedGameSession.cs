using System.Text.RegularExpressions;
using Tarnvik.Server;

namespace Tarnvik.Game.Tests.SimulatedDays;

/// <summary>Runs the game from launch to exit. Tests read the screen, tap and drag as a player would.</summary>
internal sealed partial class SimulatedGameSession : IDisposable
{
    private const string SavedGameFileName = "player.db";

    private readonly string folder;
    private readonly DiskStorage storage;
    private readonly LocalServer server;
    private readonly List<string> loggedErrors = [];

    /// <summary>Copies of the game's files at the moment of a simulated crash, without the saved game. Null if the game hasn't crashed.</summary>
    private Dictionary<string, byte[]>? fileContentsAtCrash;

    public SimulatedGameSession(string folder, DateTime startTime, int seed, int serverSeed, int wonLevels = 0)
    {
        this.folder = folder;
        StartedAt = startTime;
        storage = DiskStorage.Open(Path.Combine(folder, SavedGameFileName), loggedErrors.Add);
        var log = new WorldLog { OnLineWritten = line => loggedErrors.AddRange(line.Level == LogLevel.Error ? [line.Text] : []) };
        World = new World(new WorldOptions
        {
            RandomSeed = seed, ClockStartTime = startTime, Storage = storage, DataFolder = folder, Log = log, Assets = Assets.Open(AssetLoadingMode.NoImages),
        });
        World.Assets.OnMissingAsset = loggedErrors.Add;
        World.WebRequests.WaitsForResponsesInEachFrame = true;
        server = LocalServer.CreateForGame(World, serverSeed, Path.Combine(folder, "town"));
        server.OnWarning = loggedErrors.Add;
        server.ConnectGame(World);
        GameLauncher.Start(World, new LaunchOptions { HighestWonLevel = wonLevels });
    }

    public World World { get; }
    public DateTime StartedAt { get; }
    public DateTime Now => World.Clock.LocalTime;
    public string SceneName => World.Scenes.ActiveSceneName;

    /// <summary>The last actions of the player and the windows that have opened. They are printed if the test fails.</summary>
    public Queue<string> RecentActions { get; } = [];

    // ---- closing the game and simulating crashes

    /// <summary>True after a simulated crash. The game keeps running, but everything that it saves after the crash is lost.</summary>
    public bool HasGameCrashed => fileContentsAtCrash != null;

    public void SimulateCrashAfterSaves(int savesBeforeCrash, Action onCrash)
    {
        storage.SavesUntilSimulatedCrash = savesBeforeCrash;
        storage.OnSimulatedCrash = () => HandleSimulatedCrash(onCrash);
    }

    public void SimulateCrash(Action onCrash)
    {
        if (HasGameCrashed) return;
        storage.SavesUntilSimulatedCrash = 0;
        HandleSimulatedCrash(onCrash);
    }

    private void HandleSimulatedCrash(Action onCrash)
    {
        fileContentsAtCrash = FindFilesToRestoreAfterCrash().ToDictionary(static file => file, File.ReadAllBytes);
        onCrash();
    }

    public void Quit()
    {
        if (!HasGameCrashed) storage.SavesUntilSimulatedCrash = null;
        World.NotifyQuitAndSave();
        AssertNoLoggedErrors();
    }

    public void Dispose()
    {
        server.Dispose();
        World.Dispose();
        if (fileContentsAtCrash == null) return;
        foreach (var file in FindFilesToRestoreAfterCrash()) File.Delete(file);
        foreach (var (file, bytes) in fileContentsAtCrash) File.WriteAllBytes(file, bytes);
    }

    private string[] FindFilesToRestoreAfterCrash() => Array.FindAll(
        Directory.GetFiles(folder, "*", SearchOption.AllDirectories), static file => !file.Contains(SavedGameFileName) && !file.EndsWith(".tmp"));

    private void AssertNoLoggedErrors() => Assert.True(loggedErrors.Count == 0, string.Join('\n', loggedErrors));

    // ---- time

    public void Wait(float seconds)
    {
        World.RunForSeconds(seconds);
        AssertNoLoggedErrors();
    }

    public bool WaitUntil(Func<bool> condition, float timeoutSeconds)
    {
        for (var endTime = World.Clock.RealTime + timeoutSeconds; !condition(); Wait(0.25f))
        {
            if (World.Clock.RealTime >= endTime) return false;
        }
        return true;
    }

    public void WaitUntilVisible(string objectName) => Assert.True(WaitUntil(() => IsVisible(objectName), 20), $"can't see {objectName}");

    /// <summary>Moves the clock forward without running frames, which saves time while nothing happens on the screen.</summary>
    public void SkipTime(double seconds) => World.Clock.ShiftWallClock(TimeSpan.FromSeconds(seconds));

    // ---- reading the screen

    /// <summary>The open window in the middle of the screen, which blocks touches on everything behind it. Null if there is none.</summary>
    public Window? FrontWindow => World.RunAsCurrentWorld(static () =>
    {
        SceneObject? topObject = Screen.Current.FindElementAt(new Vector2(360, 640));
        while (topObject is not (Window or null)) topObject = topObject.Parent;
        return topObject as Window;
    });

    public bool IsVisible(string objectName) => World.RunAsCurrentWorld(() => ScreenInspector.ExplainWhyNotVisible(objectName)) == null;

    public bool CanTap(string objectName) => FindTouchPoint(objectName) != null;

    private Vector2? FindTouchPoint(string objectName) => World.RunAsCurrentWorld(() => ScreenInspector.FindByName(objectName)
        .Where(static sceneObject => sceneObject is not Button { IsUsable: false })
        .Select(static sceneObject => ScreenInspector.FindTouchPoint(sceneObject))
        .FirstOrDefault(static point => point != null));

    public string ReadText(string objectName) => string.Join('|', World.RunAsCurrentWorld(() => ScreenInspector.GetVisibleTexts(objectName)));

    public bool ContainsText(string objectName, string expectedText) => ScreenInspector.ContainsText(ReadText(objectName), expectedText);

    /// <summary>Returns the first number in the texts that the object shows, or 0 if there is none.</summary>
    public int ReadNumber(string objectName) =>
        NumberPattern().Match(ReadText(objectName)).Value.Where(char.IsDigit).Aggregate(0, static (sum, digit) => sum * 10 + (int)char.GetNumericValue(digit));

    public string ScreenDescription => World.RunAsCurrentWorld(static () => string.Join('\n', ScreenInspector.DescribeTouchableObjects()));

    [GeneratedRegex(@"\d[\d,٬]*")]
    private static partial Regex NumberPattern();

    // ---- taps, drags and keys

    private Vector2 lastTapPosition;

    /// <summary>
    /// Taps an object as soon as nothing covers it and it has stopped moving. Returns false if the object stays covered or disappears.
    /// </summary>
    public bool TryTap(string objectName, float timeoutSeconds = 0)
    {
        if (!WaitUntil(() => CanTap(objectName), timeoutSeconds)) return false;
        WaitUntil(() => FindTouchPoint(objectName) is not { } position || World.RunAsCurrentWorld(() => Screen.Current.AcceptsPressAt(position)), 1);
        var touchPoint = FindTouchPoint(objectName);
        for (var i = 0; i < 20; i++)
        {
            Wait(0.1f);
            if (FindTouchPoint(objectName) is not { } newTouchPoint) return false;
            var isStill = Vector2.Distance(newTouchPoint, touchPoint!.Value) < 3;
            touchPoint = newTouchPoint;
            if (isStill) break;
        }
        RunCoroutineToEnd(objectName, SimulatedPointer.Tap(lastTapPosition = touchPoint!.Value));
        return true;
    }

    /// <summary>Simulates the second half of a double click. Taps the last position again, even if something else is there by now.</summary>
    public void TapSamePositionAgain(float delaySeconds)
    {
        Wait(delaySeconds);
        RunCoroutineToEnd("and again", SimulatedPointer.Tap(lastTapPosition));
    }

    public void Tap(string objectName)
    {
        if (TryTap(objectName, 15)) return;
        World.RunAsCurrentWorld(() => Assert.Fail(
            $"can't tap {objectName}: {(ScreenInspector.FindTouchPoint(objectName, out var reason) == null ? reason : "it is disabled")}"));
    }

    public void Drag(Vector2 from, Vector2 to)
    {
        const int Frames = 12;
        RecordAction("drag");
        // Don't run a frame before the press. Otherwise, a window could open and receive the drag.
        World.Input.PostPointerPosition(from);
        World.Input.PostButton(PointerButton.Primary, true);
        for (var frame = 1f; frame <= Frames; frame++)
        {
            World.RunFrame();
            World.Input.PostPointerPosition(Vector2.Lerp(from, to, frame / Frames));
        }
        World.Input.PostButton(PointerButton.Primary, false);
        Wait(0.05f);
    }

    public void PressEscape()
    {
        RecordAction("Escape");
        World.Input.PostKey("Escape", true);
        World.RunFrame();
        World.Input.PostKey("Escape", false);
        Wait(0.5f);
    }

    public void RunScript(string scriptText)
    {
        var script = Engine.AutomationScript.Parse(scriptText, "steps");
        RunCoroutineToEnd(scriptText, script.RunSteps());
        Assert.True(script.FailureReason == null, script.FailureReason);
    }

    public void RunCoroutineToEnd(string description, IEnumerator steps)
    {
        RecordAction(description);
        var routine = World.RunAsCurrentWorld(() => World.Coroutines.Start(steps));
        Assert.True(World.RunUntil(() => routine!.IsDone, 600), $"{description} doesn't end");
        AssertNoLoggedErrors();
    }

    public void RecordAction(string description)
    {
        if (RecentActions.Count == 25) RecentActions.Dequeue();
        RecentActions.Enqueue(description);
    }
}
