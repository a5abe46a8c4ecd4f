/*
 * Runs the game for one start on a folder that outlives it, and lets a test read the screen, tap,
 * drag and pass time. The constructor opens the store, builds world and town server over that
 * folder and starts the game. Actions run as coroutines through RunAction, or post input and then
 * Wait, and errors logged on the way fail the test there. A kill can be armed at a number of
 * saves; the game then runs on, and Dispose puts the other files back as they were at that moment.
 * Dispose has to come before the next session opens the same folder.
 */
using System.Text.RegularExpressions;
using Tarnvik.Server;

namespace Tarnvik.Game.Tests.Month;

/// <summary>The game as it is shipped, from one start to its end, with all its files in one folder; and eyes and a finger for it.</summary>
internal sealed partial class SimulatedGameSession : IDisposable
{
    private const string StoreFileName = "player.db";

    private readonly string folder;
    private readonly DiskStorage store;
    private readonly LocalServer server;
    /// <summary>
    /// Store, log, assets and server all add to this list, and the next Wait, RunAction or Quit
    /// fails on it. It isn't emptied, so one error fails each later check of this session too.
    /// </summary>
    private readonly List<string> loggedErrors = [];

    /// <summary>The files beside the store as the kill has left them.</summary>
    private Dictionary<string, byte[]>? filesAtKill;

    /// <summary>
    /// Error reporting and the server are connected before TarnvikGame.Start, so errors of the
    /// start itself are collected and fail the first Wait. The daily player draws a new seed for
    /// each restart but keeps townSeed, and passes wonLevels at the first start alone.
    /// </summary>
    public SimulatedGameSession(string folder, DateTime startTime, int seed, int townSeed, int wonLevels = 0)
    {
        this.folder = folder;
        StartedAt = startTime;
        store = DiskStorage.Open(Path.Combine(folder, StoreFileName), loggedErrors.Add);
        var log = new WorldLog { OnLineWritten = line => loggedErrors.AddRange(line.Level == LogLevel.Error ? [line.Text] : []) };
        World = new World(new WorldOptions
        {
            RandomSeed = seed, ClockStartTime = startTime, Store = store, DataFolder = folder, Log = log, Assets = Assets.Open(AssetMode.NoImages),
        });
        World.Assets.OnMissingAsset = loggedErrors.Add;
        World.Web.WaitsForResponses = true;
        server = LocalServer.CreateForGame(World, townSeed, Path.Combine(folder, "town"));
        server.OnWarning = loggedErrors.Add;
        server.ConnectGame(World);
        TarnvikGame.Start(World, new LaunchOptions { WonLevels = wonLevels });
    }

    public World World { get; }
    public DateTime StartedAt { get; }
    public DateTime Now => World.Clock.LocalTime;
    public string SceneName => World.Scenes.ActiveSceneName;

    /// <summary>The last things that the player did and met.</summary>
    public Queue<string> RecentActions { get; } = [];

    // ---- its end

    /// <summary>It was killed. It still runs, so that the player learns what was under way, but nothing of that stays on the disk.</summary>
    public bool IsKilled => filesAtKill != null;

    /// <summary>
    /// Arms a kill that the store sets off through OnSimulatedCrash. A count that isn't used up
    /// stays armed after the errand, until another call replaces it or Quit clears it.
    /// </summary>
    public void KillAfterSaves(int savesBeforeKill, Action onKilled)
    {
        store.SavesUntilSimulatedCrash = savesBeforeKill;
        store.OnSimulatedCrash = () => KeepFilesAtKill(onKilled);
    }

    public void Kill(Action onKilled)
    {
        // A second snapshot would take in files written since the first kill, so the first one
        // stands.
        if (IsKilled) return;
        store.SavesUntilSimulatedCrash = 0;
        KeepFilesAtKill(onKilled);
    }

    private void KeepFilesAtKill(Action onKilled)
    {
        // This is set before onKilled runs, so the callback already finds IsKilled true. The
        // town's folder lies inside this one, so its files are kept as well.
        filesAtKill = FindFilesExceptStore().ToDictionary(static file => file, File.ReadAllBytes);
        onKilled();
    }

