using System.Runtime.InteropServices;
using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>A swap that does something, and the pieces that take part in it. The first is the one to drag.</summary>
public readonly record struct PossibleMove(Item[] Pieces, Vector2 Swipe);

/// <summary>Finds swaps on a board at rest. It keeps its notes for the next search, so that looking again costs next to nothing.</summary>
public sealed class PossibleMoveSearch
{
    /// <summary>Seen from a cell: the piece that would be moved into it, and those of its colour that wait there already.</summary>
    private readonly record struct MovePattern(GridPos MovedPieceOffset, params GridPos[] MatchingPieceOffsets);

    private static readonly MovePattern[] movePatterns =
    [
        // Two in line beside the cell.
        new((0, 1), (-1, 0), (-2, 0)), new((0, -1), (-1, 0), (-2, 0)), new((0, 1), (1, 0), (2, 0)), new((0, -1), (1, 0), (2, 0)),
        new((1, 0), (0, -1), (0, -2)), new((1, 0), (0, 1), (0, 2)), new((-1, 0), (0, -1), (0, -2)), new((-1, 0), (0, 1), (0, 2)),
        new((-1, 0), (1, 0), (2, 0)), new((1, 0), (-1, 0), (-2, 0)), new((0, -1), (0, 1), (0, 2)), new((0, 1), (0, -1), (0, -2)),
        // Three of a square of four.
        new((0, 1), (-1, -1), (0, -1), (-1, 0)), new((1, 0), (-1, -1), (0, -1), (-1, 0)),
        new((0, 1), (0, -1), (1, -1), (1, 0)), new((-1, 0), (0, -1), (1, -1), (1, 0)),
        new((-1, 0), (1, 0), (0, 1), (1, 1)), new((0, -1), (1, 0), (0, 1), (1, 1)),
        new((0, -1), (-1, 0), (-1, 1), (0, 1)), new((1, 0), (-1, 0), (-1, 1), (0, 1)),
        // One on either side.
        new((0, 1), (-1, 0), (1, 0)), new((0, -1), (-1, 0), (1, 0)), new((-1, 0), (0, 1), (0, -1)), new((1, 0), (0, 1), (0, -1)),
    ];

    /// <summary>In this order a special piece looks for its partner.</summary>
    private static readonly Vector2[] specialPairDirections = [Directions.Down, Directions.Up, Directions.Left, Directions.Right];

    private readonly List<Item> piecesOfMove = [];
    private int[] colors = [];

    /// <summary>A lesson waits for its first touch: only the swap that it shows counts.</summary>
    private bool isLessonActive;

    /// <summary>Given again as long as a search finds the same.</summary>
    private PossibleMove lastFoundMove;

    /// <summary>The first move in the order of colours and columns, in a cell the lines before the pair; null when there is none.</summary>
    /// <param name="board">A board at rest.</param>
    /// <param name="shouldSkipColor">Leaves out colours, for another move than last time.</param>
    public PossibleMove? Find(FieldBoard board, Func<bool>? shouldSkipColor = null)
    {
        var highestColor = ReadPieceColors(board);
        for (var color = 0; color <= highestColor; color++)
        {
            if (shouldSkipColor?.Invoke() == true) continue;
            for (var col = 0; col < board.fieldData.maxCols; col++)
            {
                for (var row = 0; row < board.fieldData.maxRows; row++)
                {
                    var cell = board.GetSquare(col, row)!;
                    if ((FindMoveIntoCell(board, cell, color) ?? FindSpecialPair(cell)) is { } move) return move;
                }
            }
        }
        return FindColourBombMove(board);
    }

    /// <summary>Every move of the board.</summary>
    public List<PossibleMove> FindAllMoves(FieldBoard board)
    {
        var highestColor = ReadPieceColors(board);
        var moves = new List<PossibleMove>();
        foreach (var cell in board.squaresArray)
        {
            for (var color = 0; color <= highestColor; color++)
            {
                if (FindMoveIntoCell(board, cell, color) is { } move) moves.Add(move);
            }
            if (FindSpecialPair(cell) is { } specialPairMove) moves.Add(specialPairMove);
        }
        if (FindColourBombMove(board) is { } colourBombMove) moves.Add(colourBombMove);
        return moves;
    }

    /// <summary>Notes the colours; returns the highest.</summary>
    private int ReadPieceColors(FieldBoard board)
    {
        isLessonActive = LevelManager.GetGameStatus == GameState.Tutorial;
        if (colors.Length != board.squaresArray.Length) colors = new int[board.squaresArray.Length];
        var highestColor = -1;
        for (var i = 0; i < colors.Length; i++)
        {
            colors[i] = board.squaresArray[i].Item is { Combinable: true } piece && IsAllowedByLesson(piece) ? piece.color : -1;
            highestColor = Math.Max(highestColor, colors[i]);
        }
        return highestColor;
    }

    private bool IsAllowedByLesson(Item piece) => !isLessonActive || piece.tutorialItem;

    /// <summary>Some of a lesson's pieces would also match in another way.</summary>
    private bool IsAllowedByLesson(Item first, Item second) => !isLessonActive || (first.tutorialUsableItem && second.tutorialUsableItem);

