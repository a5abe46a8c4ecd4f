using Tarnvik.Board;

namespace Tarnvik.Pieces;

/// <summary>Optional functions that pause the destruction of a group of pieces: before and after the whole group, and before and after each piece.</summary>
public readonly record struct Delays(
    Func<object?>? before = null, Func<object?>? beforeevery = null, Func<object?>? afterevery = null, Func<object?>? after = null);

/// <summary>A group of pieces in the queue of <see cref="DestroyingPipeline"/>.</summary>
public sealed class DestroyBunch
{
    private readonly BoardHandle boardHandle = LevelManager.THIS.BoardHandle;
    // While a piece is in the queue, it may be removed from the board, and its object may be reused for a new piece. The handles detect this.
    private readonly PieceHandle[] pieceHandles;

    public DestroyBunch(IEnumerable<Item> items, Delays delays, Action? onCompleted)
    {
        this.items = [.. items];
        this.delays = delays;
        this.callback = onCompleted;
        pieceHandles = Array.ConvertAll(this.items, static item => item.CurrentHandle);
    }

    public Item[] items { get; }
    public Delays delays { get; }
    public Action? callback { get; }

    /// <summary>Identifies the group. Each of its pieces stores this number in <see cref="Item.combinationID"/> when it is destroyed.</summary>
    public int GroupId { get; init; }

    public bool IsForBoard(FieldBoard? board) => board == boardHandle.Board && IsOnCurrentBoard;
    public bool IsOnCurrentBoard => boardHandle.Manager.Exists() && boardHandle.IsCurrentBoard;

    /// <summary>True if the piece has stayed on its board since it was added to the queue. False if its object was reused for another piece.</summary>
    public bool IsItemStillInPlace(int itemIndex) => IsOnCurrentBoard && pieceHandles[itemIndex].IsOnBoard(boardHandle.Board);
}

/// <summary>A queue that destroys groups of pieces, one group after the other.</summary>
public sealed class DestroyingPipeline : Component
{
    private readonly List<DestroyBunch> pipeline = [];
    private Coroutine? queueCoroutine;
    private int lastGroupId;

    public static DestroyingPipeline THIS => Singleton<DestroyingPipeline>.Instance;

    /// <summary>
    /// Queues the pieces for destruction as one group. <paramref name="onCompleted"/> is called even if the pieces or the board have changed in the meantime.
    /// </summary>
    public void DestroyItems(IEnumerable<Item> items, Delays delays = default, Action? onCompleted = null)
    {
        // Group numbers stay at or below 100,000, because higher numbers in combinationID are the ids of special pieces.
        pipeline.Add(new DestroyBunch(items, delays, onCompleted) { GroupId = lastGroupId = lastGroupId % 100_000 + 1 });
        if (queueCoroutine is not { IsDone: false }) queueCoroutine = RunCoroutine(DestroyQueuedGroups());
    }

    public bool HasPendingFor67(FieldBoard? board)
    {
        foreach (var group in pipeline)
        {
            if (group.IsForBoard(board)) return true;
        }
        return false;
    }

    private IEnumerator DestroyQueuedGroups()
    {
        // Wait until the next frame, so that the queue contains all groups added in this frame. Groups that have no delays are then destroyed together.
        yield return null;
        while (pipeline.Count > 0)
        {
            var group = pipeline[0];
            try
            {
                ReportCellsToGoals(group);
                if (group.delays.before is { } before) yield return before();
                for (var i = 0; i < group.items.Length; i++)
                {
                    if (group.delays.beforeevery is { } beforeEvery) yield return beforeEvery();
                    if (group.IsItemStillInPlace(i))
                    {
                        group.items[i].combinationID = group.GroupId;
                        group.items[i].DestroyItem(showScore: true);
                    }
                    if (group.delays.afterevery is { } afterEvery) yield return afterEvery();
                }
                if (group.delays.after is { } after) yield return after();
            }
            finally
            {
                pipeline.Remove(group);
                group.callback?.Invoke();
            }
        }
    }

    private static void ReportCellsToGoals(DestroyBunch group)
    {
        var cells = new List<Square>();
        for (var i = 0; i < group.items.Length; i++)
        {
            if (group.IsItemStillInPlace(i)) cells.Add(group.items[i].square!.GetSubSquare());
        }
        if (cells.Count > 0) LevelManager.THIS.levelData?.targetObject.CheckSquares(cells);
    }
}
