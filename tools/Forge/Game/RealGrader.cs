namespace Tarnvik.Forge;

/// <summary>The player of the forge in the game itself, with its hand on the pieces.</summary>
/// <param name="hasWon">All levels before: where there is a gift for wins in a row, the level begins with it.</param>
internal sealed class RealGrader(float mistakes, bool hasWon = false) : Grader(mistakes)
{
    /// <summary>Under the clock the player looks so long at a board that has come to rest. That takes the board a second on average.</summary>
    private const float ThinkingSeconds = SlowSecondsForMove - 1;

    /// <summary>The clock is never allowed to come nearer to its end.</summary>
    private const int SpareSeconds = 20;

    protected override Func<int, GameRecord> GameOf(LevelData level, int exactly)
    {
        var (text, grounds) = (LevelText.Write(level), QuickGame.Prepare(level));
        var assets = Assets.Open(AssetMode.NoPictures);
        var wins = hasWon && !Lessons.IsIn(level.levelNum) ? level.levelNum - 1 : 0;
        return seed =>
        {
            using var game = new PlayedGame(text, seed, assets, wins);
            return new Sitting(game, level, grounds, PlayerOf(seed)).Play(exactly);
        };
    }

    /// <summary>One game. It is lent the moves or seconds that it needs beyond its limit, for the limit has a say in how soon fruits come.</summary>
    private sealed class Sitting(PlayedGame game, LevelData stored, Ground[] grounds, DecentPlayer player)
    {
        /// <summary>So many seconds a board without a move may take to be shuffled or left.</summary>
        private const int MostWaits = 30;

        private readonly GameRecord record = new();
        private int lent, seconds;

        private LevelData Level => game.Manager.levelData!;
        private bool IsTimed => stored.limitType == LIMIT.TIME;

        /// <summary>The goals are met, and the level goes on all the same.</summary>
        private bool IsFeasting => Level.WaitForMoveOut() && game.World.Do(Level.IsTotalTargetReached);

        public GameRecord Play(int exactly)
        {
            if (exactly > 0 && game.AwaitMove()) Level.TargetCounters.ForEach(static goal => goal.NotFinishUntilMoveOut = true);
            for (var waits = 0; game.AwaitMove() && (exactly > 0 ? record.Moves < exactly : record.Moves < MostMoves && !IsFeasting);)
            {
                if (Move()) waits = 0;
                else if (++waits > MostWaits) break;
                else game.World.Run(1);
            }
            Close();
            return record;
        }

        /// <summary>False when nothing can be swapped: the game finds that out by itself.</summary>
        private bool Move()
        {
            if (IsTimed) Think();
            else Level.limit = Math.Max(stored.limit - record.Moves, 2);
            var (index, board) = (Level.currentSublevelIndex, Look());
            if (game.IsDecided || player.Choose(board) is not var (from, to)) return false;

            if (record.Moves == 0) record.Begin(board.Goals);
            var (start, end, headway) = (board.Ground.PlaceOf(from), board.Ground.PlaceOf(to), board.Headway);
            if (!game.Swap(start, end)) record.Faults.Add($"{start} to {end} is no move");
            var after = game.AwaitMove() ? Look() : null;
            record.Count(IsTimed ? seconds : record.Moves + 1, index, headway, after, goesOn: Level.currentSublevelIndex != index);
            return true;
        }

        private QuickBoard Look() => game.World.Do(() => Snapshot.Read(game.Manager, grounds[Level.currentSublevelIndex]));

        private void Think()
        {
            var loan = Math.Max(0, SpareSeconds - Level.limit);
            Level.limit += loan;
            lent += loan;
            game.World.Run(ThinkingSeconds);
            // A last marshmallow may still have been on its way. The celebration spends the seconds that are left.
            if (!game.AwaitMove()) return;
            // What is won later doesn't help a clock that has run out before.
            seconds = Math.Max(seconds, stored.limit + lent - Level.limit + 1);
        }

        private void Close()
        {
            if (game.IsWon || IsFeasting) record.Needed = IsTimed ? seconds : record.Moves;
            if (game.IsWon) game.World.RunUntil(() => game.Manager.IsScoreFinal, 10);
            else if (!game.IsDecided && !(game.AwaitMove() && Look().HasMove())) record.Faults.Add("the board stands still");
            record.Score = game.Score;
            record.Shuffles = game.Shuffles;
            record.Exploded = game.Manager.GameStatus == GameState.BombFailed;
            record.Faults.AddRange(game.Errors);
        }
    }
}
