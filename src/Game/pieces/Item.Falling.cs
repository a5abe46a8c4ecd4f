using Tarnvik.Board;
using Tarnvik.Mechanics;

namespace Tarnvik.Pieces;

public partial class Item
{
    private const int MaxSlidesFromSameCell = 4;
    private const double NextPieceFallDelaySeconds = 0.03;

    private readonly PieceFallMovement fallMovement;

    // ---- asking for a fall

    /// <summary>Gives the piece another cell and lets it fall there.</summary>
    public void ReplaceCurrentSquareToFalling(Square targetCell)
    {
        MoveToCell(targetCell);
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
        var fallStep = Directions.ToGridOffset(square.direction);
        GridPos sideStep = (fallStep.Y, -fallStep.X);
        var firstDiagonalCell = board.GetSquare(square.col + fallStep.X + sideStep.X, square.row + fallStep.Y + sideStep.Y);
        var secondDiagonalCell = board.GetSquare(square.col + fallStep.X - sideStep.X, square.row + fallStep.Y - sideStep.Y);
        if (!IsEmptyCell(firstDiagonalCell) && !IsEmptyCell(secondDiagonalCell)) return;
        if (!square.CanGoOut() || LevelManager.THIS.StopFall) return;
        if (!TrySlideIntoCell(firstDiagonalCell)) TrySlideIntoCell(secondDiagonalCell);
    }

    private static bool IsEmptyCell(Square? cell) => cell is { Item: null } && !cell.IsNone();

    private bool TrySlideIntoCell(Square? cell)
    {
        if (!IsEmptyCell(cell) || !cell!.CanGoInto() || !IsFallPathIntoCellBlocked(cell) || cell.IsItemAbove() || cell.GetItemAbove() != null) return false;
        if (square?.Item != this || !CanStartSideFall() || !TryRecordSlideFromCell(square)) return false;
        MoveToCell(cell);
        StartFallingSides();
        return true;
    }

    /// <summary>The cells that the piece has left aside in the current move.</summary>
    private readonly List<Square> cellsLeftBySliding = [];
    private int lastSlideMoveId;

    /// <summary>
    /// Where pieces fall in different directions a way aside may lead back to where it began. A few rounds give others the
    /// time to fill the gap; after that the piece stays, instead of going round for ever.
    /// </summary>
    private bool TryRecordSlideFromCell(Square cell)
    {
        var move = LevelManager.THIS.moveID;
        if (lastSlideMoveId != move) cellsLeftBySliding.Clear();
        lastSlideMoveId = move;
        var earlierSlides = 0;
        foreach (var earlierCell in cellsLeftBySliding)
        {
            if (earlierCell == cell) earlierSlides++;
        }
        if (earlierSlides == MaxSlidesFromSameCell) return false;
        cellsLeftBySliding.Add(cell);
        return true;
    }

    /// <summary>Nothing can reach this cell along its own stream.</summary>
    private static bool IsFallPathIntoCellBlocked(Square cell)
    {
        var cellsBefore = cell.sequenceBeforeThisSquare;
        if (cellsBefore.Length == 0) return true;
        foreach (var previousCell in cellsBefore)
        {
            if (!previousCell.IsFree()) return true;
            if (previousCell.isEnterPoint) return false;
            if (!previousCell.linkedEnterSquare) return true;
        }
        return false;
    }

    private void MoveToCell(Square targetCell)
    {
        var startCell = square;
        targetCell.Item = this;
        if (startCell != null && startCell != targetCell && startCell.Item == this) startCell.Item = null;
        needFall = true;
        previousSquare = startCell;
        square = targetCell;
        ScheduleFallOfNextPiece(startCell);
    }

    /// <summary>The next piece of the stream follows closely instead of waiting for its next look around.</summary>
    internal static void ScheduleFallOfNextPiece(Square? emptiedCell)
    {
        if (emptiedCell?.GetPreviousSquare()?.Item is { } nextPiece) nextPiece.nextCheckTime = Math.Min(nextPiece.nextCheckTime, World.Current.Clock.GameTime + NextPieceFallDelaySeconds);
    }

    /// <summary>The piece is gone from the board: whatever cell it had is empty, and others follow.</summary>
    internal void LeaveBoard(FieldBoard board)
    {
        foreach (var cell in board.squaresArray)
        {
            if (cell.Item != this) continue;
            cell.Item = null;
            ScheduleFallOfNextPiece(cell);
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
    internal bool HasFallingNeighborOfSameColor() =>
        IsFallingPieceOfSameColor(square!.GetNeighborBottom()) || IsFallingPieceOfSameColor(square.GetNeighborTop())
        || IsFallingPieceOfSameColor(square.GetNeighborLeft()) || IsFallingPieceOfSameColor(square.GetNeighborRight());

    private bool IsFallingPieceOfSameColor(Square? cell) => cell?.Item is { falling: true } neighbor && neighbor.color == color;

    internal void DestroyMatchesWithThisPiece()
    {
        using var matches = PooledMatches.RentFromPool();
        GetMatchesAround(matches);
        matches.RemoveMatchesOfRunningSwaps();
        if (matches.Count == 0) return;
        MechanicHits.AssignMatches(matches);
        foreach (var match in matches)
        {
            CombineManager.AssignSpecialTypeToFirstPiece(match);
            GoalAndJellyEffects.SpreadJelly(match);
        }
        foreach (var match in matches)
        {
            foreach (var piece in match.items) piece.DestroyItem();
        }
    }

    // ---- idle hint

    /// <summary>Nods in the way in which pieces fall here. The callback is called once it is seen, and at every step after.</summary>
    public void DirectionAnimation(Action? callback)
    {
        if (IsActive) RunCoroutine(AnimateNudgeAndReturn(0.1f * (square?.direction ?? Vector2.Zero), 0.5f, callback));
    }

    private bool CanPlayNudge => square != null && !IsBusy && !LevelManager.THIS.DragBlocked;

    /// <summary>So far over, and back.</summary>
    private IEnumerator AnimateNudgeAndReturn(Vector2 offset, float seconds, Action? callback = null)
    {
        // It may be leaning already.
        if (CanPlayNudge) SnapToCell(square!);
        var restPosition = Object.Position;
        var startTime = World.Current.Clock.GameTime;
        while (World.Current.Clock.GameTime - startTime is var elapsedSeconds && elapsedSeconds < seconds)
        {
            if (!CanPlayNudge)
            {
                if (!IsBusy) Object.Position = restPosition;
                callback?.Invoke();
                yield break;
            }
            if (elapsedSeconds > 0.05) callback?.Invoke();
            Object.Position = restPosition + offset * MathF.Sin((float)elapsedSeconds / seconds * MathF.PI);
            yield return null;
        }
        Object.Position = restPosition;
    }
}
