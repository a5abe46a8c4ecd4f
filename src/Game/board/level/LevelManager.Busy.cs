using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>What the board is busy with. Until all of it is over no turn ends, and nothing is decided.</summary>
public sealed partial class LevelManager
{
    public int activeSwaps67 { get; private set; }

    /// <summary>A pass of falls and matches runs; another one is wanted after it.</summary>
    public bool findMatchesStarted { get; private set; }
    public bool checkMatchesAgain { get; private set; }

    /// <summary>Special pieces that are about to act.</summary>
    public List<GameBlocker> _stopFall { get; } = [];

    /// <summary>What is on its way off the board.</summary>
    public List<AnimateItems> animateItems { get; } = [];

    /// <summary>Fruits are still falling to their exit.</summary>
    public bool waitForIngredients { get; private set; }

    /// <summary>Anything that still moves, burns or is on its way.</summary>
    public bool HasPendingBoardWork67()
    {
        if (IsResolvingMoves || IsCollectingGoalPieces || DestroyingPipeline.THIS?.HasPendingFor67(field) == true) return true;
        if (field is not { } board) return false;
        foreach (var cell in board.squaresArray)
        {
            if (cell.Item is { IsActive: true, IsBusy: true }) return true;
        }
        return false;
    }

    /// <summary>A swap or a pass runs, or one is wanted.</summary>
    internal bool IsResolvingMoves => activeSwaps67 > 0 || findMatchesStarted || checkMatchesAgain || StopFall || DragBlocked;

    /// <summary>Something is still on its way to a goal, or to the exit that leads there.</summary>
    internal bool IsCollectingGoalPieces => animateItems.Count > 0 || checkTarget || waitForIngredients;

    /// <summary>Pieces hold still: something is about to act.</summary>
    public bool StopFall
    {
        get
        {
            foreach (var blocker in _stopFall)
            {
                if (blocker.IsActive) return true;
            }
            return RainbowBoosterSequence.BlocksResult(this.field) || JuiceCombo24.BlocksResult(this.field);
        }
    }

    // ---- layers that will leave for a goal in a moment

    private readonly HashSet<object> targetChecks75 = [];

    public bool checkTarget => targetChecks75.Count > 0;

    public object BeginTargetCheck75()
    {
        var ticket = new object();
        targetChecks75.Add(ticket);
        return ticket;
    }

    public void EndTargetCheck75(object? ticket, uint attempt)
    {
        if (ticket == null || attempt != BoardAttempt67 || !targetChecks75.Remove(ticket)) return;
        RequestSettledAudit68();
    }

    public void CheckBigBlocksCleared()
    {
        if (field is not { } board) return;
        foreach (var cell in board.squaresArray) cell.CheckBigBlockCleared();
    }
}