    private PossibleMove? FindMoveIntoCell(FieldBoard board, Square cell, int color)
    {
        if (cell.Item == null) return null;
        foreach (var pattern in movePatterns)
        {
            if (!HasColorAtOffset(board, cell, pattern.MovedPieceOffset, color) || !HaveColorAtOffsets(board, cell, pattern.MatchingPieceOffsets, color)) continue;
            var movedCell = GetSquareAtOffset(board, cell, pattern.MovedPieceOffset)!;
            if (!IsAllowedByLesson(cell.Item, movedCell.Item!) || !CanSwapCells(cell, movedCell) || !WouldMakeMatch(board, cell, movedCell)) continue;
            return CreatePossibleMove(board, cell, movedCell, pattern.MatchingPieceOffsets);
        }
        return null;
    }

    private PossibleMove CreatePossibleMove(FieldBoard board, Square cell, Square movedCell, GridPos[] matchingPieceOffsets)
    {
        piecesOfMove.Clear();
        piecesOfMove.Add(movedCell.Item!);
        foreach (var offset in matchingPieceOffsets) piecesOfMove.Add(GetSquareAtOffset(board, cell, offset)!.Item!);
        return GetOrCreatePossibleMove(GetSwipeDirection(movedCell, cell));
    }

    private PossibleMove CreatePossibleMove(Square movedCell, Square other)
    {
        piecesOfMove.Clear();
        piecesOfMove.Add(movedCell.Item!);
        piecesOfMove.Add(other.Item!);
        return GetOrCreatePossibleMove(GetSwipeDirection(movedCell, other));
    }

    private PossibleMove GetOrCreatePossibleMove(Vector2 swipe)
    {
        if (lastFoundMove.Swipe != swipe || !CollectionsMarshal.AsSpan(piecesOfMove).SequenceEqual(lastFoundMove.Pieces)) lastFoundMove = new PossibleMove([.. piecesOfMove], swipe);
        return lastFoundMove;
    }

    private bool HaveColorAtOffsets(FieldBoard board, Square cell, GridPos[] offsets, int color)
    {
        foreach (var offset in offsets)
        {
            if (!HasColorAtOffset(board, cell, offset, color)) return false;
        }
        return true;
    }

    private bool HasColorAtOffset(FieldBoard board, Square cell, GridPos offset, int color)
    {
        var (col, row) = (cell.col + offset.X, cell.row + offset.Y);
        return (uint)col < (uint)board.fieldData.maxCols && (uint)row < (uint)board.fieldData.maxRows
            && colors[row * board.fieldData.maxCols + col] == color;
    }

    private static Square? GetSquareAtOffset(FieldBoard board, Square cell, GridPos offset) => board.GetSquare(cell.col + offset.X, cell.row + offset.Y);

    private static bool CanSwapCells(Square cell, Square movedCell) =>
        cell.CanGoOut() && cell.CanGoInto() && movedCell.CanGoOut() && movedCell.CanGoInto() && !movedCell.IsDirectionRestricted(GetSwipeDirection(movedCell, cell));

    /// <summary>The patterns know nothing of walls, which part what lies side by side: there the match search has the last word.</summary>
    private static bool WouldMakeMatch(FieldBoard board, Square cell, Square movedCell) =>
        !Array.Exists(board.squaresArray, static square => square.directionRestriction.Count > 0)
        || CombineManager.ReadPieceColors(board).FindMatchesAfterSwap(movedCell.GridPosition, cell.GridPosition).Count > 0;

    private static Vector2 GetSwipeDirection(Square from, Square to) => new(to.col - from.col, from.row - to.row);

    // ---- special pieces side by side

    private PossibleMove? FindSpecialPair(Square cell)
    {
        if (!CanJoinSpecialPair(cell)) return null;
        foreach (var side in specialPairDirections)
        {
            if (cell.GetNeighbour(side) is { } other && CanJoinSpecialPair(other)) return CreatePossibleMove(cell, other);
        }
        return null;
    }

    private bool CanJoinSpecialPair(Square cell) =>
        cell.Item is { Combinable: true, CombinableWithBonus: true, currentType: not (ItemsTypes.NONE or ItemsTypes.TimeBomb) } piece
        && IsAllowedByLesson(piece) && cell.CanGoOut() && cell.CanGoInto();

    private PossibleMove? FindColourBombMove(FieldBoard board)
    {
        if (!TryRainbowSwap90(board, isLessonActive, out var bomb, out var partner)) return null;
        return CreatePossibleMove(bomb!.square!, partner!.square!);
    }

    /// <summary>A colour bomb beside a piece that it can act on.</summary>
    public static bool TryRainbowSwap90(FieldBoard board, bool isLesson, out Item? rainbow, out Item? partner)
    {
        foreach (var cell in board.squaresArray)
        {
            if (cell.Item is not { currentType: ItemsTypes.MULTICOLOR } bomb || !CanSwapWithColourBomb(cell, isLesson)) continue;
            foreach (var side in specialPairDirections)
            {
                if (cell.GetNeighbour(side) is not { } neighbour || !CanSwapWithColourBomb(neighbour, isLesson)) continue;
                if (neighbour.Item!.currentType != ItemsTypes.MULTICOLOR && !neighbour.Item.Combinable) continue;
                rainbow = bomb;
                partner = neighbour.Item;
                return true;
            }
        }
        rainbow = null;
        partner = null;
        return false;
    }

    private static bool CanSwapWithColourBomb(Square cell, bool isLesson) =>
        cell.Item is { destroying: false, CombinableWithBonus: true } piece && piece.square == cell && cell.CanGoOut()
        && (!isLesson || piece.tutorialItem);
}
