namespace Tarnvik.Forge;

/// <summary>
/// Lets a simulated player play a level many times with simplified rules, to measure how difficult the level is. This is much faster than playing the real
/// game.
/// </summary>
internal sealed class SimulationLevelGrader() : LevelGrader(SimulatedPlayer.TypicalMistakeRate)
{
    /// <summary>
    /// How many unused moves earn points after a win, and how many points each of them earns. The points are divided by the number of colours in the level.
    /// </summary>
    private const int MaxRewardedMovesLeft = 5, PointsPerMoveLeft = 1750;

    protected override Func<int, GameRecord> CreateGameRunnerBySeed(LevelData level, int exactMoveCount)
    {
        var layouts = SimulatedLevel.CreateLayouts(level);
        return seed => PlaySimulatedGame(level, new SimulatedLevel(level, layouts, (ulong)seed), CreateSimulatedPlayer(seed), exactMoveCount);
    }

    private static GameRecord PlaySimulatedGame(LevelData level, SimulatedLevel game, SimulatedPlayer player, int exactMoveCount)
    {
        var (record, seconds) = (new GameRecord(), 0f);
        game.ShuffleIfNoMove();
        record.SetInitialGoals(game.Goals);
        while (!game.IsLost && (exactMoveCount > 0 ? game.MoveCount < exactMoveCount : game.MoveCount < MaxMovesPerGame && !game.IsWon)
            && player.ChooseMove(game.Board) is { } move)
        {
            // Keep the highest value so far. If the player gains seconds later, they don't help, because the level is lost as soon as its time has run out.
            seconds = Math.Max(seconds, (game.MoveCount + 1) * SlowPlayerSecondsPerMove - game.BonusSeconds);
            var (boardIndex, progressBefore) = (game.CurrentBoardIndex, game.Board.Progress);
            game.MakeMove(move.From, move.To);
            var usedMovesOrSeconds = level.limitType == LIMIT.TIME ? (int)MathF.Ceiling(seconds) : game.MoveCount;
            record.AddMoveRecord(usedMovesOrSeconds, boardIndex, progressBefore, game.Board, hasEnteredNextBoard: game.CurrentBoardIndex != boardIndex);
        }
        if (game.IsWon) record.MovesOrSecondsToWin = level.limitType == LIMIT.TIME ? (int)MathF.Ceiling(seconds) : game.MoveCount;
        record.Score = game.Score + Math.Clamp(level.limit - record.MovesOrSecondsToWin, 0, MaxRewardedMovesLeft) * PointsPerMoveLeft / level.colorLimit;
        record.ShuffleCount = game.ShuffleCount;
        record.WasLostByBomb = game.Board.HasBombExploded;
        return record;
    }
}
