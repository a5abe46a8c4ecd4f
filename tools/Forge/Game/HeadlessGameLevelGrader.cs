namespace Tarnvik.Forge;

/// <summary>Lets a simulated player play a level many times in the real game, to measure how difficult the level is.</summary>
/// <param name="hasWinStreak">True if the player has won all levels before this one. The level may then start with a gift.</param>
internal sealed class HeadlessGameLevelGrader(float mistakeRate, bool hasWinStreak = false) : LevelDifficultyGrader(mistakeRate)
{
    /// <summary>
    /// How long the simulated player thinks before each move in levels with a time limit. The board's animations take about one more second per move.
    /// </summary>
    private const float ThinkingSecondsPerMove = SlowPlayerSecondsPerMove - 1;

    /// <summary>
    /// Simulated games get extra time if fewer seconds than this are left. They continue until the goals are met, to show how much time a win takes.
    /// </summary>
    private const int MinSecondsOnLevelClock = 20;

    protected override Func<int, SimulatedGameRecord> CreateGameRunner(LevelData level, int exactMoveCount)
    {
        var (levelFileText, layouts) = (LevelFileFormat.Write(level), SimulatedLevel.CreateLayouts(level));
        var assets = Assets.Open(AssetLoadingMode.NoImages);
        var previousWinStreak = hasWinStreak && !LevelLessons.HasLesson(level.levelNum) ? level.levelNum - 1 : 0;
        return seed =>
        {
            using var game = new HeadlessGame(levelFileText, seed, assets, previousWinStreak);
            return new LevelPlaythrough(game, level, layouts, CreateSimulatedPlayer(seed)).Play(exactMoveCount);
        };
    }

    /// <summary>
    /// Plays one game until the goals are met, or for an exact number of moves. The game may take more moves or seconds than the level allows.
    /// </summary>
    private sealed class LevelPlaythrough(HeadlessGame game, LevelData originalLevel, SimulatedBoardLayout[] layouts, SimulatedPlayer player)
    {
        /// <summary>
        /// If no move is possible for this long, the player gives up. In the meantime, the game may shuffle the board or open the level's next board.
        /// </summary>
        private const int MaxSecondsWithoutMove = 30;

        private readonly SimulatedGameRecord gameRecord = new();
        private int extraSecondsGranted, usedSeconds;

        private LevelData Level => game.Manager.levelData!;
        private bool IsTimeLimited => originalLevel.limitType == LIMIT.TIME;

        /// <summary>True if the goals are met, but the level continues until its last move.</summary>
        private bool AreGoalsMetWithMovesLeft => Level.WaitForMoveOut() && game.World.RunAsCurrentWorld(Level.IsTotalTargetReached);

        public SimulatedGameRecord Play(int exactMoveCount)
        {
            if (exactMoveCount > 0 && game.WaitUntilPlayerCanMove()) Level.TargetCounters.ForEach(static goal => goal.NotFinishUntilMoveOut = true);
            for (var secondsWithoutMove = 0;
                game.WaitUntilPlayerCanMove()
                    && (exactMoveCount > 0 ? gameRecord.MoveCount < exactMoveCount : gameRecord.MoveCount < MaxMovesPerGame && !AreGoalsMetWithMovesLeft);)
            {
                if (TryMakeMove()) secondsWithoutMove = 0;
                else if (++secondsWithoutMove > MaxSecondsWithoutMove) break;
                else game.World.RunForSeconds(1);
            }
            RecordOutcome();
            return gameRecord;
        }

        /// <summary>
        /// Makes the player's next move. Returns false if no move is possible, because the level is over or the game must first shuffle the board.
        /// </summary>
        private bool TryMakeMove()
        {
            // Reduce the remaining moves as in a real game, because fruit appears sooner when few moves are left. Keep at least two, so that the level doesn't
            // end.
            if (IsTimeLimited) SpendThinkingTime();
            else Level.limit = Math.Max(originalLevel.limit - gameRecord.MoveCount, 2);
            var (boardIndex, board) = (Level.currentSublevelIndex, CreateSimulatedBoard());
            if (game.IsWonOrLost || player.ChooseMove(board) is not var (from, to)) return false;

            if (gameRecord.MoveCount == 0) gameRecord.SetInitialGoals(board.Goals);
            var (start, end, progressBefore) = (board.Layout.GetGridPosition(from), board.Layout.GetGridPosition(to), board.Progress);
            if (!game.Swap(start, end)) gameRecord.GameErrors.Add($"{start} to {end} isn't a valid move");
            var boardAfter = game.WaitUntilPlayerCanMove() ? CreateSimulatedBoard() : null;
            gameRecord.AddMoveRecord(
                IsTimeLimited
                    ? usedSeconds
                    : gameRecord.MoveCount + 1, boardIndex, progressBefore, boardAfter, hasEnteredNextBoard: Level.currentSublevelIndex != boardIndex);
            return true;
        }

        private SimulatedBoard CreateSimulatedBoard() =>
            game.World.RunAsCurrentWorld(() => SimulatedBoardFactory.CreateFromGame(game.Manager, layouts[Level.currentSublevelIndex]));

        private void SpendThinkingTime()
        {
            var extraSeconds = Math.Max(0, MinSecondsOnLevelClock - Level.limit);
            Level.limit += extraSeconds;
            extraSecondsGranted += extraSeconds;
            game.World.RunForSeconds(ThinkingSecondsPerMove);
            // Stop if the level is over. After a win, the game counts the remaining seconds down to zero, so they no longer show the used time.
            if (!game.WaitUntilPlayerCanMove()) return;
            // Level.limit is the remaining time, which grows when the player wins extra seconds. But usedSeconds must not shrink, because in a real game, the
            // time may have run out before.
            usedSeconds = Math.Max(usedSeconds, originalLevel.limit + extraSecondsGranted - Level.limit + 1);
        }

        private void RecordOutcome()
        {
            if (game.IsWon || AreGoalsMetWithMovesLeft) gameRecord.MovesOrSecondsToWin = IsTimeLimited ? usedSeconds : gameRecord.MoveCount;
            if (game.IsWon) game.World.RunUntil(() => game.Manager.IsScoreFinal, 10);
            else if (!game.IsWonOrLost && !(game.WaitUntilPlayerCanMove() && CreateSimulatedBoard().HasPossibleMove()))
                gameRecord.GameErrors.Add("the board offers no moves and isn't shuffled");
            gameRecord.Score = game.Score;
            gameRecord.BoardShuffleCount = game.BoardShuffleCount;
            gameRecord.WasLostByBomb = game.Manager.GameStatus == GameState.BombFailed;
            gameRecord.GameErrors.AddRange(game.LoggedErrors);
        }
    }
}
