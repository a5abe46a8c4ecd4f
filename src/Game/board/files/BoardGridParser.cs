namespace Tarnvik.Board;

/// <summary>Reads the grids of a board from a level file. A grid is a block of text with one character for each cell.</summary>
internal static class BoardGridParser
{
    /// <summary>Thrown if a grid contains a character that isn't allowed there, or has the wrong size.</summary>
    public sealed class InvalidSymbolException(GridPos cell, string message) : FormatException(message)
    {
        public GridPos Cell => cell;
    }

    public static FieldData Parse(IReadOnlyList<(string Heading, string[] Rows)> grids)
    {
        var (rows, cols) = (grids[0].Rows.Length, grids[0].Rows.Max(row => row.Length));
        var board = new FieldData { maxRows = rows, maxCols = cols, layers = 1, levelSquares = new SquareBlocks[rows * cols] };
        for (var i = 0; i < board.levelSquares.Length; i++)
        {
            board.levelSquares[i] = new SquareBlocks { position = (i % cols, i / cols), blocks = [new() { squareType = SquareTypes.EmptySquare }] };
        }

        // Read the grid "cells" first, if there is one: it determines where the board has holes. Without this grid, the other grids determine the holes.
        var hasCellGrid = grids.Any(grid => grid.Heading == "cells");
        foreach (var (heading, grid) in grids.OrderBy(grid => grid.Heading != "cells"))
        {
            for (var row = 0; row < rows; row++)
            {
                if (row >= grid.Length || grid[row].Length != cols)
                    throw new InvalidSymbolException((0, row), $"the grid \"{heading}\" must be {cols} wide and {rows} high");
                for (var col = 0; col < cols; col++) ApplySymbol(board, (col, row), heading, grid[row][col], hasCellGrid && heading != "cells");
            }
        }
        LinkTeleports(board, grids.FirstOrDefault(grid => grid.Heading == "cells").Rows);
        MarkPieceEntryCells(board, []);
        return board;
    }

    /// <summary>Marks the cells where new pieces enter the board. These are the cells into which no pieces fall from another cell.</summary>
    /// <param name="excludedCells">Cells that keep the value that the level file explicitly sets for them.</param>
    public static void MarkPieceEntryCells(FieldData board, HashSet<GridPos> excludedCells)
    {
        var entryCells = FallPaths.FindPieceEntryCells(board).ToHashSet();
        foreach (var square in board.levelSquares)
        {
            if (!excludedCells.Contains(square.position)) square.enterSquare = entryCells.Contains(square.position);
        }
    }

    private static void ApplySymbol(FieldData board, GridPos cell, string heading, char symbol, bool areHolesAlreadySet)
    {
        var square = board[cell];
        if (!square.Exists)
        {
            if (symbol is '#' or '.') return;
            throw new InvalidSymbolException(cell, $"\"{symbol}\" in the grid \"{heading}\" is in a hole of the board");
        }
        if (symbol == '#')
        {
            if (areHolesAlreadySet) throw new InvalidSymbolException(cell, $"the grid \"{heading}\" has a hole where \"cells\" has none");
            square.block = SquareTypes.NONE;
            square.blocks[0].squareType = SquareTypes.NONE;
            return;
        }
        var isKnownSymbol = heading switch
        {
            "cells" => TrySetFallDirection(square, symbol),
            "layer" => TryAddLayers(square, symbol),
            _ => TrySetPresetPiece(square, symbol),
        };
        if (!isKnownSymbol) throw new InvalidSymbolException(cell, $"\"{symbol}\" is unknown in the grid \"{heading}\"");
        board.layers = Math.Max(board.layers, square.blocks.Count);
    }

    private static bool TrySetFallDirection(SquareBlocks square, char symbol)
    {
        if (IsTeleportSymbol(symbol)) return true;
        var symbolIndex = Array.FindIndex(LevelFileFormat.FallDirectionSymbols, symbolIndex => symbolIndex.Symbol == symbol);
        if (symbolIndex < 0) return false;
        square.direction = LevelFileFormat.FallDirectionSymbols[symbolIndex].Direction;
        return true;
    }

    private static bool TryAddLayers(SquareBlocks square, char symbol)
    {
        if (symbol == '.') return true;
        if (!LevelFileFormat.LayerSymbols.TryGetValue(char.ToLowerInvariant(symbol), out var kind)) return false;
        for (var i = char.IsUpper(symbol) ? 2 : 1; i > 0; i--) square.blocks.Add(new SquareTypeLayer { squareType = kind });
        return true;
    }

    private static bool TrySetPresetPiece(SquareBlocks square, char symbol)
    {
        if (symbol == '.') return true;
        if (symbol is >= '0' and <= '5') square.item = new ItemForEditor { Color = symbol - '0' };
        else if (LevelFileFormat.PieceSymbols.TryGetValue(symbol, out var piece))
            square.item = new ItemForEditor { ItemType = piece.Kind, Item = piece.TemplateName };
        else return false;
        return true;
    }

    private static void LinkTeleports(FieldData board, string[]? grid)
    {
        if (grid == null) return;
        var teleportEnds = new Dictionary<char, GridPos>();
        foreach (var cell in FallPaths.GetCellsExceptHoles(board))
        {
            var symbol = grid[cell.Y][cell.X];
            if (IsTeleportSymbol(symbol) && !teleportEnds.TryAdd(symbol, cell)) throw new InvalidSymbolException(cell, $"the teleport {symbol} appears twice");
        }
        foreach (var (symbol, cell) in teleportEnds)
        {
            if (!teleportEnds.TryGetValue(char.IsUpper(symbol) ? char.ToLowerInvariant(symbol) : char.ToUpperInvariant(symbol), out var otherEnd))
                throw new InvalidSymbolException(cell, $"the teleport {symbol} has no other end");
            // A teleport leads from a capital letter to the same lowercase letter. Process each pair once, at its capital letter.
            if (char.IsLower(symbol)) continue;
            board[cell].isEnterTeleport = true;
            board[cell].teleportCoordinatesLinked = otherEnd;
            board[otherEnd].teleportCoordinatesLinkedBack = cell;
        }
    }

    private static bool IsTeleportSymbol(char symbol) => char.IsAsciiLetter(symbol) && symbol is not ('v' or 'V');
}
