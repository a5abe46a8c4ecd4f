namespace Tarnvik.Forge;

/// <summary>One game as the table of all levels counts it.</summary>
internal sealed record GameRecord
{
    public const int Never = 9999;

    /// <summary>Moves, or seconds against the clock, until the goals were met.</summary>
    public int Needed { get; set; } = Never;

    public int Moves => MovesOnBoards.Sum();

    /// <summary>With the fireworks of a win.</summary>
    public int Score { get; set; }

    public int Shuffles { get; set; }

    /// <summary>Moves that brought no goal nearer.</summary>
    public int Idle { get; set; }

    /// <summary>The moves on each board, as far as the game came.</summary>
    public List<int> MovesOnBoards { get; } = [];

    /// <summary>What went wrong in the game itself.</summary>
    public List<string> Faults { get; } = [];

    /// <summary>Counts a move that was made on this board.</summary>
    public void Count(int board, bool idle)
    {
        while (MovesOnBoards.Count <= board) MovesOnBoards.Add(0);
        MovesOnBoards[board]++;
        if (idle) Idle++;
    }
}

/// <summary>What many games of one level say about it.</summary>
internal sealed class Report(IEnumerable<GameRecord> games)
{
    /// <summary>The luckiest first.</summary>
    public GameRecord[] Games { get; } = [.. games.OrderBy(static game => game.Needed).ThenBy(static game => game.Moves)];

    /// <summary>The smallest limit that this share of the games would have kept.</summary>
    public int LimitFor(float share) => Games[Math.Clamp((int)MathF.Round(share * Games.Length) - 1, 0, Games.Length - 1)].Needed;

    public float WonWithin(int limit) => ShareOf(game => game.Needed <= limit);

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
    public float Idle => Games.Sum(static game => game.Idle) / (float)Math.Max(1, Games.Sum(static game => game.Moves));

    private float ShareOf(Func<GameRecord, bool> holds) => Games.Count(holds) / (float)Games.Length;
}
