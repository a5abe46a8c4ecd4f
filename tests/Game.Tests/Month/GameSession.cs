/*
 * Plays the game on a store on disk and a local server, in time that the caller moves on, so that
 * a test can quit or kill it and start again in the same folder. Faults from the store, log,
 * assets and server gather in one list, which is checked after each wait and action and at Quit.
 * Taps look a thing up by name, let it settle and go through RunAction; drags and Escape post raw
 * input and end in Wait. A kill copies the files beside the store and Dispose puts them back, so
 * dispose of one session before opening the next on its folder.
 */
using System.Text.RegularExpressions;
using Tarnvik.Server;

namespace Tarnvik.Game.Tests.Month;

/// <summary>The game as it is shipped, from one start to its end, with all its files in one folder; and eyes and a finger for it.</summary>
internal sealed partial class GameSession : IDisposable
{
    private const string StoreFileName = "player.db";

    private readonly string folder;
    private readonly DiskStore store;
    private readonly LocalServer server;
    /// <summary>
    /// Filled by the callbacks set in the constructor and never emptied, so a single entry fails
    /// all later checks of the session.
    /// </summary>
    private readonly List<string> errors = [];

    /// <summary>The files beside the store as the kill has left them.</summary>
    private Dictionary<string, byte[]>? filesAtKill;

    public GameSession(string folder, DateTime now, int seed, int townSeed, int won = 0)
    {
        this.folder = folder;
        StartedAt = now;
        store = DiskStore.Open(Path.Combine(folder, StoreFileName), errors.Add);
        // A line of another level adds an empty list, so only those of level Error can fail the
        // test.
        var log = new LogBook { LineWritten = line => errors.AddRange(line.Level == LogLevel.Error ? [line.Text] : []) };
        World = new World(new WorldSetup
        {
            Seed = seed, StartsAt = now, Store = store, DataFolder = folder, Log = log, Assets = Assets.Open(AssetMode.NoPictures),
        });
        World.Assets.Warn = errors.Add;
        World.Web.WaitsForAnswers = true;
        server = LocalServer.For(World, townSeed, Path.Combine(folder, "town"));
        server.OnWarning = errors.Add;
        // Connected before the game starts, so that the server is in place for whatever the start
        // asks of it.
        server.Connect(World);
        TarnvikGame.Start(World, new LaunchOptions { WonLevels = won });
    }

    public World World { get; }
    public DateTime StartedAt { get; }
    public DateTime Now => World.Clock.LocalNow;
    public string SceneName => World.Scenes.ActiveName;

    /// <summary>The last things that the player did and met.</summary>
    public Queue<string> RecentActions { get; } = [];

    // ---- its end

    /// <summary>It was killed. It still runs, so that the player learns what was under way, but nothing of that stays on the disk.</summary>
    public bool IsKilled => filesAtKill != null;

    /// <summary>
    /// Only arms the crash. The files are copied when the store reports it, and until then Quit can
    /// still call it off.
    /// </summary>
    public void KillAfterSaves(int saves, Action killed)
    {
        store.SavesUntilCrash = saves;
        store.Crashed = () => RecordKill(killed);
    }

    public void Kill(Action killed)
    {
        // A second kill would replace the copy with files written after the first one.
        if (IsKilled) return;
        store.SavesUntilCrash = 0;
        RecordKill(killed);
    }

    private void RecordKill(Action killed)
    {
        // Set before the callback runs, so IsKilled is already true inside it.
        filesAtKill = FilesBesideStore().ToDictionary(static file => file, File.ReadAllBytes);
        killed();
    }

    public void Quit()
    {
        // Calls off a crash that was armed but has not come, so that it can't strike during an
        // orderly quit. After a kill the store is left crashed.
        if (!IsKilled) store.SavesUntilCrash = null;
        World.Quit();
        AssertNoErrors();
    }

    public void Dispose()
    {
        // Server and world go first, so that nothing they write while closing lands on top of the
        // restored files.
        server.Dispose();
        World.Dispose();
        // Without a kill the files stay as the session left them. After one, all are deleted
        // before the copies are written, or files made since the kill would survive.
        if (filesAtKill == null) return;
        foreach (var file in FilesBesideStore()) File.Delete(file);
        foreach (var (file, bytes) in filesAtKill) File.WriteAllBytes(file, bytes);
    }

    /// <summary>
    /// The whole path is searched for the store's name, so a neighbour such as player.db.bak is
    /// left out too.
    /// </summary>
    private string[] FilesBesideStore() => Array.FindAll(
        Directory.GetFiles(folder, "*", SearchOption.AllDirectories), static file => !file.Contains(StoreFileName) && !file.EndsWith(".tmp"));

    private void AssertNoErrors() => Assert.True(errors.Count == 0, string.Join('\n', errors));

    // ---- time

    public void Wait(float seconds)
    {
        World.Run(seconds);
        AssertNoErrors();
    }

    /// <summary>
    /// The condition is tested before the clock, so with 0 seconds it gets exactly one look and no
    /// time passes. Otherwise it is tested again after each quarter second, and each of those waits
    /// also checks for errors.
    /// </summary>
    public bool WaitUntil(Func<bool> condition, float seconds)
    {
        for (var end = World.Clock.RealTime + seconds; !condition(); Wait(0.25f))
        {
            if (World.Clock.RealTime >= end) return false;
        }
        return true;
    }

    public void WaitFor(string name) => Assert.True(WaitUntil(() => IsVisible(name), 20), $"no {name}");

    /// <summary>Time in which nothing moves costs no frames.</summary>
    public void SkipTime(double seconds) => World.Clock.ShiftWallClock(TimeSpan.FromSeconds(seconds));

