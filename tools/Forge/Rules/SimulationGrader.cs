namespace Tarnvik.Forge;

/// <summary>The player of the forge on the quick rules.</summary>
internal sealed class SimulationGrader() : LevelGrader(SimulatedPlayer.TypicalMistakeRate)
{
    /// <summary>So many moves that are left become points, each about so many in a level of one colour.</summary>
    private const int MaxLeftoverMoves = 5, PointsPerLeftoverMove = 1750;

    protected override Func<int, GameRecord> CreateGameRunner(LevelData level, int exactly)
    {
        var grounds = SimulatedLevel.CreateLayouts(level);
        return seed => PlayGame(level, new SimulatedLevel(level, grounds, (ulong)seed), CreatePlayer(seed), exactly);
    }

    private static GameRecord PlayGame(LevelData level, SimulatedLevel game, SimulatedPlayer player, int exactly)
    {
        var (record, seconds) = (new GameRecord(), 0f);
        game.ShuffleIfBlocked();
        record.SetInitialGoals(game.Goals);
        while (!game.IsLost && (exactly > 0 ? game.MoveCount < exactly : game.MoveCount < MaxMoves && !game.IsWon) && player.ChooseMove(game.Board) is { } move)
        {
            // What is won later doesn't help a clock that has run out before.
            seconds = Math.Max(seconds, (game.MoveCount + 1) * SlowSecondsPerMove - game.GrantedSeconds);
            var (board, headway) = (game.BoardIndex, game.Board.Progress);
            game.MakeMove(move.From, move.To);
            var at = level.limitType == LIMIT.TIME ? (int)MathF.Ceiling(seconds) : game.MoveCount;
            record.AddMove(at, board, headway, game.Board, goesOn: game.BoardIndex != board);
        }
        if (game.IsWon) record.NeededLimit = level.limitType == LIMIT.TIME ? (int)MathF.Ceiling(seconds) : game.MoveCount;
        record.Score = game.Score + Math.Clamp(level.limit - record.NeededLimit, 0, MaxLeftoverMoves) * PointsPerLeftoverMove / level.colorLimit;
        record.ShuffleCount = game.ShuffleCount;
        record.EndedByBomb = game.Board.HasBombExploded;
        return record;
    }
}
