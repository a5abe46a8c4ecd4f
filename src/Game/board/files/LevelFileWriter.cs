/*
 * Turns a level into the text of a level file: level values and goals first, then each board after
 * a blank line. A board is drawn as grids with one character per cell, and the lines below them
 * hold what the characters can't show. To find those details, the finished grids are parsed into a
 * second board, which is compared with the real one. Walls, spawners and mechanics are written
 * before that comparison, directly from the board. Properties are written only where they differ
 * from a default object.
 */
using System.Text;
using Tarnvik.Mechanics;
using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>Writes a level in the text format that <see cref="LevelFileFormat"/> describes.</summary>
internal static class LevelFileWriter
{
    public static string Write(LevelData level)
    {
        var text = new StringBuilder();
        text.Append(level.limitType == LIMIT.MOVES ? "moves " : "seconds ").AppendLine($"{level.limit}");
        text.AppendLine($"colours {level.colorLimit}");
        text.AppendLine($"stars {level.star1} {level.star2} {level.star3}");
        foreach (var goal in level.targets)
        {
            text.Append("goal ").Append(goal.targetType).Append(goal.count == 0 ? "" : $" {goal.count}");
            text.AppendLine(LevelFileFormat.GoalPropertySerializer.FormatNonDefaultProperties(goal, new TargetObject()));
        }
        var levelProperties = LevelFileFormat.LevelPropertySerializer.FormatNonDefaultProperties(level, new LevelData());
        if (levelProperties.Length > 0) text.AppendLine(levelProperties.TrimStart());
        foreach (var board in level.fields)
        {
            text.AppendLine();
            Write(text, board);
        }
        return text.ToString();
    }

    private static void Write(StringBuilder text, FieldData board)
    {
        // The default takes the height of the tallest stack, at least 1, so layers counts as
        // changed only if the board has another value. Stacks of 1, 3 and 2 make the default 3.
        // Max throws if the board has no squares.
        var defaultBoard = new FieldData { layers = Math.Max(1, board.levelSquares.Max(square => square.blocks.Count)) };
        text.Append("board").AppendLine(LevelFileFormat.BoardPropertySerializer.FormatNonDefaultProperties(board, defaultBoard));
        var grids = CreateSymbolGrids(board);
        text.AppendLine(string.Join("  ", grids.Select(grid => grid.Heading.PadRight(board.maxCols))).TrimEnd());
        for (var row = 0; row < board.maxRows; row++)
        {
            // Rows are padded to the heading if it is wider than the board, or the columns would
            // drift apart. On a board 3 wide, rows under "cells" take 5 characters.
            var parts = grids.Select(grid => grid.Rows[row].PadRight(Math.Max(board.maxCols, grid.Heading.Length)));
            text.AppendLine(string.Join("  ", parts).TrimEnd());
        }

        var directives = new StringBuilder();
        WriteWalls(directives, board);
        foreach (var square in board.levelSquares)
        {
            // The default spawner gets the square's position, because the line already names the
            // cell and the position would otherwise count as a change.
            foreach (var spawner in square.spawners)
                directives.AppendLine($"spawner {FormatCellPosition(square.position)}{LevelFileFormat.SpawnerPropertySerializer.FormatNonDefaultProperties(spawner, new SingleSpawn { position = square.position })}");
        }
        foreach (var placement in board.mechanics)
        {
            var properties = LevelFileFormat.BoardObjectPropertySerializer.FormatNonDefaultProperties(placement, new MechanicPlacement());
            directives.AppendLine($"mechanic {placement.column},{placement.row} {placement.definition?.name ?? "-"}{properties}");
        }
        WriteDetailsMissingFromGrids(directives, board, grids);
        if (directives.Length > 0) text.AppendLine().Append(directives);
    }

    private static string FormatCellPosition(GridPos cell) => $"{cell.X},{cell.Y}";

    // ---- grids

    private static List<(string Heading, string[] Rows)> CreateSymbolGrids(FieldData board)
    {
        var grids = new List<(string, string[])> { ("cells", CreateSymbolGrid(board, CreateFallDirectionSymbolLookup(board))) };
        // Drawing starts at the first one-cell layer above EmptySquare, or the index is -1 if a
        // cell has none. A stack of EmptySquare, a 2x2 block and a small block starts at 2.
        var nextLayerIndexes = Array.ConvertAll(board.levelSquares, static square => square.blocks.FindIndex(HasLayerSymbol));
        // Each pass moves the indexes on, so later layers end up in later grids. The loop stops at
        // the first grid that shows no layer, and that grid is dropped.
        while (true)
        {
            var grid = CreateSymbolGrid(board, square => GetNextLayerSymbol(board, square, nextLayerIndexes));
            if (grid.All(row => row.All(symbol => symbol is '.' or '#'))) break;
            grids.Add(("layer", grid));
        }
        var pieces = CreateSymbolGrid(board, GetPieceSymbol);
        if (pieces.Any(row => row.Any(symbol => symbol is not ('.' or '#')))) grids.Add(("pieces", pieces));
        return grids;
    }

