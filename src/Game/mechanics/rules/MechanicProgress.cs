namespace Tarnvik.Mechanics;

/// <summary>What a board tells after one of its objects has changed.</summary>
/// <param name="FieldIndex">The number of the board in its level, from 0.</param>
/// <param name="TargetDelta">How much the change adds to the goal.</param>
public readonly record struct MechanicProgress(
    string TargetId, int FieldIndex, int Column, int Row, int Progress, int TotalSteps, bool Completed, MechanicHit Hit,
    int CollectedContents, int TargetDelta, bool CoverRemoved);
