namespace Tarnvik.Mechanics;

/// <summary>The rule that decides which hits clear an object on the board, and in how many steps.</summary>
public enum MechanicMode
{
    Layers, ColorLock, Sequence, TurnGate, Container, Segmented, FallingBird, Blinds, CagedFalling, Consecutive, TwoStage, CyclingLamps,
    Mailbox, ColorCollection, Alternating, MoveShield, ColorRescue, CoverGrid, JarShelf, SquirrelNest, FocusCluster, RelayLantern,
}

/// <summary>Determines what is counted towards an object's goal, for example cleared cells.</summary>
public enum MechanicGoalUnit { CompletedObject, AcceptedStep, CollectedContent, ClearedCell }

/// <summary>The side at which a roller blind is attached. The blind rolls up towards this side.</summary>
public enum MechanicBlindDirection { Up, Right, Down, Left }

/// <summary>Defines a type of object that levels can put on a board, such as a vase. All placed objects of this type share the definition.</summary>
public sealed class MechanicDefinition
{
    public const int MaxColors = 6;

    /// <summary>The name of the object in level files.</summary>
    public string name { get; init; } = "";

    /// <summary>The unique ID of this type of object. Also used to create the ID of its goal, unless <see cref="targetGroup"/> is set.</summary>
    public string targetId { get; init; } = "";

    /// <summary>The ID of a goal that several types of objects share. Empty if this type has a goal of its own.</summary>
    public string targetGroup { get; init; } = "";

    public MechanicBlindDirection blindDirection { get; init; }
    public string displayName { get; init; } = "Cindral box";

    /// <summary>The text of the object's goal. The placeholder "{count}" is replaced by the number of objects or parts to clear.</summary>
    public string description { get; init; } = "Clear the cindral boxes";

    public MechanicMode mode { get; init; }
    public int hits { get; init; } = 2;

    /// <summary>If true, <see cref="hits"/> always applies. Otherwise, levels can change the number of hits, and some modes calculate it.</summary>
    public bool useFixedHits { get; init; }

    public int requiredColor { get; init; }

    /// <summary>The colours that must be matched to clear the object. Only the mode <see cref="MechanicMode.Sequence"/> requires them in this order.</summary>
    public int[] colorSequence { get; init; } = [0, 1, 2];

    public bool acceptMatches { get; init; } = true;
    public bool acceptPowerUps { get; init; } = true;
    public bool acceptTools { get; init; } = true;

    /// <summary>If true, special pieces and tools can hit the object regardless of its required colour. Matches always need this colour.</summary>
    public bool powerUpsBypassColor { get; init; } = true;

    public bool initiallyOpen { get; init; } = true;

    /// <summary>If true, colours that don't occur in a level are replaced by colours that do.</summary>
    public bool adaptColorsToLevel { get; init; } = true;

    /// <summary>If true, the shelf is a conveyor: its contents move on by one cell at the end of each turn.</summary>
    public bool rotateContents { get; init; }

    /// <summary>
    /// If true, each cell of a shelf becomes free as soon as its content is cleared. If false, all cells stay blocked until the whole shelf is cleared.
    /// </summary>
    public bool releaseClearedCells { get; init; }

    /// <summary>If true, a mailbox always disappears when it is empty. If false, <see cref="MechanicPlacement.removeWhenEmpty"/> decides.</summary>
    public bool leavesWhenEmpty { get; init; }

    public int cyclingPaletteLimit { get; init; } = MaxColors;

    /// <summary>The maximum number of slots for lamps on an object with the mode <see cref="MechanicMode.CyclingLamps"/>. 0 means no limit.</summary>
    public int cyclingSlotLimit { get; init; }

    public MechanicGoalUnit goalUnit { get; init; }

    /// <summary>If true, the object holds a large animal that must fall to the bottom of the board to count towards the goal.</summary>
    public bool fallsAfterRelease { get; init; }

    /// <summary>If true, up to nine items fit into a container of 2 × 2 cells.</summary>
    public bool compactContainerLayout { get; init; }

    /// <summary>The size of the object in cells: columns and rows.</summary>
    public GridPos footprint { get; init; } = (1, 1);

    public MechanicSkin? defaultSkin { get; init; }

