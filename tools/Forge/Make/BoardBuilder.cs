using System.Globalization;

namespace Tarnvik.Forge;

/// <summary>Builds a board from its shape and a text drawing, in which each character shows what is in one cell.</summary>
internal sealed class BoardBuilder
{
    private const int DefaultTurnsUntilBombExplodes = 14;
    private const string DefaultSpawnChance = "0.12";

    private static readonly Dictionary<string, (SquareTypes Kind, int LayerCount, int SideLength)> layersByItemName = new()
    {
        ["sugar"] = (SquareTypes.SugarSquare, 1, 1), ["sugar2"] = (SquareTypes.SugarSquare, 2, 1), ["jelly"] = (SquareTypes.JellyBlock, 1, 1),
        ["wire"] = (SquareTypes.WireBlock, 1, 1), ["wire2"] = (SquareTypes.WireBlock, 2, 1),
        ["biscuit"] = (SquareTypes.SolidBlock, 1, 1), ["biscuit2"] = (SquareTypes.SolidBlock, 2, 1), ["biscuit3"] = (SquareTypes.SolidBlock, 3, 1),
        ["chocolate"] = (SquareTypes.ThrivingBlock, 1, 1), ["pot"] = (SquareTypes.ChocoSpread, 1, 1), ["iron"] = (SquareTypes.UndestrBlock, 1, 1),
        ["baklava"] = (SquareTypes.BigBlock, 2, 2), ["marshmallow"] = (SquareTypes.Marshmallow, 1, 2),
    };

    private static readonly Dictionary<string, (ItemsTypes Kind, string TemplateName)> piecesByItemName = new()
    {
        ["sweet"] = (ItemsTypes.NONE, ""),
        ["cherry"] = (ItemsTypes.INGREDIENT, "Ingredient1"), ["pistachio"] = (ItemsTypes.INGREDIENT, "Ingredient2"),
        ["bomb"] = (ItemsTypes.TimeBomb, ""), ["liquorice"] = (ItemsTypes.SPIRAL, ""),
        ["upright"] = (ItemsTypes.VERTICAL_STRIPED, ""), ["lying"] = (ItemsTypes.HORIZONTAL_STRIPED, ""),
        ["wrapped"] = (ItemsTypes.PACKAGE, ""), ["bear"] = (ItemsTypes.MARMALADE, ""), ["colourbomb"] = (ItemsTypes.MULTICOLOR, ""),
    };

    /// <summary>
    /// For each item, the text in a level file that makes a spawner drop this item. {0} is replaced by the chance of the second kind of piece.
    /// </summary>
    private static readonly Dictionary<string, string> spawnerPropertiesByItemName = new()
    {
        ["cherry"] = "drops=Ingredient cherry", ["pistachio"] = "drops=Ingredient pistachio", ["fruit"] = "drops=Ingredient cherry pistachio",
        ["upright"] = "drops=VERTICAL_STRIPED", ["lying"] = "drops=HORIZONTAL_STRIPED",
        ["striped"] = "drops=VERTICAL_STRIPED or=HORIZONTAL_STRIPED or-chance={0}",
        ["bear"] = "drops=MARMALADE", ["colourbomb"] = "drops=MULTICOLOR", ["liquorice"] = "drops=SpiralBlock", ["bomb"] = "drops=TimeBomb",
    };

    private static readonly Dictionary<string, Action<FieldData, string>> boardOptionSetters = new()
    {
        ["turns"] = static (board, turns) => board.bombTimer = int.Parse(turns, CultureInfo.InvariantCulture),
        ["scrolls"] = static (board, _) => board.scrollLevel = true,
        ["dry"] = static (board, _) => DisableRefill(board),
    };

    private readonly BoardSketch sketch;
    private readonly BoardShape shape;
    private readonly BoardSymbolLegend legend;

    /// <summary>The items in the designer's drawing, each with its upper left cell and its size. Items in the lowest layer come first.</summary>
    private readonly List<(BoardItemDescription Item, GridPos Corner, GridPos Size)> placedItems = [];

    private BoardBuilder(BoardSketch sketch, BoardShape shape)
    {
        this.sketch = sketch;
        this.shape = shape;
        legend = new BoardSymbolLegend(sketch.BoardOptions.Where(static option => !boardOptionSetters.ContainsKey(option.Split('=')[0])));
    }

