using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>
/// From a swap to the end of the turn: marked pieces are destroyed, pieces fall and follow, matches of the new order burn,
/// and when nothing moves any more the turn ends. One pass runs at a time; what comes in between asks it for another round.
/// </summary>
public sealed partial class LevelManager
{
    private readonly ReusableCoroutine resolveMovesCoroutine;
    private readonly WaitWhileDestroying waitWhileDestroying = new();
    private readonly WaitWhileFall waitWhileFalling = new();
    private readonly WaitWhileCollect waitWhileCollecting = new();
    private readonly List<PieceSwap> pieceSwaps = [];
    private int startedSwapCount;

    /// <summary>The board has come to rest, but the turn ends only when all has landed: nothing is decided before.</summary>
    private bool isTurnEndPending;

    /// <summary>Matches of the present pass.</summary>
    public int combo;

    public int lastTurnEndMoveID = -1;

    public CombineManager CombineManager { get; } = new();

    /// <summary>Words of praise, one of which is shown for a long cascade.</summary>
    public SceneObject[] gratzWords { get; init; } = [];

    /// <summary>What is played just now.</summary>
    public BoardHandle BoardHandle => new(this, this.field, levelData, BoardAttempt67);

    /// <summary>True while a routine that began on this board, level and attempt may still act.</summary>
    public bool SameBoard67(FieldBoard? board, LevelData? data, uint attempt) =>
        THIS == this && attempt == BoardAttempt67 && board.Exists() && board.IsActive && board == field && data == levelData;

    /// <summary>Two neighbours change places.</summary>
    internal void Swap(Item dragged, Item partner, Square to)
    {
        var swap = pieceSwaps.Find(static candidate => !candidate.IsRunning);
        if (swap == null) pieceSwaps.Add(swap = new PieceSwap(this));
        swap.Begin(dragged, partner, to);
    }

    /// <summary>Runs a swap for as long as its board is played; afterwards what it brought to an exit leaves.</summary>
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
                if (!boardHandle.IsCurrent) yield break;
            }
        }
        finally
        {
            if (boardHandle.IsSameAttempt) activeSwaps67--;
        }
        if (!boardHandle.IsCurrent) yield break;
        CollectBottomTargets69();
        CheckWinLose();
    }

    // ---- passes

    /// <summary>Asks for a pass, or for another round of the one that runs.</summary>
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
                if (!boardHandle.IsCurrent) break;
            }
        }
        finally
        {
            // A newer pass owns the flag by now.
            if (resolverRevision67 == revision)
            {
                findMatchesStarted = isTurnEndPending = false;
                if (boardHandle.IsCurrent) RequestSettledAudit68();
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
        // A swap that began before this pass has still to end: then it lifts the block, or its own pass does.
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

        // The player may go on while things fly. The next swap ends this turn at the latest: each move has an end of its own.
        var swapCountBefore = startedSwapCount;
        isTurnEndPending = true;
        while (IsCollectingGoalPieces && startedSwapCount == swapCountBefore) yield return null;
        if (resolverRevision67 == revision) EndTurn();
    }

    /// <summary>
    /// Pieces that have just landed look for room only a moment later, and new ones enter at the end of a frame:
    /// the board is not settled before both had their chance.
    /// </summary>
    private bool HasMovingPiecesLeft()
    {
        var isRefilling = false;
        foreach (var cell in field!.squaresArray)
        {
            cell.Item?.TriggerSquareBelowCheck();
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
        if (combo <= 2 || GameStatus != GameState.Playing) return;
        if (gratzWords.Length > 0) World.Current.EffectsRandom.PickItem(gratzWords).Active = true;
        combo = 0;
        events.Value.Combo.Raise();
    }

    internal void RestartHintSearch()
    {
        if (AI.THIS is { IsActive: true } hintSearch) hintSearch.RestartMoveSearch();
    }
}
