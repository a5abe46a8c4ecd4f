using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>Processes a move until the turn ends: destroys matches and lets pieces fall until nothing moves any more.</summary>
public sealed partial class LevelManager
{
    private readonly ReusableCoroutine resolveMovesCoroutine;
    private readonly WaitWhileDestroying waitWhileDestroying = new();
    private readonly WaitWhileFall waitWhileFalling = new();
    private readonly WaitWhileCollect waitWhileCollecting = new();
    private readonly List<PieceSwap> pieceSwaps = [];
    private int startedSwapCount;

    /// <summary>
    /// True while an animation, such as a fruit flying to a goal, delays the end of the turn. The level can't be won or lost until the turn has ended.
    /// </summary>
    private bool isTurnEndPending;

    /// <summary>The number of matches that falling pieces have made since the last move. The match made by the move itself doesn't count.</summary>
    public int combo;

    public int lastTurnEndMoveID = -1;

    public CombineManager CombineManager { get; } = new();

    /// <summary>Words of praise. A random one is shown if falling pieces make more than two matches after a move.</summary>
    public SceneObject[] gratzWords { get; init; } = [];

    public BoardHandle BoardHandle => new(this, this.field, levelData, BoardAttempt67);

    /// <summary>True if this board, level and attempt are still being played. Coroutines check this before they continue.</summary>
    public bool SameBoard67(FieldBoard? board, LevelData? data, uint attempt) =>
        THIS == this && attempt == BoardAttempt67 && board.Exists() && board.IsActive && board == field && data == levelData;

    internal void Swap(Item dragged, Item partner, Square to)
    {
        var swap = pieceSwaps.Find(static candidate => !candidate.IsRunning);
        if (swap == null) pieceSwaps.Add(swap = new PieceSwap(this));
        swap.Begin(dragged, partner, to);
    }

    /// <summary>Runs the coroutine of a swap, then checks whether the level is over. Stops early if the player leaves the board.</summary>
    internal IEnumerable RunBoardSwap67(IEnumerable operation)
    {
        var boardHandle = BoardHandle;
        activeSwaps67++;
        startedSwapCount++;
        try
        {
            foreach (var wait in operation)
            {
                yield return wait;
                if (!boardHandle.IsCurrentBoard) yield break;
            }
        }
        finally
        {
            if (boardHandle.IsCurrentLevelAttempt) activeSwaps67--;
        }
        if (!boardHandle.IsCurrentBoard) yield break;
        CollectBottomTargets69();
        CheckWinLose();
    }

    // ---- letting pieces fall and destroying matches

    /// <summary>Lets pieces fall and destroys matches until the board is at rest. If this is already running, repeats it once afterwards.</summary>
    public void FindMatches()
    {
        if (levelData == null || field is not { IsActive: true }) return;
        if (findMatchesStarted) checkMatchesAgain = true;
        else resolveMovesCoroutine.StartRun();
    }

    public IEnumerator FindMatchDelay()
    {
        yield return Wait.Seconds(0.2f);
        THIS.NullIfDestroyed()?.FindMatches();
    }

    private IEnumerable FallingDown(IEnumerable core67)
    {
        var boardHandle = BoardHandle;
        var revision = ++resolverRevision67;
        try
        {
            foreach (var wait in core67)
            {
                yield return wait;
                if (!boardHandle.IsCurrentBoard) break;
            }
        }
        finally
        {
            // Only the latest run of this coroutine may reset these flags: if a newer run has started, it still needs them.
            if (resolverRevision67 == revision)
            {
                findMatchesStarted = isTurnEndPending = false;
                if (boardHandle.IsCurrentBoard) RequestSettledAudit68();
            }
        }
    }

    private IEnumerable FallingDownCore67()
    {
        var revision = resolverRevision67;
        findMatchesStarted = true;
        isTurnEndPending = false;
        events.Value.Move.Raise();
        boardShuffler.ResetNoMatchLimiter();
        combo = 0;
        if (AI.THIS is { } hintSearch) hintSearch.allowShowTip = false;

        do
        {
            checkMatchesAgain = false;
            if (field!.HasPieceWhere(static piece => piece.destroyNext))
            {
                yield return new WaitWhileDestroyPipeline(field.GetItems().FindAll(static piece => piece.destroyNext));
            }
            yield return waitWhileDestroying.Begin();
            while (StopFall) yield return null;
            yield return waitWhileFalling.Begin(letFall: true);
            CollectBottomTargets69();
            yield return waitWhileCollecting.Begin();
            yield return null;
        }
        while (checkMatchesAgain || HasMovingPiecesLeft());

        if (animateItems.Count == 0)
        {
            foreach (var goal in levelData!.TargetCounters) goal.UpdateRemainingCount();
        }
        CheckBigBlocksCleared();
        ShowPraiseWord();

        var isDestroyingMatches = GameStatus == GameState.Playing && this.TryDestroySettledMatches();
        // If a swap is still running, keep the board locked until the swap has been processed.
        DragBlocked = isDestroyingMatches || activeSwaps67 > 0;
        findMatchesStarted = checkMatchesAgain = false;
        if (isDestroyingMatches)
        {
            FindMatches();
            yield break;
        }
        if (GameStatus != GameState.Playing) yield break;
        RestartHintSearch();
        if (GameStatus != GameState.Playing) yield break;

        // Wait for the last animations to end, for example those of fruits that fly to a goal. Stop waiting if the player swaps pieces again.
        var swapCountBefore = startedSwapCount;
        isTurnEndPending = true;
        while (IsCollectingGoalPieces && startedSwapCount == swapCountBefore) yield return null;
        if (resolverRevision67 == revision) EndTurn();
    }

    private bool HasMovingPiecesLeft()
    {
        var isRefilling = false;
        foreach (var cell in field!.squaresArray)
        {
            // A piece that has just landed may be able to fall further, so make it check the cell below.
            cell.Item?.TriggerSquareBelowCheck();
            // The new piece for a waiting cell is created only at the end of the frame. Until then, the board isn't at rest.
            isRefilling |= cell.IsWaitingForNewPiece;
        }
        return isRefilling || checkMatchesAgain;
    }

    private void EndTurn()
    {
        isTurnEndPending = false;
        if (lastTurnEndMoveID != moveID)
        {
            lastTurnEndMoveID = moveID;
            events.Value.TurnEnd.Raise();
        }
        THIS.CheckWinLose();
    }

    private void ShowPraiseWord()
    {
        // After a win, another banner with its own sound appears immediately.
        if (combo <= 2 || GameStatus != GameState.Playing || IsWon) return;
        if (gratzWords.Length > 0) World.Current.EffectsRandom.PickItem(gratzWords).Active = true;
        combo = 0;
        events.Value.Combo.Raise();
    }

    internal void RestartHintSearch()
    {
        if (AI.THIS is { IsActive: true } hintSearch) hintSearch.RestartMoveSearch();
    }
}
