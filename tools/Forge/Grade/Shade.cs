/*
 * Plays a level 60 times with a simulated player and pools, over all games, which cells were seen
 * empty after a move and which of those held a piece again later. Cells with the first mark but
 * not the second are reported. The grounds are prepared once and shared by the games, so a board's
 * index means the same in each.
 */
namespace Tarnvik.Forge;

/// <summary>Finds cells that stay empty for good once their piece has gone, because no stream and no slide leads there.</summary>
internal static class Shade
{
    private const int Games = 60;

    /// <summary>Cells that were emptied in some game and filled again in none, by board.</summary>
    public static IEnumerable<string> Find(LevelData level)
    {
        var grounds = QuickGame.Prepare(level);
        var (emptied, filled) = (Cells(grounds), Cells(grounds));
        for (var seed = 1ul; seed <= Games; seed++) Play(level, grounds, seed, emptied, filled);
        for (var board = 0; board < grounds.Length; board++)
        {
            foreach (var cell in grounds[board].Cells)
            {
                if (emptied[board][cell] && !filled[board][cell]) yield return $"board {board + 1}: no piece reaches {grounds[board].PlaceOf(cell)}";
            }
        }
    }

    private static bool[][] Cells(Ground[] grounds) => [.. grounds.Select(static ground => new bool[ground.Size])];

    /// <summary>
    /// Looks only between moves: a cell that is emptied and refilled within one move leaves no
    /// mark.
    /// </summary>
    private static void Play(LevelData level, Ground[] grounds, ulong seed, bool[][] emptied, bool[][] filled)
    {
        var game = new QuickGame(level, grounds, seed);
        var player = new DecentPlayer(new RandomStream(seed));
        game.Begin();
        var (last, empty) = (game.Board, new HashSet<int>());
        while (!game.IsWon && !game.IsLost && game.Moves < Grader.MostMoves && player.Choose(game.Board) is { } move)
        {
            game.Play(move.From, move.To);
            // Cell numbers belong to one board, so those noted on the previous board mustn't count
            // here.
            if (game.Board != last) empty.Clear();
            last = game.Board;
            var board = Array.IndexOf(grounds, last.Ground);
            foreach (var cell in last.Ground.Cells)
            {
                if (last.Pieces[cell] != Piece.None)
                {
                    // Remove is true only if the cell was empty after an earlier move of this
                    // game.
                    if (empty.Remove(cell)) filled[board][cell] = true;
                }
                else if (last.In[cell] && last.Standing[cell] == null)
                {
                    empty.Add(cell);
                    emptied[board][cell] = true;
                }
            }
        }
    }
}
