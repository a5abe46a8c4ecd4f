namespace Tarnvik.Mechanics;

/// <summary>Describes how a successful hit has changed an object on the board.</summary>
/// <param name="ProgressBefore">The number of steps that were completed before the hit.</param>
/// <param name="CollectedContentsBefore">The number of items that had been taken out of the object before the hit.</param>
/// <param name="IsCoverRemoved">True if the hit has opened a container.</param>
/// <param name="RemovedPieceCellIndex">The index of the object's cell from which the hit has removed a piece. -1 if there is none.</param>
internal readonly record struct BoardObjectHitOutcome(
    MechanicHit Hit, bool IsCompleted, int ProgressBefore, int CollectedContentsBefore, bool IsCoverRemoved, int RemovedPieceCellIndex);

/// <summary>A sprite at the start of its flight from the board to the icon of a goal.</summary>
/// <param name="Scale">The scale in the world, not relative to a parent object.</param>
internal readonly record struct SpriteFlyingToGoal(Sprite Sprite, Vector2 Position, Vector2 Scale);
