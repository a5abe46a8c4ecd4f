namespace Tarnvik.Mechanics;

/// <summary>Defines how objects on the board, such as vases, count towards the ten-step challenge.</summary>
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

    /// <summary>Returns the step of the ten-step challenge that this type of object counts towards. 0 if there is none.</summary>
    public static int StepFor(string targetId) => rulesByTargetId.GetValueOrDefault(targetId).Step;

    /// <summary>Returns how much one hit on an object adds to the ten-step challenge.</summary>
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

    /// <summary>Adds a win to the player's winning streak. Returns true if this win earns a flag for the ten-step challenge.</summary>
    public static bool WinFlag(int streak, out int nextStreak)
    {
        nextStreak = (Math.Clamp(streak, 0, WinsInRowPerFlag - 1) + 1) % WinsInRowPerFlag;
        return nextStreak == 0;
    }
}
