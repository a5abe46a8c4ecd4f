namespace Tarnvik.Feedback;

public enum HapticIdMe { SoftTap, Match, Combo, BigWin, Fail, PowerUp }

public readonly record struct HapticStepMe(int durationMs, float amplitude01, int gapAfterMs);

public sealed record HapticPresetMe(HapticIdMe id, HapticStepMe[] steps);

/// <summary>
/// The vibrations from the settings file. Each vibration is a list of steps with three numbers: duration in milliseconds, strength from 0 to 1, pause in
/// milliseconds.
/// </summary>
public sealed class HapticsLibraryMe
{
    private readonly Dictionary<HapticIdMe, HapticPresetMe> presets = [];

    /// <summary>The minimum time between two vibrations of the same kind, in milliseconds.</summary>
    public int cooldownMs { get; init; } = 60;

    public float[] SoftTap { set => Add(HapticIdMe.SoftTap, value); }
    public float[] Match { set => Add(HapticIdMe.Match, value); }
    public float[] Combo { set => Add(HapticIdMe.Combo, value); }
    public float[] BigWin { set => Add(HapticIdMe.BigWin, value); }
    public float[] Fail { set => Add(HapticIdMe.Fail, value); }
    public float[] PowerUp { set => Add(HapticIdMe.PowerUp, value); }

    public HapticPresetMe? Get(HapticIdMe id) => presets.GetValueOrDefault(id);

    private void Add(HapticIdMe id, float[] stepValues) =>
        presets[id] = new HapticPresetMe(id, [.. stepValues.Chunk(3).Select(static step => new HapticStepMe((int)step[0], step[1], (int)step[2]))]);
}
