namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>The saved state of the three puzzles for one player. The save file uses the names of these properties.</summary>
public sealed class TrioSave
{
    public int schema { get; set; } = 1;
    public string profileId { get; set; } = "";

    /// <summary>The states of the puzzles that the player has started, at most one for each of the three puzzles.</summary>
    public List<RunState> games { get; set; } = [];

    public List<RewardDelivery> deliveries { get; set; } = [];

    // The most recently started level. Winning it can earn moves for the puzzles.
    public string activeAttemptId { get; set; } = "";
    public int activeLevel { get; set; }
    public bool activeEligible { get; set; }
    public long activeAttemptStartedAt { get; set; }

    /// <summary>
    /// The time of the last save, in milliseconds since 1970. The puzzles never use an earlier time, even if the player sets back the device's clock.
    /// </summary>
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

/// <summary>Coins that the player has won in a puzzle. If <see cref="acknowledged"/> is true, they were already added to the player's balance.</summary>
public sealed class RewardDelivery
{
    public string id { get; set; } = "";
    public string kind { get; set; } = "";
    public int coins { get; set; }
    public bool acknowledged { get; set; }
}
