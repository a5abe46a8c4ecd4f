using System.Text.Json.Serialization;

namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>The possible phases of a puzzle. Save files contain these texts, so never change them.</summary>
public static class PuzzleRunPhase
{
    public const string Active = "active", StageWon = "stageWon", Complete = "complete", Expired = "expired";
}

/// <summary>The state of one puzzle. Times are in milliseconds since 1970, UTC. The save file uses the names of these properties.</summary>
public sealed class RunState
{
    public int schema { get; set; } = 1;
    public string kind { get; set; } = "";
    public string runId { get; set; } = "";
    public string phase { get; set; } = PuzzleRunPhase.Active;
    public long seed { get; set; }
    public long startedAt { get; set; }
    public long endsAt { get; set; }

    /// <summary>The time of the last change to this puzzle. Only a server can set this time back, not the device's clock.</summary>
    public long lastSeen { get; set; }

    public int stage { get; set; }

    /// <summary>The player's remaining energy in the rescue puzzle, or the remaining moves in the other puzzles.</summary>
    public int currency { get; set; }

    /// <summary>
    /// Only old versions of the game set this time. If it exists, the player's unused moves or energy are added to the next run of this puzzle.
    /// </summary>
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)]
    public long? playedAt { get; set; }

    public int revision { get; set; }
    public int coins { get; set; }
    public bool tutorialSeen { get; set; }
    public TrioConfiguration config { get; set; } = new();

    /// <summary>The IDs of the won and lost level attempts that this puzzle has already counted, so that no attempt is counted twice.</summary>
    public List<string> seenWins { get; set; } = [];

    public List<string> claimed { get; set; } = [];
    public List<RewardRecord> rewards { get; set; } = [];

    // ---- only for the secret recipe and the memory puzzle
    public int[] answer { get; set; } = [];
    public int[] cards { get; set; } = [];
    public List<GuessRecord> guesses { get; set; } = [];
    public List<int> matched { get; set; } = [];
    public List<int> open { get; set; } = [];
    public long resolveAt { get; set; }
    public long pairStartedAt { get; set; }

    // ---- only for the rescue puzzle
    public MapDefinition map { get; set; } = new();
    public List<int> removed { get; set; } = [];
    public List<int> sideClaims { get; set; } = [];
    public bool hasKey { get; set; }
    public int position { get; set; }

    public bool IsRunOver() => phase is PuzzleRunPhase.Complete or PuzzleRunPhase.Expired;
}

/// <summary>The coins for winning one stage of a puzzle.</summary>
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

    /// <summary>The number of guessed sweets in the correct place. <see cref="misplaced"/> is the number of correct sweets in a wrong place.</summary>
    public int exact { get; set; }
    public int misplaced { get; set; }
}
