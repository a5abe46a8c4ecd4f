using System.Text.RegularExpressions;
using Tarnvik.Server;

namespace Tarnvik.Game.Tests.Month;

/// <summary>The game as it is shipped, from one start to its end, with all its files in one folder; and eyes and a finger for it.</summary>
internal sealed partial class Sitting : IDisposable
{
    private const string StoreName = "player.db";

    private readonly string folder;
    private readonly DiskStore store;
    private readonly LocalServer server;
    private readonly List<string> errors = [];

    /// <summary>The files beside the store as the kill has left them.</summary>
    private Dictionary<string, byte[]>? remains;

    public Sitting(string folder, DateTime now, int seed, int townSeed, int won = 0)
    {
        this.folder = folder;
        Began = now;
        store = DiskStore.Open(Path.Combine(folder, StoreName), errors.Add);
        var log = new LogBook { Written = line => errors.AddRange(line.Level == LogLevel.Error ? [line.Text] : []) };
        World = new World(new WorldSetup
        {
            Seed = seed, StartsAt = now, Store = store, DataFolder = folder, Log = log, Assets = Assets.Open(AssetMode.NoPictures),
        });
        World.Assets.Warn = errors.Add;
        World.Web.Immediate = true;
        server = LocalServer.For(World, townSeed, Path.Combine(folder, "town"));
        server.Warns = errors.Add;
        server.Connect(World);
        TarnvikGame.Start(World, new LaunchOptions { Won = won });
    }

    public World World { get; }
    public DateTime Began { get; }
    public DateTime Now => World.Clock.LocalNow;
    public string Scene => World.Scenes.ActiveName;

    /// <summary>The last things that the player did and met.</summary>
    public Queue<string> Trail { get; } = [];

    // ---- its end

    /// <summary>It was killed. It still runs, so that the player learns what was under way, but nothing of that stays on the disk.</summary>
    public bool IsDead => remains != null;

    public void KillAfter(int saves, Action killed)
    {
        store.SavesUntilDeath = saves;
        store.Died = () => Die(killed);
    }

    public void Kill(Action killed)
    {
        if (IsDead) return;
        store.SavesUntilDeath = 0;
        Die(killed);
    }

    private void Die(Action killed)
    {
        remains = OtherFiles().ToDictionary(static file => file, File.ReadAllBytes);
        killed();
    }

    public void Quit()
    {
        if (!IsDead) store.SavesUntilDeath = null;
        World.Quit();
        CheckLog();
    }

    public void Dispose()
    {
        server.Dispose();
        World.Dispose();
        if (remains == null) return;
        foreach (var file in OtherFiles()) File.Delete(file);
        foreach (var (file, bytes) in remains) File.WriteAllBytes(file, bytes);
    }

    private string[] OtherFiles() => Array.FindAll(
        Directory.GetFiles(folder, "*", SearchOption.AllDirectories), static file => !file.Contains(StoreName) && !file.EndsWith(".tmp"));

    private void CheckLog() => Assert.True(errors.Count == 0, string.Join('\n', errors));

    // ---- time

    public void Wait(float seconds)
    {
        World.Run(seconds);
        CheckLog();
    }

    public bool Await(Func<bool> condition, float seconds)
    {
        for (var end = World.Clock.RealTime + seconds; !condition(); Wait(0.25f))
        {
            if (World.Clock.RealTime >= end) return false;
        }
        return true;
    }

    public void Expect(string name) => Assert.True(Await(() => Shows(name), 20), $"no {name}");

    /// <summary>Time in which nothing moves costs no frames.</summary>
    public void Idle(double seconds) => World.Clock.Turn(TimeSpan.FromSeconds(seconds));

    // ---- eyes

    /// <summary>The window that keeps all touches from the rest.</summary>
    public Window? Front => World.Do(static () =>
    {
        SceneObject? top = Screen.Current.TargetAt(new Vector2(360, 640));
        while (top is not (Window or null)) top = top.Parent;
        return top as Window;
    });

    public bool Shows(string name) => World.Do(() => ScriptEyes.WhyUnseen(name)) == null;

    public bool Offers(string name) => PlaceOf(name) != null;

    private Vector2? PlaceOf(string name) => World.Do(() => ScriptEyes.Named(name)
        .Where(static thing => thing is not Button { IsUsable: false })
        .Select(static thing => ScriptEyes.MiddleOf(thing))
        .FirstOrDefault(static place => place != null));

    public string Text(string name) => string.Join('|', World.Do(() => ScriptEyes.TextsOf(name)));

    public bool Says(string name, string words) => ScriptEyes.Says(Text(name), words);

    /// <summary>The first number that it shows; 0 for none.</summary>
    public int Number(string name) =>
        Digits().Match(Text(name)).Value.Where(char.IsDigit).Aggregate(0, static (sum, digit) => sum * 10 + (int)char.GetNumericValue(digit));

    public string Sight => World.Do(static () => string.Join('\n', ScriptEyes.Inventory()));

    [GeneratedRegex(@"\d[\d,٬]*")]
    private static partial Regex Digits();

    // ---- the finger

    private Vector2 lastTap;

    /// <summary>When it is uncovered and has come to rest.</summary>
    public bool TryTap(string name, float patience = 0)
    {
        if (!Await(() => Offers(name), patience)) return false;
        Await(() => PlaceOf(name) is not { } one || World.Do(() => Screen.Current.TakesPress(one)), 1);
        var place = PlaceOf(name);
        for (var i = 0; i < 20; i++)
        {
            Wait(0.1f);
            if (PlaceOf(name) is not { } now) return false;
            var isStill = Vector2.Distance(now, place!.Value) < 3;
            place = now;
            if (isStill) break;
        }
        Perform(name, Finger.Tap(lastTap = place!.Value));
        return true;
    }

    /// <summary>The second half of a double click, whatever lies there by now.</summary>
    public void TapAgain(float after)
    {
        Wait(after);
        Perform("and again", Finger.Tap(lastTap));
    }

    public void Tap(string name)
    {
        if (TryTap(name, 15)) return;
        World.Do(() => Assert.Fail($"can't tap {name}: {(ScriptEyes.MiddleOf(name, out var reason) == null ? reason : "it is out of use")}"));
    }

    /// <summary>The finger is down in the very next frame, so it can't land on a window that the player hasn't seen.</summary>
    public void Drag(Vector2 from, Vector2 to)
    {
        const int Frames = 12;
        Note("drag");
        World.Input.PostPointer(from);
        World.Input.PostButton(PointerButton.Primary, true);
        for (var frame = 1f; frame <= Frames; frame++)
        {
            World.Step();
            World.Input.PostPointer(Vector2.Lerp(from, to, frame / Frames));
        }
        World.Input.PostButton(PointerButton.Primary, false);
        Wait(0.05f);
    }

    public void Escape()
    {
        Note("Escape");
        World.Input.PostKey("Escape", true);
        World.Step();
        World.Input.PostKey("Escape", false);
        Wait(0.5f);
    }

    public void Script(string steps)
    {
        var script = Engine.Script.Read(steps, "steps");
        Perform(steps, script.Run());
        Assert.True(script.Failure == null, script.Failure);
    }

    public void Perform(string what, IEnumerator deed)
    {
        Note(what);
        var routine = World.Do(() => World.Routines.Start(deed));
        Assert.True(World.RunUntil(() => routine!.Done, 600), $"{what} doesn't end");
        CheckLog();
    }

    public void Note(string deed)
    {
        if (Trail.Count == 25) Trail.Dequeue();
        Trail.Enqueue(deed);
    }
}
