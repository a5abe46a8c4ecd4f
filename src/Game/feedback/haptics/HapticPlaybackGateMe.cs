namespace Tarnvik.Feedback;

/// <summary>Decides whether a vibration may be played now. A new vibration can only interrupt one that is less important.</summary>
public sealed class HapticPlaybackGateMe
{
    /// <summary>For this long after a vibration starts, only a more important one can start.</summary>
    private const double MinSecondsBetweenVibrations = 0.12;

    private readonly Dictionary<HapticIdMe, double> lastById = [];
    private double lastAny = double.NegativeInfinity;
    private double protectedUntil;
    private int activePriority;

    /// <param name="now">The real time in seconds.</param>
    /// <param name="interrupts">True if another vibration may still be running and must be stopped first.</param>
    public bool TryAccept(HapticIdMe id, double now, int priority, int durationMs, int cooldownMs, out bool interrupts)
    {
        interrupts = false;
        if (lastById.TryGetValue(id, out var last) && now - last < Math.Max(0, cooldownMs) / 1000.0) return false;
        if (activePriority >= priority && (now < protectedUntil || now - lastAny < MinSecondsBetweenVibrations)) return false;

        interrupts = now < protectedUntil;
        lastAny = lastById[id] = now;
        activePriority = priority;
        var minProtectedMs = priority switch { >= 80 => 320, >= 50 => 180, _ => 120 };
        protectedUntil = now + Math.Max(durationMs, minProtectedMs) / 1000.0;
        return true;
    }

    public void Reset()
    {
        lastById.Clear();
        lastAny = double.NegativeInfinity;
        protectedUntil = 0;
        activePriority = 0;
    }
}
