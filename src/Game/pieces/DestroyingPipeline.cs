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

    public DestroyBunch(IEnumerable<Item> items, Delays delays, Action? callback)
    {
        this.items = [.. items];
        this.delays = delays;
        this.callback = callback;
        pieceHandles = Array.ConvertAll(this.items, static item => item.Handle);
    }

    public Item[] items { get; }
    public Delays delays { get; }
    public Action? callback { get; }

    /// <summary>Tells the pieces of different groups apart.</summary>
    public int Id { get; init; }

    public bool IsOnBoard(FieldBoard? board) => board == boardHandle.Board && IsBoardCurrent;
    public bool IsBoardCurrent => boardHandle.Manager.Exists() && boardHandle.IsCurrent;

    /// <summary>The piece is still the one that was queued, where it was queued.</summary>
    public bool IsItemUnchanged(int at) => IsBoardCurrent && pieceHandles[at].IsOnBoard(boardHandle.Board);
}

/// <summary>Destroys groups of pieces one after the other.</summary>
public sealed class DestroyingPipeline : Component
{
    private readonly List<DestroyBunch> pipeline = [];
    private Coroutine? queueCoroutine;
    private int lastGroupId;

    public static DestroyingPipeline THIS => Singleton<DestroyingPipeline>.Instance;

    /// <summary>Queues a group. The callback comes in any case, also when board or pieces have changed meanwhile.</summary>
    public void DestroyItems(IEnumerable<Item> items, Delays delays = default, Action? callback = null)
    {
        // Below the numbers of pieces, so that a group and a special piece are never mistaken for each other.
        pipeline.Add(new DestroyBunch(items, delays, callback) { Id = lastGroupId = lastGroupId % 100_000 + 1 });
        if (queueCoroutine is not { Done: false }) queueCoroutine = RunCoroutine(ProcessQueue());
    }

    public bool HasPendingFor67(FieldBoard? board)
    {
        foreach (var bunch in pipeline)
        {
            if (bunch.IsOnBoard(board)) return true;
        }
        return false;
    }

    private IEnumerator ProcessQueue()
    {
        // What is queued within one frame is destroyed in the next, all of it.
        yield return null;
        while (pipeline.Count > 0)
        {
            var bunch = pipeline[0];
            try
            {
                ReportToGoals(bunch);
                if (bunch.delays.before is { } before) yield return before();
                for (var i = 0; i < bunch.items.Length; i++)
                {
                    if (bunch.delays.beforeevery is { } beforeEvery) yield return beforeEvery();
                    if (bunch.IsItemUnchanged(i))
                    {
                        bunch.items[i].combinationID = bunch.Id;
                        bunch.items[i].DestroyItem(showScore: true);
                    }
                    if (bunch.delays.afterevery is { } afterEvery) yield return afterEvery();
                }
                if (bunch.delays.after is { } after) yield return after();
            }
            finally
            {
                pipeline.Remove(bunch);
                bunch.callback?.Invoke();
            }
        }
    }

    private static void ReportToGoals(DestroyBunch bunch)
    {
        var cells = new List<Square>();
        for (var i = 0; i < bunch.items.Length; i++)
        {
            if (bunch.IsItemUnchanged(i)) cells.Add(bunch.items[i].square!.GetSubSquare());
        }
        if (cells.Count > 0) LevelManager.THIS.levelData?.targetObject.CheckSquares(cells);
    }
}
