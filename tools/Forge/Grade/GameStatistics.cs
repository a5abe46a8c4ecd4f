namespace Tarnvik.Forge;

/// <summary>What many games of one level say about it.</summary>
internal sealed class GameStatistics(IEnumerable<GameRecord> games)
{
    /// <summary>The luckiest first.</summary>
    public GameRecord[] Games { get; } = [.. games.OrderBy(static game => game.MovesOrSecondsToWin).ThenBy(static game => game.MoveCount)];

    /// <summary>The smallest limit that this share of the games would have kept.</summary>
    public int GetLimitForWinRate(float winRate) => Games[Math.Clamp((int)MathF.Round(winRate * Games.Length) - 1, 0, Games.Length - 1)].MovesOrSecondsToWin;

    public float GetWinRate(int movesOrSeconds) => GetRateOfGames(game => game.MovesOrSecondsToWin <= movesOrSeconds);

    /// <summary>Of the games that the level's limit lets win, the share that earns two stars or three.</summary>
    public float GetTwoStarRate(LevelData level)
    {
        var wonGames = Array.FindAll(Games, game => game.MovesOrSecondsToWin <= level.limit);
        return wonGames.Length == 0 ? 0 : wonGames.Count(game => game.Score >= level.star2) / (float)wonGames.Length;
    }

    /// <summary>Of the games that reach the goals, an unlucky one takes more than three times the moves of a lucky one, a move or two aside.</summary>
    public bool DoesWinDependOnLuck
    {
        get
        {
            int[] moves = [.. Games.Where(static game => game.MovesOrSecondsToWin < GameRecord.NeverWonLimit).Select(static game => game.MoveCount).Order()];
            return moves.Length > 0 && moves[moves.Length * 9 / 10] > 3 * moves[moves.Length / 10] + 2;
        }
    }

    /// <summary>The share of games that are neither won nor lost however long they go on.</summary>
    public float UndecidedGameRate => GetRateOfGames(static game => game is { MovesOrSecondsToWin: GameRecord.NeverWonLimit, MoveCount: >= LevelGrader.MaxMovesPerGame });

    /// <summary>In most games some board is left after one move: it holds nothing to do.</summary>
    public bool IsBoardOftenSkipped => GetRateOfGames(static game => game.MoveCountsPerBoard.SkipLast(1).Any(static moves => moves <= 1)) > 0.5f;

    public float AverageShuffleCount => Games.Sum(static game => game.ShuffleCount) / (float)Games.Length;
    public float NoProgressMoveRate => Games.Sum(static game => game.MoveRecords.Count(static move => move.HasNoGoalProgress)) / (float)Math.Max(1, Games.Sum(static game => game.MoveCount));

    /// <summary>So many moves running without headway or a knock are felt as a dead stretch.</summary>
    private const int UselessStreakLength = 5;

    /// <summary>The share of games that hold a dead stretch before their limit.</summary>
    public float GetUselessStreakRate(int movesOrSeconds) => GetRateOfGames(game =>
    {
        var streakLength = 0;
        return game.MoveRecords.TakeWhile(move => move.UsedMovesOrSeconds <= movesOrSeconds).Any(move => (streakLength = move.WasUseless ? streakLength + 1 : 0) == UselessStreakLength);
    });

    /// <summary>Of the games that the limit ends, the share that was still far from won.</summary>
    public float GetFarFromWinLossRate(int movesOrSeconds)
    {
        var lostGames = Array.FindAll(Games, game => game.MovesOrSecondsToWin > movesOrSeconds && !LostByBombWithin(game, movesOrSeconds));
        return lostGames.Length == 0 ? 0 : lostGames.Count(game => game.MoveRecords.LastOrDefault(move => move.UsedMovesOrSeconds <= movesOrSeconds).IsFarFromWin) / (float)lostGames.Length;
    }

    /// <summary>The share of games that a time bomb ends before the limit does.</summary>
    public float LostByBombWithin(int movesOrSeconds) => GetRateOfGames(game => LostByBombWithin(game, movesOrSeconds));

    private static bool LostByBombWithin(GameRecord game, int movesOrSeconds) => game.IsLostByBomb && game.MoveRecords[^1].UsedMovesOrSeconds <= movesOrSeconds;

    private float GetRateOfGames(Func<GameRecord, bool> condition) => Games.Count(condition) / (float)Games.Length;
}
