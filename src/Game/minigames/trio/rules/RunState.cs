using System.Text.Json.Serialization;

namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>Where a run stands, by the names under which that is stored.</summary>
public static class PuzzleRunPhase
{
    public const string Active = "active", StageWon = "stageWon", Complete = "complete", Expired = "expired";
}

/// <summary>Three stages of one puzzle against one clock. Times are milliseconds since 1970, UTC. The names are the save file's.</summary>
public sealed class RunState
{
    public int schema { get; set; } = 1;
    public string kind { get; set; } = "";
    public string runId { get; set; } = "";
    public string phase { get; set; } = PuzzleRunPhase.Active;
    public long seed { get; set; }
    public long startedAt { get; set; }
    public long endsAt { get; set; }

    /// <summary>The latest time that the run has seen: setting the clock back wins nothing.</summary>
    public long lastSeen { get; set; }

    public int stage { get; set; }

    /// <summary>Chances, or in the rescue energy.</summary>
    public int currency { get; set; }

    /// <summary>Only in saves from when chances outlived their run: those that are left in such a run still go into the next one.</summary>
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)]
    public long? playedAt { get; set; }

    public int revision { get; set; }
    public int coins { get; set; }
    public bool tutorialSeen { get; set; }
    public TrioConfiguration config { get; set; } = new();

    /// <summary>The attempts at levels that were counted, won or lost.</summary>
    public List<string> seenWins { get; set; } = [];

    public List<string> claimed { get; set; } = [];
    public List<RewardRecord> rewards { get; set; } = [];

    // The secret recipe and the cards.
    public int[] answer { get; set; } = [];
    public int[] cards { get; set; } = [];
    public List<GuessRecord> guesses { get; set; } = [];
    public List<int> matched { get; set; } = [];
    public List<int> open { get; set; } = [];
    public long resolveAt { get; set; }
    public long pairStartedAt { get; set; }

    // The rescue.
    public MapDefinition map { get; set; } = new();
    public List<int> removed { get; set; } = [];
    public List<int> sideClaims { get; set; } = [];
    public bool hasKey { get; set; }
    public int position { get; set; }

    public bool IsRunOver() => phase is PuzzleRunPhase.Complete or PuzzleRunPhase.Expired;
}

/// <summary>The prize of a won stage.</summary>
public sealed class RewardRecord
{
    public string id { get; set; } = "";
    public int coins { get; set; }
    public int stage { get; set; }
    public bool claimed { get; set; }
}

public sealed class GuessRecord
{
    public int[] symbols { get; set; } = [];

    /// <summary>Right sweets in their place, and right sweets in another.</summary>
    public int exact { get; set; }
    public int misplaced { get; set; }
}
