using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>The pieces of the current board as they were at the last look. One that is used anew meanwhile no longer counts.</summary>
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

/// <summary>Hands pieces to the destruction queue and waits until they are through.</summary>
public sealed class WaitWhileDestroyPipeline : IWait
{
    private bool currentDestroyFinished;

    public WaitWhileDestroyPipeline(IEnumerable<Item> items, Delays delays = default) =>
        DestroyingPipeline.THIS.DestroyItems(items, delays, () => currentDestroyFinished = true);

    public bool IsDone => currentDestroyFinished;
}

/// <summary>Until none of the pieces falls any more that the board has when the wait begins. It can begin again.</summary>
public sealed class WaitWhileFall : IWait
{
    private readonly BoardPieceSnapshot pieces = new();

    /// <param name="letFall">Pieces that have room set off now instead of at their next look around.</param>
    public WaitWhileFall Begin(bool letFall = false)
    {
        pieces.Capture();
        if (letFall) pieces.ForEachPiece(static item => item.TriggerSquareBelowCheck());
        return this;
    }

    public bool IsDone => !pieces.HasPieceWhere(static item => item.falling);
}

/// <summary>Until none of the pieces is being destroyed any more that the board has when the wait begins. It can begin again.</summary>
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

/// <summary>Until no collected piece is on its way to a goal. It can begin again.</summary>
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
