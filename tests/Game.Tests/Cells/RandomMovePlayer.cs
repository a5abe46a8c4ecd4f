/*
 * Picks a random swap that has an effect, and afterwards searches the board for broken states.
 * TryMakeRandomMove predicts the effect from the colours and types of the two pieces, without
 * changing the board. The caller then lets the world run, and FindBoardProblem compares cells,
 * pieces and scene. To tell a cell that was left empty from one that no piece can get to, it
 * follows the ways of the pieces from the entry cells.
 */
using Tarnvik.Game.Tests.Level;

namespace Tarnvik.Game.Tests.Cells;

/// <summary>Makes random moves in a test level, and can check after each move whether the board is in a valid state.</summary>
internal sealed class RandomMovePlayer(TestLevel game, int seed)
{
    private readonly RandomStream random = new((ulong)seed);

    private FieldBoard Field => game.Manager.field!;

    /// <summary>Describes the last move in the messages of failed tests: the board before the move, the cell of the moved piece, and the direction.</summary>
    public string LastMoveDescription { get; private set; } = "";

    /// <summary>
    /// Returns false if no swap has an effect. The board and LastMoveDescription then stay as they
    /// are.
    /// </summary>
    public bool TryMakeRandomMove() => game.RunInWorld(() =>
    {
        // Each pair of neighbours is tried once, from its left or upper cell, so no swap is twice
        // as likely as another.
        var moves = Field.squaresArray.SelectMany(cell => new[] { (cell, Direction: Directions.Right), (cell, Direction: Directions.Down) })
            .Where(move => DoesSwapHaveEffect(move.cell, move.Direction)).ToList();
        if (moves.Count == 0) return false;
        var (cell, direction) = random.PickItem(moves);
        // This must be put together before the swap, because it shows the board as it was.
        LastMoveDescription = $"{BoardAsText} {cell.GridPosition} {direction}";
        game.Swap(cell.col, cell.row, direction);
        return true;
    });

    private static bool DoesSwapHaveEffect(Square cell, Vector2 direction)
    {
        var neighbour = GetNeighbour(cell, direction);
        // Both cells need a piece that is free to leave. At the edge or behind a wall the
        // neighbour is null, and the swap is dropped here.
        if (cell.Item is not { } piece || neighbour?.Item is not { } neighbourPiece || !cell.CanGoOut() || !neighbour.CanGoOut()) return false;
        if (piece.currentType.IsBooster() && neighbourPiece.currentType.IsBooster()) return true;
        // For a MULTICOLOR piece the colours don't matter, but at least one of the two pieces has
        // to be combinable.
        if (piece.currentType == ItemsTypes.MULTICOLOR || neighbourPiece.currentType == ItemsTypes.MULTICOLOR)
            return piece.Combinable || neighbourPiece.Combinable;
        return WouldPieceCompleteLine(neighbour, piece, cell) || WouldPieceCompleteLine(cell, neighbourPiece, neighbour);
    }

    /// <summary>
    /// Pretends that the piece already lies in targetCell. Its present cell is ignored, because the
    /// other piece will be there after the swap, and the moving piece would otherwise count itself.
    /// </summary>
    private static bool WouldPieceCompleteLine(Square targetCell, Item piece, Square ignoredCell)
    {
        int CountSameColor(Vector2 direction)
        {
            var count = 0;
            for (var cell = GetNeighbour(targetCell, direction); cell != null && cell != ignoredCell && Square.HasMatchColor74(cell, piece.color);
                cell = GetNeighbour(cell, direction))
            {
                count++;
            }
            return count;
        }
        // The piece itself is the third of the line, so two others are enough: two on one side, or
        // one on each side.
        return piece.Combinable && (CountSameColor(Directions.Left) + CountSameColor(Directions.Right) >= 2
            || CountSameColor(Directions.Up) + CountSameColor(Directions.Down) >= 2);
    }

    private static Square? GetNeighbour(Square cell, Vector2 direction) =>
        direction == Directions.Left ? cell.GetNeighborLeft() : direction == Directions.Right ? cell.GetNeighborRight()
        : direction == Directions.Up ? cell.GetNeighborTop() : cell.GetNeighborBottom();

