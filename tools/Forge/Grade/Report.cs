namespace Tarnvik.Forge;

/// <summary>What many games of one level say about it.</summary>
internal sealed class Report(IEnumerable<GameRecord> games)
{
    /// <summary>The luckiest first.</summary>
    public GameRecord[] Games { get; } = [.. games.OrderBy(static game => game.Needed).ThenBy(static game => game.Moves)];

    /// <summary>The smallest limit that this share of the games would have kept.</summary>
    public int LimitFor(float share) => Games[Math.Clamp((int)MathF.Round(share * Games.Length) - 1, 0, Games.Length - 1)].Needed;

    public float WonWithin(int limit) => ShareOf(game => game.Needed <= limit);

    /// <summary>Of the games that the level's limit lets win, the share that earns two stars or three.</summary>
    public float WithTwoStars(LevelData level)
    {
        var won = Array.FindAll(Games, game => game.Needed <= level.limit);
        return won.Length == 0 ? 0 : won.Count(game => game.Score >= level.star2) / (float)won.Length;
    }

    /// <summary>Of the games that reach the goals, an unlucky one takes more than three times the moves of a lucky one, a move or two aside.</summary>
    public bool IsLuck
    {
        get
        {
            int[] moves = [.. Games.Where(static game => game.Needed < GameRecord.Never).Select(static game => game.Moves).Order()];
            return moves.Length > 0 && moves[moves.Length * 9 / 10] > 3 * moves[moves.Length / 10] + 2;
        }
    }

    /// <summary>The share of games that are neither won nor lost however long they go on.</summary>
    public float Endless => ShareOf(static game => game is { Needed: GameRecord.Never, Moves: >= Grader.MostMoves });

    /// <summary>In most games some board is left after one move: it holds nothing to do.</summary>
    public bool SkipsBoard => ShareOf(static game => game.MovesOnBoards.SkipLast(1).Any(static moves => moves <= 1)) > 0.5f;

    public float Shuffles => Games.Sum(static game => game.Shuffles) / (float)Games.Length;
    public float Idle => Games.Sum(static game => game.Turns.Count(static turn => turn.IsIdle)) / (float)Math.Max(1, Games.Sum(static game => game.Moves));

    /// <summary>So many moves running without headway or a knock are felt as a dead stretch.</summary>
    private const int DeadStretch = 5;

    /// <summary>The share of games that hold a dead stretch before their limit.</summary>
    public float DeadWithin(int limit) => ShareOf(game =>
    {
        var running = 0;
        return game.Turns.TakeWhile(turn => turn.At <= limit).Any(turn => (running = turn.IsBarren ? running + 1 : 0) == DeadStretch);
    });

    /// <summary>Of the games that the limit ends, the share that was still far from won.</summary>
    public float FarWithin(int limit)
    {
        var lost = Array.FindAll(Games, game => game.Needed > limit && !ExplodedWithin(game, limit));
        return lost.Length == 0 ? 0 : lost.Count(game => game.Turns.LastOrDefault(turn => turn.At <= limit).IsFar) / (float)lost.Length;
    }

    /// <summary>The share of games that a time bomb ends before the limit does.</summary>
    public float ExplodedWithin(int limit) => ShareOf(game => ExplodedWithin(game, limit));

    private static bool ExplodedWithin(GameRecord game, int limit) => game.Exploded && game.Turns[^1].At <= limit;

    private float ShareOf(Func<GameRecord, bool> holds) => Games.Count(holds) / (float)Games.Length;
}
