using Tarnvik.Board;

namespace Tarnvik.Pieces;

/// <summary>The waits of one group's destruction; each is made anew when its turn comes.</summary>
public readonly record struct Delays(
    Func<object?>? before = null, Func<object?>? beforeevery = null, Func<object?>? afterevery = null, Func<object?>? after = null);

/// <summary>A group waiting for its destruction, with all that tells whether it is still the one that was meant.</summary>
public sealed class DestroyBunch
{
    private readonly BoardHandle boardHandle = LevelManager.THIS.BoardHandle;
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

    /// <summary>Tells the pieces of different groups apart.</summary>
    public int GroupId { get; init; }

    public bool IsForBoard(FieldBoard? board) => board == boardHandle.Board && IsBoardStillPlayed;
    public bool IsBoardStillPlayed => boardHandle.Manager.Exists() && boardHandle.IsCurrent;

    /// <summary>The piece is still the one that was queued, where it was queued.</summary>
    public bool IsItemStillInPlace(int itemIndex) => IsBoardStillPlayed && pieceHandles[itemIndex].IsInCellOfBoard(boardHandle.Board);
}

/// <summary>Destroys groups of pieces one after the other.</summary>
public sealed class DestroyingPipeline : Component
{
    private readonly List<DestroyBunch> pipeline = [];
    private Coroutine? queueCoroutine;
    private int lastGroupId;

    public static DestroyingPipeline THIS => Singleton<DestroyingPipeline>.Instance;

    /// <summary>Queues a group. The callback comes in any case, also when board or pieces have changed meanwhile.</summary>
    public void DestroyItems(IEnumerable<Item> items, Delays delays = default, Action? onCompleted = null)
    {
        // Below the numbers of pieces, so that a group and a special piece are never mistaken for each other.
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
        // What is queued within one frame is destroyed in the next, all of it.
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