    public static FieldData Build(BoardSketch sketch, BoardShapeCatalogue shapes, int levelNumber) =>
        new BoardBuilder(sketch, shapes[sketch.ShapeName]).Build(levelNumber);

    private FieldData Build(int levelNumber)
    {
        foreach (var grid in SplitDrawingIntoGrids()) ReadItemsFromGrid(grid);
        var board = shape.CreateEmptyBoard(
            [.. placedItems.Select(static candidate => FormatLevelFileLine(candidate.Item, candidate.Corner, candidate.Size)).OfType<string>(),
                .. sketch.ExtraLevelFileLines], levelNumber);
        foreach (var (item, corner, size) in placedItems) AddItemToCells(board, item, corner, size);
        board.layers = board.levelSquares.Max(static square => square.blocks.Count);
        if (placedItems.Exists(static candidate => candidate.Item is { ItemName: "bomb" } or { ItemName: "chute", ItemOptions: ["bomb", ..] }))
            board.bombTimer = DefaultTurnsUntilBombExplodes;
        foreach (var option in sketch.BoardOptions.Select(static option => option.Split('=')))
            boardOptionSetters.GetValueOrDefault(option[0])?.Invoke(board, option[^1]);
        if (Array.Find(board.levelSquares, static square => square.spawners.Count > 0 && !square.enterSquare) is { } blockedSpawnerCell)
            throw new FormatException($"the chute at {blockedSpawnerCell.position} is at a cell where no pieces enter the board");
        return board;
    }

    /// <summary>Stops new pieces from falling onto the board. When no move is left, the level goes on to its next board, if there is one.</summary>
    private static void DisableRefill(FieldData board)
    {
        board.noRegenLevel = board.switchSublevelNoMatch = true;
        foreach (var square in board.levelSquares) square.enterSquare = false;
    }

    // ---- from the drawing to a list of items

    private IEnumerable<char[][]> SplitDrawingIntoGrids()
    {
        if (sketch.GridRows.Count == 0) yield break;
        if (sketch.GridRows.Count != shape.Rows.Length)
        {
            throw new FormatException($"{shape.Name} has {shape.Rows.Length} rows, not {sketch.GridRows.Count}");
        }
        for (var i = 0; i < sketch.GridRows.Max(static row => row.Length); i++)
        {
            string[] grid = [.. sketch.GridRows.Select(row => row.ElementAtOrDefault(i) ?? "")];
            foreach (var (y, row) in grid.Index())
            {
                if (row.Select(IsHoleSymbol).SequenceEqual(shape.Rows[y].Select(IsHoleSymbol))) continue;
                throw new FormatException($"row {y} of {shape.Name} is {shape.Rows[y]}, not {row}");
            }
            yield return [.. grid.Select(static row => row.ToCharArray())];
        }
    }

    private static bool IsHoleSymbol(char symbol) => symbol == '#';

    private void ReadItemsFromGrid(char[][] grid)
    {
        for (var y = 0; y < grid.Length; y++)
        {
            for (var x = 0; x < grid[y].Length; x++)
            {
                if (!IsHoleSymbol(grid[y][x])) ReadItemsFromGrid(grid, (x, y));
            }
        }
    }

    /// <summary>Reads the items whose upper left corner is this cell, and erases them from the drawing, so that they aren't read again.</summary>
    private void ReadItemsFromGrid(char[][] grid, GridPos corner)
    {
        var symbol = grid[corner.Y][corner.X];
        bool HasItemSymbol(GridPos cell) => grid.ElementAtOrDefault(cell.Y)?.ElementAtOrDefault(cell.X) == symbol;
        var items = legend[symbol];
        var size = items.Select(item => GetItemSize(item, corner, HasItemSymbol)).Append((1, 1)).MaxBy(static size => size.X * size.Y);
        if (!GetCellsOfArea(corner, size).All(HasItemSymbol)) throw new FormatException($"{symbol} at {corner} must be {size.X} wide and {size.Y} high");
        // If one symbol in the drawing stands for a large item and a small one, put the small item on each cell of the large one.
        foreach (var item in items)
        {
            if (GetItemSize(item, corner, HasItemSymbol) == size) placedItems.Add((item, corner, size));
            else placedItems.AddRange(GetCellsOfArea(corner, size).Select(cell => (item, cell, new GridPos(1, 1))));
        }
        foreach (var cell in GetCellsOfArea(corner, size)) grid[cell.Y][cell.X] = '.';
    }

