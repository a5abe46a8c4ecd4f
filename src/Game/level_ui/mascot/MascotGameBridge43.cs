using Tarnvik.Board;
using Tarnvik.Pieces;

namespace Tarnvik.LevelUi;

/// <summary>Watches the level when all else of a frame is done, and tells the portraits what to show. It never changes the game.</summary>
public sealed class MascotGameBridge43(LevelManager manager) : Component, ILateUpdate
{
    /// <summary>Who has just bought five moves shouldn't see the mascot fret at once.</summary>
    private const int PaidStressMoves = 3, PaidStressSeconds = 20;

    private const double GoalScan = 0.15;

    /// <summary>Large sheets, one for each mood.</summary>
    private static readonly string[] framesOfPlay = ["mascot_glad", "mascot_glad_end", "mascot_fret"], framesOfWin = ["mascot_won"], framesOfLoss = ["mascot_lost"];

    private readonly MascotPolicy43 policy = new();
    private MascotAtlasLibrary43? library;

    /// <summary>Numbers of attempts: one attempt may go over several boards.</summary>
    private uint? shown, paid;

    private (PieceStamp, PieceStamp)? heldPair;
    private bool pendingCheer, pendingPaidCheer87, appPaused, focusLost, faulted, targetsRemain;
    private double nextCheer, nextTargets;

    private static double Now => World.Current.Clock.RealTime;

    /// <summary>Play goes on after a paid continue.</summary>
    public void PaidContinueSucceeded84(uint attempt)
    {
        if (LevelAttempt.Current is not { IsPlaying: true } current || current.Number != attempt) return;
        paid = attempt;
        pendingPaidCheer87 = IsActive && !appPaused && !focusLost;
    }

    public void ClearPaidContinue84()
    {
        paid = null;
        pendingPaidCheer87 = false;
    }

    protected override void OnEnabled()
    {
        ClearPaidContinue84();
        shown = null;
        appPaused = focusLost = faulted = false;
        LevelManager.OnCombo += AskForCheer;
        LevelManager.OnEnterGame += ReadFrames;
        LevelManager.OnMenuComplete += DropFramesOfPlay;
        LevelManager.OnMapState += DropFrames;
    }

    protected override void OnDisabled()
    {
        LevelManager.OnCombo -= AskForCheer;
        LevelManager.OnEnterGame -= ReadFrames;
        LevelManager.OnMenuComplete -= DropFramesOfPlay;
        LevelManager.OnMapState -= DropFrames;
    }

    private static void ReadFrames() => World.Current.Assets.ReadAhead(framesOfPlay);

    /// <summary>He is the winner now, above the board and in the window that needs the room.</summary>
    private static void DropFramesOfPlay() => World.Current.Assets.Drop(framesOfPlay);

    /// <summary>The map and what opens from it need the room.</summary>
    private static void DropFrames() => World.Current.Assets.Drop([.. framesOfPlay, .. framesOfWin, .. framesOfLoss]);

    protected override void OnPause(bool paused)
    {
        appPaused = paused;
        pendingPaidCheer87 &= !paused;
    }

    protected override void OnFocus(bool focused)
    {
        focusLost = !focused;
        pendingPaidCheer87 &= focused;
    }

    public void LateUpdate()
    {
        if (faulted) return;
        try
        {
            if (manager.GameStatus != GameState.Map && LevelAttempt.Current is { } attempt) Follow(attempt);
            else Tell("idle", paused: true, cheer: false);
            // A cheer that doesn't fit now would fit even less later.
            pendingCheer = false;
        }
        catch (Exception error)
        {
            faulted = true;
            Log.Warning($"Mascot44 stopped gameplay reactions: {error.Message}");
        }
    }

    private void AskForCheer() => pendingCheer = true;

    private void Follow(LevelAttempt attempt)
    {
        if (attempt.Number != shown) Reset(attempt.Number);
        library ??= MascotAtlasLibrary43.Load();
        if (library == null) return;

        var state = manager.GameStatus;
        var playing = state == GameState.Playing;
        var paused = appPaused || focusLost || state == GameState.Pause || World.Current.Clock.TimeScale <= 0;
        policy.ObserveResult(won: state is GameState.PreWinAnimations or GameState.Win, lost: state == GameState.GameOver);
        var mood = Mood(attempt, library, offerIsOpen: state is GameState.PreFailed or GameState.BombFailed);
        if (playing && !paused) ReadPair(attempt.Board);

        // The cheer for a payment is the only one that waits: until the coins have been counted.
        var free = policy.CanCheer(playing, paused, mood);
        var waited = pendingPaidCheer87 && playing && !paused;
        pendingPaidCheer87 = waited && PreFailed.IsPaidFeedbackBlocking85(manager);
        var paidCheer = waited && !pendingPaidCheer87 && free;
        var cheer = !waited && pendingCheer && Now >= nextCheer && free;

        Tell(paidCheer ? "paid_encourage" : mood, paused, cheer);
        if (paidCheer || cheer) nextCheer = Now + library.cheerCooldown;
    }

    private string Mood(LevelAttempt attempt, MascotAtlasLibrary43 usual, bool offerIsOpen)
    {
        var level = attempt.Data;
        if (Now >= nextTargets)
        {
            nextTargets = Now + GoalScan;
            var remained = targetsRemain;
            targetsRemain = !level.IsTotalTargetReached();
            // The last pieces are still falling, and the celebration begins with them.
            if (remained && !targetsRemain) World.Current.Assets.ReadAhead(framesOfWin);
        }
        var (moves, seconds) = paid == attempt.Number ? (PaidStressMoves, PaidStressSeconds) : (usual.stressMoves, usual.stressSeconds);
        return policy.HudState(targetsRemain, level.limitType == LIMIT.TIME, level.limit, moves, seconds, offerIsOpen);
    }

    /// <summary>Two special pieces that pose together are worth one cheer, however long they pose.</summary>
    private void ReadPair(FieldBoard board)
    {
        var before = heldPair;
        heldPair = null;
        if (Item.usedItem is not { } a || Item.usedItemSecond is not { } b || a == b || a.square?.field != board) return;
        if (!JuiceCombo24.SupportsPair(a, b) || !(JuiceCombo24.IsPairHeld(a) || JuiceCombo24.IsPairHeld(b))) return;
        heldPair = (a.Stamp, b.Stamp);
        pendingCheer |= heldPair != before;
    }

    private void Reset(uint attempt)
    {
        shown = attempt;
        policy.ResetAttempt();
        ClearPaidContinue84();
        heldPair = null;
        pendingCheer = false;
        nextCheer = nextTargets = 0;
        foreach (var view in MascotView44.ActiveViews) view.ResetPresentation();
    }

    private static void Tell(string command, bool paused, bool cheer)
    {
        var views = MascotView44.ActiveViews;
        for (var i = 0; i < views.Count; i++) views[i].ApplyGameplay(command, paused, cheer);
    }
}
