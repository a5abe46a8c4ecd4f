using Tarnvik.Mechanics;
using Tarnvik.Pieces;

namespace Tarnvik.Board;

public sealed partial class LevelManager
{
    /// <summary>Under which the chosen level is stored.</summary>
    public const string ChosenLevelKey = "OpenLevel";

    /// <summary>The stored switch that goes from the map straight into a level under test.</summary>
    public const string StartTestLevelKey = "OpenLevelTest";

    private GameState gameStatus = GameState.Map;

    public static GameState GetGameStatus => THIS.GameStatus;

    /// <summary>What the player may do now.</summary>
    public PlayState PlayState => new(GameStatus, LevelWindows?.FrontWindow ?? FrontWindowKind.None, levelData is { limit: > 0 }, ActivatedBoost != null);

    /// <summary>The last lost level had moves left, but a bomb had none.</summary>
    public bool IsLostByBomb { get; private set; }

    /// <summary>What this level adds to the big challenge.</summary>
    public CashChallengeSession cashChallenge { get; } = new();

    /// <summary>
    /// Setting it runs the entry action of the state, also when it is set again. An entry action may set another state,
    /// which is entered at once.
    /// </summary>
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
                // The player has bought more moves.
                if (previous is GameState.PreFailed or GameState.BombFailed) FindMatches();
                break;
            case GameState.PreFailed:
                EnterPreFailedState();
                break;
            case GameState.BombFailed:
                CallAfterIfStateUnchanged(GameState.BombFailed, 0.3f, () => LevelWindows?.ShowContinueOffer(isBombLoss: true));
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
        if (Store.GetInt(StartTestLevelKey) <= 0 || Board.RestartLevel.IsRestarting)
        {
            EnableMap(true);
            events.Value.MapState.Raise();
        }
        else
        {
            GameStatus = GameState.PrepareGame;
            Store.Set(StartTestLevelKey, 0);
            Store.TrySave();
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
            // The last goal piece may have landed meanwhile.
            if (levelData?.IsTotalTargetReached() == true) GameStatus = GameState.PreWinAnimations;
            else LevelWindows?.ShowContinueOffer(isBombLoss: false);
        });
    }

    /// <summary>Acts later, unless the game has left the state, even if it has come back to it since.</summary>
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

    /// <summary>Calls back after some game time.</summary>
    public void delayedCall(float seconds, Action? action) => CallAfter(seconds, () => action?.Invoke());
}
