using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>Gives the pieces of a board new colours when no move is possible.</summary>
internal sealed class BoardShuffler(LevelManager manager)
{
    /// <summary>The maximum number of shuffles in a row. The count starts again when pieces begin to fall.</summary>
    public const int maxNoMatchRetries = 3;

    /// <summary>
    /// The maximum number of attempts to recolour the pieces so that a move is possible: first with random colours, then with calculated ones.
    /// </summary>
    private const int MaxRandomRecolourings = 30, MaxPlannedRecolourings = 500;

    private const float NoMovesBannerSeconds = 1, GatherPiecesSeconds = 0.5f, PopInSeconds = 0.3f;

    /// <summary>Identifies the latest shuffle, so that older shuffles notice that they must stop.</summary>
    private uint latestShuffleId;

    private int consecutiveShuffleCount;

    /// <summary>True if shuffling hasn't led to a possible move. The level then waits for a booster or ends.</summary>
    private bool hasGivenUpShuffling;

    public bool IsShuffling { get; private set; }

    public bool CanShuffle => !hasGivenUpShuffling && !IsShuffling && manager.GameStatus == GameState.Playing;

    /// <summary>Allows the board to be shuffled again. Called each time pieces begin to fall, and at the start of a level.</summary>
    public void ResetNoMatchLimiter()
    {
        consecutiveShuffleCount = 0;
        manager.noTip = IsShuffling = hasGivenUpShuffling = false;
    }

    /// <summary>Shuffles the board because no move is possible. If shuffling isn't allowed or doesn't help, the level may end.</summary>
    public void NoMatches()
    {
        if (!CanShuffle || manager.field is not { } board) return;
        if (board.fieldData.noRegenLevel)
        {
            manager.noTip = true;
            manager.CheckWinLose();
            return;
        }
        if (consecutiveShuffleCount == maxNoMatchRetries)
        {
            hasGivenUpShuffling = manager.noTip = true;
            manager.CheckWinLose();
            return;
        }
        consecutiveShuffleCount++;
        IsShuffling = true;
        manager.RunCoroutine(NoMatchesCor());
    }

    private IEnumerator NoMatchesCor()
    {
        var boardHandle = manager.BoardHandle;
        var shuffleId = ++latestShuffleId;
        manager.DragBlocked = true;
        Audio.Play("noMatch");
        if (manager.NoMoreMatches != null) manager.NoMoreMatches.Active = true;
        manager.GameStatus = GameState.RegenLevel;
        yield return Wait.Seconds(NoMovesBannerSeconds);
        if (shuffleId != latestShuffleId || !boardHandle.IsCurrentBoard) yield break;
        if (manager.GameStatus == GameState.RegenLevel) StartShuffle(shuffleId, boardHandle);
        else IsShuffling = false;
    }

    /// <summary>Shuffles the current board immediately, without first telling the player that no move is possible.</summary>
    public void ReGenLevel()
    {
        if (manager.field == null) return;
        manager.DragBlocked = true;
        StartShuffle(++latestShuffleId, manager.BoardHandle);
    }

    private void StartShuffle(uint shuffleId, BoardHandle boardHandle)
    {
        manager.RunCoroutine(RegenMatches(shuffleId, boardHandle));
        LevelManager.RaiseLevelLoaded();
    }

    private IEnumerator RegenMatches(uint shuffleId, BoardHandle boardHandle)
    {
        bool IsCurrent() => shuffleId == latestShuffleId && boardHandle.IsCurrentBoard;

        var board = boardHandle.Board!;
        if (manager.GameStatus == GameState.RegenLevel)
        {
            AnimatePiecesToCentre(board);
            yield return Wait.Seconds(GatherPiecesSeconds);
        }
        if (!IsCurrent()) yield break;
        board.RegenItems();
        var pieces = board.GetItems();
        foreach (var piece in pieces) piece.Hide(true);

        var moveSearch = new PossibleMoveSearch();
        for (var round = 0; ; round++)
        {
            yield return Wait.EndOfFrame;
            if (!IsCurrent()) yield break;
            // Try again if a match would create a special piece, because players have to earn these. Plain matches may stay: they are destroyed later.
            var specialMatches = manager.CombineManager.GetCombines(board).FindAll(static group => group.nextType != ItemsTypes.NONE);
            if (specialMatches.Count == 0 && moveSearch.Find(board) != null) break;
            if (round == MaxRandomRecolourings)
            {
                RecolourUntilMoveExists(board, boardHandle.Level!.colorLimit, moveSearch);
                break;
            }
            if (specialMatches.Count == 0) board.RegenItems();
            foreach (var piece in specialMatches.SelectMany(static group => group.items)) piece.GenColor(board.colorGenerator!);
        }

        foreach (var piece in pieces)
        {
            piece.Hide(false);
            AnimateAppearingPiece(piece);
        }
        manager.SetPreBoosts();
        manager.DragBlocked = false;
        IsShuffling = false;
        if (manager.GameStatus == GameState.RegenLevel) manager.GameStatus = GameState.Playing;
    }

    /// <summary>Calculates new colours until a move is possible. Unlike random shuffling, this also recolours pieces that are covered by obstacles.</summary>
    private static void RecolourUntilMoveExists(FieldBoard board, int colorCount, PossibleMoveSearch moveSearch)
    {
        // Some boards have no possible move, whatever the colours, so the number of attempts is limited.
        for (var attempt = 0; attempt < MaxPlannedRecolourings; attempt++)
        {
            ColouringWithoutMatches.RecolourPieces(board, colorCount);
            if (moveSearch.Find(board) != null) return;
        }
    }

    /// <summary>Makes the sprites of all movable pieces whirl into the middle of the board. The pieces themselves stay in their cells.</summary>
    private static void AnimatePiecesToCentre(FieldBoard board)
    {
        const float turnRadians = 2.2f, shrinkRatio = 0.92f;
        SoundBase.Instance.PlaySoundsRandom(SoundBase.Instance.swish);
        var boardCentre = board.GetCenter();
        foreach (var piece in board.GetItems())
        {
            if (piece.square?.CanGoOut() != true) continue;
            var pieceHandle = piece.CurrentHandle;
            var body = piece.itemAnimTransform;
            var offsetFromCentre = piece.Object.WorldPosition - boardCentre;
            var scale = piece.Object.WorldScale;
            World.Current.Tweens.Start(GatherPiecesSeconds, progress =>
            {
                if (!pieceHandle.IsStillValid) return;
                var (sin, cos) = MathF.SinCos(turnRadians * progress);
                var rotatedOffset = new Vector2(offsetFromCentre.X * cos - offsetFromCentre.Y * sin, offsetFromCentre.X * sin + offsetFromCentre.Y * cos);
                body.Position = (rotatedOffset * (1 - shrinkRatio * progress) - offsetFromCentre) / scale;
            }, body).WithEase(Easings.InCubic);
        }
    }

    private static void AnimateAppearingPiece(Item piece)
    {
        piece.itemAnimTransform.Position = Vector2.Zero;
        var pieceHandle = piece.CurrentHandle;
        var pieceObject = piece.Object;
        var normalScale = pieceObject.Scale;
        pieceObject.Scale = Vector2.Zero;
        World.Current.Tweens.Start(PopInSeconds, progress =>
        {
            if (pieceHandle.IsStillValid) pieceObject.Scale = normalScale * progress;
        }, piece).WithEase(Easings.OutBack);
    }
}
