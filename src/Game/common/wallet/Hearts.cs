using System.Globalization;

namespace Tarnvik.Common;

/// <summary>Calculates when missing hearts are refilled. One heart is added after each period, until all hearts are full.</summary>
public static class HeartRefillSchedule
{
    public static int CountMissingHearts(long allHeartsFullTime, long currentTime, long secondsPerHeart) =>
        allHeartsFullTime <= currentTime ? 0 : (int)Math.Min((allHeartsFullTime - currentTime + secondsPerHeart - 1) / secondsPerHeart, int.MaxValue);

    public static long GetNextRefillTime(long allHeartsFullTime, long currentTime, long secondsPerHeart) =>
        allHeartsFullTime - Math.Max(0, CountMissingHearts(allHeartsFullTime, currentTime, secondsPerHeart) - 1) * secondsPerHeart;
}

/// <summary>The player's hearts, which are spent on playing levels and refill over time, even while the game is closed.</summary>
public static class Hearts
{
    public const int num_heart_total = 5;

    public const int RefillSecondsPerHeart = 20 * 60;

    // The number of hearts is stored under both keys, which always change together.
    private const string HeartCountKey = "heartPlayerMarhaleii", SecondHeartCountKey = "Lifes";
    private const string IsRefillingKey = "timer_on_heart", NextRefillTimeKey = "end_Time_heart", AllHeartsFullTimeKey = "end_Time_hadAksar_heart";
    private const string AreHeartsInfiniteKey = "HeartInfinityTimer_on3", InfiniteHeartsEndTimeKey = "end_HeartInfinityTimer";

    private static readonly PerWorldValue<Signal> heartsChanged = new(() => new Signal());
    private static readonly PerWorldValue<LastRefillCheck> lastRefillCheck = new(() => new LastRefillCheck(World.Current.Storage));

    /// <summary>Raised when the number of hearts changes, and when infinite hearts begin or end.</summary>
    public static Signal Changed => heartsChanged.Value;

    private static KeyValueStorage Storage => World.Current.Storage;

    public static int Count
    {
        get
        {
            RefillForElapsedTime();
            return StoredHeartCount;
        }
    }

    public static bool AreHeartsFull => Count >= num_heart_total;

    /// <summary>True while the player has infinite hearts for a limited time. Playing a level then costs no heart.</summary>
    public static bool AreHeartsInfinite
    {
        get
        {
            RefillForElapsedTime();
            return Storage.GetInt(AreHeartsInfiniteKey) == 1;
        }
    }

    public static long SecondsToNextHeart
    {
        get
        {
            RefillForElapsedTime();
            return IsRefilling ? Math.Max(0, DeviceClock.ReadStoredTime(NextRefillTimeKey) - DeviceClock.Now) : 0;
        }
    }

    public static long InfiniteHeartsSecondsLeft => AreHeartsInfinite ? DeviceClock.ReadStoredTime(InfiniteHeartsEndTimeKey) - DeviceClock.Now : 0;

    private static int StoredHeartCount => Math.Clamp(Storage.GetInt(HeartCountKey, Storage.GetInt(SecondHeartCountKey, num_heart_total)), 0, num_heart_total);
    private static bool IsRefilling => Storage.GetText(IsRefillingKey) == "true";

    // ---- changes

    /// <summary>Removes hearts, but not below 0. Does nothing while hearts are infinite.</summary>
    public static void SpendHearts(int count = 1)
    {
        if (!AreHeartsInfinite) ChangeHeartCount(-count);
    }

    /// <summary>Adds hearts, up to the maximum.</summary>
    public static void Add(int count = 1) => ChangeHeartCount(count);

    public static void Fill() => ChangeHeartCount(num_heart_total);

    public static void HeartInfinityTimer_instatiate(int hours)
    {
        Fill();
        DeviceClock.StoreTime(InfiniteHeartsEndTimeKey, DeviceClock.Now + hours * 3600L);
        Storage.Set(AreHeartsInfiniteKey, 1);
        SaveAndNotify();
    }

