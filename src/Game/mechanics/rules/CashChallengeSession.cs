namespace Tarnvik.Mechanics;

/// <summary>What one try at a level adds to the current step of the big challenge.</summary>
public sealed partial class CashChallengeSession
{
    /// <summary>The event counts by itself; else the older counts of the level do.</summary>
    public bool Enabled => false;

    public bool Open => false;
    public uint Generation => 0;
    public int FlagStreak => 0;
    public int Count(int step) => 0;

    public void Add(int step, int amount, uint generation)
    {
    }

    public void Begin(LevelManager manager)
    {
    }

    public void Fail()
    {
    }

    public void Win(LevelManager manager)
    {
    }

    public void Discard()
    {
    }
}

/// <summary>Counts collected pieces for the daily and the big challenge.</summary>
public static partial class ChallengeProgress
{
    public static void Record(Item? piece, Sprite? sprite)
    {
    }
}
