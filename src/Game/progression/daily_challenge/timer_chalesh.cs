namespace Tarnvik.Progression;

/// <summary>Shows how much time is left for the daily challenge.</summary>
public sealed class timer_chalesh(Label txt_Time_remaining) : Component, IUpdate
{
    public const string IsTimerRunningKey = "timer_on_chalesh";

    private const long total_second_rooz = 24 * 60 * 60;

    private long shownRemainingSeconds = -1;

    /// <summary>Returns the seconds until midnight in local time, from 1 to 86400.</summary>
    public static long end_Time_chalesh() => total_second_rooz - DeviceClock.Now % total_second_rooz;

    protected override void OnEnabled() => Update();

    public void Update()
    {
        var left = ruzane_chalesh.HasBegunToday ? end_Time_chalesh() : 0;
        if (left == shownRemainingSeconds) return;
        shownRemainingSeconds = left;
        txt_Time_remaining.ShowTime(left);
    }
}
