/*
 * Turns a sketch into a board in two passes. First, Pictures splits the sketch's rows into
 * drawings, and Read collects the things in them in the list drawn, from the lowest to the
 * highest. Then Paint passes the lines from Note to the figure, which creates the board, and Lay
 * adds the pieces and layers, which have no such line. The sketch's settings come last, so that
 * they override defaults. The list belongs to the instance, so each sketch needs a new painter.
 * Mistakes in a sketch are reported as a FormatException.
 */
using System.Globalization;

namespace Tarnvik.Forge;

/// <summary>Fills a figure with what a sketch draws on it.</summary>
internal sealed class BoardPainter
{
    /// <summary>
    /// Applies if the sketch draws a bomb or a chute that drops bombs. A word such as "turns=20"
    /// replaces it.
    /// </summary>
    private const int BombTurns = 14;
    private const string ChuteChance = "0.12";

    /// <summary>
    /// Layers is the number of blocks added to each covered cell, and Side is the width and height
    /// in cells. One baklava covers 2 x 2 cells with 2 blocks each, so it adds 8 blocks.
    /// </summary>
    private static readonly Dictionary<string, (SquareTypes Kind, int Layers, int Side)> layers = new()
    {
        ["sugar"] = (SquareTypes.SugarSquare, 1, 1), ["sugar2"] = (SquareTypes.SugarSquare, 2, 1), ["jelly"] = (SquareTypes.JellyBlock, 1, 1),
        ["wire"] = (SquareTypes.WireBlock, 1, 1), ["wire2"] = (SquareTypes.WireBlock, 2, 1),
        ["biscuit"] = (SquareTypes.SolidBlock, 1, 1), ["biscuit2"] = (SquareTypes.SolidBlock, 2, 1), ["biscuit3"] = (SquareTypes.SolidBlock, 3, 1),
        ["chocolate"] = (SquareTypes.ThrivingBlock, 1, 1), ["pot"] = (SquareTypes.ChocoSpread, 1, 1), ["iron"] = (SquareTypes.UndestrBlock, 1, 1),
        ["baklava"] = (SquareTypes.BigBlock, 2, 2), ["marshmallow"] = (SquareTypes.Marshmallow, 1, 2),
    };

    private static readonly Dictionary<string, (ItemsTypes Kind, string Template)> pieces = new()
    {
        ["sweet"] = (ItemsTypes.NONE, ""),
        ["cherry"] = (ItemsTypes.INGREDIENT, "Ingredient1"), ["pistachio"] = (ItemsTypes.INGREDIENT, "Ingredient2"),
        ["bomb"] = (ItemsTypes.TimeBomb, ""), ["liquorice"] = (ItemsTypes.SPIRAL, ""),
        ["upright"] = (ItemsTypes.VERTICAL_STRIPED, ""), ["lying"] = (ItemsTypes.HORIZONTAL_STRIPED, ""),
        ["wrapped"] = (ItemsTypes.PACKAGE, ""), ["bear"] = (ItemsTypes.MARMALADE, ""), ["colourbomb"] = (ItemsTypes.MULTICOLOR, ""),
    };

    /// <summary>In the words of a level's file; {0} is the chance.</summary>
    private static readonly Dictionary<string, string> chutes = new()
    {
        ["cherry"] = "drops=Ingredient cherry", ["pistachio"] = "drops=Ingredient pistachio", ["fruit"] = "drops=Ingredient cherry pistachio",
        ["upright"] = "drops=VERTICAL_STRIPED", ["lying"] = "drops=HORIZONTAL_STRIPED",
        ["striped"] = "drops=VERTICAL_STRIPED or=HORIZONTAL_STRIPED or-chance={0}",
        ["bear"] = "drops=MARMALADE", ["colourbomb"] = "drops=MULTICOLOR", ["liquorice"] = "drops=SpiralBlock", ["bomb"] = "drops=TimeBomb",
    };

    /// <summary>
    /// The key is the part of a word before "=", and the function gets the part after it. A word
    /// without "=" is passed whole, which "scrolls" and "dry" ignore.
    /// </summary>
    private static readonly Dictionary<string, Action<FieldData, string>> settings = new()
    {
        ["turns"] = static (board, turns) => board.bombTimer = int.Parse(turns, CultureInfo.InvariantCulture),
        ["scrolls"] = static (board, _) => board.scrollLevel = true,
        ["dry"] = static (board, _) => Dry(board),
    };

    private readonly BoardSketch sketch;
    private readonly Figure figure;
    private readonly Legend legend;

    /// <summary>What stands where, the lowest first.</summary>
    private readonly List<(Thing Thing, GridPos Corner, GridPos Size)> drawn = [];

