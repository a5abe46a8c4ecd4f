namespace Tarnvik.Forge;

/// <summary>Where a board stands. Two of them tell what the moves between them were good for.</summary>
/// <param name="GoalsLeft">What is left of all goals. Chocolate grows back: then it is more than before.</param>
/// <param name="ObjectHits">At objects.</param>
/// <param name="FallenDistance">How far fruits and birds have come.</param>
/// <param name="ObstaclesLeft">Layers and liquorice, goals or not.</param>
/// <param name="ChocolateLeft">Grows back by itself.</param>
/// <param name="ReadySpecials">Special sweets that a goal asks for and that only have to be set off.</param>
internal readonly record struct BoardProgress(int GoalsLeft, int ObjectHits, int FallenDistance, int ObstaclesLeft, int ChocolateLeft, int ReadySpecials)
{
    /// <summary>No goal has come nearer since then.</summary>
    public bool HasNoGoalProgressSince(BoardProgress before) => GoalsLeft >= before.GoalsLeft && (ObjectHits, FallenDistance) == (before.ObjectHits, before.FallenDistance);

    /// <summary>Nor was anything knocked at, or made ready for a goal.</summary>
    public bool HasAchievedNothingSince(BoardProgress before) =>
        HasNoGoalProgressSince(before) && ObstaclesLeft >= before.ObstaclesLeft && ChocolateLeft >= before.ChocolateLeft && ReadySpecials <= before.ReadySpecials;
}
