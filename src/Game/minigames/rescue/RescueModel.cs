namespace Tarnvik.Minigames;

public enum RescueState { Ready, Playing, Paused, Won, Lost, Closed }

/// <summary>One step after a swap: matched pieces disappear, and the pieces above them fall.</summary>
/// <param name="source">For each cell, the cell from which its piece fell. Negative numbers stand for new pieces.</param>
public sealed record RescueWave(int[] before, int[] removed, int[] after, int[] source, int energy);

/// <summary>The recorded result of a swap, from which the screen creates the animation.</summary>
/// <param name="shuffled">True if the whole board was filled with new pieces, because no swap could make a match, or because new matches kept forming.</param>
public sealed record RescueTurn(int a, int b, int[] initial, int[] final, IReadOnlyList<RescueWave> waves, bool shuffled)
{
    public bool accepted => waves.Count > 0;
}

/// <summary>The rules and the state of one attempt at the duck rescue. The cells are numbered row by row, from the lower left.</summary>
public sealed class RescueModel
{
    public const int Width = 6, Height = 6, Colors = 4, Count = Width * Height;

    private const int MaxWaves = 24, MaxGenerateAttempts = 128;

    private readonly int[] board = new int[Count];
    private uint random;

    public RescueModel(RescueMission mission, int seed)
    {
        Mission = mission ?? throw new ArgumentException("Missing mission");
        if (mission.Validate() is { } error) throw new ArgumentException(error);
        Remaining = mission.seconds;
        random = seed == 0 ? 0x9E3779B9 : (uint)seed;
        Generate();
    }

    public RescueMission Mission { get; }
    public RescueState State { get; private set; }
    public int Energy { get; private set; }

    /// <summary>The remaining time in seconds.</summary>
    public double Remaining { get; private set; }

    /// <summary>The colour of the piece in each cell, from 0 to 3.</summary>
    public IReadOnlyList<int> Board => board;

    public bool Begin() => ChangeState(RescueState.Ready, RescueState.Playing);
    public bool Pause() => ChangeState(RescueState.Playing, RescueState.Paused);
    public bool Resume() => ChangeState(RescueState.Paused, RescueState.Playing);
    public void Close() => State = RescueState.Closed;

    public void Tick(double seconds)
    {
        if (State != RescueState.Playing || !double.IsFinite(seconds) || seconds < 0) return;
        Remaining = Math.Max(0, Remaining - seconds);
        if (Remaining == 0) State = RescueState.Lost;
    }

    /// <summary>Swaps two pieces if this makes a match, and then removes matches until none is left or the player has won.</summary>
    public RescueTurn TrySwap(int a, int b)
    {
        int[] initial = [.. board];
        if (State != RescueState.Playing || !WouldSwapMatch(a, b)) return new(a, b, initial, [.. board], [], shuffled: false);

        Swap(board, a, b);
        var waves = new List<RescueWave>();
        while (State == RescueState.Playing && waves.Count < MaxWaves && Matches(board) is { Length: > 0 } matched)
        {
            waves.Add(RemoveMatchedPieces(matched, energyBonus: Math.Min(waves.Count, 2)));
        }
        var stuck = State == RescueState.Playing && (Matches(board).Length > 0 || Hint() == null);
        if (stuck) Generate();
        return new(a, b, initial, [.. board], waves, stuck);
    }

    /// <summary>Returns a swap that makes a match, or null if there is none. The search begins at the lower left.</summary>
    public (int A, int B)? Hint()
    {
        for (var cell = 0; cell < Count; cell++)
        {
            if (WouldSwapMatch(cell, cell + 1)) return (cell, cell + 1);
            if (WouldSwapMatch(cell, cell + Width)) return (cell, cell + Width);
        }
        return null;
    }

    /// <summary>Returns a reproducible random number below <paramref name="max"/>. If <paramref name="max"/> is 0, the number has no limit.</summary>
    public uint Next(uint max)
    {
        random ^= random << 13;
        random ^= random >> 17;
        random ^= random << 5;
        return max == 0 ? random : random % max;
    }

    public static bool Adjacent(int a, int b) =>
        a is >= 0 and < Count && b is >= 0 and < Count && Math.Abs(a % Width - b % Width) + Math.Abs(a / Width - b / Width) == 1;

    public static void Swap(int[] board, int a, int b) => (board[a], board[b]) = (board[b], board[a]);

    /// <summary>Returns all cells that are part of a line of at least three equal pieces, in ascending order.</summary>
    public static int[] Matches(int[] board)
    {
        var matched = new SortedSet<int>();
        for (var cell = 0; cell < Count; cell++)
        {
            if (EndsRowMatch(board, cell)) matched.UnionWith([cell - 2, cell - 1, cell]);
            if (EndsColumnMatch(board, cell)) matched.UnionWith([cell - 2 * Width, cell - Width, cell]);
        }
        return [.. matched];
    }

    private static bool EndsRowMatch(int[] board, int cell) =>
        cell % Width >= 2 && board[cell] == board[cell - 1] && board[cell] == board[cell - 2];

    private static bool EndsColumnMatch(int[] board, int cell) =>
        cell / Width >= 2 && board[cell] == board[cell - Width] && board[cell] == board[cell - 2 * Width];

    private bool ChangeState(RescueState from, RescueState to)
    {
        if (State != from) return false;
        State = to;
        return true;
    }

    private bool WouldSwapMatch(int a, int b)
    {
        if (!Adjacent(a, b) || board[a] == board[b]) return false;
        Swap(board, a, b);
        var matches = Matches(board).Length > 0;
        Swap(board, a, b);
        return matches;
    }

    private RescueWave RemoveMatchedPieces(int[] matchedCells, int energyBonus)
    {
        int[] before = [.. board];
        var source = new int[Count];
        for (var column = 0; column < Width; column++)
        {
            var emptyCell = column;
            for (var cell = column; cell < Count; cell += Width)
            {
                if (matchedCells.Contains(cell)) continue;
                board[emptyCell] = before[cell];
                source[emptyCell] = cell;
                emptyCell += Width;
            }
            for (var newPieceNumber = -1; emptyCell < Count; emptyCell += Width)
            {
                board[emptyCell] = (int)Next(Colors);
                source[emptyCell] = newPieceNumber--;
            }
        }
        var energy = Math.Min(Mission.goal - Energy, matchedCells.Length + energyBonus);
        Energy += energy;
        if (Energy == Mission.goal) State = RescueState.Won;
        return new(before, matchedCells, [.. board], source, energy);
    }

    /// <summary>Fills the board with new pieces that contain no match, but allow at least one move that makes a match.</summary>
    private void Generate()
    {
        for (var attempt = 0; attempt < MaxGenerateAttempts; attempt++)
        {
            for (var cell = 0; cell < Count; cell++)
            {
                board[cell] = (int)Next(Colors);
                while (EndsRowMatch(board, cell) || EndsColumnMatch(board, cell)) board[cell] = (board[cell] + 1) % Colors;
            }
            if (Hint() != null) return;
        }
        throw new InvalidOperationException("Could not generate a playable rescue board.");
    }
}
