using System.Text.Json.Serialization;

namespace Tarnvik.Minigames;

/// <summary>A gift that is being paid.</summary>
public sealed record FestivalPendingClaim(int stage, string receipt, BalanceChange[] lines);

/// <summary>How far the player has come in one festival.</summary>
public sealed record FestivalProgress(FestivalDefinition definition, int wins, bool[] claimed, List<string> winsSeen);

/// <summary>All that is saved for one profile, in the order of the file.</summary>
public sealed record FestivalState
{
    public int schema { get; set; } = 1;
    public string profile { get; set; } = "local";
    public FestivalDefinition? definition { get; set; }
    public int wins { get; set; }
    public bool[] claimed { get; set; } = new bool[FestivalDefinition.StageCount];

    /// <summary>One key for each win that was counted.</summary>
    public List<string> winsSeen { get; set; } = [];

    /// <summary>These can never start again.</summary>
    public List<string> retiredEvents { get; set; } = [];

    /// <summary>The festival's clock never shows less.</summary>
    public long lastObservedUtc { get; set; }

    /// <summary>Left by a trial. Such progress is thrown away when it is loaded.</summary>
    public bool localTest { get; set; }

    public FestivalPendingClaim? pending { get; set; }

    /// <summary>The last festivals before this one, the newest at the end: the clock that has ended them may have been false.</summary>
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)]
    public List<FestivalProgress>? earlier { get; set; }
}
