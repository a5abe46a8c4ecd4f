namespace Tarnvik.Common;

/// <summary>
/// A countdown that goes on while the game is closed: a stored flag says that it runs, a stored time when it ends.
/// It counts its own steps, so that a clock that is put back meanwhile doesn't make it longer. One that is ahead is believed:
/// the machine may have slept, and nobody tells the game of that.
/// </summary>
public abstract class StoredCountdown(string flagKey, string endKey, int unit) : Component
{
    private long start_Time, end_Time;
    private Coroutine? steps;

    /// <summary>The length, in hours or minutes.</summary>
    public int total_Time { get; init; } = 1;

    public Label? txt_Time_remaining { get; init; }

    public bool IsRunning => Store.Text(flagKey) == "true";

    /// <summary>The flag says so; one that is missing says nothing.</summary>
    public bool IsOver => Store.Text(flagKey) == "false";

    public long SecondsLeft => Math.Max(0, end_Time - start_Time);

    private long LengthSeconds => total_Time * (long)unit;

    private static Store Store => World.Current.Store;

    /// <summary>Starts it unless it runs.</summary>
    public void onClick_timer_Start()
    {
        if (IsRunning) return;
        start_Time = DeviceClock.Now;
        end_Time = start_Time + LengthSeconds;
        DeviceClock.StoreTime(endKey, end_Time);
        Store.Set(flagKey, "true");
        Store.TrySave();
        Begin();
    }

    protected override void OnStart()
    {
        if (!IsRunning) return;
        CatchUp();
        Begin();
    }

    protected override void OnPause(bool paused)
    {
        if (!paused && IsRunning) CatchUp();
    }

    /// <summary>Behind another window the game stands still, too.</summary>
    protected override void OnFocus(bool focused) => OnPause(!focused);

    /// <summary>After a clock was put back the wait is its whole length at most, and runs down from there.</summary>
    private void CatchUp()
    {
        start_Time = DeviceClock.Now;
        end_Time = DeviceClock.ReadStoredTime(endKey);
        if (end_Time <= start_Time + LengthSeconds) return;
        end_Time = start_Time + LengthSeconds;
        DeviceClock.StoreTime(endKey, end_Time);
    }

    private void Begin()
    {
        steps?.Stop();
        steps = RunCoroutine(timer_dec());
    }

    private IEnumerator timer_dec()
    {
        while (start_Time < end_Time)
        {
            yield return Wait.Seconds(1);
            txt_Time_remaining?.WriteTime(end_Time - start_Time);
            start_Time = Math.Max(start_Time + 1, DeviceClock.Now);
        }
        Store.Set(flagKey, "false");
        Store.TrySave();
    }
}

public sealed class timer() : StoredCountdown(FlagKey, EndKey, 3600)
{
    public const string FlagKey = "timer_on", EndKey = "end_Time1";
}

public sealed class timer2() : StoredCountdown(FlagKey, EndKey, 3600)
{
    public const string FlagKey = "timer_on2", EndKey = "end_Time2";
}

/// <summary>How long the player waits before asking the group for hearts again.</summary>
public sealed class timer3 : StoredCountdown
{
    public const string FlagKey = "timer_on3", EndKey = "end_Time3";

    private const int Minute = 60;

    public timer3() : base(FlagKey, EndKey, Minute) => total_Time = 8;
}
