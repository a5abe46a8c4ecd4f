using Tarnvik.Board;
using Tarnvik.Pieces;

namespace Tarnvik.LevelUi;

/// <summary>Chooses animations of the mascot that match the events in the level. Runs at the end of each frame and never changes the game.</summary>
public sealed class MascotGameBridge43(LevelManager manager) : Component, ILateUpdate
{
    /// <summary>
    /// After the player has bought extra moves or seconds, the mascot only looks worried when this few are left. With the higher normal limits, it would look
    /// worried immediately.
    /// </summary>
    private const int StressMovesAfterPayment = 3, StressSecondsAfterPayment = 20;

    private const double GoalCheckIntervalSeconds = 0.15;

    /// <summary>The sprite sheets of the mascot's animations. They are large, so each is only loaded while it is needed.</summary>
    private static readonly string[] gameplaySpriteSheetNames = ["mascot_glad", "mascot_glad_end", "mascot_fret"], winSpriteSheetNames = ["mascot_won"],
        lossSpriteSheetNames = ["mascot_lost"];

    private readonly MascotPolicy43 policy = new();
    private MascotAtlasLibrary43? library;

    /// <summary>
    /// The number of the player's current attempt at the level. <c>paidAttemptNumber</c> is only set if the player has paid to continue this attempt.
    /// </summary>
    private uint? shownAttemptNumber, paidAttemptNumber;

    private (PieceHandle, PieceHandle)? heldSpecialPiecePair;
    private bool pendingCheer, pendingPaidCheer87, appPaused, focusLost, faulted, targetsRemain;
    private double nextCheer, nextTargets;

    private static double Now => World.Current.Clock.RealTime;

    /// <summary>Makes the mascot cheer when a level continues after a payment.</summary>
    public void PaidContinueSucceeded84(uint attempt)
    {
        if (LevelAttempt.Current is not { IsPlaying: true } current || current.AttemptNumber != attempt) return;
        paidAttemptNumber = attempt;
        pendingPaidCheer87 = IsActive && !appPaused && !focusLost;
    }

    public void ClearPaidContinue84()
    {
        paidAttemptNumber = null;
        pendingPaidCheer87 = false;
    }

    protected override void OnEnabled()
    {
        ClearPaidContinue84();
        shownAttemptNumber = null;
        appPaused = focusLost = faulted = false;
        LevelManager.OnCombo += RequestCheer;
        LevelManager.OnEnterGame += PreloadGameplaySpriteSheets;
        LevelManager.OnMenuComplete += UnloadGameplaySpriteSheets;
        LevelManager.OnMapState += UnloadAllSpriteSheets;
    }

    protected override void OnDisabled()
    {
        LevelManager.OnCombo -= RequestCheer;
        LevelManager.OnEnterGame -= PreloadGameplaySpriteSheets;
        LevelManager.OnMenuComplete -= UnloadGameplaySpriteSheets;
        LevelManager.OnMapState -= UnloadAllSpriteSheets;
    }

    private static void PreloadGameplaySpriteSheets() => World.Current.Assets.PreloadSpriteSheets(gameplaySpriteSheetNames);

    /// <summary>Frees memory for the result window. Called after a win, because the mascot then only shows its victory animation.</summary>
    private static void UnloadGameplaySpriteSheets() => World.Current.Assets.UnloadSpriteSheets(gameplaySpriteSheetNames);

    /// <summary>Unloads the mascot's images when the map opens, to make room in memory for the images of the map.</summary>
    private static void UnloadAllSpriteSheets() =>
        World.Current.Assets.UnloadSpriteSheets([.. gameplaySpriteSheetNames, .. winSpriteSheetNames, .. lossSpriteSheetNames]);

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
            else SendCommandToPortraits("idle", paused: true, shouldCheer: false);
            // A cheer that can't be played in this frame is dropped. Later, it wouldn't match what happens on the board.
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
        if (attempt.AttemptNumber != shownAttemptNumber) ResetForAttempt(attempt.AttemptNumber);
        library ??= MascotAtlasLibrary43.Load();
        if (library == null) return;

        var state = manager.GameStatus;
        var playing = state == GameState.Playing;
        var paused = appPaused || focusLost || state == GameState.Pause || World.Current.Clock.TimeScale <= 0;
        policy.ObserveResult(isWon: state is GameState.PreWinAnimations or GameState.Win, isLost: state == GameState.GameOver);
        var mood = ChooseMood(attempt, library, isOfferOpen: state is GameState.PreFailed or GameState.BombFailed);
        if (playing && !paused) ReadPair(attempt.Board);

        // After the player has paid to continue the level, the mascot cheers only when the animation of the spent coins has ended.
        var canCheer = policy.CanCheer(playing, paused, mood);
        var isPaidCheerWaiting = pendingPaidCheer87 && playing && !paused;
        pendingPaidCheer87 = isPaidCheerWaiting && PreFailed.IsPaidFeedbackBlocking85(manager);
        var paidCheer = isPaidCheerWaiting && !pendingPaidCheer87 && canCheer;
        var shouldCheer = !isPaidCheerWaiting && pendingCheer && Now >= nextCheer && canCheer;

        SendCommandToPortraits(paidCheer ? "paid_encourage" : mood, paused, shouldCheer);
        if (paidCheer || shouldCheer) nextCheer = Now + library.cheerCooldown;
    }

    private string ChooseMood(LevelAttempt attempt, MascotAtlasLibrary43 settings, bool isOfferOpen)
    {
        var level = attempt.Data;
        if (Now >= nextTargets)
        {
            nextTargets = Now + GoalCheckIntervalSeconds;
            var remained = targetsRemain;
            targetsRemain = !level.IsTotalTargetReached();
            // The player has just reached all goals. Load the images for the celebration now, because it begins as soon as the last pieces have fallen.
            if (remained && !targetsRemain) World.Current.Assets.PreloadSpriteSheets(winSpriteSheetNames);
        }
        var (moves, seconds) = paidAttemptNumber == attempt.AttemptNumber
            ? (StressMovesAfterPayment, StressSecondsAfterPayment)
            : (settings.stressMoves, settings.stressSeconds);
        return policy.HudState(targetsRemain, level.limitType == LIMIT.TIME, level.limit, moves, seconds, isOfferOpen);
    }

    /// <summary>Requests a cheer when the player combines two special pieces. The combination lasts for many frames, but gets only one cheer.</summary>
    private void ReadPair(FieldBoard board)
    {
        var before = heldSpecialPiecePair;
        heldSpecialPiecePair = null;
        if (Item.usedItem is not { } a || Item.usedItemSecond is not { } b || a == b || a.square?.field != board) return;
        if (!JuiceCombo24.SupportsPair(a, b) || !(JuiceCombo24.IsPairHeld(a) || JuiceCombo24.IsPairHeld(b))) return;
        heldSpecialPiecePair = (a.CurrentHandle, b.CurrentHandle);
        pendingCheer |= heldSpecialPiecePair != before;
    }

    private void ResetForAttempt(uint attempt)
    {
        shownAttemptNumber = attempt;
        policy.ResetAttempt();
        ClearPaidContinue84();
        heldSpecialPiecePair = null;
        pendingCheer = false;
        nextCheer = nextTargets = 0;
        foreach (var view in MascotView44.ActiveViews) view.ResetPresentation();
    }

    private static void SendCommandToPortraits(string command, bool paused, bool shouldCheer)
    {
        var views = MascotView44.ActiveViews;
        for (var i = 0; i < views.Count; i++) views[i].ApplyGameplay(command, paused, shouldCheer);
    }
}
