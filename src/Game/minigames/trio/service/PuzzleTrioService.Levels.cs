using static Tarnvik.Minigames.BrenmarPuzzleTrio.OperationResult;

namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>This part gives the player moves for the puzzles when a level was won. In the demo mode, a button does this instead.</summary>
public sealed partial class PuzzleTrioService
{
    /// <summary>
    /// The number of a started level whose win would count for the puzzles, but whose result hasn't been reported yet. Null if there is none.
    /// </summary>
    public int? UnreportedLevelNumber => save is { activeEligible: true } ? save.activeLevel : null;

    /// <summary>Saves that the player has started a level. If the previous level was never finished, it is forgotten.</summary>
    /// <param name="level">The caller's number for the level, which <see cref="UnreportedLevelNumber"/> returns later. It has no other use.</param>
    public bool BeginMainLevelAttempt(string attempt, int level, bool eligible) => !string.IsNullOrWhiteSpace(attempt) && CommitChangeIfPlayable(saveCopy =>
    {
        if (saveCopy.activeAttemptId == attempt) return CreateRefusal("duplicateAttempt");
        saveCopy.activeAttemptId = attempt;
        saveCopy.activeLevel = level;
        saveCopy.activeEligible = eligible;
        saveCopy.activeAttemptStartedAt = UtcNow;
        return CreateSuccess("attemptStarted");
    });

    public bool CompleteMainLevelAttempt(bool won) => save is { activeAttemptId.Length: > 0 } && CommitChangeIfPlayable(saveCopy =>
    {
        var counts = won && saveCopy.activeEligible;
        var accepted = CreditWinToAllRuns(saveCopy, saveCopy.activeAttemptId, counts);
        saveCopy.activeAttemptId = "";
        saveCopy.activeEligible = false;
        return CreateSuccess(counts && accepted ? "credited" : "lossRecorded");
    });

    public bool RecordValidatedLevelResult(string attempt, bool won) =>
        CommitChangeIfPlayable(saveCopy => CreditWinToAllRuns(saveCopy, attempt, won) ? CreateSuccess("credited") : CreateRefusal("duplicateResult"));

    public bool GrantDemoWin() => demoMode && RecordValidatedLevelResult("demo-" + CreateId(), won: true);

    public bool ExpireDemoEvent(string kind) => demoMode && CommitChangeIfPlayable(saveCopy =>
    {
        var run = saveCopy.GetRun(kind);
        run.endsAt = UtcNow - run.config.graceMs - 1;
        run.startedAt = Math.Min(run.startedAt, run.endsAt - 1);
        return TrioCore.Tick(run, UtcNow);
    });

    public void ResetDemoProgress()
    {
        if (!demoMode || saveFile == null || !RunOrFail(() => WriteAndReplaceSave(CreateSave(saveFile.ProfileId)))) return;
        LastError = null;
        Notify();
    }

    private bool CreditWinToAllRuns(TrioSave saveCopy, string attempt, bool won)
    {
        var accepted = false;
        foreach (var run in saveCopy.games) accepted |= TrioCore.Credit(run, attempt, UtcNow, won).ok;
        return accepted;
    }
}
