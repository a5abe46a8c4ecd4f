using Tarnvik.Board;
using Tarnvik.Mechanics;

namespace Tarnvik.Pieces;

public partial class Item
{
    private const int MaxSlidesFromSameCell = 4;
    private const double NextPieceFallDelaySeconds = 0.03;

    private readonly PieceFallMovement fallMovement;

    // ---- starting a fall

    public void ReplaceCurrentSquareToFalling(Square targetCell)
    {
        MoveToCell(targetCell);
        // New plain pieces don't start to fall here, because the code that creates them starts their fall.
        if (JustCreatedItem && currentType == ItemsTypes.NONE) return;
        StartFalling();
    }

    public void StartFalling()
    {
        if (square != null && !falling && needFall && fallingID == 0 && IsActive) fallMovement.StartFallingTo(square);
    }

    public bool CanStartSideFall() => IsActive && !falling && !destroying && fallingID == 0;

    public void StartFallingSides()
    {
        if (needFall && CanStartSideFall() && square != null) fallMovement.SlideTo(square);
    }

    // ---- looking for a free cell to fall into

    public void TriggerSquareBelowCheck()
    {
        if (falling || square == null || NextType != ItemsTypes.NONE) return;
        var manager = LevelManager.THIS;
        if (manager.GameStatus == GameState.RegenLevel || square.field != manager.field) return;
        if (this == usedItem || this == usedItemSecond) return;
        CheckSquareBelow();
    }

    /// <summary>Lets the piece fall if the next cell is free. If not, the piece may slide into a free cell diagonally ahead.</summary>
    public void CheckSquareBelow()
    {
        if (falling) return;
        square?.CheckFallOut();
        if (!needFall && !falling) CheckNearEmptySquares();
    }

    /// <summary>Lets the piece slide into a free cell diagonally ahead, if no piece can fall straight into that cell.</summary>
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

    /// <summary>The cells from which the piece has slid sideways during the current move. Used to stop a piece that slides in a circle.</summary>
    private readonly List<Square> cellsLeftBySliding = [];
    private int lastSlideMoveId;

    /// <summary>Records that the piece slides out of this cell. Returns false if the piece has already done so several times during the current move.</summary>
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
        // On some boards, a piece would slide in circles through free cells for ever. Stop it after a few rounds if no other piece has filled those cells.
        if (earlierSlides == MaxSlidesFromSameCell) return false;
        cellsLeftBySliding.Add(cell);
        return true;
    }

    /// <summary>True if no piece can fall straight into this cell, so that it must be filled from the side.</summary>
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

    /// <summary>Lets the next piece fall into an emptied cell almost at once, instead of at its next periodic check.</summary>
    internal static void ScheduleFallOfNextPiece(Square? emptiedCell)
    {
        if (emptiedCell?.GetPreviousSquare()?.Item is { } nextPiece)
            nextPiece.nextUpdateTime = Math.Min(nextPiece.nextUpdateTime, World.Current.Clock.GameTime + NextPieceFallDelaySeconds);
    }

    internal void LeaveBoard(FieldBoard board)
    {
        foreach (var cell in board.squaresArray)
        {
            if (cell.Item != this) continue;
            cell.Item = null;
            ScheduleFallOfNextPiece(cell);
        }
    }

    // ---- after landing

    internal bool IsInCell(Square cell) => IsActive && !destroying && square == cell && cell.Item == this;

    /// <summary>True if the piece is at rest in this cell: the piece isn't falling, being destroyed or being dragged.</summary>
    internal bool IsSettledIn(Square cell, FieldBoard? board) =>
        this is { IsActive: true, IsBusy: false, dragThis: false } && square == cell && field == board;

    internal void SnapToCell(Square cell)
    {
        if (IsInCell(cell) && !falling) Object.WorldPosition = cell.Object.WorldPosition;
    }

    /// <summary>True if a neighbour of the same colour is still falling. Matches are then checked after that neighbour has landed.</summary>
    internal bool HasFallingNeighborOfSameColor() =>
        IsFallingPieceOfSameColor(square!.GetNeighborBottom()) || IsFallingPieceOfSameColor(square.GetNeighborTop())
        || IsFallingPieceOfSameColor(square.GetNeighborLeft()) || IsFallingPieceOfSameColor(square.GetNeighborRight());

    private bool IsFallingPieceOfSameColor(Square? cell) => cell?.Item is { falling: true } neighbor && neighbor.color == color;

    internal void DestroyMatchesWithThisPiece()
    {
        using var matches = ReusableMatchList.RentFromPool();
        GetMatchesAround(matches);
        matches.RemoveMatchesOfRunningSwaps();
        if (matches.Count == 0) return;
        MechanicHits.AssignMatches(matches);
        foreach (var match in matches)
        {
            CombineManager.AssignSpecialTypeToFirstPiece(match);
            LevelGoalAndJellyUpdater.SpreadJelly(match);
        }
        foreach (var match in matches)
        {
            foreach (var piece in match.items) piece.DestroyItem();
        }
    }

    // ---- small movements of pieces that stay in their cell

    /// <summary>Nudges the piece in the direction in which pieces fall in its cell.</summary>
    /// <param name="callback">Called in each frame, beginning 0.05 seconds after the start of the nudge. Also called if the nudge is interrupted.</param>
    public void DirectionAnimation(Action? callback)
    {
        if (IsActive) RunCoroutine(AnimateNudgeAndReturn(0.1f * (square?.direction ?? Vector2.Zero), 0.5f, callback));
    }

    private bool CanPlayNudge => square != null && !IsBusy && !LevelManager.THIS.DragBlocked;

    private IEnumerator AnimateNudgeAndReturn(Vector2 offset, float seconds, Action? callback = null)
    {
        // Start from the cell's centre, because an earlier movement may not have ended yet.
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
