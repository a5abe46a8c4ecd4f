namespace Tarnvik.Mechanics;

/// <summary>
/// Defines how objects on the board, such as vases, count towards the ten steps (a series of long-term tasks). Each type of object counts towards at most one
/// step. Some types count only when they are completed, others for each hit, item or cell.
/// </summary>
public static class CashChallengeRules
{
    private enum Unit { Completion, AcceptedStep, Content, ClearedCell }

    private static readonly Dictionary<string, (int Step, Unit Unit)> rulesByTargetId = new()
    {
        ["brenmar.segmented.cindral"] = (3, Unit.AcceptedStep),
        ["brenmar.cookie.cupboard"] = (3, Unit.Content),
        ["brenmar.213.musiccarousel"] = (3, Unit.Completion),
        ["brenmar.214.porcelainvase"] = (4, Unit.Completion),
        ["brenmar.214.jamconveyor"] = (4, Unit.ClearedCell),
        ["brenmar.214.jamshelf"] = (4, Unit.ClearedCell),
        ["brenmar.213.starpostbox"] = (6, Unit.AcceptedStep),
        ["brenmar.213.kiteworkshop"] = (6, Unit.ClearedCell),
        ["brenmar.29.butterflyrose3"] = (8, Unit.Content),
        ["brenmar.210.ladybugleaf"] = (8, Unit.Content),
        ["brenmar.210.snailshell"] = (8, Unit.Content),
    };

    /// <summary>Returns which of the ten steps (a series of long-term tasks) this type of object counts towards. 0 if there is none.</summary>
    public static int StepFor(string targetId) => rulesByTargetId.GetValueOrDefault(targetId).Step;

    /// <summary>Returns how much one hit on an object adds to the progress in the ten steps, a series of long-term tasks.</summary>
    public static int Units(string targetId, bool isCompleted, int collectedContents, int clearedCells, int acceptedSteps)
    {
        if (!rulesByTargetId.TryGetValue(targetId, out var candidate)) return 0;
        return Math.Max(0, candidate.Unit switch
        {
            Unit.AcceptedStep => acceptedSteps,
            Unit.Content => collectedContents,
            Unit.ClearedCell => clearedCells,
            _ => isCompleted ? 1 : 0,
        });
    }

    private const int WinsInRowPerFlag = 3;

    /// <summary>
    /// Adds a won level to the number of levels that the player has won in a row. Returns true if the player has earned a flag (an item for the ten steps),
    /// which takes three wins in a row.
    /// </summary>
    public static bool WinFlag(int streak, out int nextStreak)
    {
        nextStreak = (Math.Clamp(streak, 0, WinsInRowPerFlag - 1) + 1) % WinsInRowPerFlag;
        return nextStreak == 0;
    }
}
