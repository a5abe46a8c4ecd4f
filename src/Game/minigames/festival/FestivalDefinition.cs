using System.Text.Json.Serialization;

namespace Tarnvik.Minigames;

/// <summary>One gift: coins, and four kinds of boosters.</summary>
public sealed record FestivalReward(int coins = 0, int stripes = 0, int packages = 0, int marmalade = 0, int multicolor = 0)
{
    /// <summary>In the order of <see cref="FestivalClaims.Keys"/>.</summary>
    [JsonIgnore]
    public int[] RewardAmounts => [coins, stripes, packages, marmalade, multicolor];

    [JsonIgnore]
    public bool IsValid => coins is >= 0 and <= 1_000_000 && RewardAmounts[1..].All(static count => count is >= 0 and <= 1000);

    [JsonIgnore]
    public int Total => RewardAmounts.Sum();
}

/// <summary>One festival. Times are seconds since 1970, UTC.</summary>
public sealed record FestivalDefinition
{
    public const int StageCount = 3;

    private const int SecondsPerDay = 86_400;

    public string eventId { get; set; } = "";
    public long startsUtc { get; set; }

    /// <summary>The first second after it.</summary>
    public long endsUtc { get; set; }

    /// <summary>So long after the end gifts that were earned can still be collected.</summary>
    public int claimGraceSeconds { get; set; } = SecondsPerDay;

    public int unlockLevel { get; set; } = 30;

    /// <summary>Wins for each gift, counted from the start.</summary>
    public int[] goals { get; set; } = [3, 8, 15];

    public FestivalReward[] rewards { get; set; } = [new(50, stripes: 1), new(100, marmalade: 1), new(200, packages: 1, multicolor: 1)];

    [JsonIgnore]
    public long ClaimPeriodEndsUtc => endsUtc + claimGraceSeconds;

    /// <summary>The wins with which the way to a stage begins.</summary>
    public int GetPreviousGoal(int stage) => stage == 0 ? 0 : goals[stage - 1];

    public FestivalDefinition Copy() => this with { goals = [.. goals], rewards = [.. rewards] };

    /// <summary>The first thing that is wrong with it; null when nothing is.</summary>
    public string? Validate()
    {
        if (string.IsNullOrWhiteSpace(eventId) || eventId.Length > 96) return "Event ID must contain 1–96 characters.";
        if (startsUtc <= 0 || endsUtc <= startsUtc || endsUtc - startsUtc > 366 * SecondsPerDay) return "Invalid event window.";
        if (claimGraceSeconds is < 0 or > 30 * SecondsPerDay || unlockLevel <= 0) return "Invalid unlock or claim window.";
        if (goals is not { Length: StageCount } || rewards is not { Length: StageCount }) return "Exactly three stages are required.";
        return Enumerable.Range(0, StageCount).All(IsStageValid) ? null : "Goals must increase; every stage needs a valid reward.";
    }

    private bool IsStageValid(int stage) =>
        goals[stage] > GetPreviousGoal(stage) && goals[stage] <= 10_000 && rewards[stage] is { IsValid: true, Total: > 0 };
}
