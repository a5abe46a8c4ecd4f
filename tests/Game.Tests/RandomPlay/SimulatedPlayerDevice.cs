using SkiaSharp;
using Tarnvik.Server;

namespace Tarnvik.Game.Tests.RandomPlay;

/// <summary>The device of one player: the running game, and everything that remains when the game is restarted, such as its files.</summary>
internal sealed class SimulatedPlayerDevice : IDisposable
{
    private readonly TemporaryFolder dataFolder = new();
    private readonly RandomGameSetup setup;
    private readonly Action<LogLine> onLogLine;
    private readonly Assets assets;
    private readonly SimulatedDisk simulatedDisk = new();
    private Point screenSize = (720, 1280);
    private int gameStartCount;

    public SimulatedPlayerDevice(RandomGameSetup setup, Action<LogLine> onLogLine)
    {
        this.setup = setup;
        this.onLogLine = onLogLine;
        assets = Assets.Open((setup.ShouldLoadImages ? AssetLoadingMode.Images1x : AssetLoadingMode.NoImages) | AssetLoadingMode.ThrowIfMissing);
        foreach (var setting in setup.Settings.Select(static candidate => candidate.Split('.', 2)))
        {
            Assert.True(assets.AppendLineInMemory($"settings/{setting[0]}", setting[1]));
        }
        // Use a fixed device identifier, because a random one would create a different player in each run.
        File.WriteAllText(Path.Combine(dataFolder.Path, "device"), $"{setup.Seed:x32}");
        World = CreateWorld(setup.StartsAt);
        Server = LocalServer.CreateForGame(World, setup.Seed);
        Server.OnWarning = text => onLogLine(new LogLine(LogLevel.Error, text));
        StartGame(setup.Launch);
        if (setup.IsGroupAdmin && Server.State.FindGroup(simulatedDisk.GetText("code_GRP")) is { } group) MakePlayerAdmin(group);
    }

    public World World { get; private set; }
    public LocalServer Server { get; }

    /// <param name="isCrash">True to end the game without notice. It then loses everything that wasn't saved.</param>
    public void Restart(bool isCrash, TimeSpan timeUntilRestart)
    {
        if (!isCrash) World.NotifyQuitAndSave();
        var savedValues = simulatedDisk.SavedValues.ToArray();
        var restartTime = World.Clock.LocalTime + timeUntilRestart;
        WaitForServerResponses();
        World.Dispose();
        simulatedDisk.RestoreSavedValues(savedValues);
        World = CreateWorld(restartTime);
        StartGame(new LaunchOptions());
    }

    /// <summary>
    /// Waits until the server, which runs on its own thread, has answered all requests. Call this before changing the server's data, so that the same seed
    /// always gives the same results.
    /// </summary>
    public void WaitForServerResponses() => World.WebRequests.WaitForAllResponses();

    public void ResizeScreen(Point size) => World.RunAsCurrentWorld(() => Screen.Current.SizeInPixels = screenSize = size);

    public void DrawFrame()
    {
        var size = setup.ShouldLoadImages ? screenSize : (1, 1);
        using var surface = SKSurface.Create(new SKImageInfo((int)size.X, (int)size.Y, SKColorType.Rgba8888, SKAlphaType.Premul));
        World.WorldRenderer.SetSurface(surface, null, screenSize);
        World.WorldRenderer.Redraw();
        World.WorldRenderer.SetSurface(null, null, screenSize);
    }

    public void Dispose()
    {
        Server.Dispose();
        World.Dispose();
        dataFolder.Dispose();
    }

    private void MakePlayerAdmin(PlayerGroup group)
    {
        foreach (var member in Server.State.GetMembers(group)) member.Role = GroupRole.Member;
        Server.State.AddPlayer(new ServerPlayer { Code = simulatedDisk.GetText("code_user"), GroupCode = group.Code, Role = GroupRole.Admin });
        group.IsPrivate = true;
    }

    private World CreateWorld(DateTime startTime) => new(new WorldOptions
    {
        RandomSeed = setup.Seed + gameStartCount++, ClockStartTime = startTime, Storage = simulatedDisk, DataFolder = dataFolder.Path, Assets = assets,
        Log = new WorldLog { OnLineWritten = onLogLine },
    });

    private void StartGame(LaunchOptions options)
    {
        World.WebRequests.WaitsForResponsesInEachFrame = true;
        ResizeScreen(screenSize);
        Server.ConnectGame(World);
        GameLauncher.Start(World, options);
        SpendingButtonCheck.ReportSpendingButtonsWithoutHasCost(World, text => onLogLine(new LogLine(LogLevel.Error, text)));
        simulatedDisk.Save();
    }

    /// <summary>Simulates the disk in memory, which is faster. Remembers which values would remain on a real disk after a crash.</summary>
    private sealed class SimulatedDisk : KeyValueStorage
    {
        private readonly Dictionary<string, object?> unsavedValues = [];

        public Dictionary<string, object> SavedValues { get; } = [];

        public void RestoreSavedValues(KeyValuePair<string, object>[] savedValues)
        {
            foreach (var key in Keys.ToArray()) DeleteKey(key);
            WriteChanges();
            foreach (var (key, value) in savedValues) RestoreSavedValue(key, SavedValues[key] = value);
        }

        protected override void OnValueChanged(string key, object? value) => unsavedValues[key] = value;

        protected override void WriteChanges()
        {
            foreach (var (key, value) in unsavedValues)
            {
                if (value == null) SavedValues.Remove(key);
                else SavedValues[key] = value;
            }
            unsavedValues.Clear();
        }
    }
}
