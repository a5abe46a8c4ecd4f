/*
 * Runs one game after another on the same simulated machine. The folder, the disk, the assets and
 * the server live as long as the device, while World is replaced at each Restart. The constructor
 * and Restart both go through CreateWorld and then StartGame, which connects the server to the new
 * world and starts the game there. SimulatedDisk keeps written values apart from unwritten ones,
 * so that a restart brings back only what was written.
 */
using SkiaSharp;
using Tarnvik.Server;

namespace Tarnvik.Game.Tests.Wild;

/// <summary>One player's machine: the game that runs on it now, and what outlasts a start.</summary>
internal sealed class TestDevice : IDisposable
{
    private readonly TemporaryFolder folder = new();
    private readonly RandomGameSetup setup;
    private readonly Action<LogLine> onLogLine;
    private readonly Assets assets;
    private readonly SimulatedDisk disk = new();
    private Point screenSize = (720, 1280);
    private int startCount;

    public TestDevice(RandomGameSetup plan, Action<LogLine> hear)
    {
        this.setup = plan;
        this.onLogLine = hear;
        assets = Assets.Open((plan.HasImages ? AssetMode.Pictures1x : AssetMode.NoPictures) | AssetMode.Strict);
        // Splits at the first dot only: "Shop.price=1.5" adds the line "price=1.5" to
        // settings/Shop.
        foreach (var setting in plan.Settings.Select(static one => one.Split('.', 2)))
        {
            Assert.True(assets.AppendTextLine($"settings/{setting[0]}", setting[1]));
        }
        // Else each run would be another player.
        File.WriteAllText(Path.Combine(folder.Path, "device"), $"{plan.Seed:x32}");
        World = CreateWorld(plan.StartsAt);
        Server = LocalServer.For(World, plan.Seed);
        Server.OnWarning = text => hear(new LogLine(LogLevel.Error, text));
        StartGame(plan.Launch);
        if (plan.IsGroupAdmin && Server.Town.GroupOf(disk.Text("code_GRP")) is { } group) MakePlayerAdmin(group);
    }

    public World World { get; private set; }
    public LocalServer Server { get; }

    /// <param name="killed">Without a word, so that what wasn't saved is lost.</param>
    public void Restart(bool killed, TimeSpan later)
    {
        if (!killed) World.Quit();
        // Copied before the old world is disposed, so that whatever is written from here on
        // doesn't reach the next start.
        var saved = disk.Saved.ToArray();
        var now = World.Clock.LocalNow + later;
        WaitForServer();
        World.Dispose();
        disk.RestoreSaved(saved);
        World = CreateWorld(now);
        StartGame(new LaunchOptions());
    }

    /// <summary>The server works on a thread of its own: whoever touches it lets it finish first, or a run would not repeat.</summary>
    public void WaitForServer() => World.Web.AwaitAnswers();

    public void Resize(Point size) => World.Do(() => Screen.Current.PixelSize = screenSize = size);

    public void DrawFrame()
    {
        // Without pictures the surface is a single pixel, yet the stage is still told the full
        // screen size.
        var size = setup.HasImages ? screenSize : (1, 1);
        using var surface = SKSurface.Create(new SKImageInfo((int)size.X, (int)size.Y, SKColorType.Rgba8888, SKAlphaType.Premul));
        World.Stage.SetTarget(surface, null, screenSize);
        World.Stage.Redraw();
        // The surface is disposed when this method returns, so the stage must let go of it first.
        World.Stage.SetTarget(null, null, screenSize);
    }

    public void Dispose()
    {
        Server.Dispose();
        World.Dispose();
        folder.Dispose();
    }

    private void MakePlayerAdmin(TownGroup group)
    {
        // Demoted first, so that the player added next is the group's one admin.
        foreach (var member in Server.Town.Members(group)) member.Role = GroupRole.Member;
        Server.Town.Add(new Citizen { Code = disk.Text("code_user"), GroupCode = group.Code, Role = GroupRole.Admin });
        group.IsPrivate = true;
    }

    /// <summary>
    /// Each start gets the next seed, so 5 is followed by 6 and 7: the starts differ, but the run
    /// repeats.
    /// </summary>
    private World CreateWorld(DateTime now) => new(new WorldSetup
    {
        Seed = setup.Seed + startCount++, StartsAt = now, Store = disk, DataFolder = folder.Path, Assets = assets, Log = new LogBook { LineWritten = onLogLine },
    });

    private void StartGame(LaunchOptions options)
    {
        World.Web.WaitsForAnswers = true;
        Resize(screenSize);
        Server.Connect(World);
        TarnvikGame.Start(World, options);
        SpendingCheck.ReportUnmarkedSpending(World, text => onLogLine(new LogLine(LogLevel.Error, text)));
        // What the start itself stored counts as written, so a kill straight after it doesn't lose
        // that.
        disk.Save();
    }

    /// <summary>Knows what a real disk would hold, without its time.</summary>
    private sealed class SimulatedDisk : Store
    {
        private readonly Dictionary<string, object?> unsaved = [];

        public Dictionary<string, object> Saved { get; } = [];

        public void RestoreSaved(KeyValuePair<string, object>[] saved)
        {
            foreach (var key in Keys.ToArray()) Delete(key);
            // Writes the deletions out now; left waiting, their nulls would remove the restored
            // keys from Saved at the next write.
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