    // ---- eyes

    /// <summary>The window that keeps all touches from the rest.</summary>
    public Window? FrontWindow => World.Do(static () =>
    {
        // Climbs from whatever lies at this one point to the nearest window around it; null if
        // there is none.
        SceneObject? top = Screen.Current.ElementAt(new Vector2(360, 640));
        while (top is not (Window or null)) top = top.Parent;
        return top as Window;
    });

    public bool IsVisible(string name) => World.Do(() => ScreenInspector.WhyNotVisible(name)) == null;

    public bool CanTap(string name) => TouchPointOf(name) != null;

    /// <summary>
    /// Buttons out of use are passed over, so a thing can be visible and still have no touch point.
    /// Of several things with the name, the first that can be touched counts.
    /// </summary>
    private Vector2? TouchPointOf(string name) => World.Do(() => ScreenInspector.FindByName(name)
        .Where(static thing => thing is not Button { IsUsable: false })
        .Select(static thing => ScreenInspector.TouchPointOf(thing))
        .FirstOrDefault(static place => place != null));

    public string TextOf(string name) => string.Join('|', World.Do(() => ScreenInspector.TextsOf(name)));

    public bool ContainsText(string name, string words) => ScreenInspector.ContainsText(TextOf(name), words);

    /// <summary>The first number that it shows; 0 for none.</summary>
    public int ReadNumber(string name) =>
        NumberPattern().Match(TextOf(name)).Value.Where(char.IsDigit).Aggregate(0, static (sum, digit) => sum * 10 + (int)char.GetNumericValue(digit));

    public string ScreenDescription => World.Do(static () => string.Join('\n', ScreenInspector.DescribeVisible()));

    /// <summary>
    /// Takes a run of digits with its grouping commas, Latin or Arabic. From "1,250|30" it takes
    /// "1,250", since the bar that TextOf puts between texts ends the run, and ReadNumber drops the
    /// comma to get 1250.
    /// </summary>
    [GeneratedRegex(@"\d[\d,٬]*")]
    private static partial Regex NumberPattern();

    // ---- the finger

    private Vector2 lastTapPosition;

    /// <summary>When it is uncovered and has come to rest.</summary>
    public bool TryTap(string name, float patience = 0)
    {
        if (!WaitUntil(() => CanTap(name), patience)) return false;
        // The result is ignored: after a second the tap goes ahead anyway.
        WaitUntil(() => TouchPointOf(name) is not { } one || World.Do(() => Screen.Current.AcceptsPressAt(one)), 1);
        var place = TouchPointOf(name);
        for (var i = 0; i < 20; i++)
        {
            Wait(0.1f);
            if (TouchPointOf(name) is not { } now) return false;
            // Less than 3 units between two looks a tenth of a second apart counts as rest. A
            // thing that moves 10 and then 2 is tapped after the second look, at its newest place.
            // One that never rests is tapped after 20 looks, one that vanishes is not tapped at
            // all.
            var isStill = Vector2.Distance(now, place!.Value) < 3;
            place = now;
            if (isStill) break;
        }
        RunAction(name, SimulatedPointer.Tap(lastTapPosition = place!.Value));
        return true;
    }

    /// <summary>The second half of a double click, whatever lies there by now.</summary>
    public void TapAgain(float after)
    {
        Wait(after);
        RunAction("and again", SimulatedPointer.Tap(lastTapPosition));
    }

    public void Tap(string name)
    {
        if (TryTap(name, 15)) return;
        // A touch point found here means that only the button's own state stopped the tap, hence
        // the second wording.
        World.Do(() => Assert.Fail($"can't tap {name}: {(ScreenInspector.TouchPointOf(name, out var reason) == null ? reason : "it is out of use")}"));
    }

    /// <summary>The finger is down in the very next frame, so it can't land on a window that the player hasn't seen.</summary>
    public void Drag(Vector2 from, Vector2 to)
    {
        const int Frames = 12;
        RecordAction("drag");
        World.Input.PostPointer(from);
        World.Input.PostButton(PointerButton.Primary, true);
        // The counter is a float so that the division keeps its fraction: the pointer goes 1/12 of
        // the way, then 2/12, up to the end.
        for (var frame = 1f; frame <= Frames; frame++)
        {
            World.Step();
            World.Input.PostPointer(Vector2.Lerp(from, to, frame / Frames));
        }
        // The last position and the release are posted without a frame between them; the short
        // wait lets the game take them in.
        World.Input.PostButton(PointerButton.Primary, false);
        Wait(0.05f);
    }

    public void PressEscape()
    {
        RecordAction("Escape");
        World.Input.PostKey("Escape", true);
        // One frame must pass with the key down before it is released.
        World.Step();
        World.Input.PostKey("Escape", false);
        Wait(0.5f);
    }

    public void RunScript(string steps)
    {
        var script = Engine.Script.Read(steps, "steps");
        RunAction(steps, script.Run());
        Assert.True(script.Failure == null, script.Failure);
    }

    public void RunAction(string what, IEnumerator deed)
    {
        // Recorded before it runs, so that an action that fails or hangs is already the last in
        // RecentActions.
        RecordAction(what);
        var routine = World.Do(() => World.Coroutines.Start(deed));
        Assert.True(World.RunUntil(() => routine!.Done, 600), $"{what} doesn't end");
        AssertNoErrors();
    }

    public void RecordAction(string deed)
    {
        // Drops the oldest first, so the queue never holds more than 25.
        if (RecentActions.Count == 25) RecentActions.Dequeue();
        RecentActions.Enqueue(deed);
    }
}
