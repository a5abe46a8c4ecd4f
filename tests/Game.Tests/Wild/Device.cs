/*
 * Runs the game for one simulated player against a local server, and can stop it and start it
 * again as if on the same machine. Folder, disk, assets and server live as long as the device,
 * while World is replaced by each Restart. Every start builds a world with NewWorld and then goes
 * through Start, which connects the server before the game launches. Disk keeps written values
 * apart from merely changed ones, so a killed game loses the latter.
 */
using SkiaSharp;
using Tarnvik.Server;

namespace Tarnvik.Game.Tests.Wild;

/// <summary>One player's machine: the game that runs on it now, and what outlasts a start.</summary>
internal sealed class Device : IDisposable
{
    private readonly KeptFolder folder = new();
    private readonly Plan plan;
    private readonly Action<LogLine> hear;
    private readonly Assets assets;
    private readonly Disk disk = new();
    private Point pixels = (720, 1280);
    /// <summary>
    /// Added to the seed, so that each start has a random sequence of its own that still repeats:
    /// seed 40 gives 40, then 41, then 42.
    /// </summary>
    private int starts;

    public Device(Plan plan, Action<LogLine> hear)
    {
        this.plan = plan;
        this.hear = hear;
        assets = Assets.Open((plan.HasPictures ? AssetMode.Pictures1x : AssetMode.NoPictures) | AssetMode.Strict);
        foreach (var setting in plan.Settings.Select(static one => one.Split('.', 2)))
        {
            Assert.True(assets.Append($"settings/{setting[0]}", setting[1]));
        }
        // Else each run would be another player.
        File.WriteAllText(Path.Combine(folder.Path, "device"), $"{plan.Seed:x32}");
        World = NewWorld(plan.StartsAt);
        Server = LocalServer.For(World, plan.Seed);
        Server.Warns = text => hear(new LogLine(LogLevel.Error, text));
        Start(plan.Launch);
        if (plan.Leads && Server.Town.GroupOf(disk.Text("code_GRP")) is { } group) TakeOver(group);
    }

    public World World { get; private set; }
    public LocalServer Server { get; }

    /// <param name="killed">Without a word, so that what wasn't saved is lost.</param>
    public void Restart(bool killed, TimeSpan later)
    {
        if (!killed) World.Quit();
        // Copied after a proper quit has had its chance to save, and before the old world is
        // disposed, so that nothing written while it goes down survives.
        var saved = disk.Saved.ToArray();
        var now = World.Clock.LocalNow + later;
        Settle();
        World.Dispose();
        disk.GoBackTo(saved);
        World = NewWorld(now);
        Start(new LaunchOptions());
    }

    /// <summary>The server works on a thread of its own: whoever touches it lets it finish first, or a run would not repeat.</summary>
    public void Settle() => World.Web.AwaitAnswers();

    public void Resize(Point size) => World.Do(() => Screen.Current.Pixels = pixels = size);

    public void Draw()
    {
        // Without pictures one pixel is enough to draw on, but the stage is still told the real
        // size.
        var size = plan.HasPictures ? pixels : (1, 1);
        using var surface = SKSurface.Create(new SKImageInfo((int)size.X, (int)size.Y, SKColorType.Rgba8888, SKAlphaType.Premul));
        World.Stage.Target(surface, null, pixels);
        World.Stage.Redraw();
        // The surface is disposed when this method ends, so the stage must let go of it first.
        World.Stage.Target(null, null, pixels);
    }

    public void Dispose()
    {
        Server.Dispose();
        World.Dispose();
        folder.Dispose();
    }

    private void TakeOver(TownGroup group)
    {
        // Before the player is added, or the loop would take the admin role away from them as
        // well.
        foreach (var member in Server.Town.Members(group)) member.Role = Role.Member;
        Server.Town.Add(new Citizen { Code = disk.Text("code_user"), GroupCode = group.Code, Role = Role.Admin });
        group.IsPrivate = true;
    }

    private World NewWorld(DateTime now) => new(new WorldSetup
    {
        Seed = plan.Seed + starts++, StartsAt = now, Store = disk, DataFolder = folder.Path, Assets = assets, Log = new LogBook { Written = hear },
    });

    private void Start(LaunchOptions options)
    {
        World.Web.Immediate = true;
        // The size belongs to a world's screen, so each new world has to be given the last one
        // again.
        Resize(pixels);
        Server.Connect(World);
        TarnvikGame.Start(World, options);
        PriceTags.Check(World, text => hear(new LogLine(LogLevel.Error, text)));
        // So that a kill straight after the start still finds what the launch has stored.
        disk.Save();
    }

    /// <summary>Knows what a real disk would hold, without its time.</summary>
    private sealed class Disk : Store
    {
        /// <summary>
        /// A null marks a deleted key, so that a deletion waits for Write just as a new value does.
        /// </summary>
        private readonly Dictionary<string, object?> unsaved = [];

        public Dictionary<string, object> Saved { get; } = [];

        /// <summary>
        /// Empties the store and writes that out, then puts the saved values back. If a=1 was saved
        /// and a=2 was not, a is 1 again. The argument must be a copy, since Saved itself is
        /// changed here.
        /// </summary>
        public void GoBackTo(KeyValuePair<string, object>[] saved)
        {
            foreach (var key in Keys.ToArray()) Delete(key);
            Write();
            foreach (var (key, value) in saved) Restore(key, Saved[key] = value);
        }

        protected override void Changed(string key, object? value) => unsaved[key] = value;

        protected override void Write()
        {
            foreach (var (key, value) in unsaved)
            {
                if (value == null) Saved.Remove(key);
                else Saved[key] = value;
            }
            unsaved.Clear();
        }
    }
}
