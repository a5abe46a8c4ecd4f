namespace Tarnvik.Forge;

/// <summary>
/// What never changes on a board: its cells, walls and streams. Cells are numbered with a rim of holes around the board,
/// so that the cell beside any cell is one addition away.
/// </summary>
internal sealed class Ground
{
    public const int None = -1;

    /// <summary>Wrapped sweets reach so far, alone and as a pair; the game's settings say the same.</summary>
    private const int BlastRadius = 2, GreatBlastRadius = 4;

    public readonly FieldData Data;
    public readonly int Stride, Size;

    /// <summary>All cells, row by row.</summary>
    public readonly int[] Cells;

    public readonly bool[] Exists, Mouth, Exit;

    /// <summary>Where pieces go from a cell, and where they come from; None for nowhere.</summary>
    public readonly int[] Next, Before;

    /// <summary>The cells upstream, the nearest first.</summary>
    public readonly int[][] Upstream;

    /// <summary>Fed by a mouth.</summary>
    public readonly bool[] Fed;

    /// <summary>The last cell of its stream: no fruit comes into being there.</summary>
    public readonly bool[] Last;

    /// <summary>Neighbours without a wall between, in the order in which the game asks them: below, above, left, right.</summary>
    public readonly int[][] Around;

    /// <summary>By side (left, right, up, down): no wall and no hole there.</summary>
    public readonly bool[][] Open;

    /// <summary>The two cells diagonally ahead, into which a piece may slide.</summary>
    public readonly (int First, int Second)[] Aside;

    /// <summary>Each stream from its mouth's side to its end.</summary>
    public readonly int[][] Streams;

    public readonly SingleSpawn?[] Chutes;

    /// <summary>The level's file puts fruit on it.</summary>
    public readonly bool HasLaidFruit;

    public readonly Shapes Shapes;

    // What special pieces reach from each cell.
    public readonly int[][] Row, Column, Cross, BroadCross, Blast, GreatBlast;

    /// <summary>Steps to the left, right, up and down.</summary>
    public readonly int[] Steps;

    public Ground(FieldData data)
    {
        Data = data;
        HasLaidFruit = Array.Exists(data.levelSquares, static square => square.item?.ItemType == ItemsTypes.INGREDIENT);
        Stride = data.maxCols + 2;
        Shapes = new Shapes(Stride);
        Size = Stride * (data.maxRows + 2);
        Steps = [-1, 1, -Stride, Stride];
        Cells = [.. FallLinks.Cells(data).Select(At)];
        Exists = new bool[Size];
        Mouth = new bool[Size];
        Exit = new bool[Size];
        Fed = new bool[Size];
        Last = new bool[Size];
        Next = new int[Size];
        Before = new int[Size];
        Upstream = new int[Size][];
        Around = new int[Size][];
        Open = new bool[Size][];
        Aside = new (int, int)[Size];
        Chutes = new SingleSpawn?[Size];
        Array.Fill(Next, None);
        Array.Fill(Before, None);
        Array.Fill(Upstream, []);
        Array.Fill(Around, []);
        for (var i = 0; i < Size; i++) Open[i] = new bool[4];
        foreach (var cell in Cells) Exists[cell] = true;
        foreach (var cell in Cells) Link(cell);
        foreach (var cell in Cells)
        {
            if (Next[cell] != None) Before[Next[cell]] = cell;
        }
        Row = Reach(static (_, y) => y == 0);
        Column = Reach(static (x, _) => x == 0);
        Cross = Reach(static (x, y) => PowerUpTrialGeometry.InCross(x, y, 0));
        BroadCross = Reach(static (x, y) => PowerUpTrialGeometry.InCross(x, y, 1));
        Blast = Reach(static (x, y) => PowerUpTrialGeometry.InBlast(x, y, BlastRadius, trimCorners: true));
        GreatBlast = Reach(static (x, y) => PowerUpTrialGeometry.InBlast(x, y, GreatBlastRadius, trimCorners: true));
        Streams = [.. Cells.Where(cell => Before[cell] == None).Select(Follow)];
        foreach (var stream in Streams)
        {
            for (var i = 0; i < stream.Length; i++)
            {
                Upstream[stream[i]] = [.. stream[..i].Reverse()];
                Fed[stream[i]] = Mouth[stream[0]];
            }
            Last[stream[^1]] = true;
        }
    }

    public int At(GridPos cell) => (cell.Y + 1) * Stride + cell.X + 1;
    public GridPos PlaceOf(int cell) => (cell % Stride - 1, cell / Stride - 1);
    public SquareBlocks Record(int cell) => Data[PlaceOf(cell)];

    private int[][] Reach(Func<int, int, bool> inside)
    {
        var reach = new int[Size][];
        foreach (var centre in Cells)
        {
            var from = PlaceOf(centre);
            reach[centre] = Array.FindAll(Cells, cell => inside(PlaceOf(cell).X - from.X, PlaceOf(cell).Y - from.Y));
        }
        return reach;
    }

    private void Link(int cell)
    {
        var place = PlaceOf(cell);
        var record = Data[place];
        for (var side = 0; side < 4; side++) Open[cell][side] = IsOpen(cell, record, side);
        Around[cell] = [.. new[] { 3, 2, 0, 1 }.Where(side => Open[cell][side]).Select(side => cell + Steps[side])];
        Next[cell] = FallLinks.Next(Data, place) is { } next ? At(next) : None;
        Mouth[cell] = record.enterSquare && record.teleportCoordinatesLinkedBack == GridPos.None;
        Chutes[cell] = record.spawners.FirstOrDefault();

        var ahead = Directions.Step(record.direction);
        var way = ahead.Y * Stride + ahead.X;
        var aside = -ahead.X * Stride + ahead.Y;
        Aside[cell] = (cell + way + aside, cell + way - aside);
        Exit[cell] = Next[cell] == None && !Exists[cell + way];
    }

    private bool IsOpen(int cell, SquareBlocks record, int side)
    {
        var beside = cell + Steps[side];
        if (!Exists[beside]) return false;
        var other = Record(beside);
        // The game itself parts neighbours that flow in opposite ways.
        return !record.separatorIndexes[side] && !other.separatorIndexes[side ^ 1] && other.direction != -record.direction;
    }

    private int[] Follow(int start)
    {
        var stream = new List<int>();
        for (var cell = start; cell != None && stream.Count <= Cells.Length; cell = Next[cell]) stream.Add(cell);
        return [.. stream];
    }
}
