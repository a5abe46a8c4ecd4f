using Tarnvik.Board;

namespace Tarnvik.Mechanics;

/// <summary>
/// A giant that is free goes down row by row through empty cells and off the board over exits; only then it counts.
/// The turn waits for every step.
/// </summary>
public sealed partial class MechanicInstance
{
    private const float GiantRowFallSeconds = 0.18f;

    private sealed class ReleasedGiant(Action countForGoal)
    {
        /// <summary>Counts the giant, when it has left the board.</summary>
        public Action? CountForGoal = countForGoal;

        public MechanicMotionTicket? TurnEndBlocker;
        public bool IsStepRunning, HasLeftBoard;
        public float StepStartTime, LastUpdateTime;

        /// <summary>The row that the current step leaves: held until it is over.</summary>
        public Square[] CellsLeftByStep = [];
    }

    private ReleasedGiant? releasedGiant;

    /// <summary>A free giant that still has to leave the board.</summary>
    public bool NeedsBottomExit => releasedGiant is { HasLeftBoard: false } && Placement.countsAsTarget;

    public bool GiantMoving => releasedGiant is { IsStepRunning: true };
    internal bool IsGiantWaitingToFall => releasedGiant is { IsStepRunning: false, HasLeftBoard: false };

    private void BeginReleasedFall(Action countForGoal)
    {
        releasedGiant = new ReleasedGiant(countForGoal);
        var previousView = view;
        view = new FallingGiantView(this);
        previousView.ViewObject.Destroy();
        BoardMechanics.TryReserveFalls();
        LevelManager.THIS.FindMatches();
    }

    /// <summary>A free giant goes down by one row, or off the board, when there is room.</summary>
    public void TryReserveFall()
    {
        if (releasedGiant == null || !IsGiantWaitingToFall) return;
        var bottomCells = cells[^Size.X..];
        if (Array.TrueForAll(bottomCells, static cell => cell.IsCollectionExit69()))
        {
            ExitGiant(releasedGiant);
            return;
        }
        if (!Array.TrueForAll(bottomCells, HasFreeCellBelow)) return;

        releasedGiant.TurnEndBlocker ??= MechanicMotionTicket.Create(BoardMechanics.Object);
        releasedGiant.IsStepRunning = true;
        releasedGiant.StepStartTime = releasedGiant.LastUpdateTime = Now;
        releasedGiant.CellsLeftByStep = cells[..Size.X];
        var cellsBelow = Array.ConvertAll(bottomCells, static cell => cell.nextSquare!);
        Array.ForEach(cellsBelow, Claim);
        cells = [.. cells[Size.X..], .. cellsBelow];
        Placement.row++;
        proxy.mainSquare = cells[0];
        ((FallingGiantView)view).StartStepToNextRow();
    }

    private static bool HasFreeCellBelow(Square cell) =>
        cell.nextSquare is { Mechanic: null, Item: null } next && next.col == cell.col
            && next.row == cell.row + 1 && !next.IsNone() && next.CanGoInto();

    private bool AnimateReleasedFall(ReleasedGiant giant, float now, bool idleAllowed)
    {
        if (giant.HasLeftBoard) return false;
        var giantView = (FallingGiantView)view;
        if (!giant.IsStepRunning)
        {
            giantView.AnimateIdle(now, idleAllowed);
            return idleAllowed;
        }
        var elapsedSeconds = now - giant.LastUpdateTime;
        giant.LastUpdateTime = now;
        if (LevelManager.THIS.StopFall)
        {
            giant.StepStartTime += elapsedSeconds;
            return false;
        }
        var stepProgress = Math.Clamp((now - giant.StepStartTime) / GiantRowFallSeconds, 0, 1);
        giantView.AnimateStepToNextRow(stepProgress, now);
        if (stepProgress >= 1) FinishGiantStep(giant);
        return idleAllowed;
    }

    private void FinishGiantStep(ReleasedGiant giant)
    {
        // Still moving for all who hear of the free cells: the next step begins only when all of them are free.
        ReleaseCells(giant.CellsLeftByStep);
        giant.IsStepRunning = false;
        BoardMechanics.TryReserveFalls();
        if (giant.IsStepRunning || giant.HasLeftBoard) return;
        ReleaseFallTicket(giant);
        LevelManager.THIS.FindMatches();
    }

    private void ExitGiant(ReleasedGiant giant)
    {
        giant.HasLeftBoard = true;
        var flight = ((FallingGiantView)view).FlightToGoal;
        BoardMechanics.FlySprite(flight.Sprite, flight.Position, flight.Scale, GoalIfCounted, Placement.column, giant.CountForGoal!);
        giant.CountForGoal = null;
        ReleaseCells(cells);
        ReleaseFallTicket(giant);
        view.ViewObject.Destroy();
        Object.Destroy();
        LevelManager.THIS.FindMatches();
    }

    /// <summary>The board is gone: a giant that was still on it doesn't count.</summary>
    public void CancelFall()
    {
        if (releasedGiant == null) return;
        releasedGiant.CountForGoal = null;
        ReleaseFallTicket(releasedGiant);
    }

    private static void ReleaseFallTicket(ReleasedGiant giant)
    {
        giant.TurnEndBlocker.NullIfDestroyed()?.Release();
        giant.TurnEndBlocker = null;
    }
}