    public void Quit()
    {
        // The saves of an ordinary quit mustn't set off a kill that is still armed. After a kill
        // the setting is left alone, so that quitting doesn't bring the store back to life.
        if (!IsKilled) store.SavesUntilSimulatedCrash = null;
        World.NotifyQuitAndSave();
        AssertNoLoggedErrors();
    }

    public void Dispose()
    {
        // Server and world close first, so that what they write while closing is undone too. Files
        // made since the kill are then deleted, and changed or deleted ones written back.
        server.Dispose();
        World.Dispose();
        if (filesAtKill == null) return;
        foreach (var file in FindFilesExceptStore()) File.Delete(file);
        foreach (var (file, bytes) in filesAtKill) File.WriteAllBytes(file, bytes);
    }

    /// <summary>
    /// The store is left out because it simulates its own crash. Contains looks at the whole path,
    /// so a neighbour such as player.db-wal is left out too. Files ending in .tmp are neither kept
    /// nor deleted.
    /// </summary>
    private string[] FindFilesExceptStore() => Array.FindAll(
        Directory.GetFiles(folder, "*", SearchOption.AllDirectories), static file => !file.Contains(StoreFileName) && !file.EndsWith(".tmp"));

    private void AssertNoLoggedErrors() => Assert.True(loggedErrors.Count == 0, string.Join('\n', loggedErrors));

    // ---- time

    public void Wait(float seconds)
    {
        World.RunForSeconds(seconds);
        AssertNoLoggedErrors();
    }

    public bool WaitUntil(Func<bool> condition, float timeoutSeconds)
    {
        // The condition is tested before the clock, so a timeout of 0 means one test with no time
        // passing. It is tested once more when the time is up, before false is returned.
        for (var endTime = World.Clock.RealTime + timeoutSeconds; !condition(); Wait(0.25f))
        {
            if (World.Clock.RealTime >= endTime) return false;
        }
        return true;
    }

    public void WaitUntilVisible(string objectName) => Assert.True(WaitUntil(() => IsVisible(objectName), 20), $"no {objectName}");

    /// <summary>Time in which nothing moves costs no frames.</summary>
    public void SkipTime(double seconds) => World.Clock.ShiftWallClock(TimeSpan.FromSeconds(seconds));

    // ---- eyes

    /// <summary>The window that keeps all touches from the rest.</summary>
    public Window? FrontWindow => World.RunInWorld(static () =>
    {
        // The point may hit a button or a text inside the window, so the walk goes up the parents.
        // A window that doesn't reach this point isn't found.
        SceneObject? topObject = Screen.Current.FindElementAt(new Vector2(360, 640));
        while (topObject is not (Window or null)) topObject = topObject.Parent;
        return topObject as Window;
    });

    public bool IsVisible(string objectName) => World.RunInWorld(() => ScreenInspector.ExplainWhyNotVisible(objectName)) == null;

    public bool CanTap(string objectName) => FindTouchPoint(objectName) != null;

    /// <summary>
    /// Several objects may share the name: buttons out of use are passed over, and the first object
    /// with a touch point counts. So CanTap can be false for something that IsVisible finds.
    /// </summary>
    private Vector2? FindTouchPoint(string objectName) => World.RunInWorld(() => ScreenInspector.FindByName(objectName)
        .Where(static sceneObject => sceneObject is not Button { IsUsable: false })
        .Select(static sceneObject => ScreenInspector.FindTouchPoint(sceneObject))
        .FirstOrDefault(static point => point != null));

    public string ReadText(string objectName) => string.Join('|', World.RunInWorld(() => ScreenInspector.GetVisibleTexts(objectName)));

    public bool ContainsText(string objectName, string expectedText) => ScreenInspector.ContainsText(ReadText(objectName), expectedText);

    /// <summary>The first number that it shows; 0 for none.</summary>
    public int ReadNumber(string objectName) =>
        NumberPattern().Match(ReadText(objectName)).Value.Where(char.IsDigit).Aggregate(0, static (sum, digit) => sum * 10 + (int)char.GetNumericValue(digit));

