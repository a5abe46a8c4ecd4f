namespace Tarnvik.Mechanics;

/// <summary>Describes how an object on a board has changed, for example after a hit.</summary>
/// <param name="FieldIndex">The index of the board in its level.</param>
/// <param name="TargetDelta">How much this change counts towards a goal of the level, for example 1 when a vase breaks.</param>
public readonly record struct MechanicProgress(
    string TargetId, int FieldIndex, int Column, int Row, int Progress, int TotalSteps, bool Completed, MechanicHit Hit,
    int CollectedContents, int TargetDelta, bool CoverRemoved);
