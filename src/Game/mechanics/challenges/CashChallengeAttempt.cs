namespace Tarnvik.Mechanics;

/// <summary>What one try at a level has collected for the current step of an event's big challenge.</summary>
public sealed class CashChallengeAttempt
{
    public const int Steps = 9;

    private int count;

    public int Step { get; private set; }
    public string EventId { get; private set; } = "";
    public bool Enabled { get; private set; }

    /// <summary>It still counts.</summary>
    public bool Open { get; private set; }

    /// <summary>Tells what lands late from what belongs to this try.</summary>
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

    /// <summary>Hands over what was counted since the last call.</summary>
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
