using Tarnvik.Game.Tests.Level;

namespace Tarnvik.Game.Tests.Cells;

/// <summary>Plays any move that does something, and looks at the board after each.</summary>
internal sealed class RandomMovePlayer(TestLevel game, int seed)
{
    private readonly RandomStream random = new((ulong)seed);

    private FieldBoard Field => game.Manager.field!;

    /// <summary>What the last move was.</summary>
    public string LastMove { get; private set; } = "";

    /// <summary>Drags a piece over its neighbour; false when no move does anything.</summary>
    public bool TryMakeMove() => game.Do(() =>
    {
        var moves = Field.squaresArray.SelectMany(cell => new[] { (cell, Way: Directions.Right), (cell, Way: Directions.Down) })
            .Where(move => HasEffect(move.cell, move.Way)).ToList();
        if (moves.Count == 0) return false;
        var (cell, way) = random.Pick(moves);
        LastMove = $"{BoardText} {cell.GridPosition} {way}";
        game.Swap(cell.col, cell.row, way);
        return true;
    });

    private static bool HasEffect(Square cell, Vector2 way)
    {
        var other = NeighbourOf(cell, way);
        if (cell.Item is not { } one || other?.Item is not { } two || !cell.CanGoOut() || !other.CanGoOut()) return false;
        if (one.currentType.IsBooster() && two.currentType.IsBooster()) return true;
        if (one.currentType == ItemsTypes.MULTICOLOR || two.currentType == ItemsTypes.MULTICOLOR) return one.Combinable || two.Combinable;
        return CompletesLine(other, one, cell) || CompletesLine(cell, two, other);
    }

    private static bool CompletesLine(Square at, Item piece, Square without)
    {
        int Count(Vector2 way)
        {
            var count = 0;
            for (var cell = NeighbourOf(at, way); cell != null && cell != without && Square.HasMatchColor74(cell, piece.color); cell = NeighbourOf(cell, way))
            {
                count++;
            }
            return count;
        }
        return piece.Combinable && (Count(Directions.Left) + Count(Directions.Right) >= 2 || Count(Directions.Up) + Count(Directions.Down) >= 2);
    }

    private static Square? NeighbourOf(Square cell, Vector2 way) =>
        way == Directions.Left ? cell.GetNeighborLeft() : way == Directions.Right ? cell.GetNeighborRight()
        : way == Directions.Up ? cell.GetNeighborTop() : cell.GetNeighborBottom();

    /// <summary>What is wrong with a board that has settled; null for a sound one.</summary>
    public string? FindFault() => game.Do(() =>
    {
        if (game.Manager.HasPendingBoardWork67()) return $"it hangs: {BoardActivity.Describe(game.Manager, Field)}";
        if (game.Manager.RepairCount > 0) return "it had to be repaired";
        foreach (var cell in Field.squaresArray)
        {
            if (cell.IsNone()) continue;
            if (cell.Mechanic is { IsDestroyed: true }) return $"the object at {cell.GridPosition} is gone and still holds the cell";
            if (cell.Item is not { } piece)
            {
                if (cell.CanGoInto() && CanBeReached(cell)) return $"{cell.GridPosition} is empty";
            }
            else if (piece.square != cell || !piece.IsActive || piece.field != Field) return $"{cell.GridPosition} and its piece don't know each other";
            else if (piece.IsBusy) return $"the piece at {cell.GridPosition} is still busy";
            else if (piece.NextType != ItemsTypes.NONE) return $"the piece at {cell.GridPosition} never became what it was to become";
            else if (!Array.TrueForAll(piece.GetSpriteRenderers(), static picture => picture.Enabled)) return $"the piece at {cell.GridPosition} can't be seen";
        }
        var lying = Field.squaresArray.Count(cell => cell.Item != null);
        var alive = game.World.Scenes.AllComponents<Item>().Count(piece => piece.IsActive && piece.field == Field);
        return alive == lying ? game.Errors.FirstOrDefault() : $"{alive} pieces for {lying} cells";
    });

    /// <summary>Pieces could come down to this cell, or slide in from the side.</summary>
    private bool CanBeReached(Square cell) => FindReachableCells().Contains(cell);

    private HashSet<Square> FindReachableCells()
    {
        var reached = Field.squaresArray.Where(cell => cell.isEnterPoint && !cell.IsNone() && cell.CanGoInto()).ToHashSet();
        var open = new Queue<Square>(reached);
        while (open.TryDequeue(out var cell))
        {
            if (!cell.CanGoOut()) continue;
            var (ahead, aside) = (Directions.ToGridStep(cell.direction), Directions.ToGridStep(new Vector2(cell.direction.Y, cell.direction.X)));
            Square?[] next = [cell.nextSquare, Beside(aside), Beside((-aside.X, -aside.Y))];
            foreach (var one in next)
            {
                if (one != null && !one.IsNone() && one.CanGoInto() && reached.Add(one)) open.Enqueue(one);
            }
            Square? Beside(GridPos side) => Field.GetSquare(cell.col + ahead.X + side.X, cell.row + ahead.Y + side.Y);
        }
        return reached;
    }

    /// <summary>Row by row: "#" for a hole, "x" for an obstacle, "." for an empty cell, else the colour.</summary>
    public string BoardText => string.Join('/', Field.squaresArray.Chunk(Field.fieldData.maxCols).Select(row => string.Concat(row.Select(SignOf))));

    private static string SignOf(Square cell) =>
        cell.IsNone() ? "#" : !cell.CanGoInto() ? "x" : cell.Item is not { } piece ? "." : piece.currentType switch
        {
            ItemsTypes.MULTICOLOR => "*",
            ItemsTypes.SPIRAL => "@",
            ItemsTypes.INGREDIENT => "i",
            _ => $"{piece.color}",
        };
}
