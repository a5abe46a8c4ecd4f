using Tarnvik.Mechanics;
using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>One board of a level.</summary>
public sealed class FieldData
{
    public int maxRows { get; init; }
    public int maxCols { get; init; }

    /// <summary>The board is never reshuffled: without a move left the level looks for its end instead.</summary>
    public bool noRegenLevel { get; set; }

    /// <summary>The camera is not fitted to the board.</summary>
    public bool scrollLevel { get; set; }

    /// <summary>Row by row from the top.</summary>
    public SquareBlocks[] levelSquares { get; init; } = [];

    public int row { get; init; }

    /// <summary>Turns until a new time bomb goes off.</summary>
    public int bombTimer { get; set; }

    /// <summary>0 marks a board in the older form of one layer and one obstacle for each cell; else its highest stack.</summary>
    public int layers { get; set; }

    /// <summary>Without a possible move the level goes on to its next board.</summary>
    public bool switchSublevelNoMatch { get; set; }

    public int mechanicsSchemaVersion { get; set; } = 1;
    public List<MechanicPlacement> mechanics { get; set; } = [];

    /// <summary>The level's maker has laid neither a piece nor an object into the cell.</summary>
    public bool IsCellFilledRandomly(GridPos cell) =>
        this[cell] is { Exists: true, item: null } && !mechanics.Exists(placement => placement.Cells.Contains(cell));

    public SquareBlocks this[GridPos cell] => levelSquares[cell.Y * maxCols + cell.X];

    /// <summary>Turns the older form of a board into the one with stacks of layers.</summary>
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

/// <summary>One cell of a board.</summary>
public sealed class SquareBlocks
{
    /// <summary>What lies in the cell, from bottom to top.</summary>
    public List<SquareTypeLayer> blocks { get; set; } = [];

    public List<SingleSpawn> spawners { get; set; } = [];
    public SquareTypes block { get; set; } = SquareTypes.EmptySquare;
    public int blockLayer { get; init; }
    public SquareTypes obstacle { get; init; }
    public int obstacleLayer { get; init; }
    public GridPos position { get; set; }

    /// <summary>The way in which pieces leave the cell.</summary>
    public Vector2 direction { get; set; } = Directions.Down;

    /// <summary>New pieces enter the board here.</summary>
    public bool enterSquare { get; set; }

    public bool isEnterTeleport { get; set; }

    /// <summary>Where a teleport leads from here, and where the one that ends here begins.</summary>
    public GridPos teleportCoordinatesLinked { get; set; } = GridPos.None;

    public GridPos teleportCoordinatesLinkedBack { get; set; } = GridPos.None;
    public ItemForEditor? item { get; set; }

    /// <summary>Walls on the left, right, upper and lower side.</summary>
    public bool[] separatorIndexes { get; set; } = new bool[4];

    /// <summary>False for a hole in the board.</summary>
    public bool Exists => block != SquareTypes.NONE && (blocks.Count == 0 || blocks[^1].squareType != SquareTypes.NONE);
}

/// <summary>One layer of a cell.</summary>
public sealed record SquareTypeLayer
{
    public SquareTypes squareType { get; set; }

    /// <summary>The layer belongs to a big block that stands in the cell <see cref="originalPos"/>.</summary>
    public bool anotherSquare { get; init; }

    public GridPos originalPos { get; init; }
    public bool rotate { get; init; }
    public GridPos size { get; init; } = (1, 1);
}

/// <summary>A piece that the level itself puts on the board.</summary>
public sealed class ItemForEditor
{
    /// <summary>-1 lets the board choose.</summary>
    public int Color { get; init; } = -1;

    public ItemsTypes ItemType { get; init; }

    /// <summary>The piece template to use instead of the one of the kind; empty for none.</summary>
    public string Item { get; init; } = "";

    /// <summary>A bear placed here flies to <see cref="TargetMarmaladePositions"/>.</summary>
    public bool EnableMarmaladeTargets { get; init; }

    public GridPos[] TargetMarmaladePositions { get; init; } = [];
    public int order { get; init; }
}
