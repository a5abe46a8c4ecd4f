using System.Globalization;

namespace Tarnvik.Forge;

/// <summary>Fills a figure with what a sketch draws on it.</summary>
internal sealed class BoardBuilder
{
    private const int DefaultBombTurns = 14;
    private const string DefaultSpawnChance = "0.12";

    private static readonly Dictionary<string, (SquareTypes Kind, int Layers, int Side)> layerKinds = new()
    {
        ["sugar"] = (SquareTypes.SugarSquare, 1, 1), ["sugar2"] = (SquareTypes.SugarSquare, 2, 1), ["jelly"] = (SquareTypes.JellyBlock, 1, 1),
        ["wire"] = (SquareTypes.WireBlock, 1, 1), ["wire2"] = (SquareTypes.WireBlock, 2, 1),
        ["biscuit"] = (SquareTypes.SolidBlock, 1, 1), ["biscuit2"] = (SquareTypes.SolidBlock, 2, 1), ["biscuit3"] = (SquareTypes.SolidBlock, 3, 1),
        ["chocolate"] = (SquareTypes.ThrivingBlock, 1, 1), ["pot"] = (SquareTypes.ChocoSpread, 1, 1), ["iron"] = (SquareTypes.UndestrBlock, 1, 1),
        ["baklava"] = (SquareTypes.BigBlock, 2, 2), ["marshmallow"] = (SquareTypes.Marshmallow, 1, 2),
    };

    private static readonly Dictionary<string, (ItemsTypes Kind, string Template)> pieceKinds = new()
    {
        ["sweet"] = (ItemsTypes.NONE, ""),
        ["cherry"] = (ItemsTypes.INGREDIENT, "Ingredient1"), ["pistachio"] = (ItemsTypes.INGREDIENT, "Ingredient2"),
        ["bomb"] = (ItemsTypes.TimeBomb, ""), ["liquorice"] = (ItemsTypes.SPIRAL, ""),
        ["upright"] = (ItemsTypes.VERTICAL_STRIPED, ""), ["lying"] = (ItemsTypes.HORIZONTAL_STRIPED, ""),
        ["wrapped"] = (ItemsTypes.PACKAGE, ""), ["bear"] = (ItemsTypes.MARMALADE, ""), ["colourbomb"] = (ItemsTypes.MULTICOLOR, ""),
    };

    /// <summary>In the words of a level's file; {0} is the chance.</summary>
    private static readonly Dictionary<string, string> spawnerTexts = new()
    {
        ["cherry"] = "drops=Ingredient cherry", ["pistachio"] = "drops=Ingredient pistachio", ["fruit"] = "drops=Ingredient cherry pistachio",
        ["upright"] = "drops=VERTICAL_STRIPED", ["lying"] = "drops=HORIZONTAL_STRIPED",
        ["striped"] = "drops=VERTICAL_STRIPED or=HORIZONTAL_STRIPED or-chance={0}",
        ["bear"] = "drops=MARMALADE", ["colourbomb"] = "drops=MULTICOLOR", ["liquorice"] = "drops=SpiralBlock", ["bomb"] = "drops=TimeBomb",
    };

    private static readonly Dictionary<string, Action<FieldData, string>> boardOptions = new()
    {
        ["turns"] = static (board, turns) => board.bombTimer = int.Parse(turns, CultureInfo.InvariantCulture),
        ["scrolls"] = static (board, _) => board.scrollLevel = true,
        ["dry"] = static (board, _) => DisableRefill(board),
    };

    private readonly BoardSketch sketch;
    private readonly BoardShape shape;
    private readonly SketchLegend legend;

    /// <summary>What stands where, the lowest first.</summary>
    private readonly List<(SketchItem Thing, GridPos Corner, GridPos Size)> placedItems = [];

    private BoardBuilder(BoardSketch sketch, BoardShape figure)
    {
        this.sketch = sketch;
        this.shape = figure;
        legend = new SketchLegend(sketch.Options.Where(static word => !boardOptions.ContainsKey(word.Split('=')[0])));
    }

    public static FieldData Build(BoardSketch sketch, BoardShapes figures, int level) => new BoardBuilder(sketch, figures[sketch.ShapeName]).Build(level);

    private FieldData Build(int level)
    {
        foreach (var picture in SplitDrawings()) ReadItems(picture);
        var board = shape.CreateBoard([.. placedItems.Select(static one => LevelFileLine(one.Thing, one.Corner, one.Size)).OfType<string>(), .. sketch.ExtraLines], level);
        foreach (var (thing, corner, size) in placedItems) AddToCells(board, thing, corner, size);
        board.layers = board.levelSquares.Max(static square => square.blocks.Count);
        if (placedItems.Exists(static one => one.Thing is { Name: "bomb" } or { Name: "chute", Options: ["bomb", ..] })) board.bombTimer = DefaultBombTurns;
        foreach (var word in sketch.Options.Select(static word => word.Split('='))) boardOptions.GetValueOrDefault(word[0])?.Invoke(board, word[^1]);
        if (Array.Find(board.levelSquares, static square => square.spawners.Count > 0 && !square.enterSquare) is { } idle)
            throw new FormatException($"the chute at {idle.position} stands where no piece enters");
        return board;
    }

    /// <summary>Nothing comes in: the board is played until it is still.</summary>
    private static void DisableRefill(FieldData board)
    {
        board.noRegenLevel = board.switchSublevelNoMatch = true;
        foreach (var square in board.levelSquares) square.enterSquare = false;
    }

