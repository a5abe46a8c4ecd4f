using System.Text.Json.Serialization;

namespace Tarnvik.Minigames;

/// <summary>The contents of one festival gift: coins and four kinds of boosters, which help the player in levels.</summary>
public sealed record FestivalReward(int coins = 0, int stripes = 0, int packages = 0, int marmalade = 0, int multicolor = 0)
{
    /// <summary>The amounts of coins and boosters, in the order of <see cref="FestivalClaims.Keys"/>.</summary>
    [JsonIgnore]
    public int[] RewardAmounts => [coins, stripes, packages, marmalade, multicolor];

    [JsonIgnore]
    public bool IsValid => coins is >= 0 and <= 1_000_000 && RewardAmounts[1..].All(static count => count is >= 0 and <= 1000);

    [JsonIgnore]
    public int Total => RewardAmounts.Sum();
}

/// <summary>Defines one festival: when it runs, how many wins each gift needs, and what the gifts contain. Times are in seconds since 1970, UTC.</summary>
public sealed record FestivalDefinition
{
    public const int StageCount = 3;

    private const int SecondsPerDay = 86_400;

    public string eventId { get; set; } = "";
    public long startsUtc { get; set; }

    /// <summary>The time when the festival ends, in seconds since 1970. At this second, the festival is already over.</summary>
    public long endsUtc { get; set; }

    /// <summary>How long the player can still collect earned gifts after the festival has ended.</summary>
    public int claimGraceSeconds { get; set; } = SecondsPerDay;

    public int unlockLevel { get; set; } = 30;

    /// <summary>The number of levels that the player must win for each gift, counted from the start of the festival.</summary>
    public int[] goals { get; set; } = [3, 8, 15];

    public FestivalReward[] rewards { get; set; } = [new(50, stripes: 1), new(100, marmalade: 1), new(200, packages: 1, multicolor: 1)];

    [JsonIgnore]
    public long ClaimPeriodEndsUtc => endsUtc + claimGraceSeconds;

    public int GetPreviousGoal(int stage) => stage == 0 ? 0 : goals[stage - 1];

    public FestivalDefinition Copy() => this with { goals = [.. goals], rewards = [.. rewards] };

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
