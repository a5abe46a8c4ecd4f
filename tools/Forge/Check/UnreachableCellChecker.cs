namespace Tarnvik.Forge;

/// <summary>Finds cells that stay empty for most of the level, usually because an obstacle or a hole is above them.</summary>
internal static class UnreachableCellChecker
{
    private const int SimulatedGameCount = 60;

    /// <summary>
    /// A cell may be empty for at most this share of the moves. Some empty time is normal, because an obstacle above the cell can keep pieces out until the
    /// player destroys it.
    /// </summary>
    private const float MaxShareOfMovesWithEmptyCell = 0.5f;

    public static IEnumerable<string> FindUnreachableCells(LevelData level)
    {
        var layouts = SimulatedLevel.CreateLayouts(level);
        int[][] emptyMoveCounts = [.. layouts.Select(static layout => new int[layout.CellArraySize])];
        var moveCounts = new int[layouts.Length];
        for (var seed = 1ul; seed <= SimulatedGameCount; seed++) CountMovesWithEmptyCell(level, layouts, seed, emptyMoveCounts, moveCounts);
        for (var boardIndex = 0; boardIndex < layouts.Length; boardIndex++)
        {
            if (LevelContentInspector.HasNoRefill(level.fields[boardIndex])) continue;
            GridPos[] cells = [.. layouts[boardIndex].ExistingCellIndexes.Where(
                cell => emptyMoveCounts[boardIndex][cell] > MaxShareOfMovesWithEmptyCell * moveCounts[boardIndex]).Select(layouts[boardIndex].GetGridPosition)];
            if (cells.Length > 0) yield return $"board {boardIndex + 1}: pieces can't reach {string.Join(" ", cells)}";
        }
    }

    private static void CountMovesWithEmptyCell(LevelData level, SimulatedBoardLayout[] layouts, ulong seed, int[][] emptyMoveCounts, int[] moveCounts)
    {
        var game = new SimulatedLevel(level, layouts, seed);
        var player = new SimulatedPlayer(new RandomStream(seed));
        game.ShuffleIfNoMove();
        while (!game.IsWon && !game.IsLost && game.MovesMade < LevelDifficultyGrader.MaxMovesPerGame && player.ChooseMove(game.Board) is { } move)
        {
            game.MakeMove(move.From, move.To);
            var (currentBoard, boardIndex) = (game.Board, Array.IndexOf(layouts, game.Board.Layout));
            moveCounts[boardIndex]++;
            foreach (var cell in currentBoard.Layout.ExistingCellIndexes)
            {
                if (currentBoard.Pieces[cell] == PieceKind.None && currentBoard.CanPieceEnter[cell] && currentBoard.TopObjectByCell[cell] == null)
                    emptyMoveCounts[boardIndex][cell]++;
            }
        }
    }
}
