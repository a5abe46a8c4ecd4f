namespace Tarnvik.Mechanics;

/// <summary>What an accepted hit has changed.</summary>
/// <param name="ProgressBefore">Steps done before it.</param>
/// <param name="CollectedContentsBefore">Contents collected before it.</param>
/// <param name="IsCoverRemoved">It took the last of the cover off a container.</param>
/// <param name="RemovedPieceCellIndex">The cell of the footprint that lost a piece; -1 for none.</param>
internal readonly record struct MechanicHitOutcome(
    MechanicHit Hit, bool IsCompleted, int ProgressBefore, int CollectedContentsBefore, bool IsCoverRemoved, int RemovedPieceCellIndex);

/// <summary>A picture that leaves for the goal.</summary>
/// <param name="Scale">In the world.</param>
internal readonly record struct GoalFlightStart(Sprite Sprite, Vector2 Position, Vector2 Scale);
