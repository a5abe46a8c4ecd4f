using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>Keeps track of everything that is still moving on the board. The turn ends when the whole board is at rest.</summary>
public sealed partial class LevelManager
{
    public int activeSwaps67 { get; private set; }

    /// <summary>
    /// True while pieces fall and matches are destroyed. If <see cref="checkMatchesAgain"/> is true at the end, the board is processed again.
    /// </summary>
    public bool findMatchesStarted { get; private set; }
    public bool checkMatchesAgain { get; private set; }

    /// <summary>The special pieces whose explosion must end before any piece can fall.</summary>
    public List<GameBlocker> _stopFall { get; } = [];

    /// <summary>The animations of pieces and layers that are leaving the board.</summary>
    public List<AnimateItems> animateItems { get; } = [];

    /// <summary>True while the game waits for an ingredient (a fruit to collect) that is still falling.</summary>
    public bool waitForIngredients { get; private set; }

    /// <summary>True if anything on the board is still moving, being destroyed or flying to a goal's icon.</summary>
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

    /// <summary>True while pieces are being swapped, falling or being destroyed, or while the effect of a special piece is about to start.</summary>
    internal bool IsResolvingMoves => activeSwaps67 > 0 || findMatchesStarted || checkMatchesAgain || StopFall || DragBlocked;

    /// <summary>True while an animation delays the end of the turn, or while a layer or fruit may leave the board in a moment.</summary>
    internal bool IsCollectingGoalPieces => animateItems.Count > 0 || checkTarget || waitForIngredients;

    /// <summary>True while no piece may fall, because special pieces are exploding or are about to explode.</summary>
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

    // ---- layers that will be removed for a goal in a moment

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
