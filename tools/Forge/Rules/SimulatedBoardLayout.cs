namespace Tarnvik.Forge;

/// <summary>Everything about a board that never changes: its cells, its walls, and the paths along which pieces fall.</summary>
internal sealed class SimulatedBoardLayout
{
    public const int NoCellIndex = -1;

    /// <summary>The radius of an explosion, in cells: for one wrapped sweet, and for two combined ones. Must match the game's settings.</summary>
    private const int ExplosionRadius = 2, DoubleExplosionRadius = 4;

    public readonly FieldData SourceBoard;
    public readonly int RowStride, CellArraySize;

    /// <summary>The indexes of all cells that aren't holes, row by row.</summary>
    public readonly int[] ExistingCellIndexes;

    public readonly bool[] IsExistingCell, IsEntryCell, IsExitCell;

    /// <summary>For each cell, the next and the previous cell on the path along which pieces fall. <see cref="NoCellIndex"/> if there is none.</summary>
    public readonly int[] NextCellInFallPath, PreviousCellInFallPath;

    /// <summary>For each cell, all cells from which pieces can fall into it, the nearest first.</summary>
    public readonly int[][] EarlierCellsInFallPath;

    /// <summary>True for cells that new pieces can reach by falling after they enter the board.</summary>
    public readonly bool[] IsCellRefilled;

    /// <summary>
    /// True for the last cell of each path along which pieces fall. No random fruit is created in these cells, because it would usually leave the board at
    /// once.
    /// </summary>
    public readonly bool[] IsLastCellOfFallPath;

    /// <summary>
    /// The neighbours of each cell, except those behind a wall. Their order is below, above, left, right, as in the game that the simulation imitates.
    /// </summary>
    public readonly int[][] NeighbourCells;

    /// <summary>For each cell, whether a piece can be swapped to the left, right, up and down. False at walls and holes.</summary>
    public readonly bool[][] IsSideOpenByCell;

    /// <summary>For each cell, the two cells diagonally below, into which its piece may slide.</summary>
    public readonly (int First, int Second)[] DiagonalCellsBelow;

    /// <summary>Each path along which pieces fall, as a list of its cells from start to end.</summary>
    public readonly int[][] FallPathCells;

    public readonly SingleSpawn?[] Spawners;

    /// <summary>True if the level's file puts fruit on this board.</summary>
    public readonly bool HasInitialFruit;

    public readonly SpecialMatchPatterns MatchPatterns;

    // For each cell, the cells that a special piece hits when it takes effect in that cell. Crosses and double explosions are effects of two combined special
    // pieces.
    public readonly int[][] RowCells, ColumnCells, CrossCells, WideCrossCells, ExplosionCells, DoubleExplosionCells;

    /// <summary>The differences between a cell's index and the indexes of its neighbours: on the left, on the right, above and below.</summary>
    public readonly int[] NeighbourIndexOffsets;

    public SimulatedBoardLayout(FieldData data)
    {
        SourceBoard = data;
        HasInitialFruit = Array.Exists(data.levelSquares, static square => square.item?.ItemType == ItemsTypes.INGREDIENT);
        // A border of holes surrounds the board, so that even the cells at its edge have four neighbours in the arrays.
        RowStride = data.maxCols + 2;
        MatchPatterns = new SpecialMatchPatterns(RowStride);
        CellArraySize = RowStride * (data.maxRows + 2);
        NeighbourIndexOffsets = [-1, 1, -RowStride, RowStride];
        ExistingCellIndexes = [.. FallPaths.GetCellsExceptHoles(data).Select(GetCellIndex)];
        IsExistingCell = new bool[CellArraySize];
        IsEntryCell = new bool[CellArraySize];
        IsExitCell = new bool[CellArraySize];
        IsCellRefilled = new bool[CellArraySize];
        IsLastCellOfFallPath = new bool[CellArraySize];
        NextCellInFallPath = new int[CellArraySize];
        PreviousCellInFallPath = new int[CellArraySize];
        EarlierCellsInFallPath = new int[CellArraySize][];
        NeighbourCells = new int[CellArraySize][];
        IsSideOpenByCell = new bool[CellArraySize][];
        DiagonalCellsBelow = new (int, int)[CellArraySize];
        Spawners = new SingleSpawn?[CellArraySize];
        Array.Fill(NextCellInFallPath, NoCellIndex);
        Array.Fill(PreviousCellInFallPath, NoCellIndex);
        Array.Fill(EarlierCellsInFallPath, []);
        Array.Fill(NeighbourCells, []);
        for (var i = 0; i < CellArraySize; i++) IsSideOpenByCell[i] = new bool[4];
        foreach (var cell in ExistingCellIndexes) IsExistingCell[cell] = true;
        foreach (var cell in ExistingCellIndexes) ConnectToNeighbours(cell);
        foreach (var cell in ExistingCellIndexes)
        {
            if (NextCellInFallPath[cell] != NoCellIndex) PreviousCellInFallPath[NextCellInFallPath[cell]] = cell;
        }
        RowCells = FindCellsInRange(static (_, y) => y == 0);
        ColumnCells = FindCellsInRange(static (x, _) => x == 0);
        CrossCells = FindCellsInRange(static (x, y) => PowerUpTrialGeometry.InCross(x, y, 0));
        WideCrossCells = FindCellsInRange(static (x, y) => PowerUpTrialGeometry.InCross(x, y, 1));
        ExplosionCells = FindCellsInRange(static (x, y) => PowerUpTrialGeometry.InBlast(x, y, ExplosionRadius, trimCorners: true));
        DoubleExplosionCells = FindCellsInRange(static (x, y) => PowerUpTrialGeometry.InBlast(x, y, DoubleExplosionRadius, trimCorners: true));
        FallPathCells = [.. ExistingCellIndexes.Where(cell => PreviousCellInFallPath[cell] == NoCellIndex).Select(GetFallPathFrom)];
        foreach (var fallPath in FallPathCells)
        {
            for (var i = 0; i < fallPath.Length; i++)
            {
                EarlierCellsInFallPath[fallPath[i]] = [.. fallPath[..i].Reverse()];
                IsCellRefilled[fallPath[i]] = IsEntryCell[fallPath[0]];
            }
            IsLastCellOfFallPath[fallPath[^1]] = true;
        }
    }

