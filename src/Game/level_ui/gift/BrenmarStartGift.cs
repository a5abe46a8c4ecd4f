using Tarnvik.Board;

namespace Tarnvik.LevelUi;

public enum GiftPhase { Idle, WaitingForBoard, Entering, Dispensing, Exiting, WaitingForIntro, Opening, Closing }

public enum GiftOutcome { None, Completed, Partial, NoSpace, Cancelled, Failed }

/// <summary>The start gift, a reward for wins in a row: before the first move, a box throws special pieces onto the board.</summary>
public sealed partial class BrenmarStartGift(LevelManager manager, StartGiftSettings settings) : Component, IUpdate
{
    private Delivery? run;

    /// <summary>
    /// Set if a gift animation has ended but couldn't start the level, for example during a pause. <see cref="Update"/> starts the level later.
    /// </summary>
    private Delivery? interruptedDelivery;

    /// <summary>The last board on which the gift animation was started. Prevents a second gift on the same board, even if the first was cancelled.</summary>
    private FieldBoard? handledBoard;
    private bool outcomeRecorded;

    private bool introHold;

    public StartGiftSettings Settings { get; private set; } = settings;
    public GiftTier[] tiers { get; init; } = BrenmarGiftRules.DefaultTiers;

    public int giftLevel => BrenmarGiftRules.ClampLevel(WinStreak.WinCount, tiers);
    public int MaxGiftLevel => tiers.Length;
    public bool IsPlaying => run != null;
    public GiftPhase Phase { get; private set; }
    public GiftOutcome LastOutcome { get; private set; }
    public int RequestedCount { get; private set; }
    public int PlacedCount { get; private set; }

    public Signal<int> onGiftLevelChanged { get; } = new();
    public Signal<int> onGiftStarted { get; } = new();
    public Signal<GiftPhase> onPhaseChanged { get; } = new();
    public Signal onGiftOpened { get; } = new();
    public Signal<GiftBooster> onBoosterPlaced { get; } = new();

    /// <summary>Raised when the gift animation has finished or was cancelled. The argument is the number of special pieces placed on the board.</summary>
    public Signal<int> onGiftFinished { get; } = new();

    /// <summary>False for riddles, levels with a tutorial, boards without random pieces, and levels that the settings exclude.</summary>
    public bool CanLevelHaveGift => Settings.giftEnabled && manager.levelData is { IsRiddle: false } level && level.levelNum >= Settings.unlockAtLevel
        && !ShouldSkipTutorialLevel
        && level.fields[0] is var board && board.levelSquares.Any(cell => board.IsCellFilledRandomly(cell.position));

    /// <summary>True if the level gets no start gift because it has a tutorial. The gift's special pieces could disturb the tutorial.</summary>
    private bool ShouldSkipTutorialLevel =>
        Settings.skipTutorials && manager.levelData is { } level && (level.selectedTutorial > 0 || LevelLessons.HasLesson(level.levelNum));

    public static void Build(LevelMapUi levelMapUi)
    {
        var gift = levelMapUi.Root.Add(new SceneObject("BrenmarStartGift")).Add(new BrenmarStartGift(levelMapUi.Manager, StartGiftSettings.Current));
        levelMapUi.Manager.TryRunAtLevelStart = gift.TryRunAtLevelStart;
        levelMapUi.Menus.MenuPlay!.Add(BrenmarGiftHud.Build(gift));
        levelMapUi.Menus.Settings!.Add(WinStreakWarning.Build(levelMapUi.Manager, gift));
    }

    // ---- wins in a row

    public List<GiftBooster> GetRewardsForLevel(int level) => BrenmarGiftRules.Expand(tiers, level);

    public void SetGiftLevel(int level)
    {
        var before = giftLevel;
        WinStreak.WinCount = BrenmarGiftRules.ClampLevel(level, tiers);
        if (giftLevel != before) onGiftLevelChanged.Raise(giftLevel);
    }

    /// <summary>The number of wins in a row that the player would lose by leaving the level now.</summary>
    public int StreakWinsAtRisk => manager.WouldLeavingCountAsLoss && ShouldTrackWins ? giftLevel : 0;

    public void RecordWin() => RecordOutcome(giftLevel + 1);
    public void RecordLoss() => RecordOutcome(0);

    private void RecordOutcome(int newGiftLevel)
    {
        if (outcomeRecorded) return;
        outcomeRecorded = true;
        SetGiftLevel(newGiftLevel);
    }

    // ---- playing the gift

    /// <summary>
    /// Tries to start the gift animation before the first move. If this method returns true, the level must wait until the animation calls
    /// <paramref name="resumeLevel"/>.
    /// </summary>
    public bool TryRunAtLevelStart(LevelManager requestingManager, Action resumeLevel)
    {
        interruptedDelivery = null;
        if (requestingManager != manager || !Settings.autoPlayAtLevelStart) return false;
        return run?.Attempt.IsStillCurrent ?? (IsBeforeFirstMove(manager.GameStatus) && Begin(resumeLevel));
    }

