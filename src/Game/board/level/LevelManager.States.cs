using Tarnvik.Mechanics;
using Tarnvik.Pieces;

namespace Tarnvik.Board;

public sealed partial class LevelManager
{
    /// <summary>Under which the chosen level is stored.</summary>
    public const string LevelKey = "OpenLevel";

    /// <summary>The stored switch that goes from the map straight into a level under test.</summary>
    public const string LevelTestKey = "OpenLevelTest";

    private GameState gameStatus = GameState.Map;

    public static GameState GetGameStatus => THIS.GameStatus;

    /// <summary>What the player may do now.</summary>
    public Moment Now => new(GameStatus, Windows?.InFront ?? InFront.Nothing, levelData is { limit: > 0 }, ActivatedBoost != null);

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
            if (value == GameState.Map) Leave();
            if (value != previous) stateRevision67++;
            RainbowBoosterSequence.GameStateChanging(this, value);
            JuiceCombo24.GameStateChanging(this, value);
            gameStatus = value;
            Enter(value, previous);
        }
    }

    private void Enter(GameState state, GameState previous)
    {
        if (state != GameState.PreWinAnimations) tapToSkip?.Destroy();
        switch (state)
        {
            case GameState.Map:
                EnterMap();
                break;
            case GameState.PrepareGame:
                EnterPrepareGame();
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
                EnterPreFailed();
                break;
            case GameState.BombFailed:
                WhileStillIn(GameState.BombFailed, 0.3f, () => Windows?.ShowPreFailed(bomb: true));
                break;
            case GameState.GameOver:
                IsLostByBomb = previous == GameState.BombFailed;
                Attempts?.Finish("loss", previous == GameState.BombFailed ? "bomb" : "game_over", Remaining);
                Windows?.ShowFailed();
                events.Value.Lose.Raise();
                cancel_pishnahad_gameOverShod();
                break;
            case GameState.ChangeSubLevel:
                if (HasNextBoard) ChangeSubLevel();
                break;
            case GameState.PreWinAnimations:
                Attempts?.Finish("win", "targets_complete", Remaining);
                Run(PreWinAnimationsCor());
                Run(skipWin_ON());
                break;
            case GameState.Win:
                Attempts?.Finish("win", "win_state", Remaining);
                Run(show_animWinLevel());
                skipWin = false;
                break;
            case GameState.WaitForPopup:
                GoToBoard();
                break;
        }
    }

    private void EnterMap()
    {
        Attempts?.Finish("quit", "return_to_map", Remaining);
        cashChallenge.Fail();
        if (Store.Int(LevelTestKey) <= 0 || Board.RestartLevel.IsUnderWay)
        {
            EnableMap(true);
            events.Value.MapState.Raise();
        }
        else
        {
            GameStatus = GameState.PrepareGame;
            Store.Set(LevelTestKey, 0);
            Store.TrySave();
        }
    }

    private void EnterPrepareGame()
    {
        try
        {
            PrepareGame();
            GenerateLevel(new ColorGenerator());
        }
        catch (Exception error)
        {
            RefuseLevel(error);
            return;
        }
        levelLoaded = true;
        RestartHintSearch();
        RaiseLevelLoaded();
    }

    private void EnterPreFailed()
    {
        WhileStillIn(GameState.PreFailed, 1, () =>
        {
            if (FailedWord != null) FailedWord.Active = true;
        });
        WhileStillIn(GameState.PreFailed, 3, () =>
        {
            // The last goal piece may have landed meanwhile.
            if (levelData?.IsTotalTargetReached() == true) GameStatus = GameState.PreWinAnimations;
            else Windows?.ShowPreFailed(bomb: false);
        });
    }

    /// <summary>Acts later, unless the game has left the state, even if it has come back to it since.</summary>
    private void WhileStillIn(GameState state, float seconds, Action action)
    {
        var revision = stateRevision67;
        Later(seconds, () =>
        {
            if (GameStatus == state && stateRevision67 == revision) action();
        });
    }

    public void ChangeSubLevel()
    {
        if (!HasNextBoard) return;
        CurrentSubLevel++;
        GoToBoard();
    }

    private void GoToBoard()
    {
        nods.Start();
        Run(AnimateField());
    }

    /// <summary>Calls back after some game time.</summary>
    public void delayedCall(float seconds, Action? action) => Later(seconds, () => action?.Invoke());
}
