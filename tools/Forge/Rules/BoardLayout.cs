namespace Tarnvik.Forge;

/// <summary>
/// What never changes on a board: its cells, walls and streams. Cells are numbered with a rim of holes around the board,
/// so that the cell beside any cell is one addition away.
/// </summary>
internal sealed class BoardLayout
{
    public const int NoCell = -1;

    /// <summary>Wrapped sweets reach so far, alone and as a pair; the game's settings say the same.</summary>
    private const int BlastRadius = 2, PairBlastRadius = 4;

    public readonly FieldData SourceData;
    public readonly int RowStride, ArraySize;

    /// <summary>All cells, row by row.</summary>
    public readonly int[] Cells;

    public readonly bool[] IsCell, IsEntry, IsExit;

    /// <summary>Where pieces go from a cell, and where they come from; None for nowhere.</summary>
    public readonly int[] NextInStream, PreviousInStream;

    /// <summary>The cells upstream, the nearest first.</summary>
    public readonly int[][] UpstreamCells;

    /// <summary>Fed by a mouth.</summary>
    public readonly bool[] IsRefilled;

    /// <summary>The last cell of its stream: no fruit comes into being there.</summary>
    public readonly bool[] IsStreamEnd;

    /// <summary>Neighbours without a wall between, in the order in which the game asks them: below, above, left, right.</summary>
    public readonly int[][] Neighbours;

    /// <summary>By side (left, right, up, down): no wall and no hole there.</summary>
    public readonly bool[][] OpenSides;

    /// <summary>The two cells diagonally ahead, into which a piece may slide.</summary>
    public readonly (int First, int Second)[] DiagonalCells;

    /// <summary>Each stream from its mouth's side to its end.</summary>
    public readonly int[][] Streams;

    public readonly SingleSpawn?[] Spawners;

    /// <summary>The level's file puts fruit on it.</summary>
    public readonly bool HasPresetFruit;

    public readonly MatchPatterns MatchPatterns;

    // What special pieces reach from each cell.
    public readonly int[][] RowCells, ColumnCells, CrossCells, WideCrossCells, BlastCells, PairBlastCells;

    /// <summary>Steps to the left, right, up and down.</summary>
    public readonly int[] SideOffsets;

    public BoardLayout(FieldData data)
    {
        SourceData = data;
        HasPresetFruit = Array.Exists(data.levelSquares, static square => square.item?.ItemType == ItemsTypes.INGREDIENT);
        RowStride = data.maxCols + 2;
        MatchPatterns = new MatchPatterns(RowStride);
        ArraySize = RowStride * (data.maxRows + 2);
        SideOffsets = [-1, 1, -RowStride, RowStride];
        Cells = [.. FallPaths.ExistingCells(data).Select(IndexOf)];
        IsCell = new bool[ArraySize];
        IsEntry = new bool[ArraySize];
        IsExit = new bool[ArraySize];
        IsRefilled = new bool[ArraySize];
        IsStreamEnd = new bool[ArraySize];
        NextInStream = new int[ArraySize];
        PreviousInStream = new int[ArraySize];
        UpstreamCells = new int[ArraySize][];
        Neighbours = new int[ArraySize][];
        OpenSides = new bool[ArraySize][];
        DiagonalCells = new (int, int)[ArraySize];
        Spawners = new SingleSpawn?[ArraySize];
        Array.Fill(NextInStream, NoCell);
        Array.Fill(PreviousInStream, NoCell);
        Array.Fill(UpstreamCells, []);
        Array.Fill(Neighbours, []);
        for (var i = 0; i < ArraySize; i++) OpenSides[i] = new bool[4];
        foreach (var cell in Cells) IsCell[cell] = true;
        foreach (var cell in Cells) ConnectCell(cell);
        foreach (var cell in Cells)
        {
            if (NextInStream[cell] != NoCell) PreviousInStream[NextInStream[cell]] = cell;
        }
        RowCells = CellsInRange(static (_, y) => y == 0);
        ColumnCells = CellsInRange(static (x, _) => x == 0);
        CrossCells = CellsInRange(static (x, y) => PowerUpTrialGeometry.InCross(x, y, 0));
        WideCrossCells = CellsInRange(static (x, y) => PowerUpTrialGeometry.InCross(x, y, 1));
        BlastCells = CellsInRange(static (x, y) => PowerUpTrialGeometry.InBlast(x, y, BlastRadius, trimCorners: true));
        PairBlastCells = CellsInRange(static (x, y) => PowerUpTrialGeometry.InBlast(x, y, PairBlastRadius, trimCorners: true));
        Streams = [.. Cells.Where(cell => PreviousInStream[cell] == NoCell).Select(FollowStream)];
        foreach (var stream in Streams)
        {
            for (var i = 0; i < stream.Length; i++)
            {
                UpstreamCells[stream[i]] = [.. stream[..i].Reverse()];
                IsRefilled[stream[i]] = IsEntry[stream[0]];
            }
            IsStreamEnd[stream[^1]] = true;
        }
    }

    public int IndexOf(GridPos cell) => (cell.Y + 1) * RowStride + cell.X + 1;
    public GridPos PositionOf(int cell) => (cell % RowStride - 1, cell / RowStride - 1);
    public SquareBlocks DataOf(int cell) => SourceData[PositionOf(cell)];

    private int[][] CellsInRange(Func<int, int, bool> inside)
    {
        var reach = new int[ArraySize][];
        foreach (var centre in Cells)
        {
            var from = PositionOf(centre);
            reach[centre] = Array.FindAll(Cells, cell => inside(PositionOf(cell).X - from.X, PositionOf(cell).Y - from.Y));
        }
        return reach;
    }

    private void ConnectCell(int cell)
    {
        var place = PositionOf(cell);
        var record = SourceData[place];
        for (var side = 0; side < 4; side++) OpenSides[cell][side] = IsSideOpen(cell, record, side);
        Neighbours[cell] = [.. new[] { 3, 2, 0, 1 }.Where(side => OpenSides[cell][side]).Select(side => cell + SideOffsets[side])];
        NextInStream[cell] = FallPaths.NextCell(SourceData, place) is { } next ? IndexOf(next) : NoCell;
        IsEntry[cell] = record.enterSquare && record.teleportCoordinatesLinkedBack == GridPos.None;
        Spawners[cell] = record.spawners.FirstOrDefault();

        var ahead = Directions.ToGridStep(record.direction);
        var way = ahead.Y * RowStride + ahead.X;
        var aside = -ahead.X * RowStride + ahead.Y;
        DiagonalCells[cell] = (cell + way + aside, cell + way - aside);
        IsExit[cell] = NextInStream[cell] == NoCell && !IsCell[cell + way];
    }

    private bool IsSideOpen(int cell, SquareBlocks record, int side)
    {
        var beside = cell + SideOffsets[side];
        if (!IsCell[beside]) return false;
        var other = DataOf(beside);
        // The game itself parts neighbours that flow in opposite ways.
        return !record.separatorIndexes[side] && !other.separatorIndexes[side ^ 1] && other.direction != -record.direction;
    }

    private int[] FollowStream(int start)
    {
        var stream = new List<int>();
        for (var cell = start; cell != NoCell && stream.Count <= Cells.Length; cell = NextInStream[cell]) stream.Add(cell);
        return [.. stream];
    }
}
