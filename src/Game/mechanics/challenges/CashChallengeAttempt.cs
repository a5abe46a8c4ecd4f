namespace Tarnvik.Mechanics;

/// <summary>Counts what the player collects for the ten-step challenge in the current attempt at a level. Only the first nine steps have a task.</summary>
public sealed class CashChallengeAttempt
{
    public const int Steps = 9;

    private int count;

    public int Step { get; private set; }
    public string EventId { get; private set; } = "";
    public bool Enabled { get; private set; }

    /// <summary>True while collected items are counted. False, for example, after the level is lost.</summary>
    public bool Open { get; private set; }

    /// <summary>The number of the current attempt. <see cref="Add"/> ignores items that were collected in an earlier attempt but arrive late.</summary>
    public uint Generation { get; private set; }

    public void Begin(bool enabled, string? eventId, int step)
    {
        count = 0;
        Generation++;
        Enabled = enabled;
        EventId = eventId ?? "";
        Step = step;
        Open = enabled && EventId.Length > 0 && step is >= 1 and <= Steps;
    }

    public int Count(int step) => step == Step ? count : 0;

    public void Add(int step, int amount, uint generation)
    {
        if (Open && generation == Generation && amount > 0 && step == Step) count = (int)Math.Min((long)count + amount, int.MaxValue);
    }

    public int TakeCollectedCount()
    {
        var collectedCount = count;
        count = 0;
        return collectedCount;
    }

    public void Discard()
    {
        Open = false;
        count = 0;
    }
}
