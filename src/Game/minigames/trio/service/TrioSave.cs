namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>All that one player has in the three puzzles. The names are the file's.</summary>
public sealed class TrioSave
{
    public int schema { get; set; } = 1;
    public string profileId { get; set; } = "";

    /// <summary>At most one of each kind.</summary>
    public List<RunState> games { get; set; } = [];

    public List<RewardDelivery> deliveries { get; set; } = [];

    // The level of the main game that is being played.
    public string activeAttemptId { get; set; } = "";
    public int activeLevel { get; set; }
    public bool activeEligible { get; set; }
    public long activeAttemptStartedAt { get; set; }

    /// <summary>The service's clock never shows less.</summary>
    public long lastClock { get; set; }

    public bool sound { get; set; }
    public bool reducedMotion { get; set; }

    public RunState? FindPuzzleRun(string kind) => games.Find(run => run.kind == kind);

    public RunState GetRun(string kind) => FindPuzzleRun(kind) ?? throw new InvalidOperationException("Start the event before playing.");

    public bool IsValidFor(string profile) =>
        this is { schema: 1, games: not null, deliveries: not null }
        && profileId == profile
        && games.TrueForAll(TrioCore.Verify)
        && games.DistinctBy(static run => run.kind).Count() == games.Count
        && deliveries.TrueForAll(static delivery => delivery is { id.Length: > 0, coins: >= 0 });
}

/// <summary>Coins that are owed to the wallet until it has acknowledged them.</summary>
public sealed class RewardDelivery
{
    public string id { get; set; } = "";
    public string kind { get; set; } = "";
    public int coins { get; set; }
    public bool acknowledged { get; set; }
}
