using System.Runtime.InteropServices;
using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>A swap that does something, and the pieces that take part in it. The first is the one to drag.</summary>
public readonly record struct PossibleMove(Item[] Items, Vector2 Swipe);

/// <summary>Finds swaps on a board at rest. It keeps its notes for the next search, so that looking again costs next to nothing.</summary>
public sealed class MoveSearch
{
    /// <summary>Seen from a cell: the piece that would be moved into it, and those of its colour that wait there already.</summary>
    private readonly record struct Pattern(GridPos Mover, params GridPos[] Partners);

    private static readonly Pattern[] patterns =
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
    private static readonly Vector2[] neighbourDirections = [Directions.Down, Directions.Up, Directions.Left, Directions.Right];

    private readonly List<Item> movePieces = [];
    private int[] colors = [];

    /// <summary>A lesson waits for its first touch: only the swap that it shows counts.</summary>
    private bool isLesson;

    /// <summary>Given again as long as a search finds the same.</summary>
    private PossibleMove lastMove;

    /// <summary>The first move in the order of colours and columns, in a cell the lines before the pair; null when there is none.</summary>
    /// <param name="board">A board at rest.</param>
    /// <param name="skips">Leaves out colours, for another move than last time.</param>
    public PossibleMove? Find(FieldBoard board, Func<bool>? skips = null)
    {
        var highest = ReadColors(board);
        for (var color = 0; color <= highest; color++)
        {
            if (skips?.Invoke() == true) continue;
            for (var col = 0; col < board.fieldData.maxCols; col++)
            {
                for (var row = 0; row < board.fieldData.maxRows; row++)
                {
                    var cell = board.GetSquare(col, row)!;
                    if ((FindMoveInto(board, cell, color) ?? FindSpecialPair(cell)) is { } move) return move;
                }
            }
        }
        return FindColourBombMove(board);
    }

    /// <summary>Every move of the board.</summary>
    public List<PossibleMove> FindAll(FieldBoard board)
    {
        var highest = ReadColors(board);
        var found = new List<PossibleMove>();
        foreach (var cell in board.squaresArray)
        {
            for (var color = 0; color <= highest; color++)
            {
                if (FindMoveInto(board, cell, color) is { } move) found.Add(move);
            }
            if (FindSpecialPair(cell) is { } pair) found.Add(pair);
        }
        if (FindColourBombMove(board) is { } bomb) found.Add(bomb);
        return found;
    }

    /// <summary>Notes the colours; returns the highest.</summary>
    private int ReadColors(FieldBoard board)
    {
        isLesson = LevelManager.GetGameStatus == GameState.Tutorial;
        if (colors.Length != board.squaresArray.Length) colors = new int[board.squaresArray.Length];
        var highest = -1;
        for (var i = 0; i < colors.Length; i++)
        {
            colors[i] = board.squaresArray[i].Item is { Combinable: true } piece && IsAllowedByLesson(piece) ? piece.color : -1;
            highest = Math.Max(highest, colors[i]);
        }
        return highest;
    }

    private bool IsAllowedByLesson(Item piece) => !isLesson || piece.tutorialItem;

    /// <summary>Some of a lesson's pieces would also match in another way.</summary>
    private bool IsAllowedByLesson(Item one, Item other) => !isLesson || (one.tutorialUsableItem && other.tutorialUsableItem);

    private PossibleMove? FindMoveInto(FieldBoard board, Square cell, int color)
    {
        if (cell.Item == null) return null;
        foreach (var pattern in patterns)
        {
            if (!HasColor(board, cell, pattern.Mover, color) || !AllHaveColor(board, cell, pattern.Partners, color)) continue;
            var mover = SquareAt(board, cell, pattern.Mover)!;
            if (!IsAllowedByLesson(cell.Item, mover.Item!) || !CanSwap(cell, mover) || !MakesMatch(board, cell, mover)) continue;
            return ToPossibleMove(board, cell, mover, pattern.Partners);
        }
        return null;
    }

    private PossibleMove ToPossibleMove(FieldBoard board, Square cell, Square mover, GridPos[] partners)
    {
        movePieces.Clear();
        movePieces.Add(mover.Item!);
        foreach (var step in partners) movePieces.Add(SquareAt(board, cell, step)!.Item!);
        return GetOrCreateMove(DirectionTo(mover, cell));
    }

