using Tarnvik.Mechanics;
using Tarnvik.Pieces;

namespace Tarnvik.Board;

public sealed partial class LevelManager
{
    public const string ChosenLevelKey = "OpenLevel";

    /// <summary>
    /// The key of a stored setting for tests. A value above 0 makes the game skip the map and start the level stored under <see cref="ChosenLevelKey"/>.
    /// </summary>
    public const string StartTestLevelKey = "OpenLevelTest";

    private GameState gameStatus = GameState.Map;

    public static GameState GetGameStatus => THIS.GameStatus;

    /// <summary>Determines what the player can do at the moment, such as moving pieces or choosing a booster.</summary>
    public AllowedPlayerActions AllowedPlayerActions =>
        new(GameStatus, LevelWindows?.FrontWindow ?? FrontWindowKind.None, levelData is { limit: > 0 }, ActivatedBoost != null);

    public bool IsLostByBomb { get; private set; }

    public CashChallengeSession cashChallenge { get; } = new();

    /// <summary>The state of the game. Setting a state runs its entry action, even if the game is already in this state.</summary>
    public GameState GameStatus
    {
        get => gameStatus;
        set
        {
            var previous = gameStatus;
            if (value == GameState.Map) LeaveLevel();
            if (value != previous) stateRevision67++;
            RainbowBoosterSequence.GameStateChanging(this, value);
            JuiceCombo24.GameStateChanging(this, value);
            gameStatus = value;
            EnterState(value, previous);
        }
    }

    private void EnterState(GameState state, GameState previous)
    {
        if (state != GameState.PreWinAnimations) tapToSkip?.Destroy();
        switch (state)
        {
            case GameState.Map:
                EnterMapState();
                break;
            case GameState.PrepareGame:
                EnterPrepareGameState();
                break;
            case GameState.Tutorial:
                events.Value.WaitForTutorial.Raise();
                break;
            case GameState.Playing:
                RestartHintSearch();
                // If the player has continued a lost level, process the board again.
                if (previous is GameState.PreFailed or GameState.BombFailed) FindMatches();
                break;
            case GameState.PreFailed:
                EnterPreFailedState();
                break;
            case GameState.BombFailed:
                CallAfterIfStateUnchanged(GameState.BombFailed, 0.3f, () => LevelWindows?.ShowContinueOffer(isLostByBomb: true));
                break;
            case GameState.GameOver:
                IsLostByBomb = previous == GameState.BombFailed;
                AttemptRecorder?.Finish("loss", previous == GameState.BombFailed ? "bomb" : "game_over", MovesOrSecondsLeft);
                LevelWindows?.ShowLevelLost();
                events.Value.Lose.Raise();
                cancel_pishnahad_gameOverShod();
                break;
            case GameState.ChangeSubLevel:
                if (HasNextBoard) ChangeSubLevel();
                break;
            case GameState.PreWinAnimations:
                AttemptRecorder?.Finish("win", "targets_complete", MovesOrSecondsLeft);
                DisarmActiveBooster();
                RunCoroutine(PreWinAnimationsCor());
                RunCoroutine(skipWin_ON());
                break;
            case GameState.Win:
                AttemptRecorder?.Finish("win", "win_state", MovesOrSecondsLeft);
                RunCoroutine(show_animWinLevel());
                skipWin = false;
                break;
            case GameState.WaitForPopup:
                GoToCurrentBoard();
                break;
        }
    }

    private void EnterMapState()
    {
        AttemptRecorder?.Finish("quit", "return_to_map", MovesOrSecondsLeft);
        cashChallenge.Fail();
        if (Storage.GetInt(StartTestLevelKey) <= 0 || Board.RestartLevel.IsRestarting)
        {
            EnableMap(true);
            events.Value.MapState.Raise();
        }
        else
        {
            GameStatus = GameState.PrepareGame;
            Storage.Set(StartTestLevelKey, 0);
            Storage.TrySave();
        }
    }

    private void EnterPrepareGameState()
    {
        try
        {
            PrepareGame();
            GenerateLevel(new ColorGenerator());
        }
        catch (Exception error)
        {
            AbortInvalidLevel(error);
            return;
        }
        levelLoaded = true;
        RestartHintSearch();
        RaiseLevelLoaded();
    }

    private void EnterPreFailedState()
    {
        CallAfterIfStateUnchanged(GameState.PreFailed, 1, () =>
        {
            if (FailedWord != null) FailedWord.Active = true;
        });
        CallAfterIfStateUnchanged(GameState.PreFailed, 3, () =>
        {
            // The last piece that was missing for a goal may have arrived during the delay, so check the goals again.
            if (levelData?.IsTotalTargetReached() == true) GameStatus = GameState.PreWinAnimations;
            else LevelWindows?.ShowContinueOffer(isLostByBomb: false);
        });
    }

    private void CallAfterIfStateUnchanged(GameState state, float seconds, Action action)
    {
        var revision = stateRevision67;
        CallAfter(seconds, () =>
        {
            if (GameStatus == state && stateRevision67 == revision) action();
        });
    }

    public void ChangeSubLevel()
    {
        if (!HasNextBoard) return;
        CurrentSubLevel++;
        GoToCurrentBoard();
    }

    private void GoToCurrentBoard()
    {
        fallDirectionHints.Start();
        RunCoroutine(AnimateField());
    }

    /// <summary>Calls an action after a delay in seconds. The delay doesn't run while the game is paused.</summary>
    public void delayedCall(float seconds, Action? action) => CallAfter(seconds, () => action?.Invoke());
}
