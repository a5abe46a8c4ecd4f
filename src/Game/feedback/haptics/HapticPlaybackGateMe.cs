namespace Tarnvik.Feedback;

/// <summary>Decides which vibration may come now: only a more important one cuts another short.</summary>
public sealed class HapticPlaybackGateMe
{
    /// <summary>Seconds between two vibrations of equal importance.</summary>
    private const double MinSecondsBetweenVibrations = 0.12;

    private readonly Dictionary<HapticIdMe, double> lastById = [];
    private double lastAny = double.NegativeInfinity;
    private double protectedUntil;
    private int activePriority;

    /// <param name="now">Real time in seconds.</param>
    /// <param name="interrupts">Another one is still running and must be stopped.</param>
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
