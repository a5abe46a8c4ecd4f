namespace Tarnvik.Engine;

/// <summary>How a world is set up. What is left out is the quiet choice: no pictures, no sound device, a store in memory.</summary>
public sealed record WorldSetup
{
    public int Seed { get; init; } = 1;

    /// <summary>The local wall time at which a stepped world begins. None: the machine's own clock, as a window needs it.</summary>
    public DateTime? StartsAt { get; init; } = new DateTime(2026, 1, 1, 12, 0, 0);

    public Store? Store { get; init; }
    public Assets? Assets { get; init; }
    public LogBook? Log { get; init; }

    /// <summary>A folder for the game's own files; a stepped world gets one of its own when first asked.</summary>
    public string? DataFolder { get; init; }
}

/// <summary>
/// One running game: its scenes, objects, clocks, random numbers, store and log. Worlds never see each other.
/// Whoever calls into a world enters it first (<see cref="Enter"/>); code inside then reaches it as <see cref="Current"/>.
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

    /// <summary>Random numbers that decide something in the game.</summary>
    public RandomStream GameRandom { get; }

    /// <summary>Random numbers for what is only seen or heard: drawing more or fewer of them changes no game.</summary>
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

    /// <summary>Does something inside the world, for those who stand outside.</summary>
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
        // A world of its own repeats in this, too.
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

    /// <summary>While it lives, this thread is inside the world. Never held across an await.</summary>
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
