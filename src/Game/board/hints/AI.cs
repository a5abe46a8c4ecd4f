using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>Shows the player a possible move as a hint. Shuffles the board if no move is possible.</summary>
public sealed class AI : Component, ILateUpdate
{
    private const float MoveSearchDelaySeconds = 1, HintDelaySeconds = 1, BlockedRetrySeconds = 2;

    private static readonly PerWorldValue<AI?> current = new();

    private readonly PossibleMoveSearch moveSearch = new();
    private readonly ReusableCoroutine searchCoroutine;

    /// <summary>The move that is shown as a hint. Its <see cref="PossibleMove.Pieces"/> are null if there is no hint.</summary>
    private PossibleMove hintedMove;
    private readonly List<PieceHandle> hintedPieces = [];
    private BoardHandle hintedBoard;

    /// <summary>True if a move was found and will be shown as a hint in a moment.</summary>
    private bool isHintPending;

    public static AI? THIS => current.Value.NullIfDestroyed();

    /// <summary>True if a hint may be shown. False while pieces are falling, because the possible moves are still changing.</summary>
    public bool allowShowTip;

    /// <summary>True while a lesson demonstrates a swap with a hand. A hint for another swap would confuse the player.</summary>
    public bool AreHintsHidden;

    /// <summary>
    /// The value of <see cref="LevelManager.moveID"/> when the hint was found. The hint is outdated as soon as the player makes another move.
    /// </summary>
    public int tipID { get; private set; }

    /// <summary>True if the last automatic test move had no effect. The next search then looks for a different move.</summary>
    public bool changeTipAI { get; private set; }

    /// <summary>The piece that the player should drag. Null if there is no hint.</summary>
    public Item? TipItem => hintedMove.Pieces is [var first, ..] ? first : null;

    public AI() => searchCoroutine = new ReusableCoroutine(this, CheckPossibleCombines);

    protected override void OnCreated() => current.Value = this;

    protected override void OnDisabled() => CancelHint77();

    public void RestartMoveSearch()
    {
        searchCoroutine.StopAllRuns();
        searchCoroutine.StartRun();
    }

    /// <summary>Searches for a possible move again and again until the player leaves the board.</summary>
    public IEnumerable CheckPossibleCombines()
    {
        if (LevelManager.THIS.NullIfDestroyed() is not { field: { } board, levelData: not null } manager) yield break;
        var boardHandle = manager.BoardHandle;
        // Search in a loop: starting a new coroutine for each search would allocate memory even while the board is at rest.
        while (true)
        {
            isHintPending = false;
            yield return Wait.Seconds(MoveSearchDelaySeconds);
            if (!boardHandle.IsCurrentBoard) yield break;
            if (!CanPlayerMove(manager) || manager.findMatchesStarted) continue;
            if (manager.DragBlocked)
            {
                yield return Wait.Seconds(BlockedRetrySeconds);
                continue;
            }

            allowShowTip = true;
            // If the last automatic move had no effect, leave out some colours at random, so that the search finds a different move.
            Func<bool>? shouldSkipColor = changeTipAI ? static () => World.Current.GameplayRandom.NextBool(0.5f) : null;
            if (moveSearch.Find(board, shouldSkipColor) is { } move)
            {
                showTip(move);
                isHintPending = true;
                yield return Wait.Seconds(HintDelaySeconds);
                if (!HintContext77) continue;
                // In a tutorial, always show the hint, because it shows the swap that the player is learning.
                if (manager.GameStatus == GameState.Tutorial || (!AreHintsHidden && !manager.IsSolvingRiddle)) PlayHintAnimation();
                if (!manager.DebugSettings.AI || manager.GameStatus != GameState.Playing) continue;
                Drag(hintedMove);
                yield return Wait.Seconds(1);
                changeTipAI = HintContext77;
            }
            // No move was found. If only some colours were searched (changeTipAI), search all colours before shuffling the board.
            else if (changeTipAI) changeTipAI = false;
            // Don't shuffle while something is still flying to a goal, because it may complete the level.
            else if (manager is { CanRunNoMatches: true, IsCollectingGoalPieces: false } && !board.HasPieceWhere(static piece => piece.IsBusy))
                manager.NoMatches();
        }
    }

    private static bool CanPlayerMove(LevelManager manager) =>
        manager.GameStatus == GameState.Tutorial || manager is { GameStatus: GameState.Playing, levelData.limit: > 0 };

    // ---- showing the hint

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

    /// <summary>True if the hint still fits the board: the player hasn't made a move, and all pieces of the hint are still on the board.</summary>
    public bool HintContext77
    {
        get
        {
            if (hintedMove.Pieces == null || !allowShowTip || LevelManager.THIS.NullIfDestroyed() is not { } manager) return false;
            if (!hintedBoard.IsCurrentBoard || manager.moveID != tipID || manager.DragBlocked || !CanPlayerMove(manager)) return false;
            foreach (var piece in hintedPieces)
            {
                if (!piece.IsOnBoard(hintedBoard.Board) || piece.Item!.destroying) return false;
            }
            return true;
        }
    }

    public void LateUpdate()
    {
        if (hintedMove.Pieces != null && !HintContext77) CancelHintAndRestartSearch();
    }

    /// <summary>Called when the hint is outdated, for example because the player has made a move.</summary>
    private void CancelHintAndRestartSearch()
    {
        CancelHint77();
        // If the hint hasn't appeared yet, start a new search at once instead of waiting.
        if (isHintPending) RestartMoveSearch();
    }

    private void PlayHintAnimation()
    {
        foreach (var piece in hintedMove.Pieces) piece.anim?.PlayClip(PieceAnimations.HintAnimationName);
    }

    public static void Drag(PossibleMove move)
    {
        var startPosition = move.Pieces[0].square!.Object.WorldPosition;
        var inputHandler = InputHandler.Instance;
        inputHandler.MouseDown(startPosition);
        inputHandler.MouseMove(startPosition + move.Swipe);
        inputHandler.MouseUp(startPosition + move.Swipe);
    }
}
