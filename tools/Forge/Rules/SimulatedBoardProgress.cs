namespace Tarnvik.Forge;

/// <summary>Describes the state of a board in numbers. Comparing them before and after a move shows what the move has achieved.</summary>
/// <param name="RemainingGoalCount">The number of pieces, layers and objects that all goals together still need. Growing chocolate can increase it.</param>
/// <param name="ObjectStateChecksum">A number that changes whenever an object on the board, such as a vase, is hit or moves.</param>
/// <param name="FruitFallDistance">The total number of cells that the fruit and birds on the board have fallen.</param>
/// <param name="RemainingObstacleCount">The number of layers in all cells, except chocolate and jelly, plus the number of liquorice pieces.</param>
/// <param name="RemainingChocolateCount">The number of cells with chocolate. It is a separate number, because chocolate grows by itself.</param>
/// <param name="NeededSpecialPieceCount">The number of special pieces on the board that will count for a goal when the player sets them off.</param>
internal readonly record struct SimulatedBoardProgress(
    int RemainingGoalCount, int ObjectStateChecksum, int FruitFallDistance, int RemainingObstacleCount, int RemainingChocolateCount,
    int NeededSpecialPieceCount)
{
    public bool HasNoGoalProgressSince(SimulatedBoardProgress earlier) =>
        RemainingGoalCount >= earlier.RemainingGoalCount
            && (ObjectStateChecksum, FruitFallDistance) == (earlier.ObjectStateChecksum, earlier.FruitFallDistance);

    public bool HasNoProgressSince(SimulatedBoardProgress earlier) =>
        HasNoGoalProgressSince(earlier) && RemainingObstacleCount >= earlier.RemainingObstacleCount
            && RemainingChocolateCount >= earlier.RemainingChocolateCount && NeededSpecialPieceCount <= earlier.NeededSpecialPieceCount;
}
