namespace SoundMaker.Blocks;

/// <summary>An instrument that plays recordings, shifted to the pitch of each note. If the recordings aren't installed, the instrument is silent.</summary>
internal sealed class SampledInstrument(int bank, int program, double gain)
{
    private readonly SoundFont? font = SoundFont.InstalledSoundFont;
    private readonly NotePlaybackSettings[] playbackSettings = SoundFont.InstalledSoundFont == null
        ? []
        : [.. SoundFont.InstalledSoundFont.FindPlaybackSettings(bank, program)];

    public bool AreRecordingsMissing => font == null;

    /// <param name="strength">How hard the note is struck, from 0 to 1. This changes the timbre of the sound, but not its loudness.</param>
    /// <param name="fadeOutSeconds">The length of the fade at the end of the note. If it is null, the second half of the note fades out, as with strings that
    /// are plucked or struck.</param>
    public Sound Play(Pitch pitch, double seconds, double strength = 0.9, double? fadeOutSeconds = null)
    {
        var key = 69 + 12 * Math.Log2(pitch.Hertz / 440);
        return Play((int)Math.Round(key), key, seconds, strength, fadeOutSeconds);
    }

    public Sound PlayDrum(Percussion drum, double seconds, double pitchRatio = 1) =>
        Play((int)drum, (int)drum + 12 * Math.Log2(pitchRatio), seconds, 0.9, null);

    private Sound Play(int key, double pitch, double seconds, double strength, double? fadeOutSeconds)
    {
        if (font == null)
            return new([]);
        var sound = Sound.Mix([.. from settings in playbackSettings
                                  where settings.CoversNote(key, (int)(127 * strength))
                                  select (Play(font.GetRecording(settings.RecordingNumber), settings, pitch, seconds), 0.0, gain * settings.Gain)]);
        return sound.WithFades(0.0005, fadeOutSeconds ?? 0.5 * sound.Samples.Length / Sound.SampleRate);
    }

    private static Sound Play(Recording recording, NotePlaybackSettings settings, double pitch, double seconds)
    {
        var speed = recording.SampleRate * Math.Pow(2, settings.CalculatePitchShiftCents(pitch, recording) / 1200) / Sound.SampleRate;
        var recordedSamples = recording.GetSamples((int)(Sound.CountSamples(seconds) * speed), settings.IsLooped);
        var samples = new float[Math.Min(Sound.CountSamples(seconds), (int)((recordedSamples.Length - 3) / speed))];
        for (var i = 0; i < samples.Length; i++)
        {
            // The position to read is between two samples. Calculate its value from a smooth curve through the four nearest samples.
            var sampleIndex = (int)(i * speed);
            var x = (float)(i * speed - sampleIndex);
            float a = recordedSamples[sampleIndex], b = recordedSamples[sampleIndex + 1], c = recordedSamples[sampleIndex + 2],
                d = recordedSamples[sampleIndex + 3];
            samples[i] = (b + 0.5f * x * (c - a + x * (2 * a - 5 * b + 4 * c - d + x * (3 * (b - c) + d - a))))
                * (float)settings.GetVolumeAtTime((double)i / Sound.SampleRate);
        }
        return settings.CutoffHertz < 10000 ? new Sound(samples).LowPass(settings.CutoffHertz) : new(samples);
    }
}