    /// <summary>Adds or removes hearts. The time already spent waiting for the next heart still counts.</summary>
    private static void ChangeHeartCount(int heartsToAdd)
    {
        RefillForElapsedTime();
        var count = Math.Clamp(StoredHeartCount + heartsToAdd, 0, num_heart_total);
        var now = DeviceClock.Now;
        var nextRefillTime = IsRefilling ? DeviceClock.ReadStoredTime(NextRefillTimeKey) : now + RefillSecondsPerHeart;
        StoreHeartState(count, nextRefillTime + (num_heart_total - 1 - count) * (long)RefillSecondsPerHeart, now);
        SaveAndNotify();
    }

    // ---- the passing of time

    /// <summary>Adds the hearts that have been refilled by now, and ends infinite hearts whose time is over.</summary>
    public static void RefillForElapsedTime()
    {
        var now = DeviceClock.Now;
        var elapsedSeconds = now - lastRefillCheck.Value.CheckTime;
        lastRefillCheck.Value.CheckTime = now;
        if (elapsedSeconds < 0) ShiftTimesAfterClockChange(elapsedSeconds);
        if (Storage.GetInt(AreHeartsInfiniteKey) == 1 && DeviceClock.ReadStoredTime(InfiniteHeartsEndTimeKey) <= now)
        {
            Storage.Set(AreHeartsInfiniteKey, 0);
            SaveAndNotify();
        }

        if (IsRefilling && DeviceClock.ReadStoredTime(NextRefillTimeKey) > now) return;
        var count = StoredHeartCount;
        if (IsRefilling)
        {
            var allHeartsFullTime = DeviceClock.ReadStoredTime(AllHeartsFullTimeKey);
            // Time can only add hearts. Keep the current number if the calculated one is lower.
            StoreHeartState(Math.Max(count, num_heart_total - HeartRefillSchedule.CountMissingHearts(allHeartsFullTime, now, RefillSecondsPerHeart)),
                allHeartsFullTime, now);
            SaveAndNotify();
        }
        else if (count < num_heart_total)
        {
            StoreHeartState(count, now + (num_heart_total - count) * (long)RefillSecondsPerHeart, now);
            SaveAndNotify();
        }
    }

    /// <summary>Shifts the stored times after the device's clock was set back, so that every wait stays as long as it was.</summary>
    private static void ShiftTimesAfterClockChange(long seconds)
    {
        foreach (var key in (ReadOnlySpan<string>)[NextRefillTimeKey, AllHeartsFullTimeKey, InfiniteHeartsEndTimeKey])
        {
            if (DeviceClock.ReadStoredTime(key) > 0) DeviceClock.StoreTime(key, DeviceClock.ReadStoredTime(key) + seconds);
        }
        Storage.TrySave();
    }

    private static void StoreHeartState(int count, long allHeartsFullTime, long currentTime)
    {
        Storage.Set(HeartCountKey, count);
        Storage.Set(SecondHeartCountKey, count);
        Storage.Set(IsRefillingKey, count < num_heart_total ? "true" : "false");
        DeviceClock.StoreTime(AllHeartsFullTimeKey, count < num_heart_total ? allHeartsFullTime : 0);
        DeviceClock.StoreTime(NextRefillTimeKey,
            count < num_heart_total ? HeartRefillSchedule.GetNextRefillTime(allHeartsFullTime, currentTime, RefillSecondsPerHeart) : 0);
    }

    private static void SaveAndNotify()
    {
        Storage.TrySave();
        heartsChanged.Value.Raise();
    }

    /// <summary>The device time when the game last checked whether hearts had been refilled. If the clock shows an earlier time now, it was set back.</summary>
    private sealed class LastRefillCheck
    {
        private const string CheckTimeKey = "DateOfExit";

        public LastRefillCheck(KeyValueStorage storage)
        {
            CheckTime = DeviceClock.ReadStoredTime(CheckTimeKey);
            storage.BeforeSave += () => storage.Set(CheckTimeKey, CheckTime.ToString(CultureInfo.InvariantCulture));
        }

        public long CheckTime { get; set; }
    }
}
