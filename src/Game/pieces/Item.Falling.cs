using Tarnvik.Board;
using Tarnvik.Mechanics;

namespace Tarnvik.Pieces;

public partial class Item
{
    private const int MostRounds = 4;
    private const double TimeToFollow = 0.03;

    private readonly Fall fall;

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
        if (square != null && !falling && needFall && fallingID == 0 && IsActive) fall.StartFallingTo(square);
    }

    public bool CanStartSideFall() => IsActive && !falling && !destroying && fallingID == 0;

    public void StartFallingSides()
    {
        if (needFall && CanStartSideFall() && square != null) fall.SlideTo(square);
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
        var ahead = Directions.Step(square.direction);
        GridPos aside = (ahead.Y, -ahead.X);
        var first = board.GetSquare(square.col + ahead.X + aside.X, square.row + ahead.Y + aside.Y);
        var second = board.GetSquare(square.col + ahead.X - aside.X, square.row + ahead.Y - aside.Y);
        if (!HasRoom(first) && !HasRoom(second)) return;
        if (!square.CanGoOut() || LevelManager.THIS.StopFall) return;
        if (!TrySlide(first)) TrySlide(second);
    }

    private static bool HasRoom(Square? cell) => cell is { Item: null } && !cell.IsNone();

    private bool TrySlide(Square? cell)
    {
        if (!HasRoom(cell) || !cell!.CanGoInto() || !HasBarrierBefore(cell) || cell.IsItemAbove() || cell.GetItemAbove() != null) return false;
        if (square?.Item != this || !CanStartSideFall() || !MaySlideFrom(square)) return false;
        MoveTo(cell);
        StartFallingSides();
        return true;
    }

    /// <summary>The cells that the piece has left aside in the current move.</summary>
    private readonly List<Square> slidFrom = [];
    private int slidInMove;

    /// <summary>
    /// Where pieces fall in different directions a way aside may lead back to where it began. A few rounds give others the
    /// time to fill the gap; after that the piece stays, instead of going round for ever.
    /// </summary>
    private bool MaySlideFrom(Square cell)
    {
        var move = LevelManager.THIS.moveID;
        if (slidInMove != move) slidFrom.Clear();
        slidInMove = move;
        var rounds = 0;
        foreach (var left in slidFrom)
        {
            if (left == cell) rounds++;
        }
        if (rounds == MostRounds) return false;
        slidFrom.Add(cell);
        return true;
    }

    /// <summary>Nothing can reach this cell along its own stream.</summary>
    private static bool HasBarrierBefore(Square cell)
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
        WakeBehind(from);
    }

    /// <summary>The next piece of the stream follows closely instead of waiting for its next look around.</summary>
    internal static void WakeBehind(Square? emptied)
    {
        if (emptied?.GetPreviousSquare()?.Item is { } behind) behind.nextLook = Math.Min(behind.nextLook, World.Current.Clock.Time + TimeToFollow);
    }

    /// <summary>The piece is gone from the board: whatever cell it had is empty, and others follow.</summary>
    internal void LeaveBoard(FieldBoard board)
    {
        foreach (var cell in board.squaresArray)
        {
            if (cell.Item != this) continue;
            cell.Item = null;
            WakeBehind(cell);
        }
    }

    // ---- where it has landed

    internal bool LiesIn(Square cell) => IsActive && !destroying && square == cell && cell.Item == this;

    /// <summary>Nothing moves it, neither the game nor the player.</summary>
    internal bool IsSettledIn(Square cell, FieldBoard? board) =>
        this is { IsActive: true, IsBusy: false, dragThis: false } && square == cell && field == board;

    internal void LieDown(Square cell)
    {
        if (LiesIn(cell) && !falling) Object.WorldPosition = cell.Object.WorldPosition;
    }

    /// <summary>A neighbour of the same colour is still on its way: the match waits for it.</summary>
    internal bool IsFallingMateBeside() =>
        IsFallingMate(square!.GetNeighborBottom()) || IsFallingMate(square.GetNeighborTop())
        || IsFallingMate(square.GetNeighborLeft()) || IsFallingMate(square.GetNeighborRight());

    private bool IsFallingMate(Square? cell) => cell?.Item is { falling: true } mate && mate.color == color;

    internal void DestroyOwnMatches()
    {
        using var groups = Matches.Take();
        GetMatchesAround(groups);
        groups.LeaveToSwap();
        if (groups.Count == 0) return;
        MechanicHits.AssignMatches(groups);
        foreach (var group in groups)
        {
            CombineManager.SetNextTypeOfFirst(group);
            Goals.Spread(group);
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
        if (IsActive) Run(Lean(0.1f * (square?.direction ?? Vector2.Zero), 0.5f, callback));
    }

    private bool MayLean => square != null && !IsBusy && !LevelManager.THIS.DragBlocked;

    /// <summary>So far over, and back.</summary>
    private IEnumerator Lean(Vector2 way, float length, Action? callback = null)
    {
        // It may be leaning already.
        if (MayLean) LieDown(square!);
        var rest = Object.Position;
        var began = World.Current.Clock.Time;
        while (World.Current.Clock.Time - began is var time && time < length)
        {
            if (!MayLean)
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
