using System.Runtime.InteropServices;
using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>A possible swap, and the pieces that it would match or combine. The first piece is the one to drag.</summary>
public readonly record struct PossibleMove(Item[] Pieces, Vector2 Swipe);

/// <summary>
/// Finds possible moves on a board that is at rest. Reuses its lists and its last result, so that repeated searches allocate almost no memory.
/// </summary>
public sealed class PossibleMoveSearch
{
    /// <summary>An arrangement of pieces in which one swap makes a match. Offsets are relative to the cell where the moved piece lands.</summary>
    private readonly record struct MovePattern(GridPos MovedPieceOffset, params GridPos[] MatchingPieceOffsets);

    private static readonly MovePattern[] movePatterns =
    [
        // The moved piece lands at the end of a line, next to two matching pieces.
        new((0, 1), (-1, 0), (-2, 0)), new((0, -1), (-1, 0), (-2, 0)), new((0, 1), (1, 0), (2, 0)), new((0, -1), (1, 0), (2, 0)),
        new((1, 0), (0, -1), (0, -2)), new((1, 0), (0, 1), (0, 2)), new((-1, 0), (0, -1), (0, -2)), new((-1, 0), (0, 1), (0, 2)),
        new((-1, 0), (1, 0), (2, 0)), new((1, 0), (-1, 0), (-2, 0)), new((0, -1), (0, 1), (0, 2)), new((0, 1), (0, -1), (0, -2)),
        // The moved piece completes a square with three matching pieces.
        new((0, 1), (-1, -1), (0, -1), (-1, 0)), new((1, 0), (-1, -1), (0, -1), (-1, 0)),
        new((0, 1), (0, -1), (1, -1), (1, 0)), new((-1, 0), (0, -1), (1, -1), (1, 0)),
        new((-1, 0), (1, 0), (0, 1), (1, 1)), new((0, -1), (1, 0), (0, 1), (1, 1)),
        new((0, -1), (-1, 0), (-1, 1), (0, 1)), new((1, 0), (-1, 0), (-1, 1), (0, 1)),
        // The moved piece lands between two matching pieces.
        new((0, 1), (-1, 0), (1, 0)), new((0, -1), (-1, 0), (1, 0)), new((-1, 0), (0, 1), (0, -1)), new((1, 0), (0, 1), (0, -1)),
    ];

    /// <summary>The order in which the cells around a special piece are searched for a piece to combine it with.</summary>
    private static readonly Vector2[] neighbourSearchDirections = [Directions.Down, Directions.Up, Directions.Left, Directions.Right];

    private readonly List<Item> piecesOfFoundMove = [];
    private int[] colors = [];

    /// <summary>True while a tutorial waits for the player's first touch. The search then finds only the swap that the tutorial shows.</summary>
    private bool isTutorialActive;

    /// <summary>The last result, cached to avoid allocating a new array if the next search finds the same move.</summary>
    private PossibleMove cachedMove;

    /// <summary>Returns the first possible move in the order of colour, column and row. Swaps with a colour bomb come last. Null if none was found.</summary>
    /// <param name="board">The board, which must be at rest.</param>
    /// <param name="shouldSkipColor">Called for each colour in turn. Returns true to skip the colour, for example at random to vary the hints.</param>
    public PossibleMove? Find(FieldBoard board, Func<bool>? shouldSkipColor = null)
    {
        var maxColorIndex = ReadColorsAndGetMaxColorIndex(board);
        for (var color = 0; color <= maxColorIndex; color++)
        {
            if (shouldSkipColor?.Invoke() == true) continue;
            for (var col = 0; col < board.fieldData.maxCols; col++)
            {
                for (var row = 0; row < board.fieldData.maxRows; row++)
                {
                    var cell = board.GetSquare(col, row)!;
                    if ((FindMoveIntoCell(board, cell, color) ?? FindSpecialPieceSwap(cell)) is { } move) return move;
                }
            }
        }
        return FindColourBombMove(board);
    }

    public List<PossibleMove> FindAllMoves(FieldBoard board)
    {
        var maxColorIndex = ReadColorsAndGetMaxColorIndex(board);
        var moves = new List<PossibleMove>();
        foreach (var cell in board.squaresArray)
        {
            for (var color = 0; color <= maxColorIndex; color++)
            {
                if (FindMoveIntoCell(board, cell, color) is { } move) moves.Add(move);
            }
            if (FindSpecialPieceSwap(cell) is { } specialPiecePairMove) moves.Add(specialPiecePairMove);
        }
        if (FindColourBombMove(board) is { } colourBombMove) moves.Add(colourBombMove);
        return moves;
    }

    /// <summary>Stores the colours of all pieces for the search. Returns the highest colour number, or -1 if no piece can match.</summary>
    private int ReadColorsAndGetMaxColorIndex(FieldBoard board)
    {
        isTutorialActive = LevelManager.GetGameStatus == GameState.Tutorial;
        if (colors.Length != board.squaresArray.Length) colors = new int[board.squaresArray.Length];
        var maxColorIndex = -1;
        for (var i = 0; i < colors.Length; i++)
        {
            colors[i] = board.squaresArray[i].Item is { Combinable: true } piece && IsAllowedByTutorial(piece) ? piece.color : -1;
            maxColorIndex = Math.Max(maxColorIndex, colors[i]);
        }
        return maxColorIndex;
    }

