using Tarnvik.Board;
using Tarnvik.Mechanics;

namespace Tarnvik.Pieces;

public partial class Item
{
    private const int MaxSlidesPerCell = 4;
    private const double FollowDelaySeconds = 0.03;

    private readonly FallMovement fallMovement;

    // ---- asking for a fall

    /// <summary>Gives the piece another cell and lets it fall there.</summary>
    public void ReplaceCurrentSquareToFalling(Square to)
    {
        MoveTo(to);
        // A piece that has just been made begins its first fall where it was made.
        if (JustCreatedItem && currentType == ItemsTypes.NONE) return;
        StartFalling();
    }

    /// <summary>To the cell that it belongs to already.</summary>
    public void StartFalling()
    {
        if (square != null && !falling && needFall && fallingID == 0 && IsActive) fallMovement.StartFallingTo(square);
    }

    public bool CanStartSideFall() => IsActive && !falling && !destroying && fallingID == 0;

    public void StartFallingSides()
    {
        if (needFall && CanStartSideFall() && square != null) fallMovement.SlideTo(square);
    }

    // ---- room to fall

    public void TriggerSquareBelowCheck()
    {
        if (falling || square == null || NextType != ItemsTypes.NONE) return;
        var manager = LevelManager.THIS;
        if (manager.GameStatus == GameState.RegenLevel || square.field != manager.field) return;
        if (this == usedItem || this == usedItemSecond) return;
        CheckSquareBelow();
    }

    /// <summary>Falls on when there is room ahead or beside.</summary>
    public void CheckSquareBelow()
    {
        if (falling) return;
        square?.CheckFallOut();
        if (!needFall && !falling) CheckNearEmptySquares();
    }

    /// <summary>Slides into a cell diagonally ahead that nothing else will ever fall into.</summary>
    private void CheckNearEmptySquares()
    {
        if (square?.field is not { } board) return;
        var ahead = Directions.ToGridStep(square.direction);
        GridPos aside = (ahead.Y, -ahead.X);
        var first = board.GetSquare(square.col + ahead.X + aside.X, square.row + ahead.Y + aside.Y);
        var second = board.GetSquare(square.col + ahead.X - aside.X, square.row + ahead.Y - aside.Y);
        if (!IsEmptyCell(first) && !IsEmptyCell(second)) return;
        if (!square.CanGoOut() || LevelManager.THIS.StopFall) return;
        if (!TrySlide(first)) TrySlide(second);
    }

    private static bool IsEmptyCell(Square? cell) => cell is { Item: null } && !cell.IsNone();

    private bool TrySlide(Square? cell)
    {
        if (!IsEmptyCell(cell) || !cell!.CanGoInto() || !IsUpstreamBlocked(cell) || cell.IsItemAbove() || cell.GetItemAbove() != null) return false;
        if (square?.Item != this || !CanStartSideFall() || !TryRecordSlide(square)) return false;
        MoveTo(cell);
        StartFallingSides();
        return true;
    }

    /// <summary>The cells that the piece has left aside in the current move.</summary>
    private readonly List<Square> slideOrigins = [];
    private int slideMoveId;

    /// <summary>
    /// Where pieces fall in different directions a way aside may lead back to where it began. A few rounds give others the
    /// time to fill the gap; after that the piece stays, instead of going round for ever.
    /// </summary>
    private bool TryRecordSlide(Square cell)
    {
        var move = LevelManager.THIS.moveID;
        if (slideMoveId != move) slideOrigins.Clear();
        slideMoveId = move;
        var rounds = 0;
        foreach (var left in slideOrigins)
        {
            if (left == cell) rounds++;
        }
        if (rounds == MaxSlidesPerCell) return false;
        slideOrigins.Add(cell);
        return true;
    }

