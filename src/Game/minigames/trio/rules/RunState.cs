namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>Where a run stands, by the names under which that is stored.</summary>
public static class Phase
{
    public const string Active = "active", StageWon = "stageWon", Complete = "complete", Expired = "expired";
}

/// <summary>Three stages of one puzzle against one clock. Times are milliseconds since 1970, UTC. The fields are the save file's.</summary>
public sealed class RunState
{
    public int schema = 1;
    public string kind = "";
    public string runId = "";
    public string phase = Phase.Active;
    public long seed;
    public long startedAt, endsAt;

    /// <summary>The latest time that the run has seen: setting the clock back wins nothing.</summary>
    public long lastSeen;

    public int stage;

    /// <summary>Chances, or in the rescue energy.</summary>
    public int currency;

    public int revision;
    public int coins;
    public bool tutorialSeen;
    public TrioConfiguration config = new();

    /// <summary>The attempts at levels that were counted, won or lost.</summary>
    public List<string> seenWins = [];

    public List<string> claimed = [];
    public List<RewardRecord> rewards = [];

    // The secret recipe and the cards.
    public int[] answer = [], cards = [];
    public List<GuessRecord> guesses = [];
    public List<int> matched = [], open = [];
    public long resolveAt, pairStartedAt;

    // The rescue.
    public MapDefinition map = new();
    public List<int> removed = [], sideClaims = [];
    public bool hasKey;
    public int position;

    public bool IsOver() => phase is Phase.Complete or Phase.Expired;
}

/// <summary>The prize of a won stage.</summary>
public sealed class RewardRecord
{
    public string id = "";
    public int coins, stage;
    public bool claimed;
}

public sealed class GuessRecord
{
    public int[] symbols = [];

    /// <summary>Right sweets in their place, and right sweets in another.</summary>
    public int exact, misplaced;
}

/// <summary>The answer of a rule or of the service.</summary>
public sealed record OperationResult(bool ok, string code)
{
    public int exact { get; init; }
    public int misplaced { get; init; }
    public int cost { get; init; }
    public int coins { get; init; }
    public bool pair { get; init; }
    public bool gotKey { get; init; }
    public bool complete { get; init; }

    /// <summary>The cells that the rescuer walks, from the one where he stood.</summary>
    public IReadOnlyList<int> path { get; init; } = [];

    /// <summary>The cells of the chests that he has reached.</summary>
    public IReadOnlyList<int> side { get; init; } = [];

    public static OperationResult Of(bool ok, string code) => new(ok, code);

    public static OperationResult Done(string code) => Of(true, code);

    public static OperationResult Refused(string code) => Of(false, code);
}
