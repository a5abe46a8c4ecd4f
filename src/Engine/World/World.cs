namespace Tarnvik.Engine;

/// <summary>Settings for a new <see cref="World"/>. The defaults suit tests: a simulated clock, no images, and a store in memory.</summary>
public sealed record WorldSetup
{
    public int Seed { get; init; } = 1;

    /// <summary>The local time at which the simulated wall clock starts. Null to use the computer's clock, as when a player plays.</summary>
    public DateTime? StartsAt { get; init; } = new DateTime(2026, 1, 1, 12, 0, 0);

    public Store? Store { get; init; }
    public Assets? Assets { get; init; }
    public LogBook? Log { get; init; }

    /// <summary>The folder for the game's files. If null, a temporary one is created on first use and deleted with the world.</summary>
    public string? DataFolder { get; init; }
}

/// <summary>
/// One running game with its own scenes, clock, random numbers, store and log. Several worlds can run independently in one process.
/// Code outside a world must call <see cref="Enter"/> first. Game code then finds its world in <see cref="Current"/>.
/// </summary>
public sealed partial class World : IDisposable
{
    private const int FirstEntityId = 100_000;

    [ThreadStatic] private static World? current;

    private object?[] slots = [];
    private int lastId = FirstEntityId;
    private string? dataFolder;
    private string? deviceId;
    private readonly bool ownsDataFolder;
    private readonly int seed;

    public World(WorldSetup? setup = null)
    {
        setup ??= new WorldSetup();
        using var _ = Enter();
        Log = setup.Log ?? new LogBook();
        Clock = new Clock(setup.StartsAt);
        GameRandom = new RandomStream((ulong)setup.Seed);
        CosmeticRandom = new RandomStream((ulong)setup.Seed ^ 0x5EED_DEC0_0000_0000);
        Store = setup.Store ?? new Store();
        Assets = setup.Assets ?? Assets.Empty();
        seed = setup.Seed;
        dataFolder = setup.DataFolder;
        ownsDataFolder = dataFolder == null;
        Coroutines = new Coroutines();
        Tweens = new Tweens();
        Input = new Input();
        Sound = new SoundPlayer(Assets);
        Web = new Web();
        Scenes = new Scenes(this);
        Stage = new Stage(this);
    }

    public static World Current => current ?? throw new InvalidOperationException("No world is entered on this thread.");

    public Clock Clock { get; }
    public LogBook Log { get; }
    public Scenes Scenes { get; }
    public Stage Stage { get; }
    public Store Store { get; }
    public Assets Assets { get; }

    /// <summary>Random numbers that affect gameplay.</summary>
    public RandomStream GameRandom { get; }

    /// <summary>Random numbers for visuals and sounds only. A separate stream, so that a change to an effect doesn't change any game.</summary>
    public RandomStream CosmeticRandom { get; }

    public Coroutines Coroutines { get; }
    public Tweens Tweens { get; }
    public Input Input { get; }
    public SoundPlayer Sound { get; }
    public Web Web { get; }
    public Platform Platform { get; set; } = new();

    public string DataFolder => dataFolder ??= Directory.CreateTempSubdirectory("tarnvik-").FullName;

    /// <summary>32 hexadecimal digits that stay the same for this player on this machine.</summary>
    public string DeviceId => deviceId ??= FindDeviceId();

    public Scope Enter() => new(this);

    /// <summary>Enters the world for the duration of the action.</summary>
    public void Do(Action action)
    {
        using var _ = Enter();
        action();
    }

    public T Do<T>(Func<T> action)
    {
        using var _ = Enter();
        return action();
    }

    internal int NextId() => ++lastId;

    internal ref object? Slot(int index)
    {
        if (index >= slots.Length) Array.Resize(ref slots, Math.Max(64, index * 2));
        return ref slots[index];
    }

    private string FindDeviceId()
    {
        var file = Path.Combine(DataFolder, "device");
        if (File.Exists(file) && SafeFile.Read(file).Trim() is { Length: 32 } known) return known;
        // A temporary folder loses the id. Derive it from the seed, so that tests and scripts get the same one in each run.
        var numbers = new RandomStream((ulong)seed);
        var made = ownsDataFolder ? $"{numbers.Next():x16}{numbers.Next():x16}" : Guid.NewGuid().ToString("N");
        SafeFile.Write(file, made);
        return made;
    }

    public void Dispose()
    {
        using (Enter())
        {
            Scenes.Clear();
            Coroutines.StopAll(null);
            Web.Dispose();
            Stage.Dispose();
            Store.Dispose();
        }
        if (ownsDataFolder && dataFolder != null && Directory.Exists(dataFolder)) Directory.Delete(dataFolder, recursive: true);
    }

    /// <summary>Makes a world the <see cref="Current"/> one of this thread until the scope is disposed. Must not be held across an await.</summary>
    public readonly ref struct Scope
    {
        private readonly World? outer;

        internal Scope(World world)
        {
            outer = current;
            current = world;
        }

        public void Dispose() => current = outer;
    }
}
