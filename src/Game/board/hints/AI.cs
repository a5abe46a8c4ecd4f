using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>
/// Looks for a move on a settled board. What it finds it shows again and again until the player moves; when there is nothing
/// to find, the board is shuffled. With the switch of the automatic player it also makes the move.
/// </summary>
public sealed class AI : Component, ILateUpdate
{
    private const float SearchDelaySeconds = 1, HintDelaySeconds = 1, BlockedRetrySeconds = 2;

    private static readonly WorldLocal<AI?> current = new();

    private readonly MoveSearch moveSearch = new();
    private readonly ReusableCoroutine searchCoroutine;

    /// <summary>What the search has found; its <see cref="PossibleMove.Items"/> are null while there is no hint.</summary>
    private PossibleMove shownMove;
    private readonly List<PieceHandle> hintedPieces = [];
    private BoardHandle hintedBoard;

    /// <summary>The search waits to show its hint.</summary>
    private bool isHintPending;

    public static AI? THIS => current.Value.Live();

    /// <summary>Hints may be shown: nothing has begun to fall since the last search.</summary>
    public bool allowShowTip;

    /// <summary>A lesson shows a move of its own: another one would only confuse.</summary>
    public bool HidesHints;

    /// <summary>The move of the board for which a hint was taken.</summary>
    public int tipID { get; private set; }

    /// <summary>The automatic player's last move did nothing: it tries another colour.</summary>
    public bool changeTipAI { get; private set; }

    /// <summary>The piece to drag.</summary>
    public Item? TipItem => shownMove.Items is [var first, ..] ? first : null;

    public AI() => searchCoroutine = new ReusableCoroutine(this, CheckPossibleCombines);

    protected override void OnCreated() => current.Value = this;

    protected override void OnDisabled() => CancelHint77();

    /// <summary>Begins anew, whatever was being looked for.</summary>
    public void RestartSearch()
    {
        searchCoroutine.Stop();
        searchCoroutine.Begin();
    }

    /// <summary>One search for as long as nothing happens: a board at rest makes no garbage.</summary>
    public IEnumerable CheckPossibleCombines()
    {
        if (LevelManager.THIS.Live() is not { field: { } board, levelData: not null } manager) yield break;
        var stamp = manager.BoardHandle;
        while (true)
        {
            isHintPending = false;
            yield return Wait.Seconds(SearchDelaySeconds);
            if (!stamp.IsCurrent) yield break;
            if (!CanPlayerMove(manager) || manager.findMatchesStarted) continue;
            if (manager.DragBlocked)
            {
                yield return Wait.Seconds(BlockedRetrySeconds);
                continue;
            }

            allowShowTip = true;
            Func<bool>? skips = changeTipAI ? static () => World.Current.GameRandom.Chance(0.5f) : null;
            if (moveSearch.Find(board, skips) is { } move)
            {
                showTip(move);
                isHintPending = true;
                yield return Wait.Seconds(HintDelaySeconds);
                if (!HintContext77) continue;
                // What is found while a lesson waits is the lesson's own swap.
                if (manager.GameStatus == GameState.Tutorial || (!HidesHints && !manager.IsInRiddle)) PlayHintAnimation();
                if (!manager.DebugSettings.AI || manager.GameStatus != GameState.Playing) continue;
                Drag(shownMove);
                yield return Wait.Seconds(1);
                changeTipAI = HintContext77;
            }
            // Nothing found among some of the colours says nothing about the others.
            else if (changeTipAI) changeTipAI = false;
            else if (manager.CanRunNoMatches && !board.HasPiece(static piece => piece.IsBusy)) manager.NoMatches();
        }
    }

    /// <summary>Who has no move left needs no hint.</summary>
    private static bool CanPlayerMove(LevelManager manager) =>
        manager.GameStatus == GameState.Tutorial || manager is { GameStatus: GameState.Playing, levelData.limit: > 0 };

    // ---- the hint

    public void showTip(PossibleMove move)
    {
        changeTipAI = false;
        if (HintContext77 && move == shownMove) return;
        var manager = LevelManager.THIS;
        shownMove = move;
        tipID = manager.moveID;
        hintedBoard = manager.BoardHandle;
        hintedPieces.Clear();
        foreach (var piece in move.Items) hintedPieces.Add(piece.Handle);
    }

    public void CancelHint77() => shownMove = default;

    /// <summary>The hint still fits the board.</summary>
    public bool HintContext77
    {
        get
        {
            if (shownMove.Items == null || !allowShowTip || LevelManager.THIS.Live() is not { } manager) return false;
            if (!hintedBoard.IsCurrent || manager.moveID != tipID || manager.DragBlocked || !CanPlayerMove(manager)) return false;
            foreach (var piece in hintedPieces)
            {
                if (!piece.IsOnBoard(hintedBoard.Board) || piece.Item!.destroying) return false;
            }
            return true;
        }
    }

    public void LateUpdate()
    {
        if (shownMove.Items != null && !HintContext77) CancelHintAndSearch();
    }

    /// <summary>The player touched the board without a move: the search goes on, since no pass will start it again.</summary>
    private void CancelHintAndSearch()
    {
        CancelHint77();
        if (isHintPending) RestartSearch();
    }

    private void PlayHintAnimation()
    {
        foreach (var piece in shownMove.Items) piece.anim?.Trigger(PieceAnimations.Hint);
    }

    /// <summary>Makes a move with the player's own hand.</summary>
    public static void Drag(PossibleMove move)
    {
        var place = move.Items[0].square!.Object.WorldPosition;
        var hand = InputHandler.Instance;
        hand.MouseDown(place);
        hand.MouseMove(place + move.Swipe);
        hand.MouseUp(place + move.Swipe);
    }
}