    private bool IsAllowedByTutorial(Item piece) => !isTutorialActive || piece.tutorialItem;

    private bool IsAllowedByTutorial(Item first, Item second) => !isTutorialActive || (first.tutorialUsableItem && second.tutorialUsableItem);

    private PossibleMove? FindMoveIntoCell(FieldBoard board, Square cell, int color)
    {
        if (cell.Item == null) return null;
        foreach (var pattern in movePatterns)
        {
            if (!HasColorAtOffset(board, cell, pattern.MovedPieceOffset, color) || !HasColorAtAllOffsets(board, cell, pattern.MatchingPieceOffsets, color))
                continue;
            var movedPieceCell = GetSquareAtOffset(board, cell, pattern.MovedPieceOffset)!;
            if (!IsAllowedByTutorial(cell.Item, movedPieceCell.Item!) || !CanSwapCells(cell, movedPieceCell) || !WouldMakeMatch(board, cell, movedPieceCell))
                continue;
            return CreatePossibleMove(board, cell, movedPieceCell, pattern.MatchingPieceOffsets);
        }
        return null;
    }

    private PossibleMove CreatePossibleMove(FieldBoard board, Square targetCell, Square movedPieceCell, GridPos[] matchingPieceOffsets)
    {
        piecesOfFoundMove.Clear();
        piecesOfFoundMove.Add(movedPieceCell.Item!);
        foreach (var offset in matchingPieceOffsets) piecesOfFoundMove.Add(GetSquareAtOffset(board, targetCell, offset)!.Item!);
        return GetCachedOrNewMove(GetSwipeDirection(movedPieceCell, targetCell));
    }

    private PossibleMove CreatePossibleMove(Square movedPieceCell, Square targetCell)
    {
        piecesOfFoundMove.Clear();
        piecesOfFoundMove.Add(movedPieceCell.Item!);
        piecesOfFoundMove.Add(targetCell.Item!);
        return GetCachedOrNewMove(GetSwipeDirection(movedPieceCell, targetCell));
    }

    private PossibleMove GetCachedOrNewMove(Vector2 swipeDirection)
    {
        if (cachedMove.Swipe != swipeDirection || !CollectionsMarshal.AsSpan(piecesOfFoundMove).SequenceEqual(cachedMove.Pieces))
            cachedMove = new PossibleMove([.. piecesOfFoundMove], swipeDirection);
        return cachedMove;
    }

    private bool HasColorAtAllOffsets(FieldBoard board, Square cell, GridPos[] offsets, int color)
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

    private static bool CanSwapCells(Square targetCell, Square movedPieceCell) =>
        targetCell.CanGoOut() && targetCell.CanGoInto() && movedPieceCell.CanGoOut() && movedPieceCell.CanGoInto()
            && !movedPieceCell.IsDirectionRestricted(GetSwipeDirection(movedPieceCell, targetCell));

    /// <summary>True if the swap really makes a match. The patterns ignore walls between the pieces, so boards with walls need this second check.</summary>
    private static bool WouldMakeMatch(FieldBoard board, Square targetCell, Square movedPieceCell) =>
        !Array.Exists(board.squaresArray, static square => square.directionRestriction.Count > 0)
        || CombineManager.ReadPieceColors(board).FindMatchesAfterSwap(movedPieceCell.GridPosition, targetCell.GridPosition).Count > 0;

    private static Vector2 GetSwipeDirection(Square from, Square to) => new(to.col - from.col, from.row - to.row);

    // ---- moves that use special pieces

    private PossibleMove? FindSpecialPieceSwap(Square cell)
    {
        if (!HasSwappableSpecialPiece(cell)) return null;
        foreach (var side in neighbourSearchDirections)
        {
            if (cell.GetNeighbour(side) is { } other && HasSwappableSpecialPiece(other)) return CreatePossibleMove(cell, other);
        }
        return null;
    }

    private bool HasSwappableSpecialPiece(Square cell) =>
        cell.Item is { Combinable: true, CombinableWithBonus: true, currentType: not (ItemsTypes.NONE or ItemsTypes.TimeBomb) } piece
        && IsAllowedByTutorial(piece) && cell.CanGoOut() && cell.CanGoInto();

    private PossibleMove? FindColourBombMove(FieldBoard board)
    {
        if (!TryRainbowSwap90(board, isTutorialActive, out var bomb, out var partner)) return null;
        return CreatePossibleMove(bomb!.square!, partner!.square!);
    }

    /// <summary>Finds a colour bomb and a neighbouring piece with which the bomb can be swapped.</summary>
    public static bool TryRainbowSwap90(FieldBoard board, bool isTutorial, out Item? rainbow, out Item? partner)
    {
        foreach (var cell in board.squaresArray)
        {
            if (cell.Item is not { currentType: ItemsTypes.MULTICOLOR } bomb || !CanSwapWithColourBomb(cell, isTutorial)) continue;
            foreach (var side in neighbourSearchDirections)
            {
                if (cell.GetNeighbour(side) is not { } neighbour || !CanSwapWithColourBomb(neighbour, isTutorial)) continue;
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

    private static bool CanSwapWithColourBomb(Square cell, bool isTutorial) =>
        cell.Item is { destroying: false, CombinableWithBonus: true } piece && piece.square == cell && cell.CanGoOut()
        && (!isTutorial || piece.tutorialItem);
}
