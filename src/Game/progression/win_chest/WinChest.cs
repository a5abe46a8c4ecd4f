namespace Tarnvik.Progression;

/// <summary>A chest that opens for enough new wins within a period. The caller saves what is changed here.</summary>
public sealed record WinChest
{
    public static readonly ChestKind Kind = new("SandughBordZamandar", "motavayeSandugh", "صندوق برد", "chest_timed");

    private const string WinsKey = "tedadbord_dar_timeTaiinSHode", OpenKey = "SandughBordZamandar_open", EndKey = "SandughBordZamandar_end";

    private static readonly SettingsFile<WinChest> settings = new("WinChest");

    public bool sandughBordZ_active { get; init; }

    /// <summary>The wins that open it.</summary>
    public int sandughBordZ_tedadBordLazem { get; init; } = 10;

    public int Hours { get; init; } = 24;

    public static WinChest Rules => settings.Value;
    public static int Wins => Store.Int(WinsKey);
    public static bool IsOpen => Store.Int(OpenKey) != 0;
    public static bool HasBegun => Store.Has(EndKey);
    public static long SecondsLeft => DeviceClock.Until(DeviceClock.ReadStoredTime(EndKey));

    /// <summary>The time is over, and the wins were too few. An open chest waits for ever.</summary>
    public static bool sandughBordZ_etmamTime => !IsOpen && SecondsLeft == 0;

    private static Store Store => World.Current.Store;

    /// <summary>Empty, with a whole period before it.</summary>
    public static void StartPeriod()
    {
        Store.Set(WinsKey, 0);
        Store.Set(OpenKey, 0);
        DeviceClock.StoreTime(EndKey, DeviceClock.Now + Rules.Hours * 3600L);
    }

    public static void CountWin()
    {
        if (!Rules.sandughBordZ_active || IsOpen || SecondsLeft == 0) return;
        Store.Set(WinsKey, Wins + 1);
        if (Wins >= Rules.sandughBordZ_tedadBordLazem) Store.Set(OpenKey, 1);
    }

    /// <summary>The bar has four stages; 0 is empty.</summary>
    public static int BarStage(int wins, int needed) => (wins * 0.1f / (needed * 0.1f)) switch
    {
        0 => 0,
        < 0.25f => 1,
        < 0.45f => 2,
        < 0.65f => 3,
        _ => 4,
    };
}
