using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>Remembers which pieces are on the board at one moment. <see cref="ForEachPiece"/> skips those that have been destroyed since.</summary>
public sealed class BoardPiecesSnapshot
{
    // Stores handles instead of pieces, because the object of a destroyed piece may be reused for a new one.
    private readonly List<PieceHandle> pieces = new(FieldBoard.TypicalCellCount);

    public void Capture()
    {
        pieces.Clear();
        if (LevelManager.THIS.field is not { } board) return;
        foreach (var cell in board.squaresArray)
        {
            if (cell.Item is { } item) pieces.Add(item.CurrentHandle);
        }
    }

    public void ForEachPiece(Action<Item> action)
    {
        foreach (var piece in pieces)
        {
            if (piece.IsStillValid) action(piece.Item!);
        }
    }

    public bool HasPieceWhere(Func<Item, bool> condition)
    {
        foreach (var piece in pieces)
        {
            if (piece.IsStillValid && condition(piece.Item!)) return true;
        }
        return false;
    }
}

/// <summary>Destroys the given pieces, and waits until the destruction of all of them has started. Some may still be on the board afterwards.</summary>
public sealed class WaitWhileDestroyPipeline : IWait
{
    private bool currentDestroyFinished;

    public WaitWhileDestroyPipeline(IEnumerable<Item> items, Delays delays = default) =>
        DestroyingPipeline.THIS.DestroyItems(items, delays, () => currentDestroyFinished = true);

    public bool IsDone => currentDestroyFinished;
}

/// <summary>Waits until the board's current pieces have stopped falling. Each call of <see cref="Begin"/> starts a new wait.</summary>
public sealed class WaitWhileFall : IWait
{
    private readonly BoardPiecesSnapshot pieces = new();

    /// <param name="letFall">If true, pieces that can fall start falling immediately instead of at their next periodic check.</param>
    public WaitWhileFall Begin(bool letFall = false)
    {
        pieces.Capture();
        if (letFall) pieces.ForEachPiece(static item => item.TriggerSquareBelowCheck());
        return this;
    }

    public bool IsDone => !pieces.HasPieceWhere(static item => item.falling);
}

/// <summary>Waits while any of the board's current pieces is being destroyed. Each call of <see cref="Begin"/> starts a new wait.</summary>
public sealed class WaitWhileDestroying : IWait
{
    private readonly BoardPiecesSnapshot pieces = new();
    private BoardHandle boardHandle;

    public WaitWhileDestroying Begin()
    {
        pieces.Capture();
        boardHandle = LevelManager.THIS.BoardHandle;
        return this;
    }

    public bool IsDone => !boardHandle.IsCurrentLevelAttempt || !pieces.HasPieceWhere(static item => item.destroying);
}

/// <summary>Waits until no collected piece is flying to the icon of a goal. Each call of <see cref="Begin"/> starts a new wait.</summary>
public sealed class WaitWhileCollect : IWait
{
    private BoardHandle boardHandle;

    public WaitWhileCollect Begin()
    {
        boardHandle = LevelManager.THIS.BoardHandle;
        return this;
    }

    public bool IsDone
    {
        get
        {
            if (!boardHandle.IsCurrentLevelAttempt) return true;
            foreach (var flight in boardHandle.Manager.animateItems)
            {
                if (flight.Exists() && flight.target && flight.Object.IsActiveInHierarchy) return false;
            }
            return true;
        }
    }
}
