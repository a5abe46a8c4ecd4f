namespace Tarnvik.Forge;

/// <summary>Numbers that describe the state of a board. By comparing them before and after a move, one can see what the move has achieved.</summary>
/// <param name="RemainingGoalCount">What is left of all goals together. This can also increase, because chocolate grows.</param>
/// <param name="ObjectHitCount">Changes if an object on the board is hit or moves.</param>
/// <param name="FruitFallDistance">How far fruit and birds have fallen, in cells.</param>
/// <param name="RemainingObstacleCount">The number of layers and pieces of liquorice, whether a goal needs them or not. Chocolate and jelly don't
/// count.</param>
/// <param name="RemainingChocolateCount">The number of cells with chocolate. It is separate because chocolate grows by itself.</param>
/// <param name="NeededSpecialPieceCount">The number of special pieces that count for a goal as soon as the player sets them off.</param>
internal readonly record struct SimulatedBoardProgress(int RemainingGoalCount, int ObjectHitCount, int FruitFallDistance, int RemainingObstacleCount, int RemainingChocolateCount, int NeededSpecialPieceCount)
{
    /// <summary>True if no goal has come nearer since the earlier state.</summary>
    public bool HasNoGoalProgressSince(SimulatedBoardProgress earlier) => RemainingGoalCount >= earlier.RemainingGoalCount && (ObjectHitCount, FruitFallDistance) == (earlier.ObjectHitCount, earlier.FruitFallDistance);

    /// <summary>
    /// True if nothing useful has happened since the earlier state: no goal has come nearer, no obstacle was hit, and no special piece was made for a goal.
    /// </summary>
    public bool HasNoProgressSince(SimulatedBoardProgress earlier) =>
        HasNoGoalProgressSince(earlier) && RemainingObstacleCount >= earlier.RemainingObstacleCount && RemainingChocolateCount >= earlier.RemainingChocolateCount && NeededSpecialPieceCount <= earlier.NeededSpecialPieceCount;
}