    /// <summary>
    /// Returns a description of the first error on the board, or null if there is none. Let the board come to rest first, because unfinished movements count as
    /// errors.
    /// </summary>
    public string? FindBoardProblem() => game.RunInWorld(() =>
    {
        // This comes first, because pieces that are still moving would make the checks below fail
        // for no good reason.
        if (game.Manager.HasPendingBoardWork67()) return $"the board doesn't come to rest: {BoardActivity.DescribeUnfinishedActions(game.Manager, Field)}";
        if (game.Manager.StuckCellCount > 0) return "the board had to be repaired";
        foreach (var cell in Field.squaresArray)
        {
            if (cell.IsNone()) continue;
            if (cell.Mechanic is { IsDestroyed: true }) return $"the object at {cell.GridPosition} was destroyed, but still occupies its cell";
            if (cell.Item is not { } piece)
            {
                // An empty cell is an error only if a piece could enter it and has a way to it. A
                // cell below a closed row, for example, may stay empty.
                if (cell.CanGoInto() && CanPiecesReach(cell)) return $"{cell.GridPosition} is empty";
            }
            else if (piece.square != cell || !piece.IsActive || piece.field != Field) return $"{cell.GridPosition} and its piece don't refer to each other";
            else if (piece.IsBusy) return $"the piece at {cell.GridPosition} is still busy";
            else if (piece.NextType != ItemsTypes.NONE) return $"the piece at {cell.GridPosition} hasn't changed into its next type";
            else if (!Array.TrueForAll(piece.GetSpriteRenderers(), static picture => picture.Enabled)) return $"the piece at {cell.GridPosition} is invisible";
        }
        // The loop starts from the cells and can't see a piece that no cell refers to. Comparing
        // the totals finds it: 31 active pieces for 30 filled cells is an error.
        var piecesInCells = Field.squaresArray.Count(cell => cell.Item != null);
        var activePieces = game.World.Scenes.GetAllComponents<Item>().Count(piece => piece.IsActive && piece.field == Field);
        return activePieces == piecesInCells ? game.LoggedErrors.FirstOrDefault() : $"{activePieces} active pieces, but {piecesInCells} in cells";
    });

    private bool CanPiecesReach(Square cell) => FindCellsReachableByPieces().Contains(cell);

    /// <summary>
    /// Searches outward from the entry cells, following the current of each cell. A cell belongs to
    /// the result as soon as a piece can get in, even if it can't get out again.
    /// </summary>
    private HashSet<Square> FindCellsReachableByPieces()
    {
        var reached = Field.squaresArray.Where(cell => cell.isEnterPoint && !cell.IsNone() && cell.CanGoInto()).ToHashSet();
        var cellsToVisit = new Queue<Square>(reached);
        while (cellsToVisit.TryDequeue(out var cell))
        {
            // The cell itself stays in the result, but nothing is reached through it.
            if (!cell.CanGoOut()) continue;
            // Swapping X and Y turns the direction by a right angle: (0, -1) becomes (-1, 0). The
            // sign doesn't matter, because both sides are tried.
            var (ahead, sideways) = (Directions.ToGridOffset(cell.direction), Directions.ToGridOffset(new Vector2(cell.direction.Y, cell.direction.X)));
            // Straight ahead counts only what the cell names as its nextSquare, which is null
            // where two streams meet. The two diagonal cells are worked out from the position.
            Square?[] next = [cell.nextSquare, GetCellAheadAtSide(sideways), GetCellAheadAtSide((-sideways.X, -sideways.Y))];
            foreach (var square in next)
            {
                // Add returns false for a cell that was reached before, so each cell is queued
                // once and the search ends even if currents form a circle.
                if (square != null && !square.IsNone() && square.CanGoInto() && reached.Add(square)) cellsToVisit.Enqueue(square);
            }
            Square? GetCellAheadAtSide(GridPos side) => Field.GetSquare(cell.col + ahead.X + side.X, cell.row + ahead.Y + side.Y);
        }
        return reached;
    }

    /// <summary>The board as text, with a slash between rows. "#" is a hole, "x" an obstacle, "." an empty cell, and a digit the colour of a piece.</summary>
    public string BoardAsText => string.Join('/', Field.squaresArray.Chunk(Field.fieldData.maxCols).Select(row => string.Concat(row.Select(GetCellSymbol))));

    /// <summary>
    /// Holes and blocked cells are decided before the piece is looked at, so a piece inside a
    /// blocked cell appears as "x".
    /// </summary>
    private static string GetCellSymbol(Square cell) =>
        cell.IsNone() ? "#" : !cell.CanGoInto() ? "x" : cell.Item is not { } piece ? "." : piece.currentType switch
        {
            ItemsTypes.MULTICOLOR => "*",
            ItemsTypes.SPIRAL => "@",
            ItemsTypes.INGREDIENT => "i",
            _ => $"{piece.color}",
        };
}
