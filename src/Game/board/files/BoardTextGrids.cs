/*
 * Turns the text pictures of a level into a FieldData. Parse first fills the board with plain
 * cells, then sends each character through SetCell, which picks a reader by the picture's heading.
 * Teleports are linked only after that, because the two ends can stand anywhere in the picture.
 * The entry cells are marked last, from the finished board. Input that doesn't fit ends in an
 * InvalidSignException that carries the cell.
 */
namespace Tarnvik.Board;

/// <summary>The pictures of a board in a level's file.</summary>
internal static class BoardTextGrids
{
    /// <summary>A cell of a picture holds a sign that means nothing there.</summary>
    public sealed class InvalidSignException(GridPos cell, string message) : FormatException(message)
    {
        public GridPos Cell => cell;
    }

    public static FieldData Parse(IReadOnlyList<(string Heading, string[] Rows)> pictures)
    {
        // The first picture in the list sets the size, whatever its heading, so there must be at
        // least one picture with one row.
        var (rows, cols) = (pictures[0].Rows.Length, pictures[0].Rows.Max(row => row.Length));
        var board = new FieldData { maxRows = rows, maxCols = cols, layers = 1, levelSquares = new SquareBlocks[rows * cols] };
        for (var i = 0; i < board.levelSquares.Length; i++)
        {
            // Cells are numbered row by row: with 5 columns, i = 7 is column 2, row 1. The ground
            // at index 0 is what later layers are stacked on.
            board.levelSquares[i] = new SquareBlocks { position = (i % cols, i / cols), blocks = [new() { squareType = SquareTypes.EmptySquare }] };
        }

        // Holes and flows first: the other pictures only fill what they have made.
        var drawn = pictures.Any(picture => picture.Heading == "cells");
        // False sorts before true, so "cells" comes first, and the others keep their order.
        foreach (var (heading, picture) in pictures.OrderBy(picture => picture.Heading != "cells"))
        {
            for (var row = 0; row < rows; row++)
            {
                if (row >= picture.Length || picture[row].Length != cols)
                    throw new InvalidSignException((0, row), $"the picture \"{heading}\" should be {cols} wide and {rows} high here");
                for (var col = 0; col < cols; col++) SetCell(board, (col, row), heading, picture[row][col], drawn && heading != "cells");
            }
        }
        LinkTeleports(board, pictures.FirstOrDefault(picture => picture.Heading == "cells").Rows);
        // No exceptions yet: every cell gets its mark from the board's layout.
        MarkEntryCells(board, []);
        return board;
    }

    /// <summary>New pieces enter wherever nothing flows in, but where the file says otherwise.</summary>
    public static void MarkEntryCells(FieldData board, HashSet<GridPos> except)
    {
        var mouths = FallPaths.FindEntryCells(board).ToHashSet();
        foreach (var square in board.levelSquares)
        {
            // Writes false as well as true, so calling this again after the board has changed
            // replaces outdated marks.
            if (!except.Contains(square.position)) square.enterSquare = mouths.Contains(square.position);
        }
    }

    private static void SetCell(FieldData board, GridPos cell, string heading, char sign, bool holesAreSet)
    {
        var square = board[cell];
        if (!square.Exists)
        {
            // A picture may repeat a hole or leave it blank, but can't put anything into it.
            if (sign is '#' or '.') return;
            throw new InvalidSignException(cell, $"\"{sign}\" in the picture \"{heading}\" lies in a hole");
        }
        if (sign == '#')
        {
            if (holesAreSet) throw new InvalidSignException(cell, $"the picture \"{heading}\" has a hole where \"cells\" has none");
            square.block = SquareTypes.NONE;
            square.blocks[0].squareType = SquareTypes.NONE;
            return;
        }
        // Any heading other than "cells" and "layer" is read as a picture of pieces.
        var known = heading switch
        {
            "cells" => SetFlow(square, sign),
            "layer" => AddLayers(square, sign),
            _ => SetPiece(square, sign),
        };
        if (!known) throw new InvalidSignException(cell, $"\"{sign}\" means nothing in the picture \"{heading}\"");
        board.layers = Math.Max(board.layers, square.blocks.Count);
    }

    private static bool SetFlow(SquareBlocks square, char sign)
    {
        // Accepted without a change: the cell keeps its direction, and LinkTeleports reads the
        // sign again later.
        if (IsTeleportSign(sign)) return true;
        var flow = Array.FindIndex(LevelText.FlowSigns, flow => flow.Sign == sign);
        if (flow < 0) return false;
        square.direction = LevelText.FlowSigns[flow].Way;
        return true;
    }

    private static bool AddLayers(SquareBlocks square, char sign)
    {
        if (sign == '.') return true;
        if (!LevelText.LayerSigns.TryGetValue(char.ToLowerInvariant(sign), out var kind)) return false;
        // A capital letter adds the layer twice. On bare ground that makes 3 blocks, and SetCell
        // then raises board.layers to at least 3.
        for (var i = char.IsUpper(sign) ? 2 : 1; i > 0; i--) square.blocks.Add(new SquareTypeLayer { squareType = kind });
        return true;
    }

    private static bool SetPiece(SquareBlocks square, char sign)
    {
        if (sign == '.') return true;
        if (sign is >= '0' and <= '5') square.item = new ItemForEditor { Color = sign - '0' };
        else if (LevelText.PieceSigns.TryGetValue(sign, out var piece)) square.item = new ItemForEditor { ItemType = piece.Kind, Item = piece.Template };
        else return false;
        return true;
    }

    private static void LinkTeleports(FieldData board, string[]? picture)
    {
        if (picture == null) return;
        var ends = new Dictionary<char, GridPos>();
        foreach (var cell in FallPaths.ExistingCells(board))
        {
            var sign = picture[cell.Y][cell.X];
            if (IsTeleportSign(sign) && !ends.TryAdd(sign, cell)) throw new InvalidSignException(cell, $"the teleport {sign} is there twice");
        }
        foreach (var (sign, cell) in ends)
        {
            // Both cases look for their partner, so a lone "a" is refused just like a lone "A".
            if (!ends.TryGetValue(char.IsUpper(sign) ? char.ToLowerInvariant(sign) : char.ToUpperInvariant(sign), out var other))
                throw new InvalidSignException(cell, $"the teleport {sign} has no other end");
            // With "A" at 1,0 and "a" at 4,5, only 1,0 gets a link onwards, to 4,5. The lowercase
            // end just records where pieces come from.
            if (char.IsLower(sign)) continue;
            board[cell].isEnterTeleport = true;
            board[cell].teleportCoordinatesLinked = other;
            board[other].teleportCoordinatesLinkedBack = cell;
        }
    }

    private static bool IsTeleportSign(char sign) => char.IsAsciiLetter(sign) && sign is not ('v' or 'V');
}
