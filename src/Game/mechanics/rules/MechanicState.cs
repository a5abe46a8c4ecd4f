namespace Tarnvik.Mechanics;

/// <summary>The state of an object on the board, such as a box or a gate: how far the player has cleared it, and which hits it accepts now.</summary>
public sealed class MechanicState
{
    private readonly MechanicRules rules;
    private readonly MechanicCellGrid? grid;
    private readonly bool[] collectedSlots;

    /// <summary>
    /// The IDs of the events, such as explosions, that have already hit the object in the current move. Each event counts only once.
    /// Not used for covers and shelves: <see cref="grid"/> stores the events of each cell.
    /// </summary>
    private readonly HashSet<long> eventsThisMove = [];

    private int eventMove = int.MinValue;
    private int lastTurn;
    private int lastAcceptedMove = int.MinValue;

    /// <summary>Counts the turns for an object with lamps. In each turn, the object accepts matches of a different colour.</summary>
    private int colorTurn;

    public MechanicState(MechanicRules sourceRules)
    {
        ArgumentNullException.ThrowIfNull(sourceRules);
        if (sourceRules.Validate(MechanicDefinition.MaxColors) is { } error) throw new ArgumentException(error, nameof(sourceRules));
        rules = sourceRules.Copy();
        collectedSlots = rules.Mode is MechanicMode.ColorCollection or MechanicMode.ColorRescue ? new bool[rules.Sequence.Length] : [];
        if (rules.IsGrid) grid = new MechanicCellGrid(rules.CellCount, rules.Hits);
        IsOpen = rules.Mode switch
        {
            MechanicMode.RelayLantern => false,
            MechanicMode.TurnGate => rules.InitiallyOpen,
            _ => true,
        };
    }

    // ---- progress

    public int Progress { get; private set; }
    public int TotalSteps => rules.TotalSteps;
    public int Remaining => Math.Max(0, TotalSteps - Progress);
    public bool IsComplete => Remaining == 0;

    /// <summary>True if the object can be hit at the moment. A gate, for example, is closed in every other turn.</summary>
    public bool IsOpen { get; private set; }

    /// <summary>True if the next hit must come from a special piece or a booster, not from a match.</summary>
    public bool RequiresPowerUp => rules.Mode == MechanicMode.Alternating && Progress % 2 == 1;

    private bool IsContainerMode => rules.Mode == MechanicMode.Container;
    public bool HasCover => CoverRemaining > 0;
    public int CoverRemaining => IsContainerMode ? Math.Max(0, rules.CoverHits - Progress) : 0;
    public int ContentTotal => IsContainerMode ? rules.ContentCount : 0;
    public int CollectedContents => IsContainerMode ? Math.Clamp(Progress - rules.CoverHits, 0, rules.ContentCount) : 0;

    // ---- cells

    public bool UsesCells => grid != null;
    public int InitialCellHits => rules.Hits;

    /// <summary>The index of the cell that the last hit damaged. -1 if it damaged none.</summary>
    public int LastCell { get; private set; } = -1;

    /// <summary>The number of cells that the last hit cleared: 0 or 1.</summary>
    public int LastClearedCells { get; private set; }

    public int CellRemaining(int cellIndex) => grid?.Remaining(cellIndex) ?? 0;

    // ---- colours

    /// <summary>The colour that the next match must have. -1 if there is no single required colour.</summary>
    public int RequiredColor => rules.Mode switch
    {
        MechanicMode.CyclingLamps => rules.Sequence[colorTurn % rules.Sequence.Length],
        MechanicMode.Sequence when !IsComplete => rules.Sequence[Progress],
        MechanicMode.ColorLock => rules.RequiredColor,
        _ => -1,
    };

    public int NextRequiredColor => rules.Mode switch
    {
        _ when IsComplete => -1,
        MechanicMode.Sequence => SequenceColorAt(Progress + 1),
        MechanicMode.CyclingLamps => rules.Sequence[(colorTurn + 1) % rules.Sequence.Length],
        _ => -1,
    };

    /// <summary>The slot of the item that was cleared last. -1 if no item has been cleared yet.</summary>
    public int LastCollectedSlot { get; private set; } = -1;

    public int SequenceColorAt(int stepIndex) => stepIndex >= 0 && stepIndex < rules.Sequence.Length ? rules.Sequence[stepIndex] : -1;
    public int SlotColorAt(int slotIndex) => slotIndex >= 0 && slotIndex < collectedSlots.Length ? rules.Sequence[slotIndex] : -1;
    public bool SlotCollected(int slotIndex) => slotIndex >= 0 && slotIndex < collectedSlots.Length && collectedSlots[slotIndex];

    /// <summary>Returns the first slot with an item that a hit of this kind and colour would clear. -1 if there is none.</summary>
    public int FindSlot(MechanicHitKind kind, int color)
    {
        var acceptsAnyColor = kind != MechanicHitKind.Match && rules.PowerUpsBypassColor;
        for (var i = 0; i < collectedSlots.Length; i++)
        {
            if (!collectedSlots[i] && (acceptsAnyColor || rules.Sequence[i] == color)) return i;
        }
        return -1;
    }

    // ---- hits

