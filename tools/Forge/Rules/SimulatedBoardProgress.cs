namespace Tarnvik.Forge;

/// <summary>Where a board stands. Two of them tell what the moves between them were good for.</summary>
/// <param name="RemainingGoalCount">What is left of all goals. Chocolate grows back: then it is more than before.</param>
/// <param name="ObjectHitCount">At objects.</param>
/// <param name="FruitFallDistance">How far fruits and birds have come.</param>
/// <param name="RemainingObstacleCount">Layers and liquorice, goals or not.</param>
/// <param name="RemainingChocolateCount">Grows back by itself.</param>
/// <param name="NeededSpecialPieceCount">Special sweets that a goal asks for and that only have to be set off.</param>
internal readonly record struct SimulatedBoardProgress(int RemainingGoalCount, int ObjectHitCount, int FruitFallDistance, int RemainingObstacleCount, int RemainingChocolateCount, int NeededSpecialPieceCount)
{
    /// <summary>No goal has come nearer since then.</summary>
    public bool HasNoGoalProgressSince(SimulatedBoardProgress earlier) => RemainingGoalCount >= earlier.RemainingGoalCount && (ObjectHitCount, FruitFallDistance) == (earlier.ObjectHitCount, earlier.FruitFallDistance);

    /// <summary>Nor was anything knocked at, or made ready for a goal.</summary>
    public bool HasNoProgressSince(SimulatedBoardProgress earlier) =>
        HasNoGoalProgressSince(earlier) && RemainingObstacleCount >= earlier.RemainingObstacleCount && RemainingChocolateCount >= earlier.RemainingChocolateCount && NeededSpecialPieceCount <= earlier.NeededSpecialPieceCount;
}