    /// <summary>Nothing can reach this cell along its own stream.</summary>
    private static bool IsUpstreamBlocked(Square cell)
    {
        var upstream = cell.sequenceBeforeThisSquare;
        if (upstream.Length == 0) return true;
        foreach (var before in upstream)
        {
            if (!before.IsFree()) return true;
            if (before.isEnterPoint) return false;
            if (!before.linkedEnterSquare) return true;
        }
        return false;
    }

    private void MoveTo(Square to)
    {
        var from = square;
        to.Item = this;
        if (from != null && from != to && from.Item == this) from.Item = null;
        needFall = true;
        previousSquare = from;
        square = to;
        ScheduleCheckBehind(from);
    }

    /// <summary>The next piece of the stream follows closely instead of waiting for its next look around.</summary>
    internal static void ScheduleCheckBehind(Square? emptied)
    {
        if (emptied?.GetPreviousSquare()?.Item is { } behind) behind.nextCheckTime = Math.Min(behind.nextCheckTime, World.Current.Clock.Time + FollowDelaySeconds);
    }

    /// <summary>The piece is gone from the board: whatever cell it had is empty, and others follow.</summary>
    internal void LeaveBoard(FieldBoard board)
    {
        foreach (var cell in board.squaresArray)
        {
            if (cell.Item != this) continue;
            cell.Item = null;
            ScheduleCheckBehind(cell);
        }
    }

    // ---- where it has landed

    internal bool IsInCell(Square cell) => IsActive && !destroying && square == cell && cell.Item == this;

    /// <summary>Nothing moves it, neither the game nor the player.</summary>
    internal bool IsSettledIn(Square cell, FieldBoard? board) =>
        this is { IsActive: true, IsBusy: false, dragThis: false } && square == cell && field == board;

    internal void SnapToCell(Square cell)
    {
        if (IsInCell(cell) && !falling) Object.WorldPosition = cell.Object.WorldPosition;
    }

    /// <summary>A neighbour of the same colour is still on its way: the match waits for it.</summary>
    internal bool HasFallingSameColorNeighbor() =>
        IsFallingSameColor(square!.GetNeighborBottom()) || IsFallingSameColor(square.GetNeighborTop())
        || IsFallingSameColor(square.GetNeighborLeft()) || IsFallingSameColor(square.GetNeighborRight());

    private bool IsFallingSameColor(Square? cell) => cell?.Item is { falling: true } mate && mate.color == color;

    internal void DestroyOwnMatches()
    {
        using var groups = PooledMatches.Rent();
        GetMatchesAround(groups);
        groups.RemoveSwapMatches();
        if (groups.Count == 0) return;
        MechanicHits.AssignMatches(groups);
        foreach (var group in groups)
        {
            CombineManager.SetNextTypeOfFirst(group);
            GoalReporter.SpreadJelly(group);
        }
        foreach (var group in groups)
        {
            foreach (var piece in group.items) piece.DestroyItem();
        }
    }

    // ---- idle hint

    /// <summary>Nods in the way in which pieces fall here. The callback is called once it is seen, and at every step after.</summary>
    public void DirectionAnimation(Action? callback)
    {
        if (IsActive) RunCoroutine(NudgeAndReturn(0.1f * (square?.direction ?? Vector2.Zero), 0.5f, callback));
    }

    private bool CanNudge => square != null && !IsBusy && !LevelManager.THIS.DragBlocked;

    /// <summary>So far over, and back.</summary>
    private IEnumerator NudgeAndReturn(Vector2 way, float length, Action? callback = null)
    {
        // It may be leaning already.
        if (CanNudge) SnapToCell(square!);
        var rest = Object.Position;
        var began = World.Current.Clock.Time;
        while (World.Current.Clock.Time - began is var time && time < length)
        {
            if (!CanNudge)
            {
                if (!IsBusy) Object.Position = rest;
                callback?.Invoke();
                yield break;
            }
            if (time > 0.05) callback?.Invoke();
            Object.Position = rest + way * MathF.Sin((float)time / length * MathF.PI);
            yield return null;
        }
        Object.Position = rest;
    }
}
