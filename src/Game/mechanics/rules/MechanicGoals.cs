namespace Tarnvik.Mechanics;

/// <summary>The goals that a level gets from the objects on its boards.</summary>
public static partial class MechanicGoals
{
    public static void AppendTo(LevelData level)
    {
    }
}

/// <summary>What is left of one such goal, board by board.</summary>
public sealed class MechanicGoalProgress(string id, IEnumerable<int> countsByField)
{
    private readonly int[] remainingByField = [.. countsByField.Select(static count => Math.Max(0, count))];

    public string Id => id;
    public int Remaining => remainingByField.Sum();

    /// <summary>All that is left when there is no such board.</summary>
    public int ForField(int index) => index >= 0 && index < remainingByField.Length ? remainingByField[index] : Remaining;

    public void Advance(int index, int amount)
    {
        if (index < 0 || index >= remainingByField.Length || amount < 1) return;
        remainingByField[index] -= Math.Min(amount, remainingByField[index]);
    }
}
