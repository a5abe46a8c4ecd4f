using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>
/// Stores which pieces are on the current board. Pieces that have been destroyed since then are left out, even if their objects have been reused for new
/// pieces.
/// </summary>
public sealed class BoardPieceSnapshot
{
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
            if (piece.IsSamePieceInUse) action(piece.Item!);
        }
    }

    public bool HasPieceWhere(Func<Item, bool> condition)
    {
        foreach (var piece in pieces)
        {
            if (piece.IsSamePieceInUse && condition(piece.Item!)) return true;
        }
        return false;
    }
}

/// <summary>Destroys the given pieces and waits until this has finished.</summary>
public sealed class WaitWhileDestroyPipeline : IWait
{
    private bool currentDestroyFinished;

    public WaitWhileDestroyPipeline(IEnumerable<Item> items, Delays delays = default) =>
        DestroyingPipeline.THIS.DestroyItems(items, delays, () => currentDestroyFinished = true);

    public bool IsDone => currentDestroyFinished;
}

/// <summary>
/// Waits until none of the pieces that were on the board at the start of the wait is falling. Call <see cref="Begin"/> to reuse this object.
/// </summary>
public sealed class WaitWhileFall : IWait
{
    private readonly BoardPieceSnapshot pieces = new();

    /// <param name="letFall">If true, pieces that can fall start immediately. Otherwise, they start at their next regular check.</param>
    public WaitWhileFall Begin(bool letFall = false)
    {
        pieces.Capture();
        if (letFall) pieces.ForEachPiece(static item => item.TriggerSquareBelowCheck());
        return this;
    }

    public bool IsDone => !pieces.HasPieceWhere(static item => item.falling);
}

/// <summary>
/// Waits until none of the pieces that were on the board at the start of the wait is being destroyed. Call <see cref="Begin"/> to reuse this object.
/// </summary>
public sealed class WaitWhileDestroying : IWait
{
    private readonly BoardPieceSnapshot pieces = new();
    private BoardHandle boardHandle;

    public WaitWhileDestroying Begin()
    {
        pieces.Capture();
        boardHandle = LevelManager.THIS.BoardHandle;
        return this;
    }

    public bool IsDone => !boardHandle.IsSameAttempt || !pieces.HasPieceWhere(static item => item.destroying);
}

/// <summary>Waits until no collected piece is flying to the icon of a goal. Call <see cref="Begin"/> to reuse this object.</summary>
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
            if (!boardHandle.IsSameAttempt) return true;
            foreach (var flight in boardHandle.Manager.animateItems)
            {
                if (flight.Exists() && flight.target && flight.Object.IsActiveInHierarchy) return false;
            }
            return true;
        }
    }
}
