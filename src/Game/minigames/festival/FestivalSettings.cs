using System.Globalization;
using Tarnvik.Net;

namespace Tarnvik.Minigames;

/// <summary>The festival's settings, read from Festival.txt, which explains most of them. Settings that are missing there keep their defaults.</summary>
public sealed class FestivalSettings
{
    public static FestivalSettings Read() => SettingsFile<FestivalSettings>.Read("Festival");

    public bool eventEnabled { get; init; } = true;
    public string profileId { get; set; } = "local";
    public int unlockLevel { get; init; } = 30;
    public int[] cumulativeWinGoals { get; init; } = [3, 8, 15];

    /// <summary>The contents of each gift: five numbers in the order of <see cref="FestivalReward"/>, separated by spaces.</summary>
    public string[] rewards { get; init; } = ["50 1 0 0 0", "100 0 0 1 0", "200 0 1 0 1"];

    public bool includeCupRounds { get; init; } = true;

    /// <summary>For the festival, only wins in levels below this number are counted. 0 means no limit.</summary>
    public int ignoreLevelsAtOrAbove { get; init; } = 20_000;

    // ---- schedule

    /// <summary>If false, no new festival starts.</summary>
    public bool scheduleEnabled { get; init; }

    public string scheduleId { get; init; } = "sweet_festival_01";
    public string startsUtc { get; init; } = "2026-10-06T00:00:00Z";
    public float durationHours { get; init; } = 48;
    public float claimGraceHours { get; init; } = 24;

    /// <summary>The time from the start of one festival to the start of the next. 0 means that there is only one festival.</summary>
    public float repeatEveryHours { get; init; }

    // ---- clock

    public bool requireServerTime { get; init; } = true;
    public string serverTimeUrl { get; init; } = "";

    /// <summary>
    /// If true, <see cref="serverTimeUrl"/> can be empty. The festival then uses <see cref="ServerAddress.ServerTimeUrl"/> or, if there is no such address, the
    /// device's clock.
    /// </summary>
    public bool useTimeAtHand { get; init; }

    public int serverRequestTimeout { get; init; } = 8;
    public float refreshClockSeconds { get; init; } = 300;

    // ---- screen

    /// <summary>
    /// The player's level at which the festival's icon appears on the map. The icon shows a lock until the player reaches <see cref="unlockLevel"/>.
    /// </summary>
    public int showFromLevel { get; init; } = 1;

    public bool usePersian { get; init; } = true;
    public bool enableEffects { get; init; } = true;
    public bool reducedMotion { get; init; }

    /// <summary>Returns the address of the time server. Null selects the device's clock, and an empty address disables the festival.</summary>
    public string? GetServerTimeUrl()
    {
        if (!requireServerTime) return null;
        if (!useTimeAtHand || !string.IsNullOrWhiteSpace(serverTimeUrl)) return serverTimeUrl;
        return ServerAddress.ServerTimeUrl is { Length: > 0 } address ? address : null;
    }

    public FestivalDefinition? GetScheduledFestival(long now)
    {
        if (!DateTimeOffset.TryParse(startsUtc, CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal, out var first))
        {
            throw new ArgumentException("Invalid Starts UTC.");
        }
        var start = first.ToUnixTimeSeconds();
        if (now < start) return null;

        var duration = ConvertHoursToSeconds(durationHours);
        var cycle = 0L;
        if (repeatEveryHours != 0)
        {
            var period = ConvertHoursToSeconds(repeatEveryHours);
            if (period < duration + ConvertHoursToSeconds(claimGraceHours, isZeroAllowed: true))
            {
                throw new ArgumentException("Repeat interval overlaps the event or its claim window.");
            }
            cycle = (now - start) / period;
            start += cycle * period;
        }
        return now < start + duration ? CreateDefinition($"{scheduleId}_{cycle}", start, start + duration) : null;
    }

    /// <summary>Converts hours to seconds. Multiplies as float, because as double, 0.7f hours would become 2519 seconds instead of 2520.</summary>
    public static long ConvertHoursToSeconds(float hours, bool isZeroAllowed = false) =>
        hours <= 8784 && hours >= (isZeroAllowed ? 0 : 0.01f) ? (long)(hours * 3600) : throw new ArgumentException("Invalid duration.");

    private FestivalDefinition CreateDefinition(string id, long start, long end) => new()
    {
        eventId = id,
        startsUtc = start,
        endsUtc = end,
        claimGraceSeconds = (int)(Math.Clamp(claimGraceHours, 0, 720) * 3600),
        unlockLevel = unlockLevel,
        goals = cumulativeWinGoals,
        rewards = Array.ConvertAll(rewards, ParseReward),
    };

    private static FestivalReward ParseReward(string rewardText) =>
        rewardText.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(int.Parse).ToArray() is [var a, var b, var c, var d, var e]
            ? new(a, b, c, d, e)
            : throw new FormatException("A festival reward needs five numbers.");
}
