namespace Tarnvik.Engine;

/// <summary>
/// Settings for a new <see cref="World"/>. The defaults suit tests: a simulated clock, no images, and a saved game that exists only in memory.
/// </summary>
public sealed record WorldOptions
{
    public int RandomSeed { get; init; } = 1;

    /// <summary>The start time of the simulated wall clock. Null in normal play, where the game uses the computer's clock.</summary>
    public DateTime? ClockStartTime { get; init; } = new DateTime(2026, 1, 1, 12, 0, 0);

    public KeyValueStorage? Storage { get; init; }
    public Assets? Assets { get; init; }
    public WorldLog? Log { get; init; }

    /// <summary>The folder for the game's files. If null, a temporary folder is created on first use and deleted when the world is disposed.</summary>
    public string? DataFolder { get; init; }
}

/// <summary>One running game with its own scenes, clock and saved data. Several games can run in one process.</summary>
public sealed partial class World : IDisposable
{
    /// <summary>
    /// Entity IDs start above all colour numbers, because a piece without a colour uses its entity ID as its colour number and must match no other piece.
    /// </summary>
    private const int FirstEntityId = 100_000;

    [ThreadStatic] private static World? current;

    private object?[] perWorldValues = [];
    private int lastEntityId = FirstEntityId;
    private string? dataFolder;
    private string? deviceId;
    private readonly bool isDataFolderTemporary;
    private readonly int seed;

    public World(WorldOptions? setup = null)
    {
        setup ??= new WorldOptions();
        using var _ = Enter();
        Log = setup.Log ?? new WorldLog();
        Clock = new Clock(setup.ClockStartTime);
        GameplayRandom = new RandomStream((ulong)setup.RandomSeed);
        EffectsRandom = new RandomStream((ulong)setup.RandomSeed ^ 0x5EED_DEC0_0000_0000);
        Storage = setup.Storage ?? new KeyValueStorage();
        Assets = setup.Assets ?? Assets.CreateEmpty();
        seed = setup.RandomSeed;
        dataFolder = setup.DataFolder;
        isDataFolderTemporary = dataFolder == null;
        Coroutines = new CoroutineRunner();
        Tweens = new TweenRunner();
        Input = new Input();
        SoundPlayer = new SoundPlayer(Assets);
        WebRequests = new WebRequestQueue();
        Scenes = new SceneManager(this);
        WorldRenderer = new WorldRenderer(this);
    }

    public static World Current => current ?? throw new InvalidOperationException("No world is entered on this thread.");

    public Clock Clock { get; }
    public WorldLog Log { get; }
    public SceneManager Scenes { get; }
    public WorldRenderer WorldRenderer { get; }
    public KeyValueStorage Storage { get; }
    public Assets Assets { get; }

    public RandomStream GameplayRandom { get; }

    /// <summary>
    /// Random numbers for everything outside the gameplay, such as visuals and sounds. Separate from <see cref="GameplayRandom"/>, so that a new effect
    /// doesn't change which pieces a level gets.
    /// </summary>
    public RandomStream EffectsRandom { get; }

    public CoroutineRunner Coroutines { get; }
    public TweenRunner Tweens { get; }
    public Input Input { get; }
    public SoundPlayer SoundPlayer { get; }
    public WebRequestQueue WebRequests { get; }
    public Platform Platform { get; set; } = new();

    public string DataFolder => dataFolder ??= Directory.CreateTempSubdirectory("tarnvik-").FullName;

    /// <summary>32 hexadecimal digits that stay the same for this player on this machine.</summary>
    public string DeviceId => deviceId ??= LoadOrCreateDeviceId();

    /// <summary>
    /// Makes this world the <see cref="Current"/> one until the returned scope is disposed. Tests and other code outside the game must call this first.
    /// </summary>
    public WorldScope Enter() => new(this);

    public void RunAsCurrentWorld(Action action)
    {
        using var _ = Enter();
        action();
    }

    public T RunAsCurrentWorld<T>(Func<T> action)
    {
        using var _ = Enter();
        return action();
    }

    internal int CreateEntityId() => ++lastEntityId;

    internal ref object? GetPerWorldValue(int index)
    {
        if (index >= perWorldValues.Length) Array.Resize(ref perWorldValues, Math.Max(64, index * 2));
        return ref perWorldValues[index];
    }

    private string LoadOrCreateDeviceId()
    {
        var file = Path.Combine(DataFolder, "device");
        if (File.Exists(file) && CrashSafeFile.Read(file).Trim() is { Length: 32 } savedId && savedId.All(char.IsAsciiLetterOrDigit)) return savedId;
        // Most tests and scripts use a temporary folder. For them, derive the device ID from the seed, so that it is the same in each run.
        var numbers = new RandomStream((ulong)seed);
        var newId = isDataFolderTemporary ? $"{numbers.NextULong():x16}{numbers.NextULong():x16}" : Guid.NewGuid().ToString("N");
        CrashSafeFile.Write(file, newId);
        return newId;
    }

    public void Dispose()
    {
        using (Enter())
        {
            Scenes.Clear();
            Coroutines.StopAllOwnedBy(null);
            WebRequests.Dispose();
            WorldRenderer.Dispose();
            Storage.Dispose();
        }
        if (isDataFolderTemporary && dataFolder != null && Directory.Exists(dataFolder)) Directory.Delete(dataFolder, recursive: true);
    }

    /// <summary>
    /// Sets the <see cref="Current"/> world of this thread, and restores the previous world when disposed. This is a ref struct, so that it can't be kept
    /// across an await, which may switch threads.
    /// </summary>
    public readonly ref struct WorldScope
    {
        private readonly World? previousWorld;

        internal WorldScope(World world)
        {
            previousWorld = current;
            current = world;
        }

        public void Dispose() => current = previousWorld;
    }
}
