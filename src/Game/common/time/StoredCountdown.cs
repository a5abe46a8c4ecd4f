namespace Tarnvik.Common;

/// <summary>A countdown that continues while the game is closed. If the device's clock is set back, the remaining time never exceeds the full length.</summary>
public abstract class StoredCountdown(string isRunningKey, string endTimeKey, int secondsPerUnit) : Component
{
    private long start_Time, end_Time;
    private Coroutine? countdownCoroutine;

    /// <summary>The length of the countdown, in hours or minutes, depending on the derived class.</summary>
    public int total_Time { get; init; } = 1;

    public Label? txt_Time_remaining { get; init; }

    public bool IsRunning => Storage.GetText(isRunningKey) == "true";

    /// <summary>True if the countdown has ended. False if it is running or was never started.</summary>
    public bool IsOver => Storage.GetText(isRunningKey) == "false";

    public long SecondsLeft => Math.Max(0, end_Time - start_Time);

    private long LengthSeconds => total_Time * (long)secondsPerUnit;

    private static KeyValueStorage Storage => World.Current.Storage;

    public void onClick_timer_Start()
    {
        if (IsRunning) return;
        start_Time = DeviceClock.Now;
        end_Time = start_Time + LengthSeconds;
        DeviceClock.StoreTime(endTimeKey, end_Time);
        Storage.Set(isRunningKey, "true");
        Storage.TrySave();
        StartCountdown();
    }

    protected override void OnStart()
    {
        if (!IsRunning) return;
        ReloadEndTime();
        StartCountdown();
    }

    protected override void OnPause(bool paused)
    {
        if (!paused && IsRunning) ReloadEndTime();
    }

    /// <summary>Handles a change of focus like a pause, because the game also stops while its app window has no focus.</summary>
    protected override void OnFocus(bool focused) => OnPause(!focused);

    /// <summary>Reads the end time again. If the device's clock was set back, limits the remaining time to the countdown's full length.</summary>
    private void ReloadEndTime()
    {
        start_Time = DeviceClock.Now;
        end_Time = DeviceClock.ReadStoredTime(endTimeKey);
        if (end_Time <= start_Time + LengthSeconds) return;
        end_Time = start_Time + LengthSeconds;
        DeviceClock.StoreTime(endTimeKey, end_Time);
    }

    private void StartCountdown()
    {
        countdownCoroutine?.Stop();
        countdownCoroutine = RunCoroutine(timer_dec());
    }

    private IEnumerator timer_dec()
    {
        while (start_Time < end_Time)
        {
            yield return Wait.Seconds(1);
            txt_Time_remaining?.ShowTime(end_Time - start_Time);
            // Use the device's clock, because it also runs in sleep mode. If the clock was set back, let one second of the countdown pass.
            start_Time = Math.Max(start_Time + 1, DeviceClock.Now);
        }
        Storage.Set(isRunningKey, "false");
        Storage.TrySave();
    }
}

/// <summary>A general-purpose countdown, measured in hours.</summary>
public sealed class timer() : StoredCountdown(FlagKey, EndKey, 3600)
{
    public const string FlagKey = "timer_on", EndKey = "end_Time1";
}

/// <summary>A second general-purpose countdown in hours. It has its own storage keys, so that it can run at the same time as <see cref="timer"/>.</summary>
public sealed class timer2() : StoredCountdown(FlagKey, EndKey, 3600)
{
    public const string FlagKey = "timer_on2", EndKey = "end_Time2";
}

/// <summary>The waiting time before the player can ask their group for hearts again.</summary>
public sealed class timer3 : StoredCountdown
{
    public const string FlagKey = "timer_on3", EndKey = "end_Time3";

    private const int SecondsPerMinute = 60;

    public timer3() : base(FlagKey, EndKey, SecondsPerMinute) => total_Time = 8;
}
