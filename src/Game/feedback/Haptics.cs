namespace Tarnvik.Feedback;

public enum HapticIdMe { SoftTap, Match, Combo, BigWin, Fail, PowerUp }

/// <summary>Vibrations of the game itself.</summary>
public static partial class HapticsGameplayMe
{
    /// <summary>Hears every pulse that the settings let through, until there is a device to play them on.</summary>
    public static Signal<HapticIdMe> Pulsed => pulsed.Value;

    private static readonly WorldLocal<Signal<HapticIdMe>> pulsed = new(() => new Signal<HapticIdMe>());

    public static void Pulse(HapticIdMe preset)
    {
        if (PowerUpTrial.Settings is { enableHaptics: true }) Pulsed.Raise(preset);
    }
}
