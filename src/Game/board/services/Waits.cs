using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>The pieces of the current board as they are now. One that is used anew meanwhile no longer counts.</summary>
public sealed class PiecesNow
{
    private readonly List<Item> items;
    private readonly int[] generations75;

    public PiecesNow()
    {
        items = LevelManager.THIS.field?.GetItems() ?? [];
        generations75 = [.. items.Select(static item => item.Juice24Generation)];
    }

    public bool Any(Func<Item, bool> holds)
    {
        for (var i = 0; i < items.Count; i++)
        {
            if (items[i] is { IsActive: true } item && item.Juice24Generation == generations75[i] && holds(item)) return true;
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

    public bool Done => currentDestroyFinished;
}

/// <summary>Until none of the board's present pieces falls any more.</summary>
public sealed class WaitWhileFall : IWait
{
    private readonly PiecesNow pieces;

    /// <param name="letFall">Pieces that have room set off now instead of at their next look around.</param>
    public WaitWhileFall(bool letFall = false)
    {
        pieces = new PiecesNow();
        if (letFall) pieces.Any(static item => { item.TriggerSquareBelowCheck(); return false; });
    }

    public bool Done => !pieces.Any(static item => item.falling);
}

/// <summary>Until none of the board's present pieces is being destroyed any more.</summary>
public sealed class WaitWhileDestroying : IWait
{
    private readonly PiecesNow pieces = new();
    private readonly BoardStamp stamp = LevelManager.THIS.Stamp;

    public bool Done => !stamp.IsSameAttempt || !pieces.Any(static item => item.destroying);
}

/// <summary>Until no collected piece is on its way to a goal.</summary>
public sealed class WaitWhileCollect : IWait
{
    private readonly BoardStamp stamp = LevelManager.THIS.Stamp;

    public bool Done
    {
        get
        {
            if (!stamp.IsSameAttempt) return true;
            foreach (var flight in stamp.Manager.animateItems)
            {
                if (flight.Exists() && flight.target && flight.Object.ActiveInHierarchy) return false;
            }
            return true;
        }
    }
}