    /// <summary>The number of hits that open a container, or that complete the first stage of a <see cref="MechanicMode.TwoStage"/> object.</summary>
    public int coverHits { get; init; } = 1;

    public int contentCount { get; init; } = 4;

    public string GoalId => targetGroup.Length > 0 ? targetGroup : targetId;

    private bool CanPlacementChangeSize => mode is MechanicMode.Blinds or MechanicMode.CoverGrid or MechanicMode.JarShelf;

    public GridPos GetSize(MechanicPlacement? placement) => placement == null || !CanPlacementChangeSize
        ? footprint
        : (placement.widthOverride > 0 ? placement.widthOverride : footprint.X,
            placement.heightOverride > 0 ? placement.heightOverride : footprint.Y);

    public MechanicBlindLayout GetBlindLayout(MechanicPlacement? placement)
    {
        var size = GetSize(placement);
        var direction = placement is { blindDirectionOverride: >= 0 } ? (MechanicBlindDirection)placement.blindDirectionOverride : blindDirection;
        return new MechanicBlindLayout(size.X, size.Y, direction);
    }

    public static int[] PaletteSequence(int colorCount) => [.. Enumerable.Range(0, Math.Clamp(colorCount, 1, MaxColors))];

    /// <summary>Combines this definition with the settings of one placed object and the colours of its level.</summary>
    /// <param name="placement">Can override some values of the definition. Null for no changes.</param>
    /// <param name="paletteSize">The number of piece colours in the level.</param>
    public MechanicRules BuildRules(MechanicPlacement? placement, int paletteSize)
    {
        var adaptsColors = adaptColorsToLevel && placement is not { strictColors: true };
        var colorCount = Math.Clamp(paletteSize, 1, MaxColors);
        var size = GetSize(placement);
        return new MechanicRules
        {
            Mode = mode,
            Hits = GetRequiredHits(placement),
            RequiredColor = GetRequiredColor(placement, adaptsColors, colorCount),
            Sequence = mode == MechanicMode.CyclingLamps ? PaletteSequence(Math.Min(colorCount, Math.Clamp(cyclingPaletteLimit, 1, MaxColors)))
                : adaptsColors ? MechanicPalette.Adapt(colorSequence, colorCount)
                : [.. colorSequence],
            AcceptMatches = acceptMatches,
            AcceptPowerUps = acceptPowerUps,
            AcceptTools = acceptTools,
            PowerUpsBypassColor = powerUpsBypassColor,
            InitiallyOpen = initiallyOpen,
            CoverHits = placement is { coverHitsOverride: >= 0 } ? placement.coverHitsOverride : coverHits,
            ContentCount = placement is { contentCountOverride: > 0 } ? placement.contentCountOverride : contentCount,
            CellCount = size.X * size.Y,
            RotateContents = rotateContents,
        };
    }

    private int GetRequiredHits(MechanicPlacement? placement)
    {
        if (useFixedHits) return hits;
        var placementHits = placement is { hitsOverride: > 0 } ? placement.hitsOverride : hits;
        return mode switch
        {
            MechanicMode.CyclingLamps => cyclingSlotLimit > 0 ? Math.Min(placementHits, cyclingSlotLimit) : placementHits,
            MechanicMode.Segmented => footprint.X,
            MechanicMode.FallingBird => 1,
            MechanicMode.Blinds => GetBlindLayout(placement).Steps,
            _ => placementHits,
        };
    }

    private int GetRequiredColor(MechanicPlacement? placement, bool adaptsColors, int colorCount)
    {
        var color = placement is { colorOverride: >= 0 } ? placement.colorOverride : requiredColor;
        return adaptsColors && color >= colorCount && color < MaxColors ? color % colorCount : color;
    }

    /// <summary>Returns how much one placed object adds to the total of its goal, for example the number of its cells.</summary>
    public int GetGoalCount(MechanicPlacement? placement)
    {
        var rules = BuildRules(placement, MaxColors);
        if (mode == MechanicMode.CoverGrid) return rules.TotalSteps;
        return goalUnit switch
        {
            MechanicGoalUnit.AcceptedStep => rules.TotalSteps,
            MechanicGoalUnit.CollectedContent => rules.ContentCount,
            MechanicGoalUnit.ClearedCell => rules.CellCount,
            _ => 1,
        };
    }
}
