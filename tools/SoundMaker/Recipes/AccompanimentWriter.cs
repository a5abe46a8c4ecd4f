namespace SoundMaker.Recipes;

/// <summary>Writes the notes of an accompaniment as text: chords, drums, and short notes that fill the gaps in a melody.</summary>
internal static class AccompanimentWriter
{
    private const int BarsPerPhrase = 8;

    /// <summary>
    /// The notes of each chord: the bass note and five higher ones. The higher notes are chosen so that an accompaniment moves only in small steps from chord
    /// to chord.
    /// </summary>
    private static readonly Dictionary<string, string[]> notesByChord = new()
    {
        ["D"] = ["D3", "A3", "D4", "F#4", "A4", "D5"],
        ["Em"] = ["E3", "B3", "E4", "G4", "B4", "E5"],
        ["F#m"] = ["F#3", "A3", "C#4", "F#4", "A4", "C#5"],
        ["G"] = ["G2", "B3", "D4", "G4", "B4", "D5"],
        ["Gm"] = ["G2", "Bb3", "D4", "G4", "Bb4", "D5"],
        ["A"] = ["A2", "A3", "C#4", "E4", "A4", "C#5"],
        ["A7"] = ["A2", "A3", "C#4", "E4", "G4", "C#5"],
        ["Bm"] = ["B2", "B3", "D4", "F#4", "B4", "D5"],
    };

    /// <summary>
    /// Writes one chord for each bar, in the rhythm of the patterns. In a pattern, "0" is the chord's bass note, and "123" are the next three notes, played
    /// together.
    /// </summary>
    public static string WriteChords(string chords, params string[] patterns) =>
        string.Concat(SplitWords(chords).Select((chord, bar) => string.Join(' ', SplitWords(patterns[bar % patterns.Length])
            .Select(word => word == "-" ? word : string.Join('+', word.Select(voice => notesByChord[chord][voice - '0'])))) + " | "));

    /// <summary>Writes short notes of the chord wherever the melody holds a note, as in a chaharmezrab, a fast kind of Persian music.</summary>
    public static string FillMelodyGaps(string tune, string chords) =>
        string.Concat(tune.Split('|', StringSplitOptions.RemoveEmptyEntries).Zip(SplitWords(chords), (bar, chord) =>
            string.Join(' ', SplitWords(bar).Select((word, i) => word == "-" ? notesByChord[chord][2 + i % 2] : ".")) + " | "));

    /// <summary>Writes eight silent bars.</summary>
    /// <param name="steps">The number of steps in each bar.</param>
    public static string WriteRests(int steps) => RepeatLine(BarsPerPhrase, RepeatLine(steps, ".") + "|");

    /// <summary>
    /// Writes phrases of eight bars for the drums. The last bar of each phrase differs from the others, so that the rhythm doesn't become monotonous.
    /// </summary>
    public static string WriteDrums(int count, string lastBar, params string[] bars) =>
        RepeatLine(count, string.Concat(
            Enumerable.Range(0, BarsPerPhrase).Select(bar => (bar == BarsPerPhrase - 1 ? lastBar : bars[bar % bars.Length]) + " | ")));

    public static string RepeatLine(int count, string line) => string.Concat(Enumerable.Repeat(line + " ", count));

    private static string[] SplitWords(string line) => line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
}
