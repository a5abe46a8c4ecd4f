namespace Tarnvik.Forge;

/// <summary>
/// Finds cells in the shade of what stands on the board: no stream and no slide leads there, so that they stay empty once
/// their piece has gone, for good or for most of the level.
/// </summary>
internal static class Shade
{
    private const int Games = 60;

    /// <summary>A cell may be empty for a while, until what stands above it has been cleared away.</summary>
    private const float MostEmpty = 0.5f;

    public static IEnumerable<string> Find(LevelData level)
    {
        var grounds = QuickGame.Prepare(level);
        int[][] empty = [.. grounds.Select(static ground => new int[ground.Size])];
        var moves = new int[grounds.Length];
        for (var seed = 1ul; seed <= Games; seed++) Play(level, grounds, seed, empty, moves);
        for (var board = 0; board < grounds.Length; board++)
        {
            if (Contents.IsDry(level.fields[board])) continue;
            GridPos[] cells = [.. grounds[board].Cells.Where(cell => empty[board][cell] > MostEmpty * moves[board]).Select(grounds[board].PlaceOf)];
            if (cells.Length > 0) yield return $"board {board + 1}: no piece reaches {string.Join(" ", cells)}";
        }
    }

    private static void Play(LevelData level, Ground[] grounds, ulong seed, int[][] empty, int[] moves)
    {
        var game = new QuickGame(level, grounds, seed);
        var player = new DecentPlayer(new RandomStream(seed));
        game.Begin();
        while (!game.IsWon && !game.IsLost && game.Moves < Grader.MostMoves && player.Choose(game.Board) is { } move)
        {
            game.Play(move.From, move.To);
            var (now, board) = (game.Board, Array.IndexOf(grounds, game.Board.Ground));
            moves[board]++;
            foreach (var cell in now.Ground.Cells)
            {
                if (now.Pieces[cell] == Piece.None && now.In[cell] && now.Standing[cell] == null) empty[board][cell]++;
            }
        }
    }
}
