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
    private static readonly Vector2[] around = [Directions.Down, Directions.Up, Directions.Left, Directions.Right];

    private readonly List<Item> taking = [];
    private int[] colors = [];

    /// <summary>A lesson waits for its first touch: only the swap that it shows counts.</summary>
    private bool isLesson;

    /// <summary>Given again as long as a search finds the same.</summary>
    private PossibleMove last;

    /// <summary>The first move in the order of colours and columns, in a cell the lines before the pair; null when there is none.</summary>
    /// <param name="board">A board at rest.</param>
    /// <param name="skips">Leaves out colours, for another move than last time.</param>
    public PossibleMove? Find(FieldBoard board, Func<bool>? skips = null)
    {
        var highest = Read(board);
        for (var color = 0; color <= highest; color++)
        {
            if (skips?.Invoke() == true) continue;
            for (var col = 0; col < board.fieldData.maxCols; col++)
            {
                for (var row = 0; row < board.fieldData.maxRows; row++)
                {
                    var cell = board.GetSquare(col, row)!;
                    if ((FindAt(board, cell, color) ?? FindPair(cell)) is { } move) return move;
                }
            }
        }
        return FindColourBomb(board);
    }

    /// <summary>Every move of the board.</summary>
    public List<PossibleMove> FindAll(FieldBoard board)
    {
        var highest = Read(board);
        var found = new List<PossibleMove>();
        foreach (var cell in board.squaresArray)
        {
            for (var color = 0; color <= highest; color++)
            {
                if (FindAt(board, cell, color) is { } move) found.Add(move);
            }
            if (FindPair(cell) is { } pair) found.Add(pair);
        }
        if (FindColourBomb(board) is { } bomb) found.Add(bomb);
        return found;
    }

    /// <summary>Notes the colours; returns the highest.</summary>
    private int Read(FieldBoard board)
    {
        isLesson = LevelManager.GetGameStatus == GameState.Tutorial;
        if (colors.Length != board.squaresArray.Length) colors = new int[board.squaresArray.Length];
        var highest = -1;
        for (var i = 0; i < colors.Length; i++)
        {
            colors[i] = board.squaresArray[i].Item is { Combinable: true } piece && IsMeant(piece) ? piece.color : -1;
            highest = Math.Max(highest, colors[i]);
        }
        return highest;
    }

    private bool IsMeant(Item piece) => !isLesson || piece.tutorialItem;

    /// <summary>Some of a lesson's pieces would also match in another way.</summary>
    private bool IsMeant(Item one, Item other) => !isLesson || (one.tutorialUsableItem && other.tutorialUsableItem);

    private PossibleMove? FindAt(FieldBoard board, Square cell, int color)
    {
        if (cell.Item == null) return null;
        foreach (var pattern in patterns)
        {
            if (!Holds(board, cell, pattern.Mover, color) || !HoldAll(board, cell, pattern.Partners, color)) continue;
            var mover = At(board, cell, pattern.Mover)!;
            if (!IsMeant(cell.Item, mover.Item!) || !CanSwap(cell, mover) || !Matches(board, cell, mover)) continue;
            return Describe(board, cell, mover, pattern.Partners);
        }
        return null;
    }

    private PossibleMove Describe(FieldBoard board, Square cell, Square mover, GridPos[] partners)
    {
        taking.Clear();
        taking.Add(mover.Item!);
        foreach (var step in partners) taking.Add(At(board, cell, step)!.Item!);
        return Answer(Towards(mover, cell));
    }

    private PossibleMove Describe(Square mover, Square other)
    {
        taking.Clear();
        taking.Add(mover.Item!);
        taking.Add(other.Item!);
        return Answer(Towards(mover, other));
    }

    private PossibleMove Answer(Vector2 swipe)
    {
        if (last.Swipe != swipe || !CollectionsMarshal.AsSpan(taking).SequenceEqual(last.Items)) last = new PossibleMove([.. taking], swipe);
        return last;
    }

    private bool HoldAll(FieldBoard board, Square cell, GridPos[] steps, int color)
    {
        foreach (var step in steps)
        {
            if (!Holds(board, cell, step, color)) return false;
        }
        return true;
    }

    private bool Holds(FieldBoard board, Square cell, GridPos step, int color)
    {
        var (col, row) = (cell.col + step.X, cell.row + step.Y);
        return (uint)col < (uint)board.fieldData.maxCols && (uint)row < (uint)board.fieldData.maxRows
            && colors[row * board.fieldData.maxCols + col] == color;
    }

    private static Square? At(FieldBoard board, Square cell, GridPos step) => board.GetSquare(cell.col + step.X, cell.row + step.Y);

    private static bool CanSwap(Square cell, Square mover) =>
        cell.CanGoOut() && cell.CanGoInto() && mover.CanGoOut() && mover.CanGoInto() && !mover.IsDirectionRestricted(Towards(mover, cell));

    /// <summary>The patterns know nothing of walls, which part what lies side by side: there the match search has the last word.</summary>
    private static bool Matches(FieldBoard board, Square cell, Square mover) =>
        !Array.Exists(board.squaresArray, static one => one.directionRestriction.Count > 0)
        || CombineManager.Read(board).MatchesOfSwap(mover.Place, cell.Place).Count > 0;

    private static Vector2 Towards(Square from, Square to) => new(to.col - from.col, from.row - to.row);

    // ---- special pieces side by side

    private PossibleMove? FindPair(Square cell)
    {
        if (!IsPartOfPair(cell)) return null;
        foreach (var side in around)
        {
            if (cell.Neighbour(side) is { } other && IsPartOfPair(other)) return Describe(cell, other);
        }
        return null;
    }

    private bool IsPartOfPair(Square cell) =>
        cell.Item is { Combinable: true, CombinableWithBonus: true, currentType: not (ItemsTypes.NONE or ItemsTypes.TimeBomb) } piece
        && IsMeant(piece) && cell.CanGoOut() && cell.CanGoInto();

    private PossibleMove? FindColourBomb(FieldBoard board)
    {
        if (!TryRainbowSwap90(board, isLesson, out var bomb, out var partner)) return null;
        return Describe(bomb!.square!, partner!.square!);
    }

    /// <summary>A colour bomb beside a piece that it can act on.</summary>
    public static bool TryRainbowSwap90(FieldBoard board, bool tutorial, out Item? rainbow, out Item? partner)
    {
        foreach (var cell in board.squaresArray)
        {
            if (cell.Item is not { currentType: ItemsTypes.MULTICOLOR } bomb || !IsFree(cell, tutorial)) continue;
            foreach (var side in around)
            {
                if (cell.Neighbour(side) is not { } beside || !IsFree(beside, tutorial)) continue;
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

    private static bool IsFree(Square cell, bool tutorial) =>
        cell.Item is { destroying: false, CombinableWithBonus: true } piece && piece.square == cell && cell.CanGoOut()
        && (!tutorial || piece.tutorialItem);
}