    private BoardPainter(BoardSketch sketch, Figure figure)
    {
        this.sketch = sketch;
        this.figure = figure;
        // Words that are settings, such as "turns=20", are kept out of the legend. The others
        // explain the signs.
        legend = new Legend(sketch.Words.Where(static word => !settings.ContainsKey(word.Split('=')[0])));
    }

    public static FieldData Paint(BoardSketch sketch, Figures figures, int level) => new BoardPainter(sketch, figures[sketch.Figure]).Paint(level);

    private FieldData Paint(int level)
    {
        foreach (var picture in Pictures()) Read(picture);
        // The things must be read by now, because their lines are part of the text that creates
        // the board. OfType drops the nulls that Note returns for pieces and layers.
        var board = figure.Board([.. drawn.Select(static one => Note(one.Thing, one.Corner, one.Size)).OfType<string>(), .. sketch.Notes], level);
        foreach (var (thing, corner, size) in drawn) Lay(board, thing, corner, size);
        // The height of the tallest stack of blocks on a square, so it has to wait until Lay is
        // done.
        board.layers = board.levelSquares.Max(static square => square.blocks.Count);
        if (drawn.Exists(static one => one.Thing is { Name: "bomb" } or { Name: "chute", Words: ["bomb", ..] })) board.bombTimer = BombTurns;
        foreach (var word in sketch.Words.Select(static word => word.Split('='))) settings.GetValueOrDefault(word[0])?.Invoke(board, word[^1]);
        // This check follows the settings because "dry" closes every entry. A dry board with a
        // chute is therefore refused.
        if (Array.Find(board.levelSquares, static square => square.spawners.Count > 0 && !square.enterSquare) is { } idle)
            throw new FormatException($"the chute at {idle.position} stands where no piece enters");
        return board;
    }

    /// <summary>Nothing comes in: the board is played until it is still.</summary>
    private static void Dry(FieldData board)
    {
        board.noRegenLevel = board.switchSublevelNoMatch = true;
        foreach (var square in board.levelSquares) square.enterSquare = false;
    }

    // ---- from signs to things

    private IEnumerable<char[][]> Pictures()
    {
        // A sketch without rows is allowed: the board then gets only the lines in the sketch's
        // Notes.
        if (sketch.Rows.Count == 0) yield break;
        if (sketch.Rows.Count != figure.Rows.Length)
        {
            throw new FormatException($"{figure.Name} has {figure.Rows.Length} rows, not {sketch.Rows.Count}");
        }
        for (var i = 0; i < sketch.Rows.Max(static row => row.Length); i++)
        {
            // Picture i takes entry i of each row. A row with too few entries gives "", which the
            // check below refuses unless the figure's row is empty too.
            string[] picture = [.. sketch.Rows.Select(row => row.ElementAtOrDefault(i) ?? "")];
            foreach (var (y, row) in picture.Index())
            {
                // Only the length and the places of the holes must match: "a#b" fits ".#.", but
                // "ab#" doesn't.
                if (row.Select(IsHole).SequenceEqual(figure.Rows[y].Select(IsHole))) continue;
                throw new FormatException($"row {y} of {figure.Name} is {figure.Rows[y]}, not {row}");
            }
            yield return [.. picture.Select(static row => row.ToCharArray())];
        }
    }

    private static bool IsHole(char sign) => sign == '#';

    /// <summary>
    /// Goes from left to right and from top to bottom, so a thing is met at its upper left cell
    /// first.
    /// </summary>
    private void Read(char[][] picture)
    {
        for (var y = 0; y < picture.Length; y++)
        {
            for (var x = 0; x < picture[y].Length; x++)
            {
                if (!IsHole(picture[y][x])) Read(picture, (x, y));
            }
        }
    }

    /// <summary>Takes what begins at this cell out of the picture. Small things lie on each cell of a large one that shares their sign.</summary>
    private void Read(char[][] picture, GridPos corner)
    {
        var sign = picture[corner.Y][corner.X];
        // A cell outside the picture doesn't show the sign, so measuring a thing stops at the
        // edge.
        bool Shows(GridPos cell) => picture.ElementAtOrDefault(cell.Y)?.ElementAtOrDefault(cell.X) == sign;
        var things = legend[sign];
        // The largest thing sets the area that the sign must fill. The appended 1 x 1 covers signs
        // that stand for no things.
        var size = things.Select(thing => SizeOf(thing, corner, Shows)).Append((1, 1)).MaxBy(static size => size.X * size.Y);
        if (!Footprint(corner, size).All(Shows)) throw new FormatException($"{sign} at {corner} has to be {size.X} wide and {size.Y} high");
        foreach (var thing in things)
        {
            // For a sign that means baklava and sugar, the size is 2 x 2: baklava is added once,
            // and sugar four times, once per cell.
            if (SizeOf(thing, corner, Shows) == size) drawn.Add((thing, corner, size));
            else drawn.AddRange(Footprint(corner, size).Select(cell => (thing, cell, new GridPos(1, 1))));
        }
        // Without this, the next cell of a large thing would be read as the corner of another one.
        foreach (var cell in Footprint(corner, size)) picture[cell.Y][cell.X] = '.';
    }

