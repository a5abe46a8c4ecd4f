namespace Tarnvik.Mechanics;

/// <summary>What the rules do with an object.</summary>
public enum MechanicMode
{
    Layers, ColorLock, Sequence, TurnGate, Container, Segmented, FallingBird, Blinds, CagedFalling, Consecutive, TwoStage, CyclingLamps,
    Mailbox, ColorCollection, Alternating, MoveShield, ColorRescue, CoverGrid, JarShelf, SquirrelNest, FocusCluster, RelayLantern,
}

/// <summary>What one goal count stands for.</summary>
public enum MechanicGoalUnit { CompletedObject, AcceptedStep, CollectedContent, ClearedCell }

/// <summary>The way in which a blind opens.</summary>
public enum MechanicBlindDirection { Up, Right, Down, Left }

/// <summary>One of the objects that levels can put on their boards. All placements of it share it.</summary>
public sealed class MechanicDefinition
{
    public const int MaxColors = 6;

    /// <summary>What levels call it.</summary>
    public string name { get; init; } = "";

    /// <summary>Also the goal that it counts toward, unless <see cref="targetGroup"/> is given.</summary>
    public string targetId { get; init; } = "";

    /// <summary>A goal that several definitions share.</summary>
    public string targetGroup { get; init; } = "";

    public MechanicBlindDirection blindDirection { get; init; }
    public string displayName { get; init; } = "Cindral box";

    /// <summary>The text of its goal; "{count}" stands for the number.</summary>
    public string description { get; init; } = "Clear the cindral boxes";

    public MechanicMode mode { get; init; }
    public int hits { get; init; } = 2;

    /// <summary>Takes <see cref="hits"/> as they are, whatever the placement and the mode say.</summary>
    public bool useFixedHits { get; init; }

    public int requiredColor { get; init; }

    /// <summary>The order of the colours, or the colours of the slots.</summary>
    public int[] colorSequence { get; init; } = [0, 1, 2];

    public bool acceptMatches { get; init; } = true;
    public bool acceptPowerUps { get; init; } = true;
    public bool acceptTools { get; init; } = true;

    /// <summary>Only matches must have the right colour.</summary>
    public bool powerUpsBypassColor { get; init; } = true;

    public bool initiallyOpen { get; init; } = true;

    /// <summary>Colours that the level doesn't play with become colours that it does.</summary>
    public bool adaptColorsToLevel { get; init; } = true;

    /// <summary>The contents of a shelf move on by one cell at the end of each turn.</summary>
    public bool rotateContents { get; init; }

    /// <summary>A shelf gives each cleared cell back at once.</summary>
    public bool releaseClearedCells { get; init; }

    /// <summary>A mailbox that never stays on the board once it is empty.</summary>
    public bool leavesWhenEmpty { get; init; }

    public int cyclingPaletteLimit { get; init; } = MaxColors;

    /// <summary>The most lamps; 0 for any number.</summary>
    public int cyclingSlotLimit { get; init; }

    public MechanicGoalUnit goalUnit { get; init; }

    /// <summary>A giant that falls off the board once it is free.</summary>
    public bool fallsAfterRelease { get; init; }

    /// <summary>Up to nine contents in two by two cells.</summary>
    public bool compactContainerLayout { get; init; }

    /// <summary>Cells across and down.</summary>
    public GridPos footprint { get; init; } = (1, 1);

    public MechanicSkin? defaultSkin { get; init; }

    /// <summary>Hits that open a container or a two-stage object.</summary>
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

    /// <summary>The first colours of the palette.</summary>
    public static int[] PaletteSequence(int colorCount) => [.. Enumerable.Range(0, Math.Clamp(colorCount, 1, MaxColors))];

    /// <param name="placement">Its overrides; null for none.</param>
    /// <param name="paletteSize">The number of colours that the level plays with.</param>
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

    /// <summary>How much one placement adds to its goal.</summary>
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