    public int GetCellIndex(GridPos cell) => (cell.Y + 1) * RowStride + cell.X + 1;
    public GridPos GetGridPosition(int cell) => (cell % RowStride - 1, cell / RowStride - 1);
    public SquareBlocks GetInitialCellContent(int cell) => SourceBoard[GetGridPosition(cell)];

    private int[][] FindCellsInRange(Func<int, int, bool> isInRange)
    {
        var cellsInRange = new int[CellArraySize][];
        foreach (var centre in ExistingCellIndexes)
        {
            var from = GetGridPosition(centre);
            cellsInRange[centre] = Array.FindAll(ExistingCellIndexes, cell => isInRange(GetGridPosition(cell).X - from.X, GetGridPosition(cell).Y - from.Y));
        }
        return cellsInRange;
    }

    private void ConnectToNeighbours(int cell)
    {
        var gridPosition = GetGridPosition(cell);
        var cellData = SourceBoard[gridPosition];
        for (var side = 0; side < 4; side++) IsSideOpenByCell[cell][side] = IsSideOpen(cell, cellData, side);
        NeighbourCells[cell] = [.. new[] { 3, 2, 0, 1 }.Where(side => IsSideOpenByCell[cell][side]).Select(side => cell + NeighbourIndexOffsets[side])];
        NextCellInFallPath[cell] = FallPaths.GetNextCellOnPath(SourceBoard, gridPosition) is { } next ? GetCellIndex(next) : NoCellIndex;
        IsEntryCell[cell] = cellData.enterSquare && cellData.teleportCoordinatesLinkedBack == GridPos.None;
        Spawners[cell] = cellData.spawners.FirstOrDefault();

        var fallOffset = Directions.ToGridOffset(cellData.direction);
        var fallIndexOffset = fallOffset.Y * RowStride + fallOffset.X;
        var sideIndexOffset = -fallOffset.X * RowStride + fallOffset.Y;
        DiagonalCellsBelow[cell] = (cell + fallIndexOffset + sideIndexOffset, cell + fallIndexOffset - sideIndexOffset);
        IsExitCell[cell] = NextCellInFallPath[cell] == NoCellIndex && !IsExistingCell[cell + fallIndexOffset];
    }

    private bool IsSideOpen(int cell, SquareBlocks cellData, int side)
    {
        var neighbour = cell + NeighbourIndexOffsets[side];
        if (!IsExistingCell[neighbour]) return false;
        var neighbourData = GetInitialCellContent(neighbour);
        // As in the real game, neighbours whose pieces fall in opposite directions count as separated by a wall.
        return !cellData.separatorIndexes[side] && !neighbourData.separatorIndexes[side ^ 1] && neighbourData.direction != -cellData.direction;
    }

    private int[] GetFallPathFrom(int start)
    {
        var fallPath = new List<int>();
        for (var cell = start; cell != NoCellIndex && fallPath.Count <= ExistingCellIndexes.Length; cell = NextCellInFallPath[cell]) fallPath.Add(cell);
        return [.. fallPath];
    }
}
