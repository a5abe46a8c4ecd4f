using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>
/// Looks for a move on a settled board. What it finds it shows again and again until the player moves; when there is nothing
/// to find, the board is shuffled. With the switch of the automatic player it also makes the move.
/// </summary>
public sealed class AI : Component, ILateUpdate
{
    private const float MoveSearchDelaySeconds = 1, HintDelaySeconds = 1, BlockedRetrySeconds = 2;

    private static readonly PerWorldValue<AI?> current = new();

    private readonly PossibleMoveSearch moveSearch = new();
    private readonly ReusableCoroutine searchCoroutine;

    /// <summary>What the search has found; its <see cref="PossibleMove.Pieces"/> are null while there is no hint.</summary>
    private PossibleMove hintedMove;
    private readonly List<PieceHandle> hintedPieces = [];
    private BoardHandle hintedBoard;

    /// <summary>The search waits to show its hint.</summary>
    private bool isHintPending;

    public static AI? THIS => current.Value.NullIfDestroyed();

    /// <summary>Hints may be shown: nothing has begun to fall since the last search.</summary>
    public bool allowShowTip;

    /// <summary>A lesson shows a move of its own: another one would only confuse.</summary>
    public bool AreHintsHidden;

    /// <summary>The move of the board for which a hint was taken.</summary>
    public int tipID { get; private set; }

    /// <summary>The automatic player's last move did nothing: it tries another colour.</summary>
    public bool changeTipAI { get; private set; }

    /// <summary>The piece to drag.</summary>
    public Item? TipItem => hintedMove.Pieces is [var first, ..] ? first : null;

    public AI() => searchCoroutine = new ReusableCoroutine(this, CheckPossibleCombines);

    protected override void OnCreated() => current.Value = this;

    protected override void OnDisabled() => CancelHint77();

    /// <summary>Begins anew, whatever was being looked for.</summary>
    public void RestartMoveSearch()
    {
        searchCoroutine.StopAllRuns();
        searchCoroutine.StartRun();
    }

    /// <summary>One search for as long as nothing happens: a board at rest makes no garbage.</summary>
    public IEnumerable CheckPossibleCombines()
    {
        if (LevelManager.THIS.NullIfDestroyed() is not { field: { } board, levelData: not null } manager) yield break;
        var boardHandle = manager.BoardHandle;
        while (true)
        {
            isHintPending = false;
            yield return Wait.Seconds(MoveSearchDelaySeconds);
            if (!boardHandle.IsCurrent) yield break;
            if (!CanPlayerMove(manager) || manager.findMatchesStarted) continue;
            if (manager.DragBlocked)
            {
                yield return Wait.Seconds(BlockedRetrySeconds);
                continue;
            }

            allowShowTip = true;
            Func<bool>? shouldSkipColor = changeTipAI ? static () => World.Current.GameplayRandom.NextBool(0.5f) : null;
            if (moveSearch.Find(board, shouldSkipColor) is { } move)
            {
                showTip(move);
                isHintPending = true;
                yield return Wait.Seconds(HintDelaySeconds);
                if (!HintContext77) continue;
                // What is found while a lesson waits is the lesson's own swap.
                if (manager.GameStatus == GameState.Tutorial || (!AreHintsHidden && !manager.IsSolvingRiddle)) PlayHintAnimation();
                if (!manager.DebugSettings.AI || manager.GameStatus != GameState.Playing) continue;
                Drag(hintedMove);
                yield return Wait.Seconds(1);
                changeTipAI = HintContext77;
            }
            // Nothing found among some of the colours says nothing about the others.
            else if (changeTipAI) changeTipAI = false;
            else if (manager.CanRunNoMatches && !board.HasPieceWhere(static piece => piece.IsBusy)) manager.NoMatches();
        }
    }

    /// <summary>Who has no move left needs no hint.</summary>
    private static bool CanPlayerMove(LevelManager manager) =>
        manager.GameStatus == GameState.Tutorial || manager is { GameStatus: GameState.Playing, levelData.limit: > 0 };

    // ---- the hint

    public void showTip(PossibleMove move)
    {
        changeTipAI = false;
        if (HintContext77 && move == hintedMove) return;
        var manager = LevelManager.THIS;
        hintedMove = move;
        tipID = manager.moveID;
        hintedBoard = manager.BoardHandle;
        hintedPieces.Clear();
        foreach (var piece in move.Pieces) hintedPieces.Add(piece.CurrentHandle);
    }

    public void CancelHint77() => hintedMove = default;

    /// <summary>The hint still fits the board.</summary>
    public bool HintContext77
    {
        get
        {
            if (hintedMove.Pieces == null || !allowShowTip || LevelManager.THIS.NullIfDestroyed() is not { } manager) return false;
            if (!hintedBoard.IsCurrent || manager.moveID != tipID || manager.DragBlocked || !CanPlayerMove(manager)) return false;
            foreach (var piece in hintedPieces)
            {
                if (!piece.IsInCellOfBoard(hintedBoard.Board) || piece.Item!.destroying) return false;
            }
            return true;
        }
    }

    public void LateUpdate()
    {
        if (hintedMove.Pieces != null && !HintContext77) CancelHintAndRestartSearch();
    }

    /// <summary>The player touched the board without a move: the search goes on, since no pass will start it again.</summary>
    private void CancelHintAndRestartSearch()
    {
        CancelHint77();
        if (isHintPending) RestartMoveSearch();
    }

    private void PlayHintAnimation()
    {
        foreach (var piece in hintedMove.Pieces) piece.anim?.PlayClip(PieceAnimations.HintAnimationName);
    }

    /// <summary>Makes a move with the player's own hand.</summary>
    public static void Drag(PossibleMove move)
    {
        var startPosition = move.Pieces[0].square!.Object.WorldPosition;
        var inputHandler = InputHandler.Instance;
        inputHandler.MouseDown(startPosition);
        inputHandler.MouseMove(startPosition + move.Swipe);
        inputHandler.MouseUp(startPosition + move.Swipe);
    }
}
