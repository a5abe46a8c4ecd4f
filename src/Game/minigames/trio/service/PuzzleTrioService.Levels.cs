using static Tarnvik.Minigames.BrenmarPuzzleTrio.OperationResult;

namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>Won levels feed the runs that are in play. In the demo a button does.</summary>
public sealed partial class PuzzleTrioService
{
    /// <summary>The level whose win would count and has not been told yet, by the number that it was begun with.</summary>
    public int? UnreportedLevelNumber => save is { activeEligible: true } ? save.activeLevel : null;

    /// <summary>Takes the place of an attempt that was left unfinished.</summary>
    /// <param name="level">Names it: only the caller reads that again.</param>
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
