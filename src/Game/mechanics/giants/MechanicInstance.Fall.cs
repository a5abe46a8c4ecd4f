using Tarnvik.Board;

namespace Tarnvik.Mechanics;

/// <summary>Moves a freed giant (a large animal) down the board, row by row, until it leaves the board through exit cells.</summary>
public sealed partial class MechanicInstance
{
    private const float GiantRowFallSeconds = 0.18f;

    private sealed class ReleasedGiant(Action countForGoal)
    {
        /// <summary>Adds the giant (a large animal) to the level's goal. Called when the giant has flown to the icon of the goal.</summary>
        public Action? CountForGoal = countForGoal;

        public MechanicMotionTicket? TurnEndBlocker;
        public bool IsFallingOneRow, HasLeftBoard;
        public float RowFallStartTime, LastUpdateTime;

        /// <summary>The row of cells that the giant (a large animal) leaves in the current step. The cells stay blocked until the step is finished.</summary>
        public Square[] CellsToFreeAfterStep = [];
    }

    private ReleasedGiant? releasedGiant;

    /// <summary>True if this is a giant (a large animal) that has been freed and must still leave the board to count towards its goal.</summary>
    public bool NeedsBottomExit => releasedGiant is { HasLeftBoard: false } && Placement.countsAsTarget;

    public bool GiantMoving => releasedGiant is { IsFallingOneRow: true };
    internal bool IsGiantWaitingToFall => releasedGiant is { IsFallingOneRow: false, HasLeftBoard: false };

    private void BeginReleasedFall(Action countForGoal)
    {
        releasedGiant = new ReleasedGiant(countForGoal);
        var previousView = view;
        view = new FallingGiantView(this);
        previousView.ViewObject.Destroy();
        BoardMechanics.TryReserveFalls();
        LevelManager.THIS.FindMatches();
    }

    /// <summary>Moves the freed giant (a large animal) down by one row if the cells below are empty. On exit cells, it leaves the board.</summary>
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
        releasedGiant.IsFallingOneRow = true;
        releasedGiant.RowFallStartTime = releasedGiant.LastUpdateTime = Now;
        releasedGiant.CellsToFreeAfterStep = cells[..Size.X];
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
        if (!giant.IsFallingOneRow)
        {
            giantView.AnimateIdle(now, idleAllowed);
            return idleAllowed;
        }
        var elapsedSeconds = now - giant.LastUpdateTime;
        giant.LastUpdateTime = now;
        if (LevelManager.THIS.StopFall)
        {
            giant.RowFallStartTime += elapsedSeconds;
            return false;
        }
        var stepProgress = Math.Clamp((now - giant.RowFallStartTime) / GiantRowFallSeconds, 0, 1);
        giantView.AnimateStepToNextRow(stepProgress, now);
        if (stepProgress >= 1) FinishGiantStep(giant);
        return idleAllowed;
    }

    private void FinishGiantStep(ReleasedGiant giant)
    {
        // Freeing cells lets waiting giants start to fall. Keep this giant marked as falling until all cells are free, so that it doesn't fall again yet.
        ReleaseCells(giant.CellsToFreeAfterStep);
        giant.IsFallingOneRow = false;
        BoardMechanics.TryReserveFalls();
        if (giant.IsFallingOneRow || giant.HasLeftBoard) return;
        ReleaseFallTicket(giant);
        LevelManager.THIS.FindMatches();
    }

    private void ExitGiant(ReleasedGiant giant)
    {
        giant.HasLeftBoard = true;
        var flight = ((FallingGiantView)view).StartOfGoalFlight;
        BoardMechanics.FlySprite(flight.Sprite, flight.Position, flight.Scale, GoalIfCounted, Placement.column, giant.CountForGoal!);
        giant.CountForGoal = null;
        ReleaseCells(cells);
        ReleaseFallTicket(giant);
        view.ViewObject.Destroy();
        Object.Destroy();
        LevelManager.THIS.FindMatches();
    }

    /// <summary>Cancels the fall of a giant (a large animal) when the board is closed. The giant then doesn't count towards its goal.</summary>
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
