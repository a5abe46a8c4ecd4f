using static Tarnvik.Minigames.BrenmarPuzzleTrio.OperationResult;

namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>Won levels feed the runs. In the demo a button does.</summary>
public sealed partial class PuzzleTrioService
{
    /// <summary>In milliseconds: three days. For so long each win feeds a puzzle that was played.</summary>
    private const long PlayedLately = 3 * 24 * 3_600_000L;

    /// <summary>The level whose win would count and has not been told yet, by the number that it was begun with.</summary>
    public int? AwaitedLevel => save is { activeEligible: true } ? save.activeLevel : null;

    /// <summary>Takes the place of an attempt that was left unfinished.</summary>
    /// <param name="level">Names it: only the caller reads that again.</param>
    public bool BeginMainLevelAttempt(string attempt, int level, bool eligible) => !string.IsNullOrWhiteSpace(attempt) && Play(copy =>
    {
        if (copy.activeAttemptId == attempt) return Refused("duplicateAttempt");
        RenewRuns(copy);
        copy.activeAttemptId = attempt;
        copy.activeLevel = level;
        copy.activeEligible = eligible;
        copy.activeAttemptStartedAt = UtcNow;
        return Done("attemptStarted");
    });

    public bool CompleteMainLevelAttempt(bool won) => save is { activeAttemptId.Length: > 0 } && Play(copy =>
    {
        var counts = won && copy.activeEligible;
        // A period may have ended while the level was played.
        if (counts) RenewRuns(copy);
        var accepted = CreditAll(copy, copy.activeAttemptId, counts);
        copy.activeAttemptId = "";
        copy.activeEligible = false;
        return Done(counts && accepted ? "credited" : "lossRecorded");
    });

    public bool RecordValidatedLevelResult(string attempt, bool won) =>
        Play(copy => CreditAll(copy, attempt, won) ? Done("credited") : Refused("duplicateResult"));

    public bool GrantDemoWin() => demoMode && RecordValidatedLevelResult("demo-" + NewId(), won: true);

    public bool ExpireDemoEvent(string kind) => demoMode && Play(copy =>
    {
        var run = copy.Started(kind);
        run.endsAt = UtcNow - run.config.graceMs - 1;
        run.startedAt = Math.Min(run.startedAt, run.endsAt - 1);
        return TrioCore.Tick(run, UtcNow);
    });

    public void ResetDemoProgress()
    {
        if (!demoMode || file == null || !Try(() => Adopt(NewSave(file.Profile)))) return;
        LastError = null;
        Notify();
    }

    /// <summary>Each puzzle gets a run that wins can feed, whether or not the player has opened it.</summary>
    private void RenewRuns(TrioSave copy)
    {
        foreach (var kind in Kind.All)
        {
            if (copy.Find(kind) is not { } run) AddRun(copy, kind, tutorialSeen: false);
            else if (run.phase == Phase.StageWon) TrioCore.Prolong(run, UtcNow);
            else if (run.IsOver() || UtcNow >= run.endsAt) Renew(copy, run);
        }
    }

    /// <summary>Every win feeds who plays. For others only some wait, or a first look would bring more than weeks of play.</summary>
    private bool CreditAll(TrioSave copy, string attempt, bool won)
    {
        var accepted = false;
        foreach (var run in copy.games)
        {
            var before = run.currency;
            accepted |= TrioCore.Credit(run, attempt, UtcNow, won).ok;
            // A save from before this was noted tells only whether the puzzle was ever opened.
            if (run is { playedAt: 0, tutorialSeen: true }) run.playedAt = UtcNow;
            if (UtcNow - run.playedAt <= PlayedLately) continue;
            var most = settings.winsThatWait * run.config.events.Get(run.kind)!.perWin;
            run.currency = Math.Max(before, Math.Min(run.currency, most));
        }
        return accepted;
    }
}
