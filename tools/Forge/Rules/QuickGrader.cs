namespace Tarnvik.Forge;

/// <summary>The player of the forge on the quick rules.</summary>
internal sealed class QuickGrader() : Grader(DecentPlayer.UsualMistakes)
{
    /// <summary>So many moves that are left become points, each about so many in a level of one colour.</summary>
    private const int MostLeftovers = 5, LeftoverPoints = 1750;

    protected override Func<int, GameRecord> GameOf(LevelData level, int exactly)
    {
        var grounds = QuickGame.Prepare(level);
        return seed => Play(level, new QuickGame(level, grounds, (ulong)seed), PlayerOf(seed), exactly);
    }

    private static GameRecord Play(LevelData level, QuickGame game, DecentPlayer player, int exactly)
    {
        var (record, seconds) = (new GameRecord(), 0f);
        game.Begin();
        record.Begin(game.Goals);
        while (!game.IsLost && (exactly > 0 ? game.Moves < exactly : game.Moves < MostMoves && !game.IsWon) && player.Choose(game.Board) is { } move)
        {
            // What is won later doesn't help a clock that has run out before.
            seconds = Math.Max(seconds, (game.Moves + 1) * SlowSecondsForMove - game.Granted);
            var (board, headway) = (game.Index, game.Board.Headway);
            game.Play(move.From, move.To);
            var at = level.limitType == LIMIT.TIME ? (int)MathF.Ceiling(seconds) : game.Moves;
            record.Count(at, board, headway, game.Board, goesOn: game.Index != board);
        }
        if (game.IsWon) record.Needed = level.limitType == LIMIT.TIME ? (int)MathF.Ceiling(seconds) : game.Moves;
        record.Score = game.Score + Math.Clamp(level.limit - record.Needed, 0, MostLeftovers) * LeftoverPoints / level.colorLimit;
        record.Shuffles = game.Shuffles;
        record.Exploded = game.Board.Exploded;
        return record;
    }
}
