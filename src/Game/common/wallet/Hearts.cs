using System.Globalization;

namespace Tarnvik.Common;

/// <summary>Calculates when hearts are refilled: one per period, until none is missing.</summary>
public static class HeartSchedule
{
    /// <summary>The number of hearts that are missing at the time <paramref name="now"/>. At <paramref name="full"/>, none is missing.</summary>
    public static int Missing(long full, long now, long period) => full <= now ? 0 : (int)Math.Min((full - now + period - 1) / period, int.MaxValue);

    /// <summary>The time at which the next heart is refilled.</summary>
    public static long Next(long full, long now, long period) => full - Math.Max(0, Missing(full, now, period) - 1) * period;
}

/// <summary>
/// The player's hearts, which are spent on playing levels and refill over time. The count is stored under two keys, which always change
/// together. For the refill, only end times are stored, so it continues while the game is closed.
/// </summary>
public static class Hearts
{
    /// <summary>The maximum number of hearts.</summary>
    public const int num_heart_total = 5;

    /// <summary>How long it takes to refill one heart.</summary>
    public const int RefillSeconds = 20 * 60;

    private const string CountKey = "heartPlayerMarhaleii", LevelCountKey = "Lifes";
    private const string RunningKey = "timer_on_heart", NextKey = "end_Time_heart", FullKey = "end_Time_hadAksar_heart";
    private const string InfiniteKey = "HeartInfinityTimer_on3", InfiniteEndKey = "end_HeartInfinityTimer";

    private static readonly WorldLocal<Signal> changed = new(() => new Signal());
    private static readonly WorldLocal<LatestSeenTime> seen = new(() => new LatestSeenTime(World.Current.Store));

    /// <summary>Raised when the number of hearts changes, and when infinite hearts begin or end.</summary>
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

    /// <summary>True while the player has infinite hearts, so that playing a level costs none. They last for a limited time.</summary>
    public static bool IsInfinite
    {
        get
        {
            ApplyElapsedTime();
            return Store.Int(InfiniteKey) == 1;
        }
    }

    /// <summary>The time until the next heart is refilled. 0 if none is missing.</summary>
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

    /// <summary>Removes hearts, but not below 0. Does nothing while hearts are infinite.</summary>
    public static void Spend(int count = 1)
    {
        if (!IsInfinite) Change(-count);
    }

    /// <summary>Adds hearts, up to the maximum.</summary>
    public static void Add(int count = 1) => Change(count);

    public static void Fill() => Change(num_heart_total);

    /// <summary>Refills all hearts and makes them infinite for the given time.</summary>
    public static void HeartInfinityTimer_instatiate(int hours)
    {
        Fill();
        DeviceClock.StoreTime(InfiniteEndKey, DeviceClock.Now + hours * 3600L);
        Store.Set(InfiniteKey, 1);
        SaveAndNotify();
    }

    /// <summary>Adds or removes hearts. The time already spent waiting for the next heart still counts.</summary>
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

    /// <summary>Adds the hearts that have been refilled by now, and ends infinite hearts whose time is over.</summary>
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
            // The passing of time may add hearts, but never remove any.
            StoreState(Math.Max(count, num_heart_total - HeartSchedule.Missing(full, now, RefillSeconds)), full, now);
            SaveAndNotify();
        }
        else if (count < num_heart_total)
        {
            StoreState(count, now + (num_heart_total - count) * (long)RefillSeconds, now);
            SaveAndNotify();
        }
    }

    /// <summary>Shifts the stored times after the device's clock was set back, so that every wait stays as long as it was.</summary>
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

    /// <summary>The device time when the hearts were last updated. If the clock shows an earlier time now, it was set back.</summary>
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