    /// <summary>Starts the gift animation in a level that has already begun. Returns false if the player has made a move or has earned no gift.</summary>
    public bool PlayGiftNow() => manager is { GameStatus: GameState.Playing, DragBlocked: false } && Begin(null);

    public void SkipAnimation() => Step(static delivery => delivery.SkipAnimation());
    public void CancelGift() => End(GiftOutcome.Cancelled);
    public void HoldForIntro() => introHold = true;
    public void ReleaseIntro() => introHold = false;

    public void SetGiftEnabled(bool on)
    {
        Settings = Settings with { giftEnabled = on };
        if (!on) CancelGift();
    }

    public void Update()
    {
        if (interruptedDelivery != null) ResumeInterruptedLevel(interruptedDelivery);
        if (run == null) return;
        if (World.Current.Input.WasPointerReleased() && !Screen.Current.IsPointerOverInterface) SkipAnimation();
        Step(static delivery => delivery.Tick(World.Current.Clock.DeltaTime));
    }

    protected override void OnEnabled()
    {
        LevelManager.OnEnterGame += OnNewAttempt;
        LevelManager.OnMapState += CancelGift;
        manager.WinStarted.Add(OnLevelWon);
        manager.LevelLost.Add(OnLevelLost);
        manager.LevelAbandoned.Add(OnLevelLost);
    }

    protected override void OnDisabled()
    {
        LevelManager.OnEnterGame -= OnNewAttempt;
        LevelManager.OnMapState -= CancelGift;
        manager.WinStarted.Remove(OnLevelWon);
        manager.LevelLost.Remove(OnLevelLost);
        manager.LevelAbandoned.Remove(OnLevelLost);
        CancelGift();
    }

    private static bool IsBeforeFirstMove(GameState state) => state is GameState.PrepareGame or GameState.WaitForPopup;

    private bool ShouldTrackWins => Settings.automaticallyTrackWins && manager.currentLevel < LoadingManager.FirstOffMapLevel;

    private void OnLevelWon(LevelWin win)
    {
        if (ShouldTrackWins) RecordWin();
    }

    private void OnLevelLost()
    {
        if (ShouldTrackWins) RecordLoss();
    }

    private void OnNewAttempt()
    {
        CancelGift();
        handledBoard = null;
        outcomeRecorded = false;
        if (giftLevel > 0 && CanLevelHaveGift) World.Current.Assets.PreloadSpriteSheets(BrenmarGiftVisual.GiftSpriteSheetName);
    }

    private bool Begin(Action? resumeLevel)
    {
        if (!IsActive || run != null || LevelAttempt.Current is not { } attempt || attempt.Board == handledBoard) return false;
        if (manager is not { CurrentSubLevel: 1, moveID: 0 } || !CanLevelHaveGift) return false;
        if (GetRewardsForLevel(giftLevel) is not { Count: > 0 } rewards) return false;

        handledBoard = attempt.Board;
        run = new Delivery(this, attempt, rewards, resumeLevel);
        RequestedCount = rewards.Count;
        PlacedCount = 0;
        LastOutcome = GiftOutcome.None;
        if (resumeLevel == null) manager.GameStatus = GameState.BlockedGame;
        manager.DragBlocked = true;
        if (run.TryChangePhase(GiftPhase.WaitingForBoard)) onGiftStarted.Raise(giftLevel);
        return true;
    }

    /// <summary>Runs one step of the gift animation. If the step throws an exception, the animation ends and the level starts anyway.</summary>
    private void Step(Action<Delivery> step)
    {
        try
        {
            if (run is { IsValid: true }) step(run);
            else CancelGift();
        }
        catch (Exception error)
        {
            Log.Error(error);
            End(GiftOutcome.Failed);
        }
    }

    private void End(GiftOutcome outcome)
    {
        if (run is not { } delivery) return;
        var isLevelWaiting = delivery.IsValid;
        run = null;
        LastOutcome = outcome;
        Phase = GiftPhase.Idle;
        delivery.DisposeVisual();

        if (delivery.Attempt.IsStillCurrent && manager.IsActive) manager.DragBlocked = delivery.WasDragBlocked;
        // isLevelWaiting is false if the level is paused, for example. Update then resumes the level after the pause.
        if (!isLevelWaiting) interruptedDelivery = delivery;
        else delivery.ResumeLevel();

        onPhaseChanged.Raise(GiftPhase.Idle);
        onGiftFinished.Raise(PlacedCount);
    }

    private void ResumeInterruptedLevel(Delivery delivery)
    {
        var state = manager.GameStatus;
        if (!delivery.Attempt.IsStillCurrent || state == GameState.Playing) interruptedDelivery = null;
        else if (!manager.IsCameraMoving && (IsBeforeFirstMove(state) || state is GameState.BlockedGame or GameState.WaitAfterClose))
        {
            interruptedDelivery = null;
            delivery.ResumeLevel();
        }
    }
}
