namespace SoundMaker.Blocks;

/// <summary>Plays melodies that are written as text, and creates noises that several sounds of the game use.</summary>
internal static class MelodiesAndNoises
{
    /// <summary>
    /// Plays a melody that is written as text. Each word lasts one step: "D4" is a note, "-" holds the note before it, and "." is a rest. "D4+A4" is a chord,
    /// "G5/F#5" is F#5 after a short G5, and "D5~" repeats the note quickly for as long as it lasts. "|" separates bars, which must all be equally long. In
    /// each group of <paramref name="beat"/> steps, the first step is the loudest.
    /// </summary>
    public static Sound Melody(Func<Pitch, Sound> instrument, string notation, double stepSeconds, int beat = 1) =>
        CreateSoundFromNotation((note, _) => instrument(note), notation, stepSeconds, beat);

    /// <summary>
    /// Plays a written melody like <see cref="Melody"/>, but on an instrument that can hold notes, such as a flute. The instrument is given the length of each
    /// note in seconds.
    /// </summary>
    public static Sound SustainedMelody(Func<Pitch, double, Sound> instrument, string notation, double stepSeconds, int beat = 1) =>
        CreateSoundFromNotation((note, seconds) => instrument(note, seconds), notation.Replace("~", ""), stepSeconds, beat, holdsNotes: true);

    /// <summary>
    /// Creates the sound of a drum rhythm from text. The text is written as for <see cref="Melody"/>, but with the drum letters of
    /// <see cref="Instruments.DrumSound"/> instead of notes.
    /// </summary>
    public static Sound DrumRhythm(string notation, double stepSeconds, int beat = 1) =>
        CreateSoundFromNotation((drumLetter, _) => DrumSound(drumLetter), notation, stepSeconds, beat);

    private static Sound CreateSoundFromNotation(
        Func<string, double, Sound> createNoteSound, string notation, double stepSeconds, int beat, bool holdsNotes = false)
    {
        char[] gaps = [' ', '\r', '\n'];
        string[][] bars = [.. notation.Split('|').Select(bar => bar.Split(gaps, StringSplitOptions.RemoveEmptyEntries)).Where(bar => bar.Length > 0)];
        if (bars.FirstOrDefault(bar => bar.Length != bars[0].Length) is { } differentBar)
            throw new ArgumentException($"This bar doesn't have the same length as the first: {string.Join(' ', differentBar)}");
        string[] words = [.. bars.SelectMany(bar => bar)];
        var notes = new Dictionary<(string, double, bool), Sound>();
        var playedNotes = new List<(Sound, double, double)> { (new([]), words.Length * stepSeconds, 1) };
        var random = new Random(words.Length);
        for (var i = 0; i < words.Length; i++)
        {
            var stress = i % beat == 0 ? 1 : 0.75;
            var length = 1 + words.Skip(i + 1).TakeWhile(word => word == "-").Count();
            foreach (var note in words[i].Split('+').Where(note => note is not ("-" or ".")))
            {
                if (note.EndsWith('~'))
                {
                    for (double part = 0; part < length; part += 0.5)
                        AddNote(note[..^1], i + part, stress * (part == 0 ? 0.8 : 0.3 + 0.25 * Math.Sin(Math.PI * part / length)), 0.5);
                }
                else if (note.Split('/') is [var grace, var main])
                {
                    AddNote(grace, i, stress * 0.6, 0.3);
                    AddNote(main, i + 0.3, stress, length - 0.3);
                }
                else
                    AddNote(note, i, stress, length);
            }
        }
        return Sound.Mix(playedNotes);

        void AddNote(string note, double at, double gain, double length)
        {
            var isSoft = gain < 0.8;
            var key = (note, holdsNotes ? length : 0, isSoft);
            if (!notes.TryGetValue(key, out var sound))
                notes[key] = sound = isSoft ? createNoteSound(note, length * stepSeconds).LowPass(7000) : createNoteSound(note, length * stepSeconds);
            playedNotes.Add((sound, at * stepSeconds + 0.004 * random.NextDouble(), gain * (0.9 + 0.2 * random.NextDouble())));
        }
    }

    /// <summary>The sound of air when something rushes past: noise whose pitch slides from the first frequency to the second.</summary>
    public static Sound Whoosh(double startHertz, double endHertz, double seconds, double peakPosition = 0.45) =>
        Noise(seconds, (int)startHertz).BandPass(startHertz, endHertz, 1.4).HighPass(300).LowPass(5000).WithSwell(peakPosition) * 2;

    /// <summary>An explosion: a short, deep thump, and noise that fades out.</summary>
    public static Sound Boom(Pitch pitch, double seconds) =>
        BigDrum(pitch * 0.5, seconds * 1.5) + Glide(pitch * 2.5, pitch, seconds, 0.12).WithDecay() + Noise(seconds, 7).LowPass(3200, 300).WithDecay() * 1.3;

    /// <summary>The sound of a small bubble that bursts.</summary>
    public static Sound Pop(Pitch pitch) => Glide(pitch * 0.45, pitch, 0.09, 0.05).WithDecay();

    /// <summary>A glittering sound: short, high notes that become softer and less frequent.</summary>
    public static Sound Sparkle(double seconds, int count)
    {
        Pitch[] notes = ["D6", "F#6", "A6", "B6", "D7", "E7", "F#7"];
        var random = new Random(count);
        return Sound.Mix([.. Enumerable.Range(0, count).Select(i =>
            (Glass(notes[random.Next(notes.Length)]), seconds * Math.Pow((double)i / count, 1.3), 0.4 - 0.25 * i / count))]);
    }

    /// <summary>The sound of something brittle that breaks: many short cracks with frequencies around <paramref name="hertz"/>.</summary>
    public static Sound Crackle(double hertz, double seconds, int count)
    {
        var random = new Random(count);
        return Sound.Mix([.. Enumerable.Range(0, count).Select(i =>
            (Snap(hertz * (0.6 + 0.9 * random.NextDouble())), seconds * i / count * (0.7 + 0.3 * random.NextDouble()), 1 - 0.7 * i / count))]);
    }

    /// <summary>A crowd of people who call out. The pitch of each voice changes by the factor <paramref name="pitchRatio"/> during the call.</summary>
    public static Sound Crowd(double seconds, int people, double pitchRatio)
    {
        var random = new Random(people);
        var voices = Sound.Mix([.. Enumerable.Range(0, people).Select(i =>
        {
            var pitch = 170 * Math.Pow(2.2, random.NextDouble());
            var length = 0.7 + 0.9 * random.NextDouble();
            var voice = Glide(pitch, pitch * pitchRatio, length, length, turn => 2 * turn - 1) + Noise(length, i);
            return (voice.WithSwell(0.3), (i + random.NextDouble()) / people * seconds, 0.3 + 0.7 * random.NextDouble());
        })]);
        return (voices.BandPass(750, focus: 2.5) + voices.BandPass(1250, focus: 3) * 0.6 + voices.BandPass(2600, focus: 3) * 0.2).WithReverb(0.5, 1.2);
    }
}
