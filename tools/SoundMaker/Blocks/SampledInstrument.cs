namespace SoundMaker.Blocks;

/// <summary>A recorded instrument. It plays any note, from the recording nearest to it, and is silent where there are no recordings.</summary>
internal sealed class SampledInstrument(int bank, int program, double gain)
{
    private readonly SoundFont? font = SoundFont.Installed;
    private readonly SampleZone[] zones = SoundFont.Installed == null ? [] : [.. SoundFont.Installed.FindZones(bank, program)];

    public bool IsMissing => font == null;

    /// <summary>
    /// A note of so many seconds. Its <paramref name="strength"/>, from 0 to 1, changes the colour and not the loudness.
    /// What is plucked or struck dies away over half of its length, unless another time is given.
    /// </summary>
    public Sound Play(Pitch pitch, double seconds, double strength = 0.9, double? fall = null)
    {
        var key = 69 + 12 * Math.Log2(pitch.Hertz / 440);
        return Play((int)Math.Round(key), key, seconds, strength, fall);
    }

    /// <summary>A stroke on one of a set of drums, each of which has its own key. It may be tuned.</summary>
    public Sound PlayDrum(Percussion drum, double seconds, double tune = 1) =>
        Play((int)drum, (int)drum + 12 * Math.Log2(tune), seconds, 0.9, null);

    private Sound Play(int key, double pitch, double seconds, double strength, double? fall)
    {
        if (font == null)
            return new([]);
        var sound = Sound.Mix([.. from zone in zones
                                  where zone.Covers(key, (int)(127 * strength))
                                  select (Play(font.GetRecording(zone.RecordingNumber), zone, pitch, seconds), 0.0, gain * zone.Gain)]);
        return sound.Fade(0.0005, fall ?? 0.5 * sound.Samples.Length / Sound.SampleRate);
    }

    private static Sound Play(Recording recording, SampleZone zone, double pitch, double seconds)
    {
        var speed = recording.SampleRate * Math.Pow(2, zone.PitchShiftCents(pitch, recording) / 1200) / Sound.SampleRate;
        var played = recording.GetSamples((int)(Sound.SampleCount(seconds) * speed), zone.IsLooped);
        var samples = new float[Math.Min(Sound.SampleCount(seconds), (int)((played.Length - 3) / speed))];
        for (var i = 0; i < samples.Length; i++)
        {
            // A smooth curve through the four samples around the place.
            var place = (int)(i * speed);
            var x = (float)(i * speed - place);
            float a = played[place], b = played[place + 1], c = played[place + 2], d = played[place + 3];
            samples[i] = (b + 0.5f * x * (c - a + x * (2 * a - 5 * b + 4 * c - d + x * (3 * (b - c) + d - a)))) * (float)zone.EnvelopeAt((double)i / Sound.SampleRate);
        }
        return zone.CutoffHertz < 10000 ? new Sound(samples).LowPass(zone.CutoffHertz) : new(samples);
    }
}
