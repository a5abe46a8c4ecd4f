using Tarnvik.Pieces;

namespace Tarnvik.Board;

public sealed partial class LevelManager
{
    /// <summary>The distance between the boards of a level, which are placed side by side. In world units.</summary>
    private const float DistanceBetweenBoards = 15;

    private const float FirstBoardX = -0.9f;

    public bool IsCameraMoving { get; private set; }

    public void LoadLevel()
    {
        currentLevel = Math.Max(1, Storage.GetInt(ChosenLevelKey, 1));
        LoadLevel(currentLevel);
    }

    public void LoadLevel(int level)
    {
        levelLoaded = false;
        levelData = LoadingManager.LoadForPlay(level, ResolveInitialMoves);
        if (GameStatus == GameState.Map) return;
        foreach (var board in levelData.fields)
        {
            var fieldBoard = new FieldBoard { fieldData = board };
            _ = new SceneObject($"FieldBoard {fieldBoards.Count + 1}") { Components = [fieldBoard] };
            fieldBoards.Add(fieldBoard);
        }
    }

    /// <summary>Called if a level can't be created, for example because of a mistake in its file. Returns to the map and informs the player.</summary>
    private void AbortInvalidLevel(Exception error)
    {
        Log.Error(error is InvalidLevelException ? error.Message : error.ToString());
        ClearBoards();
        levelData = null;
        // Reset the test setting. Otherwise, the map would start the same invalid level again and again.
        Storage.Set(StartTestLevelKey, 0);
        GameStatus = GameState.Map;
        LevelWindows?.ShowLevelUnavailable();
    }

    private void ClearBoards()
    {
        // Pieces belong to the pool, so return them before their board is destroyed.
        if (fieldBoards.Count > 0)
        {
            foreach (var piece in World.Current.Scenes.GetAllComponents<Item>()) ObjectPooler.Instance.PutBack(piece.Object);
        }
        foreach (var board in fieldBoards) board.NullIfDestroyed()?.Object.Destroy();
        fieldBoards = [];
        // Remove animations that are still running, such as pieces flying to a goal. They would prevent the next level's turns from ending.
        foreach (var flight in animateItems.ToArray()) flight.NullIfDestroyed()?.Object.Destroy();
        animateItems.Clear();
    }

    private void PrepareGame()
    {
        AttemptRecorder?.Finish("quit", "restart", MovesOrSecondsLeft);
        cashChallenge.Begin(this);
        BoardAttempt67++;
        resolverRevision67++;
        ResetAttempt();
        ClearBoards();
        Object.WorldPosition += new Vector2(0, -1000);
        EnableMap(false);
        LoadLevel();
        AttemptRecorder?.Begin(this);
        CurrentSubLevel = 1;
        events.Value.EnterGame.Raise();
    }

    private void ResetAttempt()
    {
        activeSwaps67 = 0;
        targetChecks75.Clear();
        findMatchesStarted = checkMatchesAgain = waitForIngredients = finalLoseCheckRunning = skipWin = IsCameraMoving = false;
        boardShuffler.ResetNoMatchLimiter();
        combo = 0;
        ActivatedBoost = null;
        DragBlocked = false;
        _stopFall.Clear();
        lastDraggedItem = lastSwitchedItem = null;
        Score = stars = moveID = 0;
        isLevelResultDecided = IsScoreFinal = false;
        lastTurnEndMoveID = -1;
        ResetChallengeCounts();
    }

    private void GenerateLevel(IColorGenerator colorGenerator)
    {
        for (var i = 0; i < fieldBoards.Count; i++)
        {
            var board = fieldBoards[i].Object;
            board.Position = new Vector2(DistanceBetweenBoards * i + FirstBoardX, 0);
            (FieldsParent ?? World.Current.Scenes.Root).Add(board);
            fieldBoards[i].CreateField(colorGenerator);
        }
        levelData!.TargetCounters.RemoveAll(static goal => goal.targetLevel.setCount == SetCount.FromLevel && goal.HasNothingToCollectOnBoards());

        var offset = orientationGameCameraHandle?.offsetFieldPosition ?? Vector2.Zero;
        if (fieldBoards.Count > 0) Object.WorldPosition = fieldBoards[^1].Object.WorldPosition + new Vector2(10, 0) - offset;
        SetPreBoosts();
    }

    // ---- moving the camera to the board

    /// <summary>Moves the camera to the current board, then starts play on it.</summary>
    private IEnumerator AnimateField()
    {
        if (IsCameraMoving || this.field is not { } board) yield break;
        IsCameraMoving = true;
        var boardHandle = BoardHandle;
        yield return Wait.EndOfFrame;
        if (!boardHandle.IsCurrentBoard) yield break;

        var camera = BoardCamera;
        var from = (Size: camera?.HalfHeight ?? 0, Position: Object.WorldPosition);
        var to = orientationGameCameraHandle?.GetCameraParameters() ?? (from.Size, board.GetPosition());
        var durationSeconds = Math.Max(0.25f, Vector2.Distance(from.Position, to.Position) / 10);
        var clock = World.Current.Clock;
        for (var start = clock.GameTime; clock.GameTime - start < durationSeconds;)
        {
            var progress = (float)(clock.GameTime - start) / durationSeconds;
            SetCamera(camera, float.Lerp(from.Size, to.Size, Easings.SmoothStartAndEnd(progress)),
                Vector2.Lerp(from.Position, to.Position, Easings.SmoothStartAndEnd(progress)));
            yield return null;
            // Stop if the player has returned to the map, which uses the same camera.
            if (!boardHandle.IsCurrentBoard) yield break;
        }
        SetCamera(camera, to.Size, to.Position);
        yield return Wait.Seconds(0.5f);
        if (!boardHandle.IsCurrentBoard) yield break;
        IsCameraMoving = false;
        GameStart();
    }

    private void SetCamera(Camera? camera, float size, Vector2 position)
    {
        if (camera != null) camera.HalfHeight = size;
        Object.WorldPosition = position;
    }

    /// <summary>Starts play on the current board. If an intro such as a gift comes first, the intro calls this method again when it ends.</summary>
    public void GameStart()
    {
        if (TryRunAtLevelStart?.Invoke(this, GameStart) == true) return;
        if (CurrentSubLevel > 1) events.Value.SublevelChanged.Raise();
        DragBlocked = false;
        GameStatus = GameState.Playing;
    }

    /// <summary>Loads the scene again and restarts the level in it.</summary>
    public void RestartLevel() => SceneTransition.ChangeSceneWhileCovered(() =>
    {
        LeaveLevel();
        // Record the restart before the new scene loads. That scene starts on the map, and would record a return to the map instead.
        AttemptRecorder?.Finish("quit", "restart", MovesOrSecondsLeft);
        // Restarting a level can end the player's winning streak in the ten-step challenge, even before the first move.
        cashChallenge.Fail();
        if (chalesh_fararZur_Active && farar_zur_script is { } escape) escape.Restart();
        else Board.RestartLevel.Begin();
    });
}