    private static bool HasLayerSymbol(SquareTypeLayer layer) => layer.squareType > SquareTypes.EmptySquare && layer.size == (1, 1);

    /// <summary>
    /// The squares must lie row by row, since rows are cut off every maxCols squares. The result is
    /// a finished array, so getSymbol runs once per existing square. GetNextLayerSymbol depends on
    /// this, as each call uses up layers.
    /// </summary>
    private static string[] CreateSymbolGrid(FieldData board, Func<SquareBlocks, char> getSymbol) =>
        [.. board.levelSquares.Chunk(board.maxCols).Select(row => string.Concat(row.Select(square => square.Exists ? getSymbol(square) : '#')))];

    private static Func<SquareBlocks, char> CreateFallDirectionSymbolLookup(FieldData board)
    {
        // V is absent, so neither V nor v marks a teleport, and 25 pairs fit at most.
        const string letters = "ABCDEFGHIJKLMNOPQRSTUWXYZ";
        var teleportSymbols = new Dictionary<GridPos, char>();
        var nextLetterIndex = 0;
        foreach (var cell in board.levelSquares)
        {
            var teleportEnd = cell.teleportCoordinatesLinked;
            if (teleportEnd == GridPos.None || nextLetterIndex == letters.Length || !board.Contains(teleportEnd)) continue;
            // A cell has room for one symbol, so a link gets no letters if one of its ends is
            // already marked. If 0,0 leads to 2,3 and 2,3 leads to 4,4, the first link becomes A
            // and a, and the second stays out of the grid.
            if (teleportSymbols.ContainsKey(cell.position) || teleportSymbols.ContainsKey(teleportEnd) || teleportEnd == cell.position) continue;
            teleportSymbols[cell.position] = letters[nextLetterIndex];
            teleportSymbols[teleportEnd] = char.ToLowerInvariant(letters[nextLetterIndex++]);
        }
        // A teleport letter takes the place of the fall direction. A direction without a symbol is
        // drawn as the first entry of FallDirectionSymbols.
        return cell => teleportSymbols.TryGetValue(cell.position, out var symbol) ? symbol
            : LevelFileFormat.FallDirectionSymbols.FirstOrDefault(flow => flow.Direction == cell.direction, LevelFileFormat.FallDirectionSymbols[0]).Symbol;
    }

    /// <summary>Returns the character for the next layer of a cell. A capital letter stands for two equal layers.</summary>
    /// <param name="nextLayerIndexes">For each cell, the index of the layer that comes next.</param>
    private static char GetNextLayerSymbol(FieldData board, SquareBlocks square, int[] nextLayerIndexes)
    {
        // Through the ref, the increments below change the array, so the next grid continues where
        // this one stops.
        ref var layerIndex = ref nextLayerIndexes[square.position.Y * board.maxCols + square.position.X];
        // A layer with anything but its type set can't be drawn. The index stays on it, so the
        // cell shows a dot in the later grids too, and its stack is left to the comparison in
        // WriteDetailsMissingFromGrids.
        if (layerIndex < 0 || layerIndex >= square.blocks.Count
            || square.blocks[layerIndex] != new SquareTypeLayer { squareType = square.blocks[layerIndex].squareType }) return '.';
        var layer = square.blocks[layerIndex++];
        var symbol = LevelFileFormat.LayerSymbols.FirstOrDefault(pair => pair.Value == layer.squareType).Key;
        if (symbol == 0) return '.';
        // Three equal layers give a capital in this grid and a small letter in the next. A layer
        // symbol therefore needs a different capital form, or one layer and two would look the
        // same.
        if (layerIndex >= square.blocks.Count || square.blocks[layerIndex] != layer) return symbol;
        layerIndex++;
        return char.ToUpperInvariant(symbol);
    }

    private static char GetPieceSymbol(SquareBlocks square)
    {
        if (square.item is not { } item) return '.';
        if (item.ItemType == ItemsTypes.NONE) return item is { Color: >= 0 and <= 5 } ? (char)('0' + item.Color) : '.';
        var symbol = LevelFileFormat.PieceSymbols.FirstOrDefault(pair => pair.Value == (item.ItemType, item.Item)).Key;
        return symbol == 0 ? '.' : symbol;
    }

    // ---- lines below the grids

