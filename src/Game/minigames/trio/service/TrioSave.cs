namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>All that one player has in the three puzzles. The fields are the file's.</summary>
public sealed class TrioSave
{
    public int schema = 1;
    public string profileId = "";

    /// <summary>At most one of each kind.</summary>
    public List<RunState> games = [];

    public List<RewardDelivery> deliveries = [];

    // The level of the main game that is being played.
    public string activeAttemptId = "";
    public int activeLevel;
    public bool activeEligible;
    public long activeAttemptStartedAt;

    /// <summary>The service's clock never shows less.</summary>
    public long lastClock;

    public bool sound, reducedMotion;

    public RunState? Find(string kind) => games.Find(run => run.kind == kind);

    public RunState Started(string kind) => Find(kind) ?? throw new InvalidOperationException("Start the event before playing.");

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
    public string id = "", kind = "";
    public int coins;
    public bool acknowledged;
}
