namespace Tarnvik.Social;

/// <summary>When the star tournament runs, in seconds of the <see cref="DeviceClock"/>. Whoever changes something saves.</summary>
public static class timer_turnoment_star
{
    /// <summary>Between one tournament and the next.</summary>
    public const int BreakSeconds = SecondsPerHour;

    internal const string IsRunningKey = "timer_on_turnoment_star", EndTimeKey = "end_Time_turnoment_star";

    private const int SecondsPerHour = 3600;
    private const string StartTimeKey = "start_Time_turnoment_star", DurationHoursKey = "total_Time_Tur1", TournamentCountKey = "turCounter";

    private static KeyValueStorage Store => World.Current.Store;

    /// <summary>Where nothing is stored, neither this nor <see cref="IsOver"/> holds.</summary>
    public static bool IsRunning => Store.GetText(IsRunningKey) == "true";

    public static bool IsOver => Store.GetText(IsRunningKey) == "false";

    public static long Start => DeviceClock.ReadStoredTime(StartTimeKey);
    public static long End => DeviceClock.ReadStoredTime(EndTimeKey);
    public static int DurationHours => Store.GetInt(DurationHoursKey);

    /// <summary>A short one to begin with, then by turns.</summary>
    public static int GetDurationHours(int earlierTournamentCount) => earlierTournamentCount == 0 ? 16 : earlierTournamentCount % 2 != 0 ? 46 : 66;

    public static void Begin(long now)
    {
        var earlierTournamentCount = Store.GetInt(TournamentCountKey);
        Store.Set(TournamentCountKey, earlierTournamentCount + 1);
        Store.Set(DurationHoursKey, GetDurationHours(earlierTournamentCount));
        DeviceClock.StoreTime(StartTimeKey, now);
        DeviceClock.StoreTime(EndTimeKey, now + DurationHours * SecondsPerHour);
        Store.Set(IsRunningKey, "true");
    }

    public static void Finish() => Store.Set(IsRunningKey, "false");

    /// <summary>Whole hours since the end.</summary>
    public static long cheghadr_az_payan_tur_gozashte(long now) => Store.HasKey(EndTimeKey) ? (now - End) / SecondsPerHour : 0;

    /// <summary>Minutes since the start. They stop at the end.</summary>
    public static int cheghadr_az_start_tur_gozashte(long now) => Store.HasKey(StartTimeKey) ? (int)((Math.Min(now, End) - Start) / 60) : 0;

    /// <summary>However far the clock was set back, a tournament has at most its length before it, and a rest its hour.</summary>
    public static void CorrectTimesAfterClockChange(long now)
    {
        if (IsRunning && now < Start)
        {
            DeviceClock.StoreTime(EndTimeKey, End - (Start - now));
            DeviceClock.StoreTime(StartTimeKey, now);
        }
        else if (IsOver && now < End) DeviceClock.StoreTime(EndTimeKey, now);
    }
}
