namespace SoundMaker.Blocks;

/// <summary>The settings that a sound font (a file of recorded instruments) stores for each recording. The values are their IDs in the file format.</summary>
internal enum SoundFontSetting
{
    FilterCutoff = 8, Attack = 34, Hold = 35, Decay = 36, Sustain = 37, Instrument = 41, KeyRange = 43, VelocityRange = 44,
    Attenuation = 48, Semitones = 51, Cents = 52, Recording = 53, Loops = 54, ScaleTuning = 56, RootKey = 58
}

/// <summary>How one recording of an instrument is played, and for which keys it is used.</summary>
internal sealed class NotePlaybackSettings
{
    private readonly Dictionary<SoundFontSetting, short> recordedNoteSettings, recordedNoteGroupSettings;
    private readonly double attackEndSeconds, holdEndSeconds, decayRate, sustainLevel;

    public NotePlaybackSettings(Dictionary<SoundFontSetting, short> recordedNoteSettings, Dictionary<SoundFontSetting, short> groupSettings)
    {
        (this.recordedNoteSettings, this.recordedNoteGroupSettings) = (recordedNoteSettings, groupSettings);
        attackEndSeconds = ReadSeconds(SoundFontSetting.Attack);
        holdEndSeconds = attackEndSeconds + ReadSeconds(SoundFontSetting.Hold);
        // The file stores how long it takes until the sound is 100 decibels softer.
        decayRate = Math.Log(1e5) / ReadSeconds(SoundFontSetting.Decay);
        sustainLevel = Math.Pow(10, -this[SoundFontSetting.Sustain] / 200.0);
        CutoffHertz = 440 * Math.Pow(2, (this[SoundFontSetting.FilterCutoff, 13500] - 6900) / 1200.0);
        // The format defines this value in tenths of a decibel. But early synthesizers applied only 40 % of it, and sound fonts rely on that behaviour.
        Gain = Math.Pow(10, -0.4 * this[SoundFontSetting.Attenuation] / 200);
    }

    public int RecordingNumber => recordedNoteSettings[SoundFontSetting.Recording];

    public bool IsLooped => recordedNoteSettings.GetValueOrDefault(SoundFontSetting.Loops) % 2 == 1;

    /// <summary>Frequencies above this value are removed from the recording.</summary>
    public double CutoffHertz { get; }

    public double Gain { get; }

    // Both a recording and the group to which it belongs can have a value for a setting. The two values are added.
    private int this[SoundFontSetting setting, short defaultValue = 0] =>
        recordedNoteSettings.GetValueOrDefault(setting, defaultValue) + recordedNoteGroupSettings.GetValueOrDefault(setting);

    public bool CoversNote(int key, int strength) => new[] { recordedNoteSettings, recordedNoteGroupSettings }.All(settings =>
        IsInRange(settings, SoundFontSetting.KeyRange, key) && IsInRange(settings, SoundFontSetting.VelocityRange, strength));

    /// <summary>Returns how far the recording must be shifted to sound at the given pitch, in cents (hundredths of a semitone).</summary>
    /// <param name="pitch">The MIDI note number, such as 69 for A4. Values between two notes are allowed.</param>
    public double CalculatePitchShiftCents(double pitch, Recording recording) =>
        (pitch - recordedNoteSettings.GetValueOrDefault(SoundFontSetting.RootKey, (short)recording.RootKey)) * this[SoundFontSetting.ScaleTuning, 100]
            + 100 * this[SoundFontSetting.Semitones] + this[SoundFontSetting.Cents] + recording.TuningCents;

    /// <summary>
    /// Returns the volume of a held note, from 0 to 1, this many seconds after its start. The volume rises, stays at its maximum, and then falls to a constant
    /// level.
    /// </summary>
    public double GetVolumeAtTime(double seconds) => seconds < attackEndSeconds ? seconds / attackEndSeconds
        : seconds < holdEndSeconds ? 1
        : Math.Max(sustainLevel, Math.Exp((holdEndSeconds - seconds) * decayRate));

    private double ReadSeconds(SoundFontSetting setting) => Math.Pow(2, this[setting, -12000] / 1200.0);

    private static bool IsInRange(Dictionary<SoundFontSetting, short> settings, SoundFontSetting range, int value) =>
        !settings.TryGetValue(range, out var packedLimits) || value >= (packedLimits & 0xFF) && value <= packedLimits >> 8;
}
