namespace SoundMaker.Blocks;

/// <summary>What a sound font says about how to play a recording, by the numbers it has there.</summary>
internal enum Setting
{
    Brightness = 8, Attack = 34, Hold = 35, Decay = 36, Sustain = 37, Instrument = 41, Keys = 43, Strengths = 44,
    Softness = 48, Semitones = 51, Cents = 52, Recording = 53, Loops = 54, Scale = 56, Key = 58
}

/// <summary>One recording of an instrument, with the keys and strengths it is for. The settings of its layer add to its own.</summary>
internal sealed class Zone
{
    private readonly Dictionary<Setting, short> own, layer;
    private readonly double attack, hold, fall, sustain;

    public Zone(Dictionary<Setting, short> own, Dictionary<Setting, short> layer)
    {
        (this.own, this.layer) = (own, layer);
        attack = Seconds(Setting.Attack);
        hold = attack + Seconds(Setting.Hold);
        // The time of a decay is that for 100 decibels.
        fall = Math.Log(1e5) / Seconds(Setting.Decay);
        sustain = Math.Pow(10, -this[Setting.Sustain] / 200.0);
        Brightness = 440 * Math.Pow(2, (this[Setting.Brightness, 13500] - 6900) / 1200.0);
        // The standard counts tenths of a decibel, but the first players took 0.4 of that, and fonts are made for them.
        Gain = Math.Pow(10, -0.4 * this[Setting.Softness] / 200);
    }

    public int Recording => own[Setting.Recording];

    public bool Loops => own.GetValueOrDefault(Setting.Loops) % 2 == 1;

    /// <summary>In hertz; what lies above it is cut off.</summary>
    public double Brightness { get; }

    public double Gain { get; }

    private int this[Setting setting, short otherwise = 0] => own.GetValueOrDefault(setting, otherwise) + layer.GetValueOrDefault(setting);

    public bool Plays(int key, int strength) => new[] { own, layer }.All(settings =>
        Holds(settings, Setting.Keys, key) && Holds(settings, Setting.Strengths, strength));

    /// <summary>How far the recording has to be moved to sound at a pitch, which is counted in semitones.</summary>
    public double Cents(double pitch, Recording recording) =>
        (pitch - own.GetValueOrDefault(Setting.Key, (short)recording.Key)) * this[Setting.Scale, 100]
            + 100 * this[Setting.Semitones] + this[Setting.Cents] + recording.Cents;

    /// <summary>The strength of a held note after so many seconds: it rises, stays, and sinks to where it is sustained.</summary>
    public double Strength(double seconds) => seconds < attack ? seconds / attack
        : seconds < hold ? 1
        : Math.Max(sustain, Math.Exp((hold - seconds) * fall));

    private double Seconds(Setting setting) => Math.Pow(2, this[setting, -12000] / 1200.0);

    private static bool Holds(Dictionary<Setting, short> settings, Setting range, int value) =>
        !settings.TryGetValue(range, out var ends) || value >= (ends & 0xFF) && value <= ends >> 8;
}
