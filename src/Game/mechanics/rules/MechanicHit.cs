namespace Tarnvik.Mechanics;

/// <summary>The causes of a hit on an object. PowerUp stands for special pieces and for the player's boosters. Only tests create hits of the kind Tool.</summary>
public enum MechanicHitKind { Unknown, Match, PowerUp, Tool }

/// <summary>
/// The result of a hit on an object. Duplicate means that the hit was ignored, because the same event, such as an explosion, had already hit the object or,
/// on covers and shelves, the same cell.
/// </summary>
public enum MechanicHitResult { Rejected, Duplicate, Progressed, Completed }

/// <summary>A hit on an object on the board, for example by a match or an explosion.</summary>
/// <param name="EventId">Identifies the event that caused the hit, such as an explosion, so that repeated hits by the same event can be ignored. 0 if no event
/// is known.</param>
public readonly record struct MechanicHit(long EventId, int MoveId, MechanicHitKind Kind, int Color, bool Adjacent = false)
{
    public int CellIndex { get; private init; } = -1;

    /// <summary>True if <see cref="CellIndex"/> is set.</summary>
    public bool HasCell { get; private init; }

    /// <summary>Returns a copy of the hit for one cell of an object. The cells of the object are counted row by row.</summary>
    public MechanicHit AtCell(int cellIndex) => this with { CellIndex = cellIndex, HasCell = true };

    public MechanicHit AsAdjacent() => this with { Adjacent = true };
}