    public string ScreenDescription => World.RunInWorld(static () => string.Join('\n', ScreenInspector.DescribeTouchableObjects()));

    /// <summary>
    /// Grouping marks belong to the match: "1,250 coins" gives "1,250", and ReadNumber drops the
    /// comma and builds 1, 12, 125, 1250. Digits of other scripts match as well, and
    /// GetNumericValue gives their values.
    /// </summary>
    [GeneratedRegex(@"\d[\d,٬]*")]
    private static partial Regex NumberPattern();

    // ---- the finger

    private Vector2 lastTapPosition;

    /// <summary>When it is uncovered and has come to rest.</summary>
    public bool TryTap(string objectName, float timeoutSeconds = 0)
    {
        if (!WaitUntil(() => CanTap(objectName), timeoutSeconds)) return false;
        // Ends early when the object goes away; the result isn't needed, as the position is looked
        // up again below.
        WaitUntil(() => FindTouchPoint(objectName) is not { } position || World.RunInWorld(() => Screen.Current.AcceptsPressAt(position)), 1);
        var touchPoint = FindTouchPoint(objectName);
        // Positions a tenth of a second apart are compared, and less than 3 units counts as rest.
        // What still moves after 20 rounds, about two seconds, is tapped where it was last seen.
        for (var i = 0; i < 20; i++)
        {
            Wait(0.1f);
            if (FindTouchPoint(objectName) is not { } startTime) return false;
            var isStill = Vector2.Distance(startTime, touchPoint!.Value) < 3;
            touchPoint = startTime;
            if (isStill) break;
        }
        RunAction(objectName, SimulatedPointer.Tap(lastTapPosition = touchPoint!.Value));
        return true;
    }

    /// <summary>The second half of a double click, whatever lies there by now.</summary>
    public void TapSamePositionAgain(float delaySeconds)
    {
        Wait(delaySeconds);
        RunAction("and again", SimulatedPointer.Tap(lastTapPosition));
    }

    public void Tap(string objectName)
    {
        if (TryTap(objectName, 15)) return;
        // TryTap passes over buttons that aren't usable, so a touch point found here means that
        // the button is out of use.
        World.RunInWorld(() => Assert.Fail($"can't tap {objectName}: {(ScreenInspector.FindTouchPoint(objectName, out var reason) == null ? reason : "it is out of use")}"));
    }

    /// <summary>The finger is down in the very next frame, so it can't land on a window that the player hasn't seen.</summary>
    public void Drag(Vector2 from, Vector2 to)
    {
        const int Frames = 12;
        RecordAction("drag");
        World.Input.PostPointerPosition(from);
        World.Input.PostButton(PointerButton.Primary, true);
        // A float, so that frame / Frames isn't cut to 0: frame 6 gives 0.5. The last position,
        // which is the target, is posted after the last frame of the loop and handled in the Wait
        // below, together with the release.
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
        // One frame has to run between press and release, or the game would get both at once.
        World.RunFrame();
        World.Input.PostKey("Escape", false);
        Wait(0.5f);
    }

    public void RunScript(string scriptText)
    {
        var script = Engine.Script.Parse(scriptText, "steps");
        RunAction(scriptText, script.RunSteps());
        // Steps that have ended needn't have succeeded, so the reason is looked at afterwards.
        Assert.True(script.FailureReason == null, script.FailureReason);
    }

    public void RunAction(string description, IEnumerator steps)
    {
        // Recorded before it runs, so that a fault report also names the action that hung.
        RecordAction(description);
        var routine = World.RunInWorld(() => World.Coroutines.Start(steps));
        Assert.True(World.RunUntil(() => routine!.IsDone, 600), $"{description} doesn't end");
        AssertNoLoggedErrors();
    }

    public void RecordAction(string description)
    {
        // The 26th entry pushes out the first, which keeps fault reports short.
        if (RecentActions.Count == 25) RecentActions.Dequeue();
        RecentActions.Enqueue(description);
    }
}
