namespace Tarnvik.MainPage;

/// <summary>The time of an offer. It counts its own seconds, so that a clock that is set meanwhile doesn't disturb it.</summary>
public class saleTimer : Component
{
    private Routine? steps;

    public long SecondsLeft { get; private set; }
    public bool IsRunning => SecondsLeft > 0;

    public void onClick_timer_Start(long seconds)
    {
        Reset();
        SecondsLeft = Math.Max(0, seconds);
        steps = Run(timer_dec());
    }

    public void Reset()
    {
        Stop(steps);
        SecondsLeft = 0;
    }

    protected virtual void Ended()
    {
    }

    private IEnumerator timer_dec()
    {
        for (; IsRunning; SecondsLeft--) yield return Wait.Seconds(1);
        Ended();
    }
}

/// <summary>The time of the sale on this device. It goes on while the game is closed.</summary>
public sealed class saleTimer_offline(int total_Time) : saleTimer
{
    private const string OnKey = "saleTimer_on3", EndKey = "end_saleTimer";

    private static Store Store => World.Current.Store;

    /// <summary>A sale that began this moment ends then, and none ends later.</summary>
    private long Latest => DeviceClock.Now + total_Time * 3600L;

    public void onClick_saleTimer_Start()
    {
        if (Store.Int(OnKey) == 1) return;
        DeviceClock.Note(EndKey, Latest);
        Store.Set(OnKey, 1);
        Store.TrySave();
        Resume();
    }

    protected override void OnStart() => Resume();

    protected override void Ended()
    {
        Store.Set(OnKey, 0);
        Store.TrySave();
    }

    private void Resume()
    {
        if (Store.Int(OnKey) != 1) return;
        // The clock may have been put back meanwhile.
        if (DeviceClock.Noted(EndKey) > Latest) DeviceClock.Note(EndKey, Latest);
        onClick_timer_Start(DeviceClock.Noted(EndKey) - DeviceClock.Now);
    }
}