    public static bool IsKnownItem(string name) =>
        layersByItemName.ContainsKey(name) || piecesByItemName.ContainsKey(name) || name is "chute" or "flow"
            || BoardObjectRegistry.FindObjectDefinition(name) != null;

    private static GridPos GetItemSize(BoardItemDescription item, GridPos corner, Func<GridPos, bool> hasItemSymbol)
    {
        if (layersByItemName.TryGetValue(item.ItemName, out var layer)) return (layer.SideLength, layer.SideLength);
        if (piecesByItemName.ContainsKey(item.ItemName) || item.ItemName is "chute" or "flow") return (1, 1);
        var definition = BoardObjectRegistry.FindObjectDefinition(item.ItemName)!;
        if (definition.mode is not (MechanicMode.Blinds or MechanicMode.CoverGrid or MechanicMode.JarShelf)) return definition.footprint;

        // These objects can have any size. Their symbol is repeated in each cell that they cover, so count the columns and rows with this symbol.
        var (width, height) = (1, 1);
        while (hasItemSymbol(corner + (width, 0))) width++;
        while (GetCellsOfArea(corner + (0, height), (width, 1)).All(hasItemSymbol)) height++;
        return (width, height);
    }

    private static IEnumerable<GridPos> GetCellsOfArea(GridPos corner, GridPos size) =>
        Enumerable.Range(0, size.X * size.Y).Select(index => corner + (index % size.X, index / size.X));

    // ---- from the list of items to the board

    /// <summary>Returns the line that describes the item in the level's file. Null for pieces and layers, which have no line of their own.</summary>
    private static string? FormatLevelFileLine(BoardItemDescription item, GridPos corner, GridPos size)
    {
        if (layersByItemName.ContainsKey(item.ItemName) || piecesByItemName.ContainsKey(item.ItemName)) return null;
        if (item is { ItemName: "flow", ItemOptions: [var direction] }) return $"cell {corner.X},{corner.Y} flow={direction}";
        if (item.ItemName == "chute")
        {
            var spawnerProperties = spawnerPropertiesByItemName.GetValueOrDefault(item.ItemOptions.FirstOrDefault() ?? "")
                ?? throw new FormatException($"a chute can only drop {string.Join(", ", spawnerPropertiesByItemName.Keys)}");
            return $"spawner {corner.X},{corner.Y} chance={{0}} {spawnerProperties}".Replace("{0}", item.GetOptionValue("chance") ?? DefaultSpawnChance);
        }
        var sizeProperties = size == BoardObjectRegistry.FindObjectDefinition(item.ItemName)!.footprint ? "" : $"width={size.X} height={size.Y}";
        return $"mechanic {corner.X},{corner.Y} {item.ItemName} {sizeProperties} {(item.CountsAsGoal ? "" : "goal=no")} {string.Join(' ', item.ItemOptions)}";
    }

    private static void AddItemToCells(FieldData board, BoardItemDescription item, GridPos corner, GridPos size)
    {
        if (piecesByItemName.TryGetValue(item.ItemName, out var piece))
        {
            var colour = int.Parse(item.GetOptionValue("colour") ?? "-1", CultureInfo.InvariantCulture);
            board[corner].item = new ItemForEditor { ItemType = piece.Kind, Item = piece.TemplateName, Color = colour };
        }
        if (!layersByItemName.TryGetValue(item.ItemName, out var layer)) return;
        foreach (var cell in GetCellsOfArea(corner, size))
        {
            for (var i = 0; i < layer.LayerCount; i++)
            {
                board[cell].blocks.Add(new SquareTypeLayer
                {
                    squareType = layer.Kind, size = size, anotherSquare = cell != corner, originalPos = layer.SideLength > 1 ? corner : default,
                });
            }
        }
    }
}
