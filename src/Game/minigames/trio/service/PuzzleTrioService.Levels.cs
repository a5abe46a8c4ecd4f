using static Tarnvik.Minigames.BrenmarPuzzleTrio.OperationResult;

namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>Won levels feed the runs that are in play. In the demo a button does.</summary>
public sealed partial class PuzzleTrioService
{
    /// <summary>The level whose win would count and has not been told yet, by the number that it was begun with.</summary>
    public int? UnreportedLevel => save is { activeEligible: true } ? save.activeLevel : null;

    /// <summary>Takes the place of an attempt that was left unfinished.</summary>
    /// <param name="level">Names it: only the caller reads that again.</param>
    public bool BeginMainLevelAttempt(string attempt, int level, bool eligible) => !string.IsNullOrWhiteSpace(attempt) && CommitIfPlayable(copy =>
    {
        if (copy.activeAttemptId == attempt) return Refused("duplicateAttempt");
        copy.activeAttemptId = attempt;
        copy.activeLevel = level;
        copy.activeEligible = eligible;
        copy.activeAttemptStartedAt = UtcNow;
        return Success("attemptStarted");
    });

    public bool CompleteMainLevelAttempt(bool won) => save is { activeAttemptId.Length: > 0 } && CommitIfPlayable(copy =>
    {
        var counts = won && copy.activeEligible;
        var accepted = CreditAllRuns(copy, copy.activeAttemptId, counts);
        copy.activeAttemptId = "";
        copy.activeEligible = false;
        return Success(counts && accepted ? "credited" : "lossRecorded");
    });

    public bool RecordValidatedLevelResult(string attempt, bool won) =>
        CommitIfPlayable(copy => CreditAllRuns(copy, attempt, won) ? Success("credited") : Refused("duplicateResult"));

    public bool GrantDemoWin() => demoMode && RecordValidatedLevelResult("demo-" + NewId(), won: true);

    public bool ExpireDemoEvent(string kind) => demoMode && CommitIfPlayable(copy =>
    {
        var run = copy.RequireRun(kind);
        run.endsAt = UtcNow - run.config.graceMs - 1;
        run.startedAt = Math.Min(run.startedAt, run.endsAt - 1);
        return TrioCore.Tick(run, UtcNow);
    });

    public void ResetDemoProgress()
    {
        if (!demoMode || saveFile == null || !TryOrFail(() => WriteAndReplaceSave(CreateSave(saveFile.Profile)))) return;
        LastError = null;
        Notify();
    }

    private bool CreditAllRuns(TrioSave copy, string attempt, bool won)
    {
        var accepted = false;
        foreach (var run in copy.games) accepted |= TrioCore.Credit(run, attempt, UtcNow, won).ok;
        return accepted;
    }
}
