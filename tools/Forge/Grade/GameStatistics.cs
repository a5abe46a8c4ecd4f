namespace Tarnvik.Forge;

/// <summary>Shows how difficult a level is, based on many simulated games: for example, how often players win, and how often they get stuck.</summary>
internal sealed class GameStatistics(IEnumerable<GameRecord> games)
{
    /// <summary>The games, sorted by the number of moves or seconds until the win. Games that weren't won come last.</summary>
    public GameRecord[] Games { get; } = [.. games.OrderBy(static game => game.MovesOrSecondsToWin).ThenBy(static game => game.MoveCount)];

    /// <summary>Returns the lowest limit of moves or seconds with which this share of the games would have been won.</summary>
    public int GetLimitForWinRate(float winRate) => Games[Math.Clamp((int)MathF.Round(winRate * Games.Length) - 1, 0, Games.Length - 1)].MovesOrSecondsToWin;

    public float GetWinRate(int movesOrSeconds) => GetShareOfGames(game => game.MovesOrSecondsToWin <= movesOrSeconds);

    /// <summary>Returns the share of wins that earn at least two stars. Only games that are won within the level's limit count.</summary>
    public float GetTwoStarRate(LevelData level)
    {
        var wonGames = Array.FindAll(Games, game => game.MovesOrSecondsToWin <= level.limit);
        return wonGames.Length == 0 ? 0 : wonGames.Count(game => game.Score >= level.star2) / (float)wonGames.Length;
    }

    /// <summary>
    /// True if an unlucky win takes more than three times as many moves as a lucky one. A difference of up to two moves is always allowed, because it hardly
    /// matters.
    /// </summary>
    public bool DoesWinDependOnLuck
    {
        get
        {
            int[] moves = [.. Games.Where(static game => game.MovesOrSecondsToWin < GameRecord.NotWonValue).Select(static game => game.MoveCount)
                .Order()];
            return moves.Length > 0 && moves[moves.Length * 9 / 10] > 3 * moves[moves.Length / 10] + 2;
        }
    }

    /// <summary>The share of games that were still neither won nor lost after <see cref="LevelGrader.MaxMovesPerGame"/> moves.</summary>
    public float UnfinishedGameRate =>
        GetShareOfGames(static game => game is { MovesOrSecondsToWin: GameRecord.NotWonValue, MoveCount: >= LevelGrader.MaxMovesPerGame });

    /// <summary>True if most games have a board that the player finishes after at most one move. Such a board adds nothing to the level.</summary>
    public bool HasTrivialBoard => GetShareOfGames(static game => game.MoveCountsPerBoard.SkipLast(1).Any(static moves => moves <= 1)) > 0.5f;

    public float AverageShuffleCount => Games.Sum(static game => game.ShuffleCount) / (float)Games.Length;
    public float NoProgressMoveRate =>
        Games.Sum(static game => game.MoveRecords.Count(static move => move.HasNoGoalProgress)) / (float)Math.Max(1, Games.Sum(static game => game.MoveCount));

    /// <summary>Players get bored if this number of moves in a row achieves nothing.</summary>
    private const int UselessMovesUntilBored = 5;

    /// <summary>Returns the share of games in which several moves in a row achieve nothing. Moves after the limit don't count.</summary>
    public float GetStuckGameRate(int movesOrSeconds) => GetShareOfGames(game =>
    {
        var streakLength = 0;
        return game.MoveRecords.TakeWhile(move => move.UsedMovesOrSeconds <= movesOrSeconds)
            .Any(move => (streakLength = move.WasUseless ? streakLength + 1 : 0) == UselessMovesUntilBored);
    });

    /// <summary>Returns the share of lost games in which the player was still far from a win at the end. Losses caused by a time bomb don't count.</summary>
    public float GetHopelessLossRate(int movesOrSeconds)
    {
        var lostGames = Array.FindAll(Games, game => game.MovesOrSecondsToWin > movesOrSeconds && !IsLostByBomb(game, movesOrSeconds));
        return lostGames.Length == 0
            ? 0
            : lostGames.Count(game => game.MoveRecords.LastOrDefault(move => move.UsedMovesOrSeconds <= movesOrSeconds).IsFarFromWin) / (float)lostGames.Length;
    }

    /// <summary>Returns the share of games that are lost because a time bomb explodes before the limit is reached.</summary>
    public float GetBombLossRate(int movesOrSeconds) => GetShareOfGames(game => IsLostByBomb(game, movesOrSeconds));

    private static bool IsLostByBomb(GameRecord game, int movesOrSeconds) =>
        game.WasLostByBomb && game.MoveRecords[^1].UsedMovesOrSeconds <= movesOrSeconds;

    private float GetShareOfGames(Func<GameRecord, bool> condition) => Games.Count(condition) / (float)Games.Length;
}
