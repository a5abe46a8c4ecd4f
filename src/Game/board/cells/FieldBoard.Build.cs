using Tarnvik.Feedback;
using Tarnvik.Mechanics;
using Tarnvik.Pieces;

namespace Tarnvik.Board;

public partial class FieldBoard
{
    /// <summary>
    /// Creates the cells with their layers, walls and objects such as vases, and fills them with pieces. Then starts to remove matches among these pieces.
    /// </summary>
    public void CreateField(IColorGenerator generator)
    {
        colorGenerator = generator;
        GameField = Object.Add(new SceneObject("cells"));
        CreateSquares();
        // Centre the board before objects such as vases are placed on it, because some of them don't move with the board.
        pivot = Object.Add(new SceneObject("Pivot"));
        pivot.WorldPosition = GetCenter();
        SetPosY(0);

        ForEachCell(static (cell, cellData) =>
        {
            if (HasLayers(cellData)) cell.SetType(cellData);
        });

        MechanicBoard.Build(this);
        MechanicBoardSurface.Build(this);
        Lightning = Lightning.CreateForBoard(this);
        DestructionJuice.Prepare(this);

        Array.ForEach(squaresArray, static cell => cell.SetTeleports());
        ForEachCell(static (cell, cellData) =>
        {
            cell.SetBorderDirection();
            if (!cell.IsNone()) cell.SetSeparators(cellData);
        });
        FindFallPaths();
        BoardSprites.AddExitAndTeleportMarkers(this);
        BoardSprites.AddMasksForFallingPieces(this);

        GenerateNewItems();
        PreallocatePlainPieces();
        RunCoroutine(DeleteMatches());
        if (LevelManager.THIS.enableMarmalade) CreateMarmalade();
    }

    private void CreateSquares()
    {
        var (cols, rows) = (fieldData.maxCols, fieldData.maxRows);
        squaresArray = new Square[cols * rows];
        for (var index = 0; index < squaresArray.Length; index++)
        {
            var (row, col) = Math.DivRem(index, cols);
            squaresArray[index] = CreateSquare(col, row, fieldData.levelSquares[index]);
        }
        IngredientsByEditor = Array.Exists(fieldData.levelSquares, static cellData => cellData.item?.ItemType == ItemsTypes.INGREDIENT);
    }

    private Square CreateSquare(int col, int row, SquareBlocks cellData)
    {
        var cellObject = new SceneObject($"Square_{col}_{row}")
        {
            Position = firstSquarePosition + new Vector2(col * squareWidth, -row * squareHeight),
        };
        var cell = new Square
        {
            field = this,
            col = col,
            row = row,
            colorGenerator = colorGenerator,
            direction = cellData.direction,
            isEnterPoint = cellData.enterSquare,
            SpawnerType = cellData.spawners.FirstOrDefault(),
            teleportDestinationCoord = cellData.teleportCoordinatesLinked,
            mainRenderer = BoardSprites.AddCellBackground(cellObject, isLight: (col + row) % 2 == 0),
        };
        if (!cellData.Exists)
        {
            cell.type = SquareTypes.NONE;
            cell.canMoveIn = false;
            cell.mainRenderer.Enabled = false;
        }
        cellObject.Add(cell);
        GameField.Add(cellObject);
        return cell;
    }

    private static bool HasLayers(SquareBlocks cellData) =>
        cellData.Exists && cellData.blocks.Exists(static layer => layer.squareType > SquareTypes.EmptySquare);

    private void ForEachCell(Action<Square, SquareBlocks> action)
    {
        for (var i = 0; i < squaresArray.Length; i++) action(squaresArray[i], fieldData.levelSquares[i]);
    }

    private void FindFallPaths()
    {
        foreach (var cell in squaresArray)
        {
            // Pieces that come out of a teleport are already on the board, so no new pieces enter here.
            if (cell.teleportOrigin != null) cell.isEnterPoint = false;
            cell.SetDirection();
        }
        foreach (var cell in squaresArray) cell.SetEnterSquare(GetEnterPoint(cell));
        enterPoints = squaresArray.Count(static cell => cell.isEnterPoint);
        foreach (var path in FallPathFinder.FindFallPaths(squaresArray))
        {
            for (var order = 0; order < path.Count; order++) path[order].SetFallPath(path, order);
        }
        FallPathFinder.GroupCellsByFallDirection(squaresArray, enterPoints);
    }

    // ---- creating the first pieces

    /// <summary>Creates plain pieces in advance, so that none has to be created during a move.</summary>
    private void PreallocatePlainPieces()
    {
        var cellsWithoutPlainPiece = squaresArray.Count(static cell => !cell.IsNone() && cell.Item is not { currentType: ItemsTypes.NONE });
        // New pieces enter while destroyed pieces are still being animated, so each cell where pieces enter needs an extra piece.
        ObjectPooler.Instance.PreallocateObjects(PieceCatalog.GetTemplateName(ItemsTypes.NONE), cellsWithoutPlainPiece + enterPoints);
    }

    public void GenerateNewItems()
    {
        for (var i = 0; i < squaresArray.Length; i++)
        {
            var cell = squaresArray[i];
            if (cell.Item != null || cell.IsNone() || cell.Mechanic != null || !cell.CanGoInto()) continue;
            if (fieldData.levelSquares[i].item is { } preset) cell.GenItem(false, preset.ItemType, preset.Color, preset);
            else cell.GenItem(falling: false);
        }
    }

    public void RegenItems()
    {
        foreach (var cell in squaresArray)
        {
            if (cell.Item is not { } piece || cell.IsNone() || !cell.CanGoInto() || cell.IsHaveSolidAbove()) continue;
            piece.GenColor(colorGenerator!);
        }
    }

    private void CreateMarmalade()
    {
        foreach (var piece in GetRandomItems(int.MaxValue).FindAll(static piece => !piece.tutorialItem).Take(2))
        {
            // By default, SetType also damages the blocks in the piece's cell. Blocks must stay intact until the level starts.
            piece.SetType(ItemsTypes.MARMALADE, destroyBlock: false);
        }
    }
}
