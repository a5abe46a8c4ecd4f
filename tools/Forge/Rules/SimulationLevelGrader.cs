namespace Tarnvik.Forge;

/// <summary>Measures how difficult a level is by playing it many times with simplified rules. This is much faster than the real game.</summary>
internal sealed class SimulationLevelGrader() : LevelDifficultyGrader(SimulatedPlayer.TypicalMistakeRate)
{
    /// <summary>
    /// Each unused move earns PointsPerUnusedMove, divided by the number of colours in the level. Only MaxRewardedUnusedMoves moves are rewarded.
    /// In a level with a time limit, unused seconds count instead of moves.
    /// </summary>
    private const int MaxRewardedUnusedMoves = 5, PointsPerUnusedMove = 1750;

    protected override Func<int, SimulatedGameRecord> CreateGameRunner(LevelData level, int exactMoveCount)
    {
        var layouts = SimulatedLevel.CreateLayouts(level);
        return seed => PlaySimulatedGame(level, new SimulatedLevel(level, layouts, (ulong)seed), CreateSimulatedPlayer(seed), exactMoveCount);
    }

    private static SimulatedGameRecord PlaySimulatedGame(LevelData level, SimulatedLevel game, SimulatedPlayer player, int exactMoveCount)
    {
        var (record, seconds) = (new SimulatedGameRecord(), 0f);
        game.ShuffleIfNoMove();
        record.SetInitialGoals(game.Goals);
        while (!game.IsLost && (exactMoveCount > 0 ? game.MovesMade < exactMoveCount : game.MovesMade < MaxMovesPerGame && !game.IsWon)
            && player.ChooseMove(game.Board) is { } move)
        {
            // Calculate the time limit that a slow player needs for all moves up to this one. Bonus seconds lower the limit, but the earlier moves must remain
            // possible.
            seconds = Math.Max(seconds, (game.MovesMade + 1) * SlowPlayerSecondsPerMove - game.BonusSeconds);
            var (boardIndex, progressBefore) = (game.CurrentBoardIndex, game.Board.Progress);
            game.MakeMove(move.From, move.To);
            var usedMovesOrSeconds = level.limitType == LIMIT.TIME ? (int)MathF.Ceiling(seconds) : game.MovesMade;
            record.AddMoveRecord(usedMovesOrSeconds, boardIndex, progressBefore, game.Board, hasEnteredNextBoard: game.CurrentBoardIndex != boardIndex);
        }
        if (game.IsWon) record.MovesOrSecondsToWin = level.limitType == LIMIT.TIME ? (int)MathF.Ceiling(seconds) : game.MovesMade;
        record.Score = game.Score + Math.Clamp(level.limit - record.MovesOrSecondsToWin, 0, MaxRewardedUnusedMoves) * PointsPerUnusedMove / level.colorLimit;
        record.BoardShuffleCount = game.ShuffleCount;
        record.WasLostByBomb = game.Board.HasBombExploded;
        return record;
    }
}
