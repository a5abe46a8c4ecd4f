namespace Tarnvik.Social;

/// <summary>When the star tournament runs, in seconds of the <see cref="DeviceClock"/>. Whoever changes something saves.</summary>
public static class timer_turnoment_star
{
    /// <summary>Between one tournament and the next.</summary>
    public const int BreakSeconds = SecondsPerHour;

    internal const string IsRunningKey = "timer_on_turnoment_star", EndKey = "end_Time_turnoment_star";

    private const int SecondsPerHour = 3600;
    private const string StartKey = "start_Time_turnoment_star", DurationHoursKey = "total_Time_Tur1", TournamentCountKey = "turCounter";

    private static Store Store => World.Current.Store;

    /// <summary>Where nothing is stored, neither this nor <see cref="IsOver"/> holds.</summary>
    public static bool IsRunning => Store.Text(IsRunningKey) == "true";

    public static bool IsOver => Store.Text(IsRunningKey) == "false";

    public static long Start => DeviceClock.ReadStoredTime(StartKey);
    public static long End => DeviceClock.ReadStoredTime(EndKey);
    public static int DurationHours => Store.Int(DurationHoursKey);

    /// <summary>A short one to begin with, then by turns.</summary>
    public static int DurationHoursFor(int earlier) => earlier == 0 ? 16 : earlier % 2 != 0 ? 46 : 66;

    public static void Begin(long now)
    {
        var earlier = Store.Int(TournamentCountKey);
        Store.Set(TournamentCountKey, earlier + 1);
        Store.Set(DurationHoursKey, DurationHoursFor(earlier));
        DeviceClock.StoreTime(StartKey, now);
        DeviceClock.StoreTime(EndKey, now + DurationHours * SecondsPerHour);
        Store.Set(IsRunningKey, "true");
    }

    public static void Finish() => Store.Set(IsRunningKey, "false");

    /// <summary>Whole hours since the end.</summary>
    public static long cheghadr_az_payan_tur_gozashte(long now) => Store.Has(EndKey) ? (now - End) / SecondsPerHour : 0;

    /// <summary>Minutes since the start. They stop at the end.</summary>
    public static int cheghadr_az_start_tur_gozashte(long now) => Store.Has(StartKey) ? (int)((Math.Min(now, End) - Start) / 60) : 0;

    /// <summary>However far the clock was set back, a tournament has at most its length before it, and a rest its hour.</summary>
    public static void AdjustToClock(long now)
    {
        if (IsRunning && now < Start)
        {
            DeviceClock.StoreTime(EndKey, End - (Start - now));
            DeviceClock.StoreTime(StartKey, now);
        }
        else if (IsOver && now < End) DeviceClock.StoreTime(EndKey, now);
    }
}
