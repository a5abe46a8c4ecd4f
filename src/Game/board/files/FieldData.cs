using Tarnvik.Mechanics;
using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>The data of one board, as the level file describes it.</summary>
public sealed class FieldData
{
    public int maxRows { get; init; }
    public int maxCols { get; init; }

    /// <summary>If true, the board is never shuffled, even if no move is possible.</summary>
    public bool noRegenLevel { get; set; }

    /// <summary>If true, a small board isn't enlarged to fill the screen. Despite the property's name, the board doesn't scroll.</summary>
    public bool scrollLevel { get; set; }

    /// <summary>The cells, row by row from the top.</summary>
    public SquareBlocks[] levelSquares { get; init; } = [];

    public int row { get; init; }

    /// <summary>The number of moves until a new time bomb explodes. If this number is too low, the bomb uses its own minimum instead.</summary>
    public int bombTimer { get; set; }

    /// <summary>The highest number of layers in any cell. 0 for a board in the older format without a list of layers.</summary>
    public int layers { get; set; }

    /// <summary>If true, the level continues on its next board when no move is possible and shuffling isn't allowed or doesn't help.</summary>
    public bool switchSublevelNoMatch { get; set; }

    public int mechanicsSchemaVersion { get; set; } = 1;
    public List<MechanicPlacement> mechanics { get; set; } = [];

    /// <summary>
    /// False for holes, and for cells in which the level file places a piece or an object such as a vase. True for all other cells, even if a block leaves no
    /// space for a piece.
    /// </summary>
    public bool IsCellFilledRandomly(GridPos cell) =>
        this[cell] is { Exists: true, item: null } && !mechanics.Exists(placement => placement.Cells.Contains(cell));

    public SquareBlocks this[GridPos cell] => levelSquares[cell.Y * maxCols + cell.X];

    /// <summary>Converts a board from the older format, which has one block and one obstacle per cell instead of a list of layers.</summary>
    public void ConvertToLayered()
    {
        if (layers > 0) return;
        foreach (var square in levelSquares)
        {
            if (square.blocks.Count > 0) continue;
            AddLayers(square, square.block, Math.Max(1, square.blockLayer));
            if (square.obstacle != SquareTypes.NONE) AddLayers(square, square.obstacle, Math.Max(1, square.obstacleLayer));
        }
        layers = levelSquares.Max(static square => square.blocks.Count);
    }

    private static void AddLayers(SquareBlocks square, SquareTypes kind, int count)
    {
        for (; count > 0; count--) square.blocks.Add(new SquareTypeLayer { squareType = kind });
    }

    public bool Contains(GridPos cell) => cell.X >= 0 && cell.X < maxCols && cell.Y >= 0 && cell.Y < maxRows;
}

/// <summary>The data of one cell, as the level file describes it.</summary>
public sealed class SquareBlocks
{
    /// <summary>The layers of the cell, from bottom to top.</summary>
    public List<SquareTypeLayer> blocks { get; set; } = [];

    public List<SingleSpawn> spawners { get; set; } = [];
    public SquareTypes block { get; set; } = SquareTypes.EmptySquare;
    public int blockLayer { get; init; }
    public SquareTypes obstacle { get; init; }
    public int obstacleLayer { get; init; }
    public GridPos position { get; set; }

    /// <summary>The direction in which pieces fall from this cell.</summary>
    public Vector2 direction { get; set; } = Directions.Down;

    /// <summary>True if new pieces enter the board at this cell.</summary>
    public bool enterSquare { get; set; }

    public bool isEnterTeleport { get; set; }

    /// <summary>The cell to which the teleport in this cell leads.</summary>
    public GridPos teleportCoordinatesLinked { get; set; } = GridPos.None;

    /// <summary>The cell whose teleport leads to this cell.</summary>
    public GridPos teleportCoordinatesLinkedBack { get; set; } = GridPos.None;
    public ItemForEditor? item { get; set; }

    /// <summary>For each side of the cell, true if there is a wall. The order is left, right, up, down.</summary>
    public bool[] separatorIndexes { get; set; } = new bool[4];

    /// <summary>False for a hole in the board.</summary>
    public bool Exists => block != SquareTypes.NONE && (blocks.Count == 0 || blocks[^1].squareType != SquareTypes.NONE);
}

/// <summary>The data of one layer of a cell, as the level file describes it.</summary>
public sealed record SquareTypeLayer
{
    public SquareTypes squareType { get; set; }

    /// <summary>
    /// True if the layer belongs to a block that covers several cells, and this cell isn't the block's first cell (<see cref="originalPos"/>).
    /// </summary>
    public bool anotherSquare { get; init; }

    public GridPos originalPos { get; init; }
    public bool rotate { get; init; }
    public GridPos size { get; init; } = (1, 1);
}

/// <summary>A piece that the level file places on the board.</summary>
public sealed class ItemForEditor
{
    /// <summary>The number of the colour. -1 for a random colour.</summary>
    public int Color { get; init; } = -1;

    public ItemsTypes ItemType { get; init; }

    /// <summary>The name of the template from which the piece is created. If empty, the template of <see cref="ItemType"/> is used.</summary>
    public string Item { get; init; } = "";

    /// <summary>Has no effect: <see cref="TargetMarmaladePositions"/> is used even if this is false.</summary>
    public bool EnableMarmaladeTargets { get; init; }

    /// <summary>For a bear (a special piece that flies to a target), the cells that it prefers as targets.</summary>
    public GridPos[] TargetMarmaladePositions { get; init; } = [];
    public int order { get; init; }
}
