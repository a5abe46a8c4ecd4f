namespace Tarnvik.Forge;

/// <summary>The player of the forge in the game itself, with its hand on the pieces.</summary>
/// <param name="hasWinStreak">All levels before: where there is a gift for wins in a row, the level begins with it.</param>
internal sealed class RealGameGrader(float mistakeRate, bool hasWinStreak = false) : LevelGrader(mistakeRate)
{
    /// <summary>Under the clock the player looks so long at a board that has come to rest. That takes the board a second on average.</summary>
    private const float ThinkingSecondsPerMove = SlowPlayerSecondsPerMove - 1;

    /// <summary>The clock is never allowed to come nearer to its end.</summary>
    private const int MinSecondsLeft = 20;

    protected override Func<int, GameRecord> CreateGameRunnerBySeed(LevelData level, int exactMoveCount)
    {
        var (levelFileText, layouts) = (LevelFileFormat.Write(level), SimulatedLevel.CreateLayouts(level));
        var assets = Assets.Open(AssetMode.NoImages);
        var previousWinStreak = hasWinStreak && !LevelLessons.HasLesson(level.levelNum) ? level.levelNum - 1 : 0;
        return seed =>
        {
            using var game = new HeadlessGame(levelFileText, seed, assets, previousWinStreak);
            return new GameSession(game, level, layouts, CreateSimulatedPlayer(seed)).Play(exactMoveCount);
        };
    }

    /// <summary>One game. It is lent the moves or seconds that it needs beyond its limit, for the limit has a say in how soon fruits come.</summary>
    private sealed class GameSession(HeadlessGame game, LevelData originalLevel, SimulatedBoardLayout[] layouts, SimulatedPlayer player)
    {
        /// <summary>So many seconds a board without a move may take to be shuffled or left.</summary>
        private const int MaxSecondsWithoutMove = 30;

        private readonly GameRecord gameRecord = new();
        private int extraSecondsGranted, usedSeconds;

        private LevelData Level => game.Manager.levelData!;
        private bool IsTimeLimited => originalLevel.limitType == LIMIT.TIME;

        /// <summary>The goals are met, and the level goes on all the same.</summary>
        private bool AreGoalsMetEarly => Level.WaitForMoveOut() && game.World.RunInWorld(Level.IsTotalTargetReached);

        public GameRecord Play(int exactMoveCount)
        {
            if (exactMoveCount > 0 && game.WaitUntilPlayerCanMove()) Level.TargetCounters.ForEach(static goal => goal.NotFinishUntilMoveOut = true);
            for (var secondsWithoutMove = 0; game.WaitUntilPlayerCanMove() && (exactMoveCount > 0 ? gameRecord.MoveCount < exactMoveCount : gameRecord.MoveCount < MaxMovesPerGame && !AreGoalsMetEarly);)
            {
                if (TryMakeMove()) secondsWithoutMove = 0;
                else if (++secondsWithoutMove > MaxSecondsWithoutMove) break;
                else game.World.RunForSeconds(1);
            }
            RecordOutcome();
            return gameRecord;
        }

        /// <summary>False when nothing can be swapped: the game finds that out by itself.</summary>
        private bool TryMakeMove()
        {
            if (IsTimeLimited) SpendThinkingTime();
            else Level.limit = Math.Max(originalLevel.limit - gameRecord.MoveCount, 2);
            var (boardIndex, board) = (Level.currentSublevelIndex, ReadSimulatedBoard());
            if (game.IsWonOrLost || player.ChooseMove(board) is not var (from, to)) return false;

            if (gameRecord.MoveCount == 0) gameRecord.SetInitialGoals(board.Goals);
            var (start, end, progressBefore) = (board.Layout.GetGridPosition(from), board.Layout.GetGridPosition(to), board.Progress);
            if (!game.Swap(start, end)) gameRecord.GameErrors.Add($"{start} to {end} is no move");
            var boardAfter = game.WaitUntilPlayerCanMove() ? ReadSimulatedBoard() : null;
            gameRecord.AddMoveRecord(IsTimeLimited ? usedSeconds : gameRecord.MoveCount + 1, boardIndex, progressBefore, boardAfter, hasEnteredNextBoard: Level.currentSublevelIndex != boardIndex);
            return true;
        }

        private SimulatedBoard ReadSimulatedBoard() => game.World.RunInWorld(() => SimulatedBoardReader.ReadSimulatedBoard(game.Manager, layouts[Level.currentSublevelIndex]));

        private void SpendThinkingTime()
        {
            var extraSeconds = Math.Max(0, MinSecondsLeft - Level.limit);
            Level.limit += extraSeconds;
            extraSecondsGranted += extraSeconds;
            game.World.RunForSeconds(ThinkingSecondsPerMove);
            // A last marshmallow may still have been on its way. The celebration spends the seconds that are left.
            if (!game.WaitUntilPlayerCanMove()) return;
            // What is won later doesn't help a clock that has run out before.
            usedSeconds = Math.Max(usedSeconds, originalLevel.limit + extraSecondsGranted - Level.limit + 1);
        }

        private void RecordOutcome()
        {
            if (game.IsWon || AreGoalsMetEarly) gameRecord.MovesOrSecondsToWin = IsTimeLimited ? usedSeconds : gameRecord.MoveCount;
            if (game.IsWon) game.World.RunUntil(() => game.Manager.IsScoreFinal, 10);
            else if (!game.IsWonOrLost && !(game.WaitUntilPlayerCanMove() && ReadSimulatedBoard().HasPossibleMove())) gameRecord.GameErrors.Add("the board stands still");
            gameRecord.Score = game.Score;
            gameRecord.ShuffleCount = game.BoardShuffleCount;
            gameRecord.IsLostByBomb = game.Manager.GameStatus == GameState.BombFailed;
            gameRecord.GameErrors.AddRange(game.LoggedErrors);
        }
    }
}
