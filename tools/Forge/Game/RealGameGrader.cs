namespace Tarnvik.Forge;

/// <summary>The player of the forge in the game itself, with its hand on the pieces.</summary>
/// <param name="hasWon">All levels before: where there is a gift for wins in a row, the level begins with it.</param>
internal sealed class RealGameGrader(float mistakes, bool hasWon = false) : LevelGrader(mistakes)
{
    /// <summary>Under the clock the player looks so long at a board that has come to rest. That takes the board a second on average.</summary>
    private const float ThinkingSeconds = SlowSecondsPerMove - 1;

    /// <summary>The clock is never allowed to come nearer to its end.</summary>
    private const int MinSecondsLeft = 20;

    protected override Func<int, GameRecord> CreateGameRunner(LevelData level, int exactly)
    {
        var (text, grounds) = (LevelText.Write(level), SimulatedLevel.CreateLayouts(level));
        var assets = Assets.Open(AssetMode.NoPictures);
        var wins = hasWon && !LevelLessons.HasLesson(level.levelNum) ? level.levelNum - 1 : 0;
        return seed =>
        {
            using var game = new HeadlessLevel(text, seed, assets, wins);
            return new GameSession(game, level, grounds, CreatePlayer(seed)).Play(exactly);
        };
    }

    /// <summary>One game. It is lent the moves or seconds that it needs beyond its limit, for the limit has a say in how soon fruits come.</summary>
    private sealed class GameSession(HeadlessLevel game, LevelData stored, BoardLayout[] grounds, SimulatedPlayer player)
    {
        /// <summary>So many seconds a board without a move may take to be shuffled or left.</summary>
        private const int MaxWaitSeconds = 30;

        private readonly GameRecord record = new();
        private int lentSeconds, usedSeconds;

        private LevelData Level => game.Manager.levelData!;
        private bool IsTimed => stored.limitType == LIMIT.TIME;

        /// <summary>The goals are met, and the level goes on all the same.</summary>
        private bool AreGoalsMetEarly => Level.WaitForMoveOut() && game.World.Do(Level.IsTotalTargetReached);

        public GameRecord Play(int exactly)
        {
            if (exactly > 0 && game.WaitForMove()) Level.TargetCounters.ForEach(static goal => goal.NotFinishUntilMoveOut = true);
            for (var waits = 0; game.WaitForMove() && (exactly > 0 ? record.MoveCount < exactly : record.MoveCount < MaxMoves && !AreGoalsMetEarly);)
            {
                if (TryMakeMove()) waits = 0;
                else if (++waits > MaxWaitSeconds) break;
                else game.World.Run(1);
            }
            RecordOutcome();
            return record;
        }

        /// <summary>False when nothing can be swapped: the game finds that out by itself.</summary>
        private bool TryMakeMove()
        {
            if (IsTimed) SpendThinkingTime();
            else Level.limit = Math.Max(stored.limit - record.MoveCount, 2);
            var (index, board) = (Level.currentSublevelIndex, ReadBoard());
            if (game.IsDecided || player.ChooseMove(board) is not var (from, to)) return false;

            if (record.MoveCount == 0) record.SetInitialGoals(board.Goals);
            var (start, end, headway) = (board.Layout.PositionOf(from), board.Layout.PositionOf(to), board.Progress);
            if (!game.Swap(start, end)) record.Faults.Add($"{start} to {end} is no move");
            var after = game.WaitForMove() ? ReadBoard() : null;
            record.AddMove(IsTimed ? usedSeconds : record.MoveCount + 1, index, headway, after, goesOn: Level.currentSublevelIndex != index);
            return true;
        }

        private SimulatedBoard ReadBoard() => game.World.Do(() => GameBoardReader.ReadBoard(game.Manager, grounds[Level.currentSublevelIndex]));

        private void SpendThinkingTime()
        {
            var loan = Math.Max(0, MinSecondsLeft - Level.limit);
            Level.limit += loan;
            lentSeconds += loan;
            game.World.Run(ThinkingSeconds);
            // A last marshmallow may still have been on its way. The celebration spends the seconds that are left.
            if (!game.WaitForMove()) return;
            // What is won later doesn't help a clock that has run out before.
            usedSeconds = Math.Max(usedSeconds, stored.limit + lentSeconds - Level.limit + 1);
        }

        private void RecordOutcome()
        {
            if (game.IsWon || AreGoalsMetEarly) record.NeededLimit = IsTimed ? usedSeconds : record.MoveCount;
            if (game.IsWon) game.World.RunUntil(() => game.Manager.IsScoreFinal, 10);
            else if (!game.IsDecided && !(game.WaitForMove() && ReadBoard().HasMove())) record.Faults.Add("the board stands still");
            record.Score = game.Score;
            record.ShuffleCount = game.ShuffleCount;
            record.EndedByBomb = game.Manager.GameStatus == GameState.BombFailed;
            record.Faults.AddRange(game.Errors);
        }
    }
}
