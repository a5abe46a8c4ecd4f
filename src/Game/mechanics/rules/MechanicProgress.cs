namespace Tarnvik.Mechanics;

/// <summary>Describes how an object on a board has changed, for example after a hit.</summary>
/// <param name="FieldIndex">The index of the board in its level.</param>
/// <param name="TargetDelta">How much the change adds to the progress towards the object's goal.</param>
public readonly record struct MechanicProgress(
    string TargetId, int FieldIndex, int Column, int Row, int Progress, int TotalSteps, bool Completed, MechanicHit Hit,
    int CollectedContents, int TargetDelta, bool CoverRemoved);
