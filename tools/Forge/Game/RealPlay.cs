namespace Tarnvik.Forge;

/// <summary>The same player in the game itself: how many moves a level takes there.</summary>
internal static class RealPlay
{
    /// <summary>Moves until the goals were met; <see cref="Grader.Never"/> when that didn't happen.</summary>
    public static int Play(string text, int seed, List<string>? faults = null)
    {
        using var game = new PlayedGame(text, seed);
        var player = new DecentPlayer(new RandomStream((ulong)seed));
        var grounds = new Dictionary<int, Ground>();
        var moves = 0;
        while (game.AwaitMove() && moves < Grader.MostMoves)
        {
            var level = game.Manager.levelData!;
            // A feast goes on to its last move.
            if (level.WaitForMoveOut() && game.World.Do(level.IsTotalTargetReached)) return moves;

            // Enough for as long as the player goes on.
            level.limit = Grader.MostMoves - moves;
            var before = game.Manager.moveID;
            if (game.World.Do(() => Choose(game.Manager, player, grounds)) is not var (from, to))
            {
                // The game finds out by itself that nothing can be done, and shuffles.
                game.World.Run(1);
                if (++moves >= Grader.MostMoves) faults?.Add("nothing can be done");
                continue;
            }
            game.Swap(from, to);
            game.World.RunUntil(() => game.Manager.moveID > before, 2);
            if (game.Manager.moveID == before) faults?.Add($"{from} to {to} is no move");
            moves++;
        }
        faults?.AddRange(game.Errors);
        if (!game.IsDecided && moves < Grader.MostMoves) faults?.Add("the board never comes to rest");
        return game.Manager.GameStatus is GameState.PreWinAnimations or GameState.Win ? moves : Grader.Never;
    }

    private static (GridPos, GridPos)? Choose(LevelManager manager, DecentPlayer player, Dictionary<int, Ground> grounds)
    {
        var index = manager.levelData!.currentSublevelIndex;
        if (!grounds.TryGetValue(index, out var ground)) grounds[index] = ground = new Ground(manager.levelData.fields[index]);
        return player.Choose(Snapshot.Read(manager, ground)) is { } move ? (ground.PlaceOf(move.From), ground.PlaceOf(move.To)) : null;
    }
}
