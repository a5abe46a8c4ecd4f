using System.Globalization;

namespace Tarnvik.Common;

/// <summary>When hearts come back: one each period, until all are there.</summary>
public static class HeartSchedule
{
    /// <summary>Hearts that are still missing at a moment, when the last one comes back at <paramref name="full"/>.</summary>
    public static int Missing(long full, long now, long period) => full <= now ? 0 : (int)Math.Min((full - now + period - 1) / period, int.MaxValue);

    /// <summary>When the next heart comes back.</summary>
    public static long Next(long full, long now, long period) => full - Math.Max(0, Missing(full, now, period) - 1) * period;
}

/// <summary>
/// The player's hearts, in every scene. Two parts of the game know them by two keys, which are always written together.
/// All that is stored of the refill is when it will be done, so a game that was closed catches up by itself.
/// </summary>
public static class Hearts
{
    /// <summary>The most hearts that a player holds.</summary>
    public const int num_heart_total = 5;

    /// <summary>A heart comes back after this many seconds.</summary>
    public const int RefillSeconds = 20 * 60;

    private const string CountKey = "heartPlayerMarhaleii", LevelCountKey = "Lifes";
    private const string RunningKey = "timer_on_heart", NextKey = "end_Time_heart", FullKey = "end_Time_hadAksar_heart";
    private const string InfiniteKey = "HeartInfinityTimer_on3", InfiniteEndKey = "end_HeartInfinityTimer";

    private static readonly WorldLocal<Signal> changed = new(() => new Signal());
    private static readonly WorldLocal<LatestSeenTime> seen = new(() => new LatestSeenTime(World.Current.Store));

    /// <summary>Heard at each change of the count and when an infinite time begins or ends.</summary>
    public static Signal Changed => changed.Value;

    private static Store Store => World.Current.Store;

    public static int Count
    {
        get
        {
            ApplyElapsedTime();
            return StoredCount;
        }
    }

    public static bool IsFull => Count >= num_heart_total;

    /// <summary>Games cost no heart for a while.</summary>
    public static bool IsInfinite
    {
        get
        {
            ApplyElapsedTime();
            return Store.Int(InfiniteKey) == 1;
        }
    }

    /// <summary>Until the next heart comes back; 0 when none is missing.</summary>
    public static long SecondsToNext
    {
        get
        {
            ApplyElapsedTime();
            return IsRefilling ? Math.Max(0, DeviceClock.ReadStoredTime(NextKey) - DeviceClock.Now) : 0;
        }
    }

    public static long InfiniteSecondsLeft => IsInfinite ? DeviceClock.ReadStoredTime(InfiniteEndKey) - DeviceClock.Now : 0;

    private static int StoredCount => Math.Clamp(Store.Int(CountKey, Store.Int(LevelCountKey, num_heart_total)), 0, num_heart_total);
    private static bool IsRefilling => Store.Text(RunningKey) == "true";

    // ---- changes

    /// <summary>Takes hearts, as far as there are any; none while they are infinite.</summary>
    public static void Spend(int count = 1)
    {
        if (!IsInfinite) Change(-count);
    }

    /// <summary>Gives hearts, as far as there is room.</summary>
    public static void Add(int count = 1) => Change(count);

    public static void Fill() => Change(num_heart_total);

    /// <summary>Fills the hearts and keeps them for some hours from now.</summary>
    public static void HeartInfinityTimer_instatiate(int hours)
    {
        Fill();
        DeviceClock.StoreTime(InfiniteEndKey, DeviceClock.Now + hours * 3600L);
        Store.Set(InfiniteKey, 1);
        SaveAndNotify();
    }

    /// <summary>Each heart more or less moves the end of the refill by one period; what has passed of the running one stays.</summary>
    private static void Change(int by)
    {
        ApplyElapsedTime();
        var count = Math.Clamp(StoredCount + by, 0, num_heart_total);
        var now = DeviceClock.Now;
        var next = IsRefilling ? DeviceClock.ReadStoredTime(NextKey) : now + RefillSeconds;
        StoreState(count, next + (num_heart_total - 1 - count) * (long)RefillSeconds, now);
        SaveAndNotify();
    }

    // ---- the passing of time

    /// <summary>Brings everything up to the present moment.</summary>
    public static void ApplyElapsedTime()
    {
        var now = DeviceClock.Now;
        var passed = now - seen.Value.Time;
        seen.Value.Time = now;
        if (passed < 0) MoveTimes(passed);
        if (Store.Int(InfiniteKey) == 1 && DeviceClock.ReadStoredTime(InfiniteEndKey) <= now)
        {
            Store.Set(InfiniteKey, 0);
            SaveAndNotify();
        }

        if (IsRefilling && DeviceClock.ReadStoredTime(NextKey) > now) return;
        var count = StoredCount;
        if (IsRefilling)
        {
            var full = DeviceClock.ReadStoredTime(FullKey);
            // Time gives hearts and never takes any.
            StoreState(Math.Max(count, num_heart_total - HeartSchedule.Missing(full, now, RefillSeconds)), full, now);
            SaveAndNotify();
        }
        else if (count < num_heart_total)
        {
            StoreState(count, now + (num_heart_total - count) * (long)RefillSeconds, now);
            SaveAndNotify();
        }
    }

    /// <summary>The player has put the clock back: what was to come in ten minutes still comes in ten minutes.</summary>
    private static void MoveTimes(long by)
    {
        foreach (var key in (ReadOnlySpan<string>)[NextKey, FullKey, InfiniteEndKey])
        {
            if (DeviceClock.ReadStoredTime(key) > 0) DeviceClock.StoreTime(key, DeviceClock.ReadStoredTime(key) + by);
        }
        Store.TrySave();
    }

    private static void StoreState(int count, long full, long now)
    {
        Store.Set(CountKey, count);
        Store.Set(LevelCountKey, count);
        Store.Set(RunningKey, count < num_heart_total ? "true" : "false");
        DeviceClock.StoreTime(FullKey, count < num_heart_total ? full : 0);
        DeviceClock.StoreTime(NextKey, count < num_heart_total ? HeartSchedule.Next(full, now, RefillSeconds) : 0);
    }

    private static void SaveAndNotify()
    {
        Store.TrySave();
        changed.Value.Raise();
    }

    /// <summary>The latest moment that the player has seen: a clock that shows less was put back.</summary>
    private sealed class LatestSeenTime
    {
        private const string Key = "DateOfExit";

        public LatestSeenTime(Store store)
        {
            Time = DeviceClock.ReadStoredTime(Key);
            store.Saving += () => store.Set(Key, Time.ToString(CultureInfo.InvariantCulture));
        }

        public long Time { get; set; }
    }
}
