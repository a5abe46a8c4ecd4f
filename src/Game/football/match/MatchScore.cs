namespace Tarnvik.Football;

/// <summary>The score of a football match, which works like a penalty shootout. Both sides kick in turn, and the player begins.</summary>
public sealed class MatchScore(int kicksPerSide)
{
    private readonly List<bool> ourKickResults = [], theirKickResults = [];

    public int KicksPerSide => kicksPerSide;

    /// <summary>The results of the player's kicks, in the order of the kicks. True means a goal.</summary>
    public IReadOnlyList<bool> OurKickResults => ourKickResults;

    public IReadOnlyList<bool> TheirKickResults => theirKickResults;

    public int OurGoals => ourKickResults.Count(static isGoal => isGoal);
    public int TheirGoals => theirKickResults.Count(static isGoal => isGoal);
    public bool IsOurTurn => ourKickResults.Count == theirKickResults.Count;
    public int raandCounter => Math.Min(theirKickResults.Count + 1, kicksPerSide);
    public bool bazi_is_end => theirKickResults.Count == kicksPerSide;

    public bool bordi => OurGoals > TheirGoals;

    public bool IsDraw => OurGoals == TheirGoals;

    public void AddKickResult(bool isGoal) => (IsOurTurn ? ourKickResults : theirKickResults).Add(isGoal);
}