    private static void WriteWalls(StringBuilder directives, FieldData board)
    {
        for (var side = 0; side < 4; side++)
        {
            var wallDirection = new GridPos(side < 2 ? 0 : 1, side < 2 ? 1 : 0);
            bool HasWallAt(GridPos cell) => board.Contains(cell) && board[cell].separatorIndexes[side];
            foreach (var square in board.levelSquares)
            {
                // Only the first cell of a run writes a line. With walls on side 0 of 1,2, 1,3 and
                // 1,4, cell 1,2 writes the length 3, and the others are skipped because the cell
                // before them has the wall too.
                if (!HasWallAt(square.position) || HasWallAt(square.position + (-wallDirection.X, -wallDirection.Y))) continue;
                var length = 1;
                for (var cell = square.position + wallDirection; HasWallAt(cell); cell += wallDirection) length++;
                directives.AppendLine($"wall {FormatCellPosition(square.position)} {LevelFileFormat.CellSideNames[side]}{(length == 1 ? "" : $" {length}")}");
            }
        }
    }

    private static void WriteDetailsMissingFromGrids(StringBuilder directives, FieldData board, List<(string Heading, string[] Rows)> grids)
    {
        // The grids can't express every detail of a board. Read them back, and write a line for each difference from the original board.
        var boardFromGrids = BoardGridParser.Parse(grids);
        // This must run before the loop. It adds the blocks it writes to boardFromGrids, so the
        // loop doesn't report them again as different layers.
        WriteMultiCellBlocks(directives, board, boardFromGrids);
        for (var i = 0; i < board.levelSquares.Length; i++)
        {
            var cell = board.levelSquares[i];
            var cellFromGrids = boardFromGrids.levelSquares[i];
            // The walls are already written, so they are copied here to keep them from counting as
            // a difference of the cell.
            cellFromGrids.separatorIndexes = cell.separatorIndexes;
            if (!cell.blocks.SequenceEqual(cellFromGrids.blocks))
                directives.AppendLine($"layers {FormatCellPosition(cell.position)}{string.Concat(cell.blocks.Select(FormatLayer))}");
            // If the grids show no piece, the line is written even without properties, because
            // nothing else would record that the cell has a piece.
            if (cell.item is { } item
                && LevelFileFormat.PiecePropertySerializer.FormatNonDefaultProperties(item, cellFromGrids.item ?? new ItemForEditor()) is var properties
                && (properties.Length > 0 || cellFromGrids.item == null))
                directives.AppendLine($"piece {FormatCellPosition(cell.position)}{properties}");
        }

        // By default, the game calculates where new pieces enter the board. Write enterSquare only for cells that differ from this calculation.
        var entryCells = FallPaths.FindPieceEntryCells(board).ToHashSet();
        for (var i = 0; i < board.levelSquares.Length; i++)
        {
            var cell = board.levelSquares[i];
            var cellFromGrids = boardFromGrids.levelSquares[i];
            cellFromGrids.enterSquare = entryCells.Contains(cell.position);
            if (LevelFileFormat.CellPropertySerializer.FormatNonDefaultProperties(cell, cellFromGrids) is { Length: > 0 } properties)
                directives.AppendLine($"cell {FormatCellPosition(cell.position)}{properties}");
        }
    }

    /// <summary>Writes a line for each block that covers several cells and has no other layer below it.</summary>
    private static void WriteMultiCellBlocks(StringBuilder directives, FieldData board, FieldData boardFromGrids)
    {
        foreach (var square in board.levelSquares)
        {
            // Index 1 is the layer right above the bottom one. Only the cell where the block
            // starts gets past this test, so a block gets one line and not one per covered cell.
            if (square.blocks.ElementAtOrDefault(1) is not { anotherSquare: false } bigBlock || bigBlock.size == (1, 1)
                || bigBlock.originalPos != square.position) continue;
            var cells = CellDirectiveParser.Footprint(bigBlock.size).Select(step => square.position + step).ToList();
            var coveredCellLayer = bigBlock with { anotherSquare = true };
            if (!cells.All(cell => board.Contains(cell) && board[cell].blocks.ElementAtOrDefault(1) == (cell == square.position ? bigBlock : coveredCellLayer)))
            {
                // A single line can't describe this block. The caller writes its layers cell by cell.
                continue;
            }
            directives.AppendLine($"big {FormatCellPosition(square.position)} {bigBlock.squareType} {bigBlock.size.X}x{bigBlock.size.Y}{(bigBlock.rotate ? " turned" : "")}");
            // Index 1 puts the block below the small layers that were read from the grids, as on
            // the real board.
            foreach (var cell in cells) boardFromGrids[cell].blocks.Insert(1, board[cell].blocks[1]);
        }
    }

    /// <summary>
    /// Spaces separate the layers of a line, so a layer must stay one word: properties written as "
    /// a b" become ":a:b".
    /// </summary>
    private static string FormatLayer(SquareTypeLayer layer) =>
        $" {layer.squareType}{LevelFileFormat.LayerPropertySerializer.FormatNonDefaultProperties(layer, new SquareTypeLayer()).Replace(' ', ':')}";
}