    // ---- from signs to things

    private IEnumerable<char[][]> SplitDrawings()
    {
        if (sketch.Rows.Count == 0) yield break;
        if (sketch.Rows.Count != shape.Rows.Length)
        {
            throw new FormatException($"{shape.Name} has {shape.Rows.Length} rows, not {sketch.Rows.Count}");
        }
        for (var i = 0; i < sketch.Rows.Max(static row => row.Length); i++)
        {
            string[] picture = [.. sketch.Rows.Select(row => row.ElementAtOrDefault(i) ?? "")];
            foreach (var (y, row) in picture.Index())
            {
                if (row.Select(IsHole).SequenceEqual(shape.Rows[y].Select(IsHole))) continue;
                throw new FormatException($"row {y} of {shape.Name} is {shape.Rows[y]}, not {row}");
            }
            yield return [.. picture.Select(static row => row.ToCharArray())];
        }
    }

    private static bool IsHole(char sign) => sign == '#';

    private void ReadItems(char[][] picture)
    {
        for (var y = 0; y < picture.Length; y++)
        {
            for (var x = 0; x < picture[y].Length; x++)
            {
                if (!IsHole(picture[y][x])) ReadItems(picture, (x, y));
            }
        }
    }

    /// <summary>Takes what begins at this cell out of the picture. Small things lie on each cell of a large one that shares their sign.</summary>
    private void ReadItems(char[][] picture, GridPos corner)
    {
        var sign = picture[corner.Y][corner.X];
        bool Shows(GridPos cell) => picture.ElementAtOrDefault(cell.Y)?.ElementAtOrDefault(cell.X) == sign;
        var things = legend[sign];
        var size = things.Select(thing => SizeOf(thing, corner, Shows)).Append((1, 1)).MaxBy(static size => size.X * size.Y);
        if (!CellsOfArea(corner, size).All(Shows)) throw new FormatException($"{sign} at {corner} has to be {size.X} wide and {size.Y} high");
        foreach (var thing in things)
        {
            if (SizeOf(thing, corner, Shows) == size) placedItems.Add((thing, corner, size));
            else placedItems.AddRange(CellsOfArea(corner, size).Select(cell => (thing, cell, new GridPos(1, 1))));
        }
        foreach (var cell in CellsOfArea(corner, size)) picture[cell.Y][cell.X] = '.';
    }

    private static GridPos SizeOf(SketchItem thing, GridPos corner, Func<GridPos, bool> shows)
    {
        if (layerKinds.TryGetValue(thing.Name, out var layer)) return (layer.Side, layer.Side);
        if (pieceKinds.ContainsKey(thing.Name) || thing.Name is "chute" or "flow") return (1, 1);
        var definition = MechanicAssets.FindDefinition(thing.Name) ?? throw new FormatException($"there is no {thing.Name}");
        if (definition.mode is not (MechanicMode.Blinds or MechanicMode.CoverGrid or MechanicMode.JarShelf)) return definition.footprint;

        // As wide as its first row, and as high as it stays that wide.
        var (width, height) = (1, 1);
        while (shows(corner + (width, 0))) width++;
        while (CellsOfArea(corner + (0, height), (width, 1)).All(shows)) height++;
        return (width, height);
    }

    private static IEnumerable<GridPos> CellsOfArea(GridPos corner, GridPos size) =>
        Enumerable.Range(0, size.X * size.Y).Select(index => corner + (index % size.X, index / size.X));

    // ---- from things to the board

    /// <summary>The line that a level's file has for a flow, a chute or an object.</summary>
    private static string? LevelFileLine(SketchItem thing, GridPos corner, GridPos size)
    {
        if (layerKinds.ContainsKey(thing.Name) || pieceKinds.ContainsKey(thing.Name)) return null;
        if (thing is { Name: "flow", Options: [var way] }) return $"cell {corner.X},{corner.Y} flow={way}";
        if (thing.Name == "chute")
        {
            var drops = spawnerTexts.GetValueOrDefault(thing.Options.FirstOrDefault() ?? "")
                ?? throw new FormatException($"a chute drops {string.Join(", ", spawnerTexts.Keys)}");
            return $"spawner {corner.X},{corner.Y} chance={{0}} {drops}".Replace("{0}", thing.GetOption("chance") ?? DefaultSpawnChance);
        }
        var resized = size == MechanicAssets.FindDefinition(thing.Name)!.footprint ? "" : $"width={size.X} height={size.Y}";
        return $"mechanic {corner.X},{corner.Y} {thing.Name} {resized} {(thing.IsGoal ? "" : "goal=no")} {string.Join(' ', thing.Options)}";
    }

    private static void AddToCells(FieldData board, SketchItem thing, GridPos corner, GridPos size)
    {
        if (pieceKinds.TryGetValue(thing.Name, out var piece))
        {
            var colour = int.Parse(thing.GetOption("colour") ?? "-1", CultureInfo.InvariantCulture);
            board[corner].item = new ItemForEditor { ItemType = piece.Kind, Item = piece.Template, Color = colour };
        }
        if (!layerKinds.TryGetValue(thing.Name, out var layer)) return;
        foreach (var cell in CellsOfArea(corner, size))
        {
            for (var i = 0; i < layer.Layers; i++)
            {
                board[cell].blocks.Add(new SquareTypeLayer
                {
                    squareType = layer.Kind, size = size, anotherSquare = cell != corner, originalPos = layer.Side > 1 ? corner : default,
                });
            }
        }
    }
}