    private PossibleMove ToPossibleMove(Square mover, Square other)
    {
        movePieces.Clear();
        movePieces.Add(mover.Item!);
        movePieces.Add(other.Item!);
        return GetOrCreateMove(DirectionTo(mover, other));
    }

    private PossibleMove GetOrCreateMove(Vector2 swipe)
    {
        if (lastMove.Swipe != swipe || !CollectionsMarshal.AsSpan(movePieces).SequenceEqual(lastMove.Items)) lastMove = new PossibleMove([.. movePieces], swipe);
        return lastMove;
    }

    private bool AllHaveColor(FieldBoard board, Square cell, GridPos[] steps, int color)
    {
        foreach (var step in steps)
        {
            if (!HasColor(board, cell, step, color)) return false;
        }
        return true;
    }

    private bool HasColor(FieldBoard board, Square cell, GridPos step, int color)
    {
        var (col, row) = (cell.col + step.X, cell.row + step.Y);
        return (uint)col < (uint)board.fieldData.maxCols && (uint)row < (uint)board.fieldData.maxRows
            && colors[row * board.fieldData.maxCols + col] == color;
    }

    private static Square? SquareAt(FieldBoard board, Square cell, GridPos step) => board.GetSquare(cell.col + step.X, cell.row + step.Y);

    private static bool CanSwap(Square cell, Square mover) =>
        cell.CanGoOut() && cell.CanGoInto() && mover.CanGoOut() && mover.CanGoInto() && !mover.IsDirectionRestricted(DirectionTo(mover, cell));

    /// <summary>The patterns know nothing of walls, which part what lies side by side: there the match search has the last word.</summary>
    private static bool MakesMatch(FieldBoard board, Square cell, Square mover) =>
        !Array.Exists(board.squaresArray, static one => one.directionRestriction.Count > 0)
        || CombineManager.ReadColors(board).FindMatchesAfterSwap(mover.GridPosition, cell.GridPosition).Count > 0;

    private static Vector2 DirectionTo(Square from, Square to) => new(to.col - from.col, from.row - to.row);

    // ---- special pieces side by side

    private PossibleMove? FindSpecialPair(Square cell)
    {
        if (!CanJoinSpecialPair(cell)) return null;
        foreach (var side in neighbourDirections)
        {
            if (cell.Neighbour(side) is { } other && CanJoinSpecialPair(other)) return ToPossibleMove(cell, other);
        }
        return null;
    }

    private bool CanJoinSpecialPair(Square cell) =>
        cell.Item is { Combinable: true, CombinableWithBonus: true, currentType: not (ItemsTypes.NONE or ItemsTypes.TimeBomb) } piece
        && IsAllowedByLesson(piece) && cell.CanGoOut() && cell.CanGoInto();

    private PossibleMove? FindColourBombMove(FieldBoard board)
    {
        if (!TryRainbowSwap90(board, isLesson, out var bomb, out var partner)) return null;
        return ToPossibleMove(bomb!.square!, partner!.square!);
    }

    /// <summary>A colour bomb beside a piece that it can act on.</summary>
    public static bool TryRainbowSwap90(FieldBoard board, bool tutorial, out Item? rainbow, out Item? partner)
    {
        foreach (var cell in board.squaresArray)
        {
            if (cell.Item is not { currentType: ItemsTypes.MULTICOLOR } bomb || !CanSwapWithBomb(cell, tutorial)) continue;
            foreach (var side in neighbourDirections)
            {
                if (cell.Neighbour(side) is not { } beside || !CanSwapWithBomb(beside, tutorial)) continue;
                if (beside.Item!.currentType != ItemsTypes.MULTICOLOR && !beside.Item.Combinable) continue;
                rainbow = bomb;
                partner = beside.Item;
                return true;
            }
        }
        rainbow = null;
        partner = null;
        return false;
    }

    private static bool CanSwapWithBomb(Square cell, bool tutorial) =>
        cell.Item is { destroying: false, CombinableWithBonus: true } piece && piece.square == cell && cell.CanGoOut()
        && (!tutorial || piece.tutorialItem);
}
