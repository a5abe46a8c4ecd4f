namespace Tarnvik.Forge;

/// <summary>
/// Finds cells in the shade of what stands on the board: no stream and no slide leads there, so that they stay empty once
/// their piece has gone, for good or for most of the level.
/// </summary>
internal static class UnreachableCells
{
    private const int GameCount = 60;

    /// <summary>A cell may be empty for a while, until what stands above it has been cleared away.</summary>
    private const float MaxEmptyShare = 0.5f;

    public static IEnumerable<string> FindFaults(LevelData level)
    {
        var grounds = SimulatedLevel.CreateLayouts(level);
        int[][] empty = [.. grounds.Select(static ground => new int[ground.ArraySize])];
        var moves = new int[grounds.Length];
        for (var seed = 1ul; seed <= GameCount; seed++) CountEmptyCells(level, grounds, seed, empty, moves);
        for (var board = 0; board < grounds.Length; board++)
        {
            if (LevelContents.HasNoRefill(level.fields[board])) continue;
            GridPos[] cells = [.. grounds[board].Cells.Where(cell => empty[board][cell] > MaxEmptyShare * moves[board]).Select(grounds[board].PositionOf)];
            if (cells.Length > 0) yield return $"board {board + 1}: no piece reaches {string.Join(" ", cells)}";
        }
    }

    private static void CountEmptyCells(LevelData level, BoardLayout[] grounds, ulong seed, int[][] empty, int[] moves)
    {
        var game = new SimulatedLevel(level, grounds, seed);
        var player = new SimulatedPlayer(new RandomStream(seed));
        game.ShuffleIfBlocked();
        while (!game.IsWon && !game.IsLost && game.MoveCount < LevelGrader.MaxMoves && player.ChooseMove(game.Board) is { } move)
        {
            game.MakeMove(move.From, move.To);
            var (now, board) = (game.Board, Array.IndexOf(grounds, game.Board.Layout));
            moves[board]++;
            foreach (var cell in now.Layout.Cells)
            {
                if (now.Pieces[cell] == PieceKind.None && now.AcceptsPiece[cell] && now.TopObjects[cell] == null) empty[board][cell]++;
            }
        }
    }
}
