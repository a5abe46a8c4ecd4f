using Tarnvik.Board;

namespace Tarnvik.Mechanics;

/// <summary>
/// This part of the class moves large animals that have been freed, such as turtles, down the board until they leave it. The code calls them giants.
/// </summary>
public sealed partial class MechanicInstance
{
    private const float GiantStepSeconds = 0.18f;

    private sealed class FallingGiantAnimal(Action addAnimalToGoal)
    {
        /// <summary>Counts the animal towards the level's goal. Called when the animal has left the board and reached the goal's icon.</summary>
        public Action? AddAnimalToGoal = addAnimalToGoal;

        public MechanicMotionTicket? TurnEndBlocker;
        public bool IsMovingDown, HasLeftBoard;
        public float StepStartTime, LastUpdateTime;

        /// <summary>The row of cells that the giant (a large animal) leaves in the current step. The cells stay blocked until the step is finished.</summary>
        public Square[] CellsToFreeAfterStep = [];
    }

    private FallingGiantAnimal? fallingGiantAnimal;

    /// <summary>True if this is a giant (a large animal) that has been freed and must still leave the board to count towards its goal.</summary>
    public bool NeedsBottomExit => fallingGiantAnimal is { HasLeftBoard: false } && Placement.countsAsTarget;

    public bool GiantMoving => fallingGiantAnimal is { IsMovingDown: true };
    internal bool IsGiantWaitingToFall => fallingGiantAnimal is { IsMovingDown: false, HasLeftBoard: false };

    private void BeginReleasedFall(Action countForGoal)
    {
        fallingGiantAnimal = new FallingGiantAnimal(countForGoal);
        var previousView = view;
        view = new FallingGiantAnimalView(this);
        previousView.RootObject.Destroy();
        BoardMechanics.TryReserveFalls();
        LevelManager.THIS.FindMatches();
    }

    /// <summary>Moves the freed giant (a large animal) down by one row if the cells below are empty. On exit cells, it leaves the board.</summary>
    public void TryReserveFall()
    {
        if (fallingGiantAnimal == null || !IsGiantWaitingToFall) return;
        var bottomCells = cells[^Size.X..];
        if (Array.TrueForAll(bottomCells, static cell => cell.IsCollectionExit69()))
        {
            ExitGiant(fallingGiantAnimal);
            return;
        }
        if (!Array.TrueForAll(bottomCells, HasFreeCellBelow)) return;

        fallingGiantAnimal.TurnEndBlocker ??= MechanicMotionTicket.Create(BoardMechanics.Object);
        fallingGiantAnimal.IsMovingDown = true;
        fallingGiantAnimal.StepStartTime = fallingGiantAnimal.LastUpdateTime = Now;
        fallingGiantAnimal.CellsToFreeAfterStep = cells[..Size.X];
        var cellsBelow = Array.ConvertAll(bottomCells, static cell => cell.nextSquare!);
        Array.ForEach(cellsBelow, Claim);
        cells = [.. cells[Size.X..], .. cellsBelow];
        Placement.row++;
        proxy.mainSquare = cells[0];
        ((FallingGiantAnimalView)view).StartStepToNextRow();
    }

    private static bool HasFreeCellBelow(Square cell) =>
        cell.nextSquare is { Mechanic: null, Item: null } next && next.col == cell.col
            && next.row == cell.row + 1 && !next.IsNone() && next.CanGoInto();

    private bool AnimateReleasedFall(FallingGiantAnimal giant, float now, bool idleAllowed)
    {
        if (giant.HasLeftBoard) return false;
        var giantView = (FallingGiantAnimalView)view;
        if (!giant.IsMovingDown)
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
        var stepProgress = Math.Clamp((now - giant.StepStartTime) / GiantStepSeconds, 0, 1);
        giantView.AnimateStepToNextRow(stepProgress, now);
        if (stepProgress >= 1) FinishGiantStep(giant);
        return idleAllowed;
    }

    private void FinishGiantStep(FallingGiantAnimal giant)
    {
        // Free the cells that the giant has left, and only then mark its step as finished. Otherwise, freeing the cells could start the next step too early.
        ReleaseCells(giant.CellsToFreeAfterStep);
        giant.IsMovingDown = false;
        BoardMechanics.TryReserveFalls();
        if (giant.IsMovingDown || giant.HasLeftBoard) return;
        ReleaseFallTicket(giant);
        LevelManager.THIS.FindMatches();
    }

    private void ExitGiant(FallingGiantAnimal giant)
    {
        giant.HasLeftBoard = true;
        var flight = ((FallingGiantAnimalView)view).AnimalFlyingToGoal;
        BoardMechanics.FlySprite(flight.Sprite, flight.Position, flight.Scale, GoalIfCounted, Placement.column, giant.AddAnimalToGoal!);
        giant.AddAnimalToGoal = null;
        ReleaseCells(cells);
        ReleaseFallTicket(giant);
        view.RootObject.Destroy();
        Object.Destroy();
        LevelManager.THIS.FindMatches();
    }

    /// <summary>Cancels the fall of a giant (a large animal) when the board is closed. The giant then doesn't count towards its goal.</summary>
    public void CancelFall()
    {
        if (fallingGiantAnimal == null) return;
        fallingGiantAnimal.AddAnimalToGoal = null;
        ReleaseFallTicket(fallingGiantAnimal);
    }

    private static void ReleaseFallTicket(FallingGiantAnimal giant)
    {
        giant.TurnEndBlocker.NullIfDestroyed()?.Release();
        giant.TurnEndBlocker = null;
    }
}
