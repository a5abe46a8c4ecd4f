namespace Tarnvik.Football;

/// <summary>The score of a match: the sides kick in turn, the player first.</summary>
public sealed class ShootOut(int kicksEach)
{
    private readonly List<bool> ours = [], theirs = [];

    public int KicksEach => kicksEach;

    /// <summary>For each kick that was taken, whether it went in.</summary>
    public IReadOnlyList<bool> Ours => ours;

    public IReadOnlyList<bool> Theirs => theirs;

    public int OurGoals => ours.Count(static goal => goal);
    public int TheirGoals => theirs.Count(static goal => goal);
    public bool IsOurTurn => ours.Count == theirs.Count;
    public int raandCounter => Math.Min(theirs.Count + 1, kicksEach);
    public bool bazi_is_end => theirs.Count == kicksEach;

    /// <summary>The player has won.</summary>
    public bool bordi => OurGoals > TheirGoals;

    public bool IsDrawn => OurGoals == TheirGoals;

    public void Count(bool isGoal) => (IsOurTurn ? ours : theirs).Add(isGoal);
}