    /// <summary>
    /// For things of free size, the rows "aaa", "aaa", "a.." give 3 x 2, because the third row is
    /// narrower. Its "a" is then read as a thing of its own. Touching things need different signs,
    /// or they can merge into one.
    /// </summary>
    private static GridPos SizeOf(Thing thing, GridPos corner, Func<GridPos, bool> shows)
    {
        if (layers.TryGetValue(thing.Name, out var layer)) return (layer.Side, layer.Side);
        if (pieces.ContainsKey(thing.Name) || thing.Name is "chute" or "flow") return (1, 1);
        // Unknown names are refused here, during reading, so Note can rely on finding a
        // definition.
        var definition = MechanicAssets.Definition(thing.Name) ?? throw new FormatException($"there is no {thing.Name}");
        if (definition.mode is not (MechanicMode.Blinds or MechanicMode.CoverGrid or MechanicMode.JarShelf)) return definition.footprint;

        // As wide as its first row, and as high as it stays that wide.
        var (width, height) = (1, 1);
        while (shows(corner + (width, 0))) width++;
        while (Footprint(corner + (0, height), (width, 1)).All(shows)) height++;
        return (width, height);
    }

    /// <summary>
    /// Lists the cells row by row: a size of 2 x 2 gives the offsets (0,0), (1,0), (0,1), (1,1).
    /// </summary>
    private static IEnumerable<GridPos> Footprint(GridPos corner, GridPos size) =>
        Enumerable.Range(0, size.X * size.Y).Select(index => corner + (index % size.X, index / size.X));

    // ---- from things to the board

    /// <summary>The line that a level's file has for a flow, a chute or an object.</summary>
    private static string? Note(Thing thing, GridPos corner, GridPos size)
    {
        if (layers.ContainsKey(thing.Name) || pieces.ContainsKey(thing.Name)) return null;
        if (thing is { Name: "flow", Words: [var way] }) return $"cell {corner.X},{corner.Y} flow={way}";
        if (thing.Name == "chute")
        {
            var drops = chutes.GetValueOrDefault(thing.Words.FirstOrDefault() ?? "")
                ?? throw new FormatException($"a chute drops {string.Join(", ", chutes.Keys)}");
            // The doubled braces leave a literal {0}, so Replace fills in the chance here and in
            // the text from chutes. A striped chute at 3,0 without its own chance gets
            // "chance=0.12" and "or-chance=0.12".
            return $"spawner {corner.X},{corner.Y} chance={{0}} {drops}".Replace("{0}", thing.Word("chance") ?? ChuteChance);
        }
        // The size is written only if it differs from the footprint in the definition.
        var resized = size == MechanicAssets.Definition(thing.Name)!.footprint ? "" : $"width={size.X} height={size.Y}";
        return $"mechanic {corner.X},{corner.Y} {thing.Name} {resized} {(thing.IsGoal ? "" : "goal=no")} {string.Join(' ', thing.Words)}";
    }

    /// <summary>
    /// A piece replaces the one already in its cell, while layers are stacked on those added
    /// before. For other things this does nothing, because their line from Note was already given
    /// to the figure.
    /// </summary>
    private static void Lay(FieldData board, Thing thing, GridPos corner, GridPos size)
    {
        if (pieces.TryGetValue(thing.Name, out var piece))
        {
            // A piece without a colour word gets -1.
            var colour = int.Parse(thing.Word("colour") ?? "-1", CultureInfo.InvariantCulture);
            board[corner].item = new ItemForEditor { ItemType = piece.Kind, Item = piece.Template, Color = colour };
        }
        if (!layers.TryGetValue(thing.Name, out var layer)) return;
        foreach (var cell in Footprint(corner, size))
        {
            for (var i = 0; i < layer.Layers; i++)
            {
                // Each covered cell gets its own blocks, which point back to the corner if the
                // thing is large. For baklava at (3,4), the cell (4,5) has anotherSquare set and
                // originalPos (3,4).
                board[cell].blocks.Add(new SquareTypeLayer
                {
                    squareType = layer.Kind, size = size, anotherSquare = cell != corner, originalPos = layer.Side > 1 ? corner : default,
                });
            }
        }
    }
}
