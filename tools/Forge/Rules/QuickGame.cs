namespace Tarnvik.Forge;

/// <summary>One game of a level: its boards one after the other.</summary>
internal sealed class QuickGame
{
    private readonly LevelData level;
    private readonly Ground[] grounds;
    private readonly RandomStream random;

    /// <summary>What the boards before this one brought.</summary>
    private int doneScore, doneGranted;

    public QuickGame(LevelData level, Ground[] grounds, ulong seed)
    {
        this.level = level;
        this.grounds = grounds;
        random = new RandomStream(seed);
        Goals = new QuickGoals(level);
        Board = Open(0);
    }

    public QuickBoard Board { get; private set; }

    /// <summary>Of the board that is played.</summary>
    public int Index { get; private set; }

    public QuickGoals Goals { get; }
    public int Moves { get; private set; }
    public int Score { get; private set; }
    public int Granted { get; private set; }
    public int Shuffles { get; private set; }

    /// <summary>Nothing can be done any more, or a bomb went off.</summary>
    public bool IsLost { get; private set; }

    public bool IsWon { get; private set; }

    public static Ground[] Prepare(LevelData level) => [.. level.fields.Select(static field => new Ground(field))];

    private QuickBoard Open(int next)
    {
        Index = next;
        Goals.GoTo(next);
        var board = new QuickBoard(grounds[next], level, random, Goals) { Move = Moves };
        CountBare(board);
        return board;
    }

    private void CountBare(QuickBoard board)
    {
        if (!Goals.Jelly) return;
        var bare = 0;
        foreach (var cell in board.Ground.Cells)
        {
            if (board.Top(cell) != SquareTypes.UndestrBlock && (board.Standing[cell] != null || !board.Has(cell, SquareTypes.JellyBlock))) bare++;
        }
        Goals.Bare = bare;
    }

    /// <summary>Makes a move and sees what has come of it.</summary>
    public void Play(int from, int to)
    {
        Board.Swap(from, to);
        Moves++;
        Score = doneScore + Board.Score;
        Granted = doneGranted + Board.Granted;
        CountBare(Board);
        Goals.StarsEarned = Score >= level.star3 ? 3 : Score >= level.star2 ? 2 : Score >= level.star1 ? 1 : 0;
        if (Goals.IsMet) IsWon = true;
        else if (Board.Exploded) IsLost = true;
        else if (Index + 1 < grounds.Length && Goals.MayGoOn(Board)) GoOn();
        else if (!Board.HasMove()) Unblock();
    }

    private void GoOn()
    {
        doneScore = Score;
        doneGranted = Granted;
        Board = Open(Index + 1);
        if (!Board.HasMove()) Unblock();
    }

    private void Unblock()
    {
        var field = Board.Ground.Data;
        if (field.noRegenLevel)
        {
            if (field.switchSublevelNoMatch && Index + 1 < grounds.Length) GoOn();
            else IsLost = true;
            return;
        }
        Shuffles++;
        if (!Board.Shuffle()) IsLost = true;
        else Board.Rest();
    }

    /// <summary>A level that begins without a move is shuffled before the player sees it.</summary>
    public void Begin()
    {
        if (!Board.HasMove()) Unblock();
    }
}
