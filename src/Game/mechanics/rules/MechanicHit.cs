namespace Tarnvik.Mechanics;

/// <summary>What hits an object: a match beside it, a special piece, a tool.</summary>
public enum MechanicHitKind { Unknown, Match, PowerUp, Tool }

/// <summary>What a hit did.</summary>
public enum MechanicHitResult { Rejected, Duplicate, Progressed, Completed }

/// <summary>
/// Which event a destruction belongs to. All pieces of touching matches, and all that one special piece destroys,
/// share one event, so that an object counts it once. Event 0 is no event.
/// </summary>
public readonly record struct MechanicHit(long EventId, int MoveId, MechanicHitKind Kind, int Color, bool Adjacent = false)
{
    public int CellIndex { get; private init; } = -1;

    /// <summary><see cref="CellIndex"/> is given.</summary>
    public bool HasCell { get; private init; }

    /// <summary>The same hit on one cell of an object's footprint, counted row by row.</summary>
    public MechanicHit AtCell(int cellIndex) => this with { CellIndex = cellIndex, HasCell = true };

    /// <summary>The same hit as it reaches the neighbours.</summary>
    public MechanicHit AsAdjacent() => this with { Adjacent = true };
}
