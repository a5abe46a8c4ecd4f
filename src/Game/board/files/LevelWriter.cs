/*
 * Writes a level in the line order that LevelReader expects: level values first, then the boards,
 * each with its options, its pictures and its notes. CreateGrids draws the pictures, and the notes
 * are collected separately. Walls, spawners and mechanics go into the notes straight from the
 * board. WriteDifferences then parses the pictures and adds a note for what they lost, so a change
 * to the signs also changes which notes appear.
 */
using System.Text;
using Tarnvik.Mechanics;
using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>Writes a level's file the way a designer would: pictures first, and in words only what they can't show.</summary>
internal static class LevelWriter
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
            text.AppendLine(LevelText.GoalProperties.WriteChanged(goal, new TargetObject()));
        }
        // The words begin with a space, which suits the goal and board lines but has to go where
        // they start a line of their own.
        var rest = LevelText.LevelProperties.WriteChanged(level, new LevelData());
        if (rest.Length > 0) text.AppendLine(rest.TrimStart());
        foreach (var board in level.fields)
        {
            text.AppendLine();
            Write(text, board);
        }
        return text.ToString();
    }

    private static void Write(StringBuilder text, FieldData board)
    {
        // The reader sets layers to the tallest stack if the board line doesn't give it. Using the
        // same height as the default here leaves the option out in that case.
        var plain = new FieldData { layers = Math.Max(1, board.levelSquares.Max(square => square.blocks.Count)) };
        text.Append("board").AppendLine(LevelText.BoardProperties.WriteChanged(board, plain));
        var pictures = CreateGrids(board);
        text.AppendLine(string.Join("  ", pictures.Select(picture => picture.Heading.PadRight(board.maxCols))).TrimEnd());
        for (var row = 0; row < board.maxRows; row++)
        {
            var parts = pictures.Select(picture => picture.Rows[row].PadRight(Math.Max(board.maxCols, picture.Heading.Length)));
            text.AppendLine(string.Join("  ", parts).TrimEnd());
        }

        // The notes are collected apart from the text, so that the blank line is added only if
        // there are any. That line is also what tells the reader that the pictures have ended.
        var notes = new StringBuilder();
        WriteWalls(notes, board);
        foreach (var square in board.levelSquares)
        {
            foreach (var spawner in square.spawners)
                notes.AppendLine($"spawner {FormatCell(square.position)}{LevelText.SpawnerProperties.WriteChanged(spawner, new SingleSpawn { position = square.position })}");
        }
        foreach (var placement in board.mechanics)
        {
            // A mechanic without a definition name gets "-", so that the properties still start at
            // the same word.
            var words = LevelText.MechanicProperties.WriteChanged(placement, new MechanicPlacement());
            notes.AppendLine($"mechanic {placement.column},{placement.row} {placement.definition?.name ?? "-"}{words}");
        }
        WriteDifferences(notes, board, pictures);
        if (notes.Length > 0) text.AppendLine().Append(notes);
    }

    private static string FormatCell(GridPos cell) => $"{cell.X},{cell.Y}";

    // ---- pictures

    private static List<(string Heading, string[] Rows)> CreateGrids(FieldData board)
    {
        var pictures = new List<(string, string[])> { ("cells", CreateGrid(board, FlowSigns(board))) };
        // For each cell, this holds the index of the next layer to draw, starting at the first one
        // that HasSign accepts. It is -1 if there is none, and LayerSign then answers with a dot.
        var from = Array.ConvertAll(board.levelSquares, static square => square.blocks.FindIndex(HasSign));
        while (true)
        {
            var picture = CreateGrid(board, square => LayerSign(board, square, from));
            // A picture of dots and holes means that no cell had a layer to show in this pass, so
            // drawing ends without adding it.
            if (picture.All(row => row.All(sign => sign is '.' or '#'))) break;
            pictures.Add(("layer", picture));
        }
        var pieces = CreateGrid(board, PieceSign);
        if (pieces.Any(row => row.Any(sign => sign is not ('.' or '#')))) pictures.Add(("pieces", pieces));
        return pictures;
    }

    private static bool HasSign(SquareTypeLayer layer) => layer.squareType > SquareTypes.EmptySquare && layer.size == (1, 1);

    /// <summary>
    /// Holes become # without a call to sign. The array is filled at once, so LayerSign advances
    /// each cell once per picture and not again when the picture is examined or written.
    /// </summary>
    private static string[] CreateGrid(FieldData board, Func<SquareBlocks, char> sign) =>
        [.. board.levelSquares.Chunk(board.maxCols).Select(row => string.Concat(row.Select(square => square.Exists ? sign(square) : '#')))];

    private static Func<SquareBlocks, char> FlowSigns(FieldData board)
    {
        const string letters = "ABCDEFGHIJKLMNOPQRSTUWXYZ";
        var signs = new Dictionary<GridPos, char>();
        var next = 0;
        foreach (var cell in board.levelSquares)
        {
            var end = cell.teleportCoordinatesLinked;
            if (end == GridPos.None || next == letters.Length || !board.Contains(end)) continue;
            // Both ends must still be free, because one sign per cell is all a picture can hold. A
            // link that fails this test gets no letter pair and is left to the comparison of the
            // cells.
            if (signs.ContainsKey(cell.position) || signs.ContainsKey(end) || end == cell.position) continue;
            signs[cell.position] = letters[next];
            signs[end] = char.ToLowerInvariant(letters[next++]);
        }
        return cell => signs.TryGetValue(cell.position, out var sign) ? sign
            : LevelText.FlowSigns.FirstOrDefault(flow => flow.Way == cell.direction, LevelText.FlowSigns[0]).Sign;
    }

    /// <summary>Takes the next one or two equal layers of the cell; <paramref name="from"/> remembers how far each cell is.</summary>
    private static char LayerSign(FieldData board, SquareBlocks square, int[] from)
    {
        // The ref makes at++ change the array itself. The index is computed from the position, so
        // positions must agree with the order of levelSquares.
        ref var at = ref from[square.position.Y * board.maxCols + square.position.X];
        if (at < 0 || at >= square.blocks.Count || square.blocks[at] != new SquareTypeLayer { squareType = square.blocks[at].squareType }) return '.';
        var layer = square.blocks[at++];
        var sign = LevelText.LayerSigns.FirstOrDefault(pair => pair.Value == layer.squareType).Key;
        // The key is 0 if no entry has this type. The layer is already counted as passed, so a
        // further picture would go on with the one above it.
        if (sign == 0) return '.';
        // Two equal layers are used up together: a stack of five gives a capital in two pictures
        // and a small letter in the third.
        if (at >= square.blocks.Count || square.blocks[at] != layer) return sign;
        at++;
        return char.ToUpperInvariant(sign);
    }

    private static char PieceSign(SquareBlocks square)
    {
        if (square.item is not { } item) return '.';
        // Pieces of type NONE are drawn by colour, so colour 3 becomes the digit 3. Other colours
        // than 0 to 5 get a dot and need a note.
        if (item.ItemType == ItemsTypes.NONE) return item is { Color: >= 0 and <= 5 } ? (char)('0' + item.Color) : '.';
        var sign = LevelText.PieceSigns.FirstOrDefault(pair => pair.Value == (item.ItemType, item.Item)).Key;
        return sign == 0 ? '.' : sign;
    }

    // ---- notes

    private static void WriteWalls(StringBuilder notes, FieldData board)
    {
        for (var side = 0; side < 4; side++)
        {
            // Sides 0 and 1 are followed down a column, sides 2 and 3 along a row.
            var step = new GridPos(side < 2 ? 0 : 1, side < 2 ? 1 : 0);
            // Outside the board no wall stands, which ends a run at the edge and lets the first
            // row or column look back without a special case.
            bool Stands(GridPos cell) => board.Contains(cell) && board[cell].separatorIndexes[side];
            foreach (var square in board.levelSquares)
            {
                if (!Stands(square.position) || Stands(square.position + (-step.X, -step.Y))) continue;
                var length = 1;
                for (var cell = square.position + step; Stands(cell); cell += step) length++;
                notes.AppendLine($"wall {FormatCell(square.position)} {LevelText.SideNames[side]}{(length == 1 ? "" : $" {length}")}");
            }
        }
    }

    /// <summary>Reads the pictures again and writes down what came out otherwise.</summary>
    private static void WriteDifferences(StringBuilder notes, FieldData board, List<(string Heading, string[] Rows)> pictures)
    {
        var read = BoardTextGrids.Parse(pictures);
        // Big blocks come first, because they are also added to the board that was read. Otherwise
        // each cell they cover would get a layers note as well.
        WriteBigBlocks(notes, board, read);
        for (var i = 0; i < board.levelSquares.Length; i++)
        {
            var cell = board.levelSquares[i];
            var drawn = read.levelSquares[i];
            // Walls have their own notes, so they mustn't show up again in the comparison of the
            // cells.
            drawn.separatorIndexes = cell.separatorIndexes;
            // A single different layer is enough to write the whole stack, starting with the
            // lowest layer.
            if (!cell.blocks.SequenceEqual(drawn.blocks)) notes.AppendLine($"layers {FormatCell(cell.position)}{string.Concat(cell.blocks.Select(FormatLayer))}");
            if (cell.item is { } item && LevelText.PieceProperties.WriteChanged(item, drawn.item ?? new ItemForEditor()) is var words
                && (words.Length > 0 || drawn.item == null))
                notes.AppendLine($"piece {FormatCell(cell.position)}{words}");
        }

        // The reader opens the mouths only after all notes.
        var mouths = FallPaths.FindEntryCells(board).ToHashSet();
        for (var i = 0; i < board.levelSquares.Length; i++)
        {
            var cell = board.levelSquares[i];
            var drawn = read.levelSquares[i];
            // The drawn cell gets the calculated value, so enterSquare counts as a change only
            // where the board departs from the calculation.
            drawn.enterSquare = mouths.Contains(cell.position);
            if (LevelText.CellProperties.WriteChanged(cell, drawn) is { Length: > 0 } words) notes.AppendLine($"cell {FormatCell(cell.position)}{words}");
        }
    }

    /// <summary>Blocks of several cells that lie right on the ground of all of them.</summary>
    private static void WriteBigBlocks(StringBuilder notes, FieldData board, FieldData read)
    {
        foreach (var square in board.levelSquares)
        {
            if (square.blocks.ElementAtOrDefault(1) is not { anotherSquare: false } big || big.size == (1, 1)
                || big.originalPos != square.position) continue;
            var cells = CellDirectives.Footprint(big.size).Select(step => square.position + step).ToList();
            var rest = big with { anotherSquare = true };
            // Each covered cell must hold the same layer at index 1, differing only in
            // anotherSquare. If one is outside the board or holds something else, no big note is
            // written and the layers notes have to describe the block.
            if (!cells.All(cell => board.Contains(cell) && board[cell].blocks.ElementAtOrDefault(1) == (cell == square.position ? big : rest)))
            {
                continue;
            }
            notes.AppendLine($"big {FormatCell(square.position)} {big.squareType} {big.size.X}x{big.size.Y}{(big.rotate ? " turned" : "")}");
            // Inserting at index 1 moves the small layers from the pictures above the block, which
            // gives the order of the real stack.
            foreach (var cell in cells) read[cell].blocks.Insert(1, board[cell].blocks[1]);
        }
    }

    /// <summary>
    /// The colons keep a layer and its properties together as one word, since the reader splits
    /// notes at white space.
    /// </summary>
    private static string FormatLayer(SquareTypeLayer layer) =>
        $" {layer.squareType}{LevelText.LayerProperties.WriteChanged(layer, new SquareTypeLayer()).Replace(' ', ':')}";
}
