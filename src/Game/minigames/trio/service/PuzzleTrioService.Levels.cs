using static Tarnvik.Minigames.BrenmarPuzzleTrio.OperationResult;

namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>This part of the service gives the player puzzle moves for won levels or, in the demo mode, at the press of a button.</summary>
public sealed partial class PuzzleTrioService
{
    /// <summary>The last started level, if winning it can still earn moves for the puzzles. Otherwise null.</summary>
    public int? UnreportedLevelNumber => save is { activeEligible: true } ? save.activeLevel : null;

    /// <summary>Remembers which level the player has started. Only the result of the last started level can be reported.</summary>
    /// <param name="level">The level's number on the map. Cup rounds that repeat an old level have negative numbers, for example -3 for round 3.</param>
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
        if (!demoMode || saveFile == null || !RunAndRecordError(() => WriteAndReplaceSave(CreateSave(saveFile.ProfileId)))) return;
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
