namespace Tarnvik.Football;

/// <summary>The score of a match: the sides kick in turn, the player first.</summary>
public sealed class MatchScore(int kicksEach)
{
    private readonly List<bool> ourKicks = [], theirKicks = [];

    public int KicksPerSide => kicksEach;

    /// <summary>For each kick that was taken, whether it went in.</summary>
    public IReadOnlyList<bool> OurKicks => ourKicks;

    public IReadOnlyList<bool> TheirKicks => theirKicks;

    public int OurGoals => ourKicks.Count(static goal => goal);
    public int TheirGoals => theirKicks.Count(static goal => goal);
    public bool IsOurTurn => ourKicks.Count == theirKicks.Count;
    public int raandCounter => Math.Min(theirKicks.Count + 1, kicksEach);
    public bool bazi_is_end => theirKicks.Count == kicksEach;

    /// <summary>The player has won.</summary>
    public bool bordi => OurGoals > TheirGoals;

    public bool IsDraw => OurGoals == TheirGoals;

    public void AddKick(bool isGoal) => (IsOurTurn ? ourKicks : theirKicks).Add(isGoal);
}
