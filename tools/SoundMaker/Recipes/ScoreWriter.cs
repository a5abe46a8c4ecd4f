namespace SoundMaker.Recipes;

/// <summary>Writes lines for the players: accompaniments come from chords and patterns, and drums from bars that take turns.</summary>
internal static class ScoreWriter
{
    private const int BarsPerPhrase = 8;

    /// <summary>The bass and five notes above it; from one chord to the next the voices move by step or stay.</summary>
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
    /// Spreads chords, one a bar, over patterns that take turns: "0" is the chord's bass, "123" its next three notes together.
    /// </summary>
    public static string WriteChords(string chords, params string[] patterns) =>
        string.Concat(SplitWords(chords).Select((chord, bar) => string.Join(' ', SplitWords(patterns[bar % patterns.Length])
            .Select(word => word == "-" ? word : string.Join('+', word.Select(voice => notesByChord[chord][voice - '0'])))) + " | "));

    /// <summary>A chaharmezrab: wherever a tune holds its note, the hammers go on with one of the chord's.</summary>
    public static string WriteFillNotes(string tune, string chords) =>
        string.Concat(tune.Split('|', StringSplitOptions.RemoveEmptyEntries).Zip(SplitWords(chords), (bar, chord) =>
            string.Join(' ', SplitWords(bar).Select((word, i) => word == "-" ? notesByChord[chord][2 + i % 2] : ".")) + " | "));

    /// <summary>A phrase without a note, in bars of so many steps.</summary>
    public static string WriteRests(int steps) => Repeat(BarsPerPhrase, Repeat(steps, ".") + "|");

    /// <summary>Phrases for the drums. The last bar of each is a fill, so that nobody counts them.</summary>
    public static string WriteDrums(int count, string lastBar, params string[] bars) =>
        Repeat(count, string.Concat(Enumerable.Range(0, BarsPerPhrase).Select(bar => (bar == BarsPerPhrase - 1 ? lastBar : bars[bar % bars.Length]) + " | ")));

    public static string Repeat(int count, string line) => string.Concat(Enumerable.Repeat(line + " ", count));

    private static string[] SplitWords(string line) => line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
}
