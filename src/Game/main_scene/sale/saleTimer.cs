namespace Tarnvik.MainPage;

/// <summary>The countdown of a special offer. It counts the seconds itself, so that changing the device's clock has no effect.</summary>
public class saleTimer : Component
{
    private Coroutine? countdown;

    public long SecondsLeft { get; private set; }
    public bool IsRunning => SecondsLeft > 0;

    public void onClick_timer_Start(long seconds)
    {
        Reset();
        SecondsLeft = Math.Max(0, seconds);
        countdown = RunCoroutine(timer_dec());
    }

    public void Reset()
    {
        StopCoroutine(countdown);
        SecondsLeft = 0;
    }

    protected virtual void OnEnded()
    {
    }

    private IEnumerator timer_dec()
    {
        for (; IsRunning; SecondsLeft--) yield return Wait.Seconds(1);
        OnEnded();
    }
}

/// <summary>The countdown of a sale that was started on this device, without the server. It continues while the game is closed.</summary>
public sealed class saleTimer_offline(int total_Time) : saleTimer
{
    private const string IsSaleRunningKey = "saleTimer_on3", SaleEndTimeKey = "end_saleTimer";

    private static KeyValueStorage Storage => World.Current.Storage;

    /// <summary>The time at which a sale would end if it started now. A running sale can't end later than that.</summary>
    private long MaxEndTime => DeviceClock.Now + total_Time * 3600L;

    public void onClick_saleTimer_Start()
    {
        if (Storage.GetInt(IsSaleRunningKey) == 1) return;
        DeviceClock.StoreTime(SaleEndTimeKey, MaxEndTime);
        Storage.Set(IsSaleRunningKey, 1);
        Storage.TrySave();
        Resume();
    }

    protected override void OnStart() => Resume();

    protected override void OnEnded()
    {
        Storage.Set(IsSaleRunningKey, 0);
        Storage.TrySave();
    }

    private void Resume()
    {
        if (Storage.GetInt(IsSaleRunningKey) != 1) return;
        // If the device's clock was set back after the start of the sale, the sale would last too long. Limit its end.
        if (DeviceClock.ReadStoredTime(SaleEndTimeKey) > MaxEndTime) DeviceClock.StoreTime(SaleEndTimeKey, MaxEndTime);
        onClick_timer_Start(DeviceClock.ReadStoredTime(SaleEndTimeKey) - DeviceClock.Now);
    }
}