    /// <summary>Returns whether a hit of this kind and colour can affect the object now.</summary>
    /// <param name="isAdjacent">True if the hit comes from a neighbouring cell. Hits caused by matches are only accepted in this case.</param>
    public bool CanAccept(MechanicHitKind kind, int color, bool isAdjacent)
    {
        if (rules.Mode == MechanicMode.FallingBird || IsComplete || !IsOpen) return false;
        var isKindAccepted = kind switch
        {
            MechanicHitKind.Match => rules.AcceptMatches && isAdjacent && !(rules.Mode == MechanicMode.TwoStage && Progress >= rules.CoverHits),
            MechanicHitKind.PowerUp => rules.AcceptPowerUps,
            MechanicHitKind.Tool => rules.AcceptTools,
            _ => false,
        };
        if (!isKindAccepted) return false;
        if (rules.Mode is MechanicMode.ColorRescue or MechanicMode.ColorCollection) return FindSlot(kind, color) >= 0;
        if (rules.Mode == MechanicMode.Alternating && kind != MechanicHitKind.Tool && kind == MechanicHitKind.PowerUp != RequiresPowerUp)
        {
            return false;
        }
        var required = RequiredColor;
        return required < 0 || color == required || (kind != MechanicHitKind.Match && rules.PowerUpsBypassColor);
    }

    /// <summary>Returns whether the object accepts only one hit per move and has already accepted one in this move.</summary>
    public bool IsShieldedInMove(int moveId) => rules.Mode == MechanicMode.MoveShield && lastAcceptedMove == moveId;

    /// <summary>
    /// Returns whether the event that caused this hit, such as an explosion, has already hit the object (for covers and shelves: the cell).
    /// A repeated hit doesn't count.
    /// </summary>
    public bool HasProcessedHit(MechanicHit hit) => grid?.HasProcessedEvent(hit.CellIndex, hit.EventId) ?? eventsThisMove.Contains(hit.EventId);

    public MechanicHitResult Apply(MechanicHit hit)
    {
        if (IsComplete || hit.EventId < 1 || hit.Kind is not (MechanicHitKind.Match or MechanicHitKind.PowerUp or MechanicHitKind.Tool)
            || !TryBeginMove(hit.MoveId))
            return MechanicHitResult.Rejected;
        if (grid != null) return ApplyHitToCell(grid, hit);
        // Store the event even if the hit is rejected below, so that the same event can't count later.
        if (!eventsThisMove.Add(hit.EventId)) return MechanicHitResult.Duplicate;
        if (!CanAccept(hit.Kind, hit.Color, hit.Adjacent)) return MechanicHitResult.Rejected;
        if (IsShieldedInMove(hit.MoveId)) return MechanicHitResult.Rejected;
        if (collectedSlots.Length > 0)
        {
            LastCollectedSlot = FindSlot(hit.Kind, hit.Color);
            collectedSlots[LastCollectedSlot] = true;
        }
        return Advance(hit);
    }

    private MechanicHitResult ApplyHitToCell(MechanicCellGrid cells, MechanicHit hit)
    {
        LastCell = -1;
        LastClearedCells = 0;
        if (!hit.HasCell || !CanAccept(hit.Kind, hit.Color, hit.Adjacent)) return MechanicHitResult.Rejected;
        var result = cells.Hit(hit.CellIndex, hit.EventId, hit.MoveId);
        if (result is not (MechanicHitResult.Progressed or MechanicHitResult.Completed)) return result;
        LastCell = hit.CellIndex;
        LastClearedCells = cells.Remaining(hit.CellIndex) == 0 ? 1 : 0;
        return Advance(hit);
    }

    private MechanicHitResult Advance(MechanicHit hit)
    {
        Progress++;
        lastAcceptedMove = hit.MoveId;
        return IsComplete ? MechanicHitResult.Completed : MechanicHitResult.Progressed;
    }

    private bool TryBeginMove(int moveId)
    {
        if (moveId < eventMove) return false;
        if (moveId > eventMove) eventsThisMove.Clear();
        eventMove = moveId;
        return true;
    }

    // ---- turns

    /// <summary>Updates the object at the end of a turn, for example by opening or closing a gate. Returns true if the object has changed.</summary>
    public bool EndTurn(int moveId)
    {
        if (lastTurn >= moveId || IsComplete) return false;
        lastTurn = moveId;
        switch (rules.Mode)
        {
            case MechanicMode.JarShelf when rules.RotateContents:
                grid!.Rotate();
                return true;
            case MechanicMode.TurnGate:
                IsOpen = !IsOpen;
                return true;
            case MechanicMode.Consecutive or MechanicMode.SquirrelNest when Progress > 0 && lastAcceptedMove != moveId:
                Progress = 0;
                return true;
            case MechanicMode.CyclingLamps:
                colorTurn++;
                return true;
            default:
                return false;
        }
    }

    // ---- objects that affect each other

    /// <summary>
    /// Allows hits on this lantern. The first lantern of a chain is unlocked when the level starts, and every later lantern when the previous one is lit.
    /// </summary>
    public void UnlockRelay(MechanicHit unlockingHit)
    {
        if (rules.Mode != MechanicMode.RelayLantern || IsComplete) return;
        IsOpen = true;
        // The event that completed the previous lantern must not hit this lantern as well, so store the event as already handled.
        if (unlockingHit.EventId > 0 && TryBeginMove(unlockingHit.MoveId)) eventsThisMove.Add(unlockingHit.EventId);
    }

    public bool CanCompleteLinkedCluster(MechanicHit hit) =>
        rules.Mode == MechanicMode.FocusCluster && !IsComplete && hit.EventId > 0 && hit.MoveId >= eventMove;

    public bool CompleteLinkedCluster(MechanicHit hit)
    {
        if (!CanCompleteLinkedCluster(hit)) return false;
        eventMove = hit.MoveId;
        eventsThisMove.Clear();
        eventsThisMove.Add(hit.EventId);
        Progress = TotalSteps;
        return true;
    }
}
