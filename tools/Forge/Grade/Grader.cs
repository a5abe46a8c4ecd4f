namespace Tarnvik.Forge;

/// <summary>One game as the table of all levels counts it.</summary>
/// <param name="Needed">Moves, or seconds against the clock, until the goals were met; <see cref="Grader.Never"/> when they never were.</param>
/// <param name="Idle">Moves that brought no goal nearer.</param>
internal readonly record struct GameRecord(int Needed, int Moves, int Score, int Shuffles, int Idle);

/// <summary>What many games of one level say about it.</summary>
internal sealed record Report(int Level, GameRecord[] Games)
{
    /// <summary>The smallest limit that this share of the games would have kept.</summary>
    public int LimitFor(float share) => Games[Math.Clamp((int)MathF.Round(share * Games.Length) - 1, 0, Games.Length - 1)].Needed;

    public float WonWithin(int limit) => Games.Count(game => game.Needed <= limit) / (float)Games.Length;

    /// <summary>How much longer an unlucky game takes than a lucky one.</summary>
    public float Luck => Math.Min(Grader.MostMoves, LimitFor(0.9f)) / (float)Math.Max(1, LimitFor(0.1f));

    public float Shuffles => Games.Sum(static game => game.Shuffles) / (float)Games.Length;
    public float Idle => Games.Sum(static game => game.Idle) / (float)Math.Max(1, Games.Sum(static game => game.Moves));
}

internal static class Grader
{
    public const int Never = 9999;

    /// <summary>No level takes longer, whoever plays it.</summary>
    public const int MostMoves = 90;

    public const int MostSeconds = 300;

    /// <summary>A player under the clock thinks and waits so long for each move.</summary>
    public const float SecondsForMove = 3.5f;

    /// <summary>Plays the level without a limit and sorts the games by what they needed.</summary>
    /// <param name="exactly">Plays just so many moves, whatever is reached: for goals that are set by what can be done.</param>
    public static Report Play(LevelData level, int games, ulong firstSeed, int exactly = 0)
    {
        var grounds = QuickGame.Prepare(level);
        var records = new GameRecord[games];
        for (var i = 0; i < games; i++) records[i] = Play(level, grounds, firstSeed + (ulong)i, exactly);
        return new Report(level.levelNum, [.. records.OrderBy(static game => game.Needed).ThenBy(static game => game.Moves)]);
    }

    private static GameRecord Play(LevelData level, Ground[] grounds, ulong seed, int exactly)
    {
        var game = new QuickGame(level, grounds, seed);
        var player = new DecentPlayer(new RandomStream(seed ^ 0x5DEECE66D));
        game.Begin();
        var (idle, left, most, seconds) = (0, game.Goals.Remaining, exactly > 0 ? exactly : MostMoves, 0f);
        while (!game.IsLost && game.Moves < most && (exactly > 0 || !game.IsWon) && player.Choose(game.Board) is { } move)
        {
            // What is won later doesn't help a clock that has run out before.
            seconds = Math.Max(seconds, (game.Moves + 1) * SecondsForMove - game.Granted);
            game.Play(move.From, move.To);
            if (game.Goals.Remaining == left) idle++;
            left = game.Goals.Remaining;
        }
        var needed = !game.IsWon ? Never : level.limitType == LIMIT.TIME ? (int)MathF.Ceiling(seconds) : game.Moves;
        return new GameRecord(needed, game.Moves, game.Score, game.Shuffles, idle);
    }
}
