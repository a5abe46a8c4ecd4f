using Tarnvik.Board;
using Tarnvik.Pieces;

namespace Tarnvik.LevelUi;

/// <summary>Watches the level when all else of a frame is done, and tells the portraits what to show. It never changes the game.</summary>
public sealed class MascotGameBridge43(LevelManager manager) : Component, ILateUpdate
{
    /// <summary>Who has just bought five moves shouldn't see the mascot fret at once.</summary>
    private const int PaidStressMoves = 3, PaidStressSeconds = 20;

    private const double GoalCheckSeconds = 0.15;

    /// <summary>Large sheets, one for each mood.</summary>
    private static readonly string[] gameplaySheets = ["mascot_glad", "mascot_glad_end", "mascot_fret"], winSheets = ["mascot_won"], lossSheets = ["mascot_lost"];

    private readonly MascotPolicy43 policy = new();
    private MascotAtlasLibrary43? library;

    /// <summary>Numbers of attempts: one attempt may go over several boards.</summary>
    private uint? shownAttempt, paidAttempt;

    private (PieceHandle, PieceHandle)? heldPair;
    private bool pendingCheer, pendingPaidCheer87, appPaused, focusLost, faulted, targetsRemain;
    private double nextCheer, nextTargets;

    private static double Now => World.Current.Clock.RealTime;

    /// <summary>Play goes on after a paid continue.</summary>
    public void PaidContinueSucceeded84(uint attempt)
    {
        if (LevelAttempt.Current is not { IsPlaying: true } current || current.Number != attempt) return;
        paidAttempt = attempt;
        pendingPaidCheer87 = IsActive && !appPaused && !focusLost;
    }

    public void ClearPaidContinue84()
    {
        paidAttempt = null;
        pendingPaidCheer87 = false;
    }

    protected override void OnEnabled()
    {
        ClearPaidContinue84();
        shownAttempt = null;
        appPaused = focusLost = faulted = false;
        LevelManager.OnCombo += RequestCheer;
        LevelManager.OnEnterGame += PreloadGameplaySheets;
        LevelManager.OnMenuComplete += DropGameplaySheets;
        LevelManager.OnMapState += DropAllSheets;
    }

    protected override void OnDisabled()
    {
        LevelManager.OnCombo -= RequestCheer;
        LevelManager.OnEnterGame -= PreloadGameplaySheets;
        LevelManager.OnMenuComplete -= DropGameplaySheets;
        LevelManager.OnMapState -= DropAllSheets;
    }

    private static void PreloadGameplaySheets() => World.Current.Assets.PreloadSheets(gameplaySheets);

    /// <summary>He is the winner now, above the board and in the window that needs the room.</summary>
    private static void DropGameplaySheets() => World.Current.Assets.DropSheets(gameplaySheets);

    /// <summary>The map and what opens from it need the room.</summary>
    private static void DropAllSheets() => World.Current.Assets.DropSheets([.. gameplaySheets, .. winSheets, .. lossSheets]);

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
            if (manager.GameStatus != GameState.Map && LevelAttempt.Current is { } attempt) UpdateMascot(attempt);
            else SendToViews("idle", paused: true, cheer: false);
            // A cheer that doesn't fit now would fit even less later.
            pendingCheer = false;
        }
        catch (Exception error)
        {
            faulted = true;
            Log.Warning($"Mascot44 stopped gameplay reactions: {error.Message}");
        }
    }

    private void RequestCheer() => pendingCheer = true;

    private void UpdateMascot(LevelAttempt attempt)
    {
        if (attempt.Number != shownAttempt) ResetForAttempt(attempt.Number);
        library ??= MascotAtlasLibrary43.Load();
        if (library == null) return;

        var state = manager.GameStatus;
        var playing = state == GameState.Playing;
        var paused = appPaused || focusLost || state == GameState.Pause || World.Current.Clock.TimeScale <= 0;
        policy.ObserveResult(won: state is GameState.PreWinAnimations or GameState.Win, lost: state == GameState.GameOver);
        var mood = ChooseMood(attempt, library, offerIsOpen: state is GameState.PreFailed or GameState.BombFailed);
        if (playing && !paused) ReadPair(attempt.Board);

        // The cheer for a payment is the only one that waits: until the coins have been counted.
        var free = policy.CanCheer(playing, paused, mood);
        var waited = pendingPaidCheer87 && playing && !paused;
        pendingPaidCheer87 = waited && PreFailed.IsPaidFeedbackBlocking85(manager);
        var paidCheer = waited && !pendingPaidCheer87 && free;
        var cheer = !waited && pendingCheer && Now >= nextCheer && free;

        SendToViews(paidCheer ? "paid_encourage" : mood, paused, cheer);
        if (paidCheer || cheer) nextCheer = Now + library.cheerCooldown;
    }

    private string ChooseMood(LevelAttempt attempt, MascotAtlasLibrary43 usual, bool offerIsOpen)
    {
        var level = attempt.Data;
        if (Now >= nextTargets)
        {
            nextTargets = Now + GoalCheckSeconds;
            var remained = targetsRemain;
            targetsRemain = !level.IsTotalTargetReached();
            // The last pieces are still falling, and the celebration begins with them.
            if (remained && !targetsRemain) World.Current.Assets.PreloadSheets(winSheets);
        }
        var (moves, seconds) = paidAttempt == attempt.Number ? (PaidStressMoves, PaidStressSeconds) : (usual.stressMoves, usual.stressSeconds);
        return policy.HudState(targetsRemain, level.limitType == LIMIT.TIME, level.limit, moves, seconds, offerIsOpen);
    }

    /// <summary>Two special pieces that pose together are worth one cheer, however long they pose.</summary>
    private void ReadPair(FieldBoard board)
    {
        var before = heldPair;
        heldPair = null;
        if (Item.usedItem is not { } a || Item.usedItemSecond is not { } b || a == b || a.square?.field != board) return;
        if (!JuiceCombo24.SupportsPair(a, b) || !(JuiceCombo24.IsPairHeld(a) || JuiceCombo24.IsPairHeld(b))) return;
        heldPair = (a.Handle, b.Handle);
        pendingCheer |= heldPair != before;
    }

    private void ResetForAttempt(uint attempt)
    {
        shownAttempt = attempt;
        policy.ResetAttempt();
        ClearPaidContinue84();
        heldPair = null;
        pendingCheer = false;
        nextCheer = nextTargets = 0;
        foreach (var view in MascotView44.ActiveViews) view.ResetPresentation();
    }

    private static void SendToViews(string command, bool paused, bool cheer)
    {
        var views = MascotView44.ActiveViews;
        for (var i = 0; i < views.Count; i++) views[i].ApplyGameplay(command, paused, cheer);
    }
}
