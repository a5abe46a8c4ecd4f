namespace SoundMaker.Blocks;

/// <summary>What a sound font says about how to play a recording, by the numbers it has there.</summary>
internal enum SoundFontSetting
{
    FilterCutoff = 8, Attack = 34, Hold = 35, Decay = 36, Sustain = 37, Instrument = 41, KeyRange = 43, VelocityRange = 44,
    Attenuation = 48, Semitones = 51, Cents = 52, Recording = 53, Loops = 54, ScaleTuning = 56, RootKey = 58
}

/// <summary>One recording of an instrument, with the keys and strengths it is for. The settings of its layer add to its own.</summary>
internal sealed class SampleZone
{
    private readonly Dictionary<SoundFontSetting, short> ownSettings, layerSettings;
    private readonly double attackEndSeconds, holdEndSeconds, decayRate, sustainLevel;

    public SampleZone(Dictionary<SoundFontSetting, short> zoneSettings, Dictionary<SoundFontSetting, short> layerSettings)
    {
        (this.ownSettings, this.layerSettings) = (zoneSettings, layerSettings);
        attackEndSeconds = ReadSeconds(SoundFontSetting.Attack);
        holdEndSeconds = attackEndSeconds + ReadSeconds(SoundFontSetting.Hold);
        // The time of a decay is that for 100 decibels.
        decayRate = Math.Log(1e5) / ReadSeconds(SoundFontSetting.Decay);
        sustainLevel = Math.Pow(10, -this[SoundFontSetting.Sustain] / 200.0);
        CutoffHertz = 440 * Math.Pow(2, (this[SoundFontSetting.FilterCutoff, 13500] - 6900) / 1200.0);
        // The standard counts tenths of a decibel, but the first players took 0.4 of that, and fonts are made for them.
        Gain = Math.Pow(10, -0.4 * this[SoundFontSetting.Attenuation] / 200);
    }

    public int RecordingNumber => ownSettings[SoundFontSetting.Recording];

    public bool IsLooped => ownSettings.GetValueOrDefault(SoundFontSetting.Loops) % 2 == 1;

    /// <summary>In hertz; what lies above it is cut off.</summary>
    public double CutoffHertz { get; }

    public double Gain { get; }

    private int this[SoundFontSetting setting, short defaultValue = 0] => ownSettings.GetValueOrDefault(setting, defaultValue) + layerSettings.GetValueOrDefault(setting);

    public bool CoversNote(int key, int strength) => new[] { ownSettings, layerSettings }.All(settings =>
        IsInRange(settings, SoundFontSetting.KeyRange, key) && IsInRange(settings, SoundFontSetting.VelocityRange, strength));

    /// <summary>How far the recording has to be moved to sound at a pitch, which is counted in semitones.</summary>
    public double CalculatePitchShiftCents(double pitch, Recording recording) =>
        (pitch - ownSettings.GetValueOrDefault(SoundFontSetting.RootKey, (short)recording.RootKey)) * this[SoundFontSetting.ScaleTuning, 100]
            + 100 * this[SoundFontSetting.Semitones] + this[SoundFontSetting.Cents] + recording.TuningCents;

    /// <summary>The strength of a held note after so many seconds: it rises, stays, and sinks to where it is sustained.</summary>
    public double GetEnvelopeLevel(double seconds) => seconds < attackEndSeconds ? seconds / attackEndSeconds
        : seconds < holdEndSeconds ? 1
        : Math.Max(sustainLevel, Math.Exp((holdEndSeconds - seconds) * decayRate));

    private double ReadSeconds(SoundFontSetting setting) => Math.Pow(2, this[setting, -12000] / 1200.0);

    private static bool IsInRange(Dictionary<SoundFontSetting, short> settings, SoundFontSetting range, int value) =>
        !settings.TryGetValue(range, out var packedLimits) || value >= (packedLimits & 0xFF) && value <= packedLimits >> 8;
}
