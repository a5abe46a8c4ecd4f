using Tarnvik.Board;

namespace Tarnvik.Mechanics;

/// <summary>
/// A giant that is free goes down row by row through empty cells and off the board over exits; only then it counts.
/// The turn waits for every step.
/// </summary>
public sealed partial class MechanicInstance
{
    private const float RowFallSeconds = 0.18f;

    private sealed class ReleasedGiant(Action commit)
    {
        /// <summary>Counts the giant, when it has left the board.</summary>
        public Action? Commit = commit;

        public MechanicMotionTicket? Ticket;
        public bool IsMoving, HasLeft;
        public float StepStartedAt, LastTickAt;

        /// <summary>The row that the current step leaves: held until it is over.</summary>
        public Square[] TrailingCells = [];
    }

    private ReleasedGiant? giant;

    /// <summary>A free giant that still has to leave the board.</summary>
    public bool NeedsBottomExit => giant is { HasLeft: false } && Placement.countsAsTarget;

    public bool GiantMoving => giant is { IsMoving: true };
    internal bool IsWaitingGiant => giant is { IsMoving: false, HasLeft: false };

    private void BeginReleasedFall(Action commit)
    {
        giant = new ReleasedGiant(commit);
        var caught = view;
        view = new GiantView(this);
        caught.Object.Destroy();
        Driver.TryReserveFalls();
        LevelManager.THIS.FindMatches();
    }

    /// <summary>A free giant goes down by one row, or off the board, when there is room.</summary>
    public void TryReserveFall()
    {
        if (giant == null || !IsWaitingGiant) return;
        var bottom = cells[^Size.X..];
        if (Array.TrueForAll(bottom, static cell => cell.IsCollectionExit69()))
        {
            ExitGiant(giant);
            return;
        }
        if (!Array.TrueForAll(bottom, IsFreeBelow)) return;

        giant.Ticket ??= MechanicMotionTicket.Create(Driver.Object);
        giant.IsMoving = true;
        giant.StepStartedAt = giant.LastTickAt = Now;
        giant.TrailingCells = cells[..Size.X];
        var below = Array.ConvertAll(bottom, static cell => cell.nextSquare!);
        Array.ForEach(below, Claim);
        cells = [.. cells[Size.X..], .. below];
        Placement.row++;
        proxy.mainSquare = cells[0];
        ((GiantView)view).StartStep();
    }

    private static bool IsFreeBelow(Square cell) =>
        cell.nextSquare is { Mechanic: null, Item: null } next && next.col == cell.col
            && next.row == cell.row + 1 && !next.IsNone() && next.CanGoInto();

    private bool AnimateReleasedFall(ReleasedGiant giant, float now, bool idleAllowed)
    {
        if (giant.HasLeft) return false;
        var looks = (GiantView)view;
        if (!giant.IsMoving)
        {
            looks.AnimateIdle(now, idleAllowed);
            return idleAllowed;
        }
        var passed = now - giant.LastTickAt;
        giant.LastTickAt = now;
        if (LevelManager.THIS.StopFall)
        {
            giant.StepStartedAt += passed;
            return false;
        }
        var share = Math.Clamp((now - giant.StepStartedAt) / RowFallSeconds, 0, 1);
        looks.AnimateStep(share, now);
        if (share >= 1) EndGiantStep(giant);
        return idleAllowed;
    }

    private void EndGiantStep(ReleasedGiant giant)
    {
        // Still moving for all who hear of the free cells: the next step begins only when all of them are free.
        ReleaseCells(giant.TrailingCells);
        giant.IsMoving = false;
        Driver.TryReserveFalls();
        if (giant.IsMoving || giant.HasLeft) return;
        ReleaseFallTicket(giant);
        LevelManager.THIS.FindMatches();
    }

    private void ExitGiant(ReleasedGiant giant)
    {
        giant.HasLeft = true;
        var flight = ((GiantView)view).Flight;
        Driver.FlySprite(flight.Sprite, flight.Position, flight.Scale, CountedGoal, Placement.column, giant.Commit!);
        giant.Commit = null;
        ReleaseCells(cells);
        ReleaseFallTicket(giant);
        view.Object.Destroy();
        Object.Destroy();
        LevelManager.THIS.FindMatches();
    }

    /// <summary>The board is gone: a giant that was still on it doesn't count.</summary>
    public void CancelFall()
    {
        if (giant == null) return;
        giant.Commit = null;
        ReleaseFallTicket(giant);
    }

    private static void ReleaseFallTicket(ReleasedGiant giant)
    {
        giant.Ticket.Live()?.Release();
        giant.Ticket = null;
    }
}
