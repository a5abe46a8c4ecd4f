namespace Tarnvik.Forge;

/// <summary>What many games of one level say about it.</summary>
internal sealed class GameStatistics(IEnumerable<GameRecord> games)
{
    /// <summary>The luckiest first.</summary>
    public GameRecord[] Games { get; } = [.. games.OrderBy(static game => game.NeededLimit).ThenBy(static game => game.MoveCount)];

    /// <summary>The smallest limit that this share of the games would have kept.</summary>
    public int LimitForWinShare(float share) => Games[Math.Clamp((int)MathF.Round(share * Games.Length) - 1, 0, Games.Length - 1)].NeededLimit;

    public float WinShareWithin(int limit) => ShareOfGames(game => game.NeededLimit <= limit);

    /// <summary>Of the games that the level's limit lets win, the share that earns two stars or three.</summary>
    public float TwoStarShare(LevelData level)
    {
        var won = Array.FindAll(Games, game => game.NeededLimit <= level.limit);
        return won.Length == 0 ? 0 : won.Count(game => game.Score >= level.star2) / (float)won.Length;
    }

    /// <summary>Of the games that reach the goals, an unlucky one takes more than three times the moves of a lucky one, a move or two aside.</summary>
    public bool DependsOnLuck
    {
        get
        {
            int[] moves = [.. Games.Where(static game => game.NeededLimit < GameRecord.NeverWon).Select(static game => game.MoveCount).Order()];
            return moves.Length > 0 && moves[moves.Length * 9 / 10] > 3 * moves[moves.Length / 10] + 2;
        }
    }

    /// <summary>The share of games that are neither won nor lost however long they go on.</summary>
    public float EndlessShare => ShareOfGames(static game => game is { NeededLimit: GameRecord.NeverWon, MoveCount: >= LevelGrader.MaxMoves });

    /// <summary>In most games some board is left after one move: it holds nothing to do.</summary>
    public bool SkipsBoard => ShareOfGames(static game => game.MovesPerBoard.SkipLast(1).Any(static moves => moves <= 1)) > 0.5f;

    public float AverageShuffles => Games.Sum(static game => game.ShuffleCount) / (float)Games.Length;
    public float IdleMoveShare => Games.Sum(static game => game.MoveRecords.Count(static turn => turn.HasNoGoalProgress)) / (float)Math.Max(1, Games.Sum(static game => game.MoveCount));

    /// <summary>So many moves running without headway or a knock are felt as a dead stretch.</summary>
    private const int DeadStretchMoves = 5;

    /// <summary>The share of games that hold a dead stretch before their limit.</summary>
    public float DeadStretchShareWithin(int limit) => ShareOfGames(game =>
    {
        var running = 0;
        return game.MoveRecords.TakeWhile(turn => turn.UsedLimit <= limit).Any(turn => (running = turn.HasAchievedNothing ? running + 1 : 0) == DeadStretchMoves);
    });

    /// <summary>Of the games that the limit ends, the share that was still far from won.</summary>
    public float FarLossShareWithin(int limit)
    {
        var lost = Array.FindAll(Games, game => game.NeededLimit > limit && !ExplodedWithin(game, limit));
        return lost.Length == 0 ? 0 : lost.Count(game => game.MoveRecords.LastOrDefault(turn => turn.UsedLimit <= limit).IsFarFromWin) / (float)lost.Length;
    }

    /// <summary>The share of games that a time bomb ends before the limit does.</summary>
    public float ExplodedWithin(int limit) => ShareOfGames(game => ExplodedWithin(game, limit));

    private static bool ExplodedWithin(GameRecord game, int limit) => game.EndedByBomb && game.MoveRecords[^1].UsedLimit <= limit;

    private float ShareOfGames(Func<GameRecord, bool> holds) => Games.Count(holds) / (float)Games.Length;
}
