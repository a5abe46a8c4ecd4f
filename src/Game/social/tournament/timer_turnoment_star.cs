namespace Tarnvik.Social;

/// <summary>
/// Stores when the star tournament starts and ends, in seconds of the <see cref="DeviceClock"/>. After a change, the caller must call Storage.Save().
/// </summary>
public static class timer_turnoment_star
{
    /// <summary>The length of the break between two tournaments. Stars that the player wins during the break don't count.</summary>
    public const int BreakSeconds = SecondsPerHour;

    internal const string IsRunningKey = "timer_on_turnoment_star", EndTimeKey = "end_Time_turnoment_star";

    private const int SecondsPerHour = 3600;
    private const string StartTimeKey = "start_Time_turnoment_star", DurationHoursKey = "total_Time_Tur1", TournamentCountKey = "turCounter";

    private static KeyValueStorage Storage => World.Current.Storage;

    /// <summary>
    /// True from the start of a tournament until <see cref="Finish"/> is called, which may be after the end time. If nothing has been stored yet, both this
    /// property and <see cref="IsOver"/> are false.
    /// </summary>
    public static bool IsRunning => Storage.GetText(IsRunningKey) == "true";

    public static bool IsOver => Storage.GetText(IsRunningKey) == "false";

    public static long Start => DeviceClock.ReadStoredTime(StartTimeKey);
    public static long End => DeviceClock.ReadStoredTime(EndTimeKey);
    public static int DurationHours => Storage.GetInt(DurationHoursKey);

    public static int GetDurationHours(int earlierTournamentCount) => earlierTournamentCount == 0 ? 16 : earlierTournamentCount % 2 != 0 ? 46 : 66;

    public static void Begin(long now)
    {
        var earlierTournamentCount = Storage.GetInt(TournamentCountKey);
        Storage.Set(TournamentCountKey, earlierTournamentCount + 1);
        Storage.Set(DurationHoursKey, GetDurationHours(earlierTournamentCount));
        DeviceClock.StoreTime(StartTimeKey, now);
        DeviceClock.StoreTime(EndTimeKey, now + DurationHours * SecondsPerHour);
        Storage.Set(IsRunningKey, "true");
    }

    public static void Finish() => Storage.Set(IsRunningKey, "false");

    /// <summary>Returns the number of full hours since the last tournament ended. 0 if no end time is stored.</summary>
    public static long cheghadr_az_payan_tur_gozashte(long now) => Storage.HasKey(EndTimeKey) ? (now - End) / SecondsPerHour : 0;

    /// <summary>Returns how many minutes of the tournament have passed. After its end, the number doesn't increase further.</summary>
    public static int cheghadr_az_start_tur_gozashte(long now) => Storage.HasKey(StartTimeKey) ? (int)((Math.Min(now, End) - Start) / 60) : 0;

    /// <summary>Corrects the stored times if the device's clock was set back. Otherwise, the tournament or the break after it would last too long.</summary>
    public static void CorrectTimesAfterClockChange(long now)
    {
        if (IsRunning && now < Start)
        {
            DeviceClock.StoreTime(EndTimeKey, End - (Start - now));
            DeviceClock.StoreTime(StartTimeKey, now);
            // The opponents' last games were counted from the old start, so they would now be in the future, and the opponents would stop playing.
            turnament_enferadi_Marhaleii.ResetLastGameTimes();
        }
        else if (IsOver && now < End) DeviceClock.StoreTime(EndTimeKey, now);
    }
}
