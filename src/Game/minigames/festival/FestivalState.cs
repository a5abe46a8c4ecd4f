using System.Text.Json.Serialization;

namespace Tarnvik.Minigames;

/// <summary>A gift that is being given to the player. This record is saved first, so that the gift isn't lost if the game crashes.</summary>
public sealed record FestivalPendingClaim(int stage, string receipt, BalanceChange[] lines);

/// <summary>The player's progress in an earlier festival.</summary>
public sealed record FestivalProgress(FestivalDefinition definition, int wins, bool[] claimed, List<string> winsSeen);

/// <summary>
/// The saved festival progress of one player profile. The save file contains the properties under these names and in this order, so don't rename or reorder
/// them.
/// </summary>
public sealed record FestivalState
{
    public int schema { get; set; } = 1;
    public string profile { get; set; } = "local";
    public FestivalDefinition? definition { get; set; }
    public int wins { get; set; }
    public bool[] claimed { get; set; } = new bool[FestivalDefinition.StageCount];

    /// <summary>Contains a unique key for each counted win, so that no win counts twice.</summary>
    public List<string> winsSeen { get; set; } = [];

    /// <summary>The IDs of festivals that were replaced by the next one. None of them can start again from the beginning.</summary>
    public List<string> retiredEvents { get; set; } = [];

    /// <summary>
    /// The latest saved time of the festival's clock, in seconds since 1970. The clock never shows an earlier time, unless the server or
    /// <see cref="FestivalModel.RestoreFestivalForClock"/> corrects this value.
    /// </summary>
    public long lastObservedUtc { get; set; }

    /// <summary>True if this progress comes from a test. Such progress is deleted when the file is loaded.</summary>
    public bool localTest { get; set; }

    public FestivalPendingClaim? pending { get; set; }

    /// <summary>
    /// The player's progress in previous festivals, oldest first. Needed for uncollected gifts, and to resume a festival that was replaced too early because
    /// the device's clock was ahead.
    /// </summary>
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)]
    public List<FestivalProgress>? earlier { get; set; }
}
