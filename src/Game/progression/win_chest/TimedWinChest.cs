namespace Tarnvik.Progression;

/// <summary>
/// A chest that opens if the player wins enough new levels within a certain time. Code that changes the chest's state must save the storage afterwards.
/// </summary>
public sealed record TimedWinChest
{
    public static readonly ChestKind Kind = new("SandughBordZamandar", "motavayeSandugh", "صندوق برد", "chest_timed");

    private const string WinCountKey = "tedadbord_dar_timeTaiinSHode", IsOpenKey = "SandughBordZamandar_open", PeriodEndKey = "SandughBordZamandar_end";

    private static readonly SettingsFile<TimedWinChest> settings = new("WinChest");

    public bool sandughBordZ_active { get; init; }

    /// <summary>The number of wins that the player needs to open the chest.</summary>
    public int sandughBordZ_tedadBordLazem { get; init; } = 10;

    public int Hours { get; init; } = 24;

    public static TimedWinChest CurrentSettings => settings.Value;
    public static int WinCount => Storage.GetInt(WinCountKey);
    public static bool IsOpen => Storage.GetInt(IsOpenKey) != 0;
    public static bool HasPeriodBegun => Storage.HasKey(PeriodEndKey);
    public static long RemainingSeconds => DeviceClock.GetSecondsUntil(DeviceClock.ReadStoredTime(PeriodEndKey));

    /// <summary>
    /// True if the time has run out before the player has won enough levels. Once the chest is open, the player can take the reward at any time.
    /// </summary>
    public static bool sandughBordZ_etmamTime => !IsOpen && RemainingSeconds == 0;

    private static KeyValueStorage Storage => World.Current.Storage;

    public static void StartWinCountingPeriod()
    {
        Storage.Set(WinCountKey, 0);
        Storage.Set(IsOpenKey, 0);
        DeviceClock.StoreTime(PeriodEndKey, DeviceClock.Now + CurrentSettings.Hours * 3600L);
    }

    public static void CountWin()
    {
        if (!CurrentSettings.sandughBordZ_active || IsOpen || RemainingSeconds == 0) return;
        Storage.Set(WinCountKey, WinCount + 1);
        if (WinCount >= CurrentSettings.sandughBordZ_tedadBordLazem) Storage.Set(IsOpenKey, 1);
    }

    /// <summary>
    /// Returns how many of the progress bar's five segments are filled, from 0 to 4. The fifth segment is filled only when the chest is open.
    /// </summary>
    public static int CountFilledBarSegments(int winCount, int requiredWins) => (winCount * 0.1f / (requiredWins * 0.1f)) switch
    {
        0 => 0,
        < 0.25f => 1,
        < 0.45f => 2,
        < 0.65f => 3,
        _ => 4,
    };
}
