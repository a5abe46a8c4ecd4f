namespace Tarnvik.Social;

/// <summary>When the star tournament runs, in seconds of the <see cref="DeviceClock"/>. Whoever changes something saves.</summary>
public static class timer_turnoment_star
{
    /// <summary>Between one tournament and the next.</summary>
    public const int Rest = Hour;

    internal const string OnKey = "timer_on_turnoment_star", EndKey = "end_Time_turnoment_star";

    private const int Hour = 3600;
    private const string StartKey = "start_Time_turnoment_star", HoursKey = "total_Time_Tur1", CounterKey = "turCounter";

    private static Store Store => World.Current.Store;

    /// <summary>Where nothing is stored, neither this nor <see cref="IsOver"/> holds.</summary>
    public static bool IsRunning => Store.Text(OnKey) == "true";

    public static bool IsOver => Store.Text(OnKey) == "false";

    public static long Start => DeviceClock.Noted(StartKey);
    public static long End => DeviceClock.Noted(EndKey);
    public static int Hours => Store.Int(HoursKey);

    /// <summary>A short one to begin with, then by turns.</summary>
    public static int HoursOf(int earlier) => earlier == 0 ? 16 : earlier % 2 != 0 ? 46 : 66;

    public static void Begin(long now)
    {
        var earlier = Store.Int(CounterKey);
        Store.Set(CounterKey, earlier + 1);
        Store.Set(HoursKey, HoursOf(earlier));
        DeviceClock.Note(StartKey, now);
        DeviceClock.Note(EndKey, now + Hours * Hour);
        Store.Set(OnKey, "true");
    }

    public static void Finish() => Store.Set(OnKey, "false");

    /// <summary>Whole hours since the end.</summary>
    public static long cheghadr_az_payan_tur_gozashte(long now) => Store.Has(EndKey) ? (now - End) / Hour : 0;

    /// <summary>Minutes since the start. They stop at the end.</summary>
    public static int cheghadr_az_start_tur_gozashte(long now) => Store.Has(StartKey) ? (int)((Math.Min(now, End) - Start) / 60) : 0;

    /// <summary>However far the clock was set back, a tournament has at most its length before it, and a rest its hour.</summary>
    public static void FollowClock(long now)
    {
        if (IsRunning && now < Start)
        {
            DeviceClock.Note(EndKey, End - (Start - now));
            DeviceClock.Note(StartKey, now);
        }
        else if (IsOver && now < End) DeviceClock.Note(EndKey, now);
    }
}
