namespace Tarnvik.Forge;

/// <summary>Shows how difficult a level is, based on many simulated games: for example, how often players win, and how often they get stuck.</summary>
internal sealed class SimulatedGameStatistics(IEnumerable<SimulatedGameRecord> games)
{
    /// <summary>The games, sorted by the number of moves or seconds until the win. Games that weren't won come last.</summary>
    public SimulatedGameRecord[] Games { get; } = [.. games.OrderBy(static game => game.MovesOrSecondsToWin).ThenBy(static game => game.MoveCount)];

    /// <summary>Returns the lowest limit, in moves or seconds, with which the player would have won this share of the games.</summary>
    public int GetLimitForWinRate(float winRate) => Games[Math.Clamp((int)MathF.Round(winRate * Games.Length) - 1, 0, Games.Length - 1)].MovesOrSecondsToWin;

    public float GetWinRate(int allowedMovesOrSeconds) => GetShareOfGames(game => game.MovesOrSecondsToWin <= allowedMovesOrSeconds);

    public float GetTwoStarRate(LevelData level)
    {
        var wonGames = Array.FindAll(Games, game => game.MovesOrSecondsToWin <= level.limit);
        return wonGames.Length == 0 ? 0 : wonGames.Count(game => game.Score >= level.star2) / (float)wonGames.Length;
    }

    /// <summary>
    /// True if slow wins take more than about three times as many moves as fast wins. The slowest and the fastest tenth of the wins are ignored.
    /// </summary>
    public bool DoesWinDependOnLuck
    {
        get
        {
            int[] moves = [.. Games.Where(static game => game.MovesOrSecondsToWin < SimulatedGameRecord.MovesOrSecondsIfNotWon)
                .Select(static game => game.MoveCount)
                .Order()];
            return moves.Length > 0 && moves[moves.Length * 9 / 10] > 3 * moves[moves.Length / 10] + 2;
        }
    }

    public float UnfinishedGameRate =>
        GetShareOfGames(static game =>
            game is { MovesOrSecondsToWin: SimulatedGameRecord.MovesOrSecondsIfNotWon, MoveCount: >= LevelDifficultyGrader.MaxMovesPerGame });

    /// <summary>True if most games have a board that the player finishes after at most one move. Such a board adds nothing to the level.</summary>
    public bool IsBoardOftenWonInOneMove => GetShareOfGames(static game => game.MoveCountsPerBoard.SkipLast(1).Any(static moves => moves <= 1)) > 0.5f;

    public float AverageShuffleCount => Games.Sum(static game => game.BoardShuffleCount) / (float)Games.Length;
    public float NoProgressMoveRate =>
        Games.Sum(static game => game.MoveRecords.Count(static move => move.HasNoGoalProgress)) / (float)Math.Max(1, Games.Sum(static game => game.MoveCount));

    /// <summary>Players get bored after this many moves in a row that achieve nothing.</summary>
    private const int UselessMovesUntilBored = 5;

    /// <summary>Returns the share of games in which several moves in a row achieve nothing. Moves after the limit don't count.</summary>
    public float GetBoredPlayerRate(int allowedMovesOrSeconds) => GetShareOfGames(game =>
    {
        var streakLength = 0;
        return game.MoveRecords.TakeWhile(move => move.UsedMovesOrSeconds <= allowedMovesOrSeconds)
            .Any(move => (streakLength = move.WasUseless ? streakLength + 1 : 0) == UselessMovesUntilBored);
    });

    /// <summary>Returns the share of lost games in which the player was still far from a win at the end. Losses caused by a time bomb don't count.</summary>
    public float GetShareOfLossesFarFromWin(int allowedMovesOrSeconds)
    {
        var lostGames = Array.FindAll(Games, game => game.MovesOrSecondsToWin > allowedMovesOrSeconds && !IsLostByBomb(game, allowedMovesOrSeconds));
        return lostGames.Length == 0
            ? 0
            : lostGames.Count(game => game.MoveRecords.LastOrDefault(move => move.UsedMovesOrSeconds <= allowedMovesOrSeconds).IsFarFromWin)
                / (float)lostGames.Length;
    }

    public float GetShareOfGamesLostToBombs(int allowedMovesOrSeconds) => GetShareOfGames(game => IsLostByBomb(game, allowedMovesOrSeconds));

    private static bool IsLostByBomb(SimulatedGameRecord game, int allowedMovesOrSeconds) =>
        game.WasLostByBomb && game.MoveRecords[^1].UsedMovesOrSeconds <= allowedMovesOrSeconds;

    private float GetShareOfGames(Func<SimulatedGameRecord, bool> condition) => Games.Count(condition) / (float)Games.Length;
}
