/*
 * Builds the level tunes as stereo sound from scores written as text. Each tune method declares
 * its melodies and chord names in phrases of eight bars, expands them with AccompanimentWriter
 * into one string for each instrument, and lets StereoMix.Render blend the parts for two ears.
 * Render gives no part a start time of its own, so a part stays in step by filling the phrases in
 * which it is silent with rests. All parts of a tune therefore need the same number of bars, and
 * each bar the tune's number of steps.
 */
using static SoundMaker.Recipes.AccompanimentWriter;

namespace SoundMaker.Recipes;

/// <summary>The music of the levels. Its melodies have pauses and no very high notes, so that players can hear the sounds of the sweets.</summary>
internal static class LevelMusic
{
    /// <summary>A walking tune with six steps in a bar. A dulcimer and a lute alternate, with a quiet part in the middle.</summary>
    public static Sound[] CreateWalkingTune(double stepSeconds)
    {
        // Each melody has eight bars of six steps, and each chord string names one chord for each
        // of those bars. The chord strings end with a space because they are joined: without it,
        // "A7" and "G" would become "A7G", which notesByChord doesn't contain, and the lookup
        // would throw. "chords" sets the form of the whole tune, 6 phrases or 48 bars, so a melody
        // must stand in a phrase that has its chords: "garden" fits the third and the fifth.
        const string
            ask = "A5 - F#5 D5 - E5 | F#5 - - D5 - - | G5 - F#5 D5 - B4 | E5~ - - - - - |"
                + "F#5 - G5 A5 - F#5 | B5 - A5 F#5 - - | G5 - F#5 E5 - G5 | E5 - C#5 A4 - - |",
            answer = "B4 - D5 G5 - - | A5 - G5 E5 - - | F#5 - E5 C#5 - - | D5 - - B4 - - |"
                + "E5 - F#5 G5 - E5 | C#5 - D5 E5 - C#5 | D5 - F#5 A5 - F#5 | D5 - - - - - |",
            garden = "G5/F#5 - - - - E5 | D5 - - - B4 - | A4 - - D5 - - | F#5/E5 - - - - - |"
                + "F#5 - - - G5 F#5 | C#6/B5 - - - - - | G5 - F#5 E5 - - | F#5/E5 - - - - - |",
            askChords = "D Bm G A D Bm Em A7 ", answerChords = "G A F#m Bm Em A7 D D ", gardenChords = "Bm G D A Bm G Em A7 ",
            chords = askChords + answerChords + gardenChords + askChords + gardenChords + answerChords;
        // One silent phrase: eight bars of six steps, so 48 dots. The argument has to equal the
        // steps in a bar of this tune.
        var rest = WriteRests(6);

        // Each entry calls StereoMix.Add with a sound, its gain and its position. The first
        // dulcimer, with gain 0.9 at -0.25, reaches the left ear with 0.9 * sqrt(0.625), about
        // 0.71, and the right ear with 0.9 * sqrt(0.375), about 0.55. The melody passes from
        // dulcimer to lute to flute, then from dulcimer to lute to dulcimer, and the other parts
        // rest or play chords accordingly. WriteDrums takes the number of phrases first and then
        // the pattern of the eighth bar, so the counts 2 + 1 + 3 must add up to the six phrases.
        return new StereoMix
        {
            { Melody(Dulcimer, ask + rest + rest + ask + rest + answer, stepSeconds, beat: 3), 0.9, -0.25 },
            { Melody(Dulcimer, rest + WriteChords(answerChords + gardenChords, "- - 3 4 - 5", "- - 4 3 - -") + rest
                + FillMelodyGaps(garden, gardenChords) + rest, stepSeconds, beat: 3), 0.4, -0.4 },
            { Melody(Lute, rest + answer + rest + WriteChords(askChords, "- - 12 - 12 -", "- - 23 - - 4") + garden + rest, stepSeconds, beat: 3), 0.7, 0.3 },
            { SustainedMelody(CreateLowReedFluteSound, rest + rest + garden + rest + rest + rest, stepSeconds), 0.75, 0.15 },
            { Melody(Xylophone, WriteChords(chords, "- - 3 - 4 -", "- - 4 - 3 -"), stepSeconds, beat: 3), 0.25, 0.5 },
            { SustainedMelody(BassLute, WriteChords(chords, "0 - - 0 - -", "0 - - 1 - -"), stepSeconds), 0.36, 0 },
            { SustainedMelody(Bass, WriteChords(chords, "0 - - - - -", "0 - - 1 - -"), stepSeconds), 0.5, 0 },
            { Melody(StringOrchestra, WriteChords(chords, "35 - - - - -", "- - - - - -"), stepSeconds), 0.14, 0 },
            { DrumRhythm(WriteDrums(2, "t - c t k k", "t - - c - c", "t - c - k -") + WriteDrums(1, "- - - c - c", "t - - - - -", "- - - c - -")
                + WriteDrums(3, "t c k t k k", "t - c k - c", "t - c t k -"), stepSeconds, beat: 3), 0.95, 0.2 },
            { DrumRhythm(WriteDrums(6, "- - j - j j", "- - - j - -", "- - j - - j"), stepSeconds), 0.7, -0.5 },
        }.Render(0.3, 1.5);
    }

    /// <summary>A quiet evening tune with eight steps in a bar, which are grouped 3 + 3 + 2.</summary>
    public static Sound[] CreateEveningTune(double stepSeconds)
    {
        // The notes of "text" mostly start on steps 1, 4 and 7, which makes the 3 + 3 + 2 grouping
        // audible. "text", "two" and "three" belong to oneChords, twoChords and threeChords, in
        // that order, so the form is 3 phrases or 24 bars.
        const string
            text = "F#5 - - D5 - - B4 - | D5 - - B4 - - G4 - | A4 - - D5 - - F#5 - | E5~ - - - - - - - |"
                + "F#5 - - G5 - - F#5 - | D5 - - - - - B4 - | G5 - - F#5 - - E5 - | C#5 - - A4 - - - - |",
            two = "G5/F#5 - - - - - A5 - | G5 - - - - - D5 - | G5/F#5 - - - - - D5 - | F#5/E5 - - - - - - - |"
                + "D5 - - - - - B4 - | E5 - - - - - G5 - | G5/F#5 - - - - - - - | F#5/E5 - - - - - - - |",
            three = "B5 - - A5 - - F#5 - | A5 - - F#5 - - D5 - | G5 - - F#5 - - D5 - | E5~ - - - - - - - |"
                + "E5 - - G5 - - B5 - | B5 - - G5 - - D5 - | E5 - - C#5 - - E5 - | C#5 - - - - - - - |",
            oneChords = "Bm G D A Bm G Em A ", twoChords = "D G Bm A G Em Bm A ", threeChords = "Bm D G A Em G A A ",
            chords = oneChords + twoChords + threeChords;
        // Eight bars of eight steps, as long as each of the three melodies.
        var rest = WriteRests(8);

        // In the middle phrase the flute has the melody, while the first dulcimer, the fiddle and
        // the lute rest. The fiddle holds voice 2 of each chord, which hardly moves: Bm, G, D and
        // A give D4, D4, D4 and C#4. WriteChords starts again with its first pattern at each call,
        // so splitting a call after an odd number of bars would swap the alternating patterns.
        return new StereoMix
        {
            { Melody(Dulcimer, text + rest + three, stepSeconds), 0.8, -0.3 },
            { Melody(Dulcimer, rest + WriteChords(twoChords, "1 3 4 2 3 5 4 3", "1 3 4 2 3 4 - -") + rest, stepSeconds), 0.45, -0.4 },
            { SustainedMelody(CreateLowReedFluteSound, rest + two + rest, stepSeconds), 0.75, 0.15 },
            { SustainedMelody(Fiddle, WriteChords(oneChords, "2 - - - - - - -") + rest + WriteChords(threeChords, "2 - - - - - - -"), stepSeconds), 0.12,
                0.1 },
            { Melody(Lute, WriteChords(oneChords, "1 - 3 2 - 3 4 -", "1 - 3 2 - 4 3 -") + rest + WriteChords(threeChords, "1 3 2 4 3 2 4 3"), stepSeconds),
                0.5, 0.35 },
            { SustainedMelody(BassLute, WriteChords(chords, "0 - - 0 - - 0 -", "0 - - 0 - - 1 -"), stepSeconds), 0.4, 0 },
            { SustainedMelody(Bass, WriteChords(chords, "0 - - - - - 0 -", "0 - - - - - 1 -"), stepSeconds), 0.45, 0 },
            { Melody(StringOrchestra, WriteChords(chords, "35 - - - - - - -"), stepSeconds), 0.14, 0 },
            { DrumRhythm(WriteDrums(1, "t - c t - c k c", "t - - c - - c -", "t - - c - c c -") + WriteDrums(1, "- - - c - c c -", "t - - - - - c -")
                + WriteDrums(1, "t - k t c c k k", "t - - c - - k -", "t - c c - c k -"), stepSeconds), 0.95, 0.2 },
            { DrumRhythm(WriteDrums(3, "- - j - j j - j", "- - j - - j - j"), stepSeconds), 0.8, -0.5 },
        }.Render(0.3, 1.5);
    }

    /// <summary>
    /// A fast tune with seven steps in a bar, which are grouped 3 + 2 + 2. While the melody holds a long note, a second dulcimer plays short ones.
    /// </summary>
    public static Sound[] CreateFastTune(double stepSeconds)
    {
        // The form has 5 phrases or 40 bars, because rise and turn come back after the garden. The
        // melodies must keep to this order of chords.
        const string
            rise = "D5 - - F#5 - A5 - | F#5 - - E5 - D5 - | B4 - - D5 - F#5 - | D5 - - - - - - |"
                + "G5 - - F#5 - D5 - | B4 - - D5 - G5 - | E5 - - F#5 - E5 - | C#5 - - A4 - - - |",
            turn = "A5 - - F#5 - D5 - | C#5 - - F#5 - A5 - | B5 - - A5 - G5 - | E5~ - - - - - - |"
                + "F#5 - - A5 - F#5 - | C#5 - - A4 - C#5 - | E5 - - G5 - F#5 - | E5 - - - - - - |",
            garden = "E5/D5 - - - - B4 - | A5/G5 - - - - - - | F#5 - - - - D5 - | B4/A4 - - - - - - |"
                + "G5 - - - - F#5 - | F#5/E5 - - - - - - | C#5 - - - - E5 - | F#5/E5 - - - - - - |",
            riseChords = "D D Bm Bm G G A A ", turnChords = "D F#m G A D F#m Em A ", gardenChords = "G G D D Em Em A A ",
            chords = riseChords + turnChords + gardenChords + riseChords + turnChords;
        // Eight bars of seven steps.
        var rest = WriteRests(7);

        // FillMelodyGaps needs the same tune and chords as the melody that sounds in that phrase,
        // whether the dulcimer or the lute plays it. It writes a dot where a note starts and chord
        // notes where one is held: "D5 - - F#5 - A5 -" over D becomes ". F#4 D4 . D4 . D4". It
        // pairs bars with chords and stops at the shorter list, so a missing chord would shorten
        // this part and shift what follows.
        return new StereoMix
        {
            { Melody(Dulcimer, rise + turn + rest + rest + turn, stepSeconds, beat: 7), 0.8, -0.25 },
            { Melody(Dulcimer, FillMelodyGaps(rise + turn, riseChords + turnChords) + rest + FillMelodyGaps(rise + turn, riseChords + turnChords), stepSeconds,
                beat: 7), 0.36, -0.4 },
            { Melody(Lute, rest + WriteChords(turnChords, "- - - 23 - 23 -") + WriteChords(gardenChords, "1 - 3 2 - 4 -") + rise
                + WriteChords(turnChords, "- - - 23 - 23 -"), stepSeconds, beat: 7), 0.55, 0.35 },
            { SustainedMelody(CreateLowReedFluteSound, rest + rest + garden + rest + rest, stepSeconds), 0.75, 0.15 },
            { SustainedMelody(BassLute, WriteChords(chords, "0 - - 0 - - -", "0 - - 0 - 1 -"), stepSeconds), 0.33, 0 },
            { SustainedMelody(Bass, WriteChords(chords, "0 - - - - - -", "0 - - - - 1 -"), stepSeconds), 0.55, 0 },
            { Melody(StringOrchestra, WriteChords(chords, "35 - - - - - -"), stepSeconds), 0.14, 0 },
            { DrumRhythm(WriteDrums(2, "t - c t c k c", "t - - c - c -", "t - c c - k -") + WriteDrums(1, "- - - c - c c", "t - - - - c -")
                + WriteDrums(2, "t k c t c k k", "t - c k - c -", "t - c c - k c"), stepSeconds, beat: 7), 1, 0.2 },
            { DrumRhythm(WriteDrums(5, "- - j j - j j", "- - j - j - j"), stepSeconds), 0.75, -0.5 },
        }.Render(0.3, 1.5);
    }

    /// <summary>A reng: the fast dance at the end of a Persian concert.</summary>
    public static Sound[] CreateDanceTune(double stepSeconds)
    {
        // "garden" has no chords of its own. It is played in the fourth phrase, over the second
        // turnChords, and each of its bars starts with a note of that bar's chord, such as F#5
        // over Bm. Changing turnChords therefore affects two melodies. The form has 7 phrases or
        // 56 bars.
        const string
            dance = "D5 D5 E5 F#5 - D5 | F#5 F#5 G5 A5 - - | B5 - A5 G5 - B5 | A5 - G5 E5 - - |"
                + "F#5 F#5 G5 A5 - F#5 | B5 - A5 G5 F#5 G5 | A5 - G5 E5 C#5 E5 | D5 - - D5 - - |",
            turn = "B5 - A5 F#5 - - | D5 - F#5 B5 - - | G5 - F#5 G5 B5 - | A5 - F#5 D5 - - |"
                + "E5 E5 F#5 G5 - E5 | B5 - G5 E5 - - | C#5 - E5 A5 - G5 | E5~ - - - - - |",
            answer = "B4 - D5 G5 - D5 | F#5 - D5 A4 - - | C#5 - E5 A5 - E5 | F#5 - - D5 - - |"
                + "D5 - B4 G4 - B4 | D5 - F#5 A5 - - | G5 - E5 C#5 - E5 | D5 - - - - - |",
            garden = "F#5 - - - - - | D5 - - - - B4 | G5 - - - - - | F#5 - - D5 - - |"
                + "E5 - - - - - | G5 - - - F#5 E5 | E5 - - - - - | C#5 - - - - - |",
            danceChords = "D D G A7 D G A7 D ", turnChords = "Bm Bm G D Em Em A A ", answerChords = "G D A D G D A7 D ",
            chords = danceChords + turnChords + answerChords + turnChords + danceChords + answerChords + turnChords;
        // Eight bars of six steps.
        var rest = WriteRests(6);

        // The dulcimer and the lute share the melody in the fifth phrase; in the others one
        // instrument has it alone. In the last drum part, the 6 in WriteRests(6) counts steps in a
        // bar, not phrases: each call gives one silent phrase. So the "p" strokes come in the
        // second phrase and, after two silent ones, in the last three: 1 + 1 + 1 + 1 + 3 = 7.
        return new StereoMix
        {
            { Melody(Dulcimer, dance + turn + rest + rest + dance + answer + turn, stepSeconds, beat: 3), 0.85, -0.25 },
            { Melody(Dulcimer, rest + rest + rest + WriteChords(turnChords, "1 3 4 5 4 3", "1 3 5 4 3 -") + rest + rest + rest, stepSeconds, beat: 3), 0.4,
                -0.4 },
            { Melody(Lute, rest + rest + answer + rest + dance + rest + rest, stepSeconds, beat: 3), 0.7, 0.3 },
            { Melody(Lute, WriteChords(chords, "- - 12 - 12 -", "- - 23 - 23 4"), stepSeconds, beat: 3), 0.35, 0.45 },
            { SustainedMelody(ReedFlute, rest + rest + rest + garden + rest + rest + rest, stepSeconds), 0.5, 0.15 },
            { SustainedMelody(BassLute, WriteChords(chords, "0 - - 1 - -", "0 - - 0 1 -"), stepSeconds), 0.4, 0 },
            { SustainedMelody(Bass, WriteChords(chords, "0 - - 1 - -", "0 - - 0 - -"), stepSeconds), 0.45, 0 },
            { DrumRhythm(WriteDrums(3, "T - k t k k", "T - k t k -", "t - k t - c") + WriteDrums(1, "t - c t c k", "t - - c - -", "- - c - c -")
                + WriteDrums(3, "T k k t k k", "T - k t k c", "T - k t k -"), stepSeconds, beat: 3), 0.6, 0.1 },
            { DrumRhythm(WriteDrums(7, "- - j - j j", "- - j - - j"), stepSeconds), 0.7, -0.5 },
            { DrumRhythm(WriteRests(6) + WriteDrums(1, "- - - p - p", "- - - p - -") + WriteRests(6) + WriteRests(6)
                + WriteDrums(3, "- - - p - p", "- - - p - -"), stepSeconds), 1, 0.4 },
        }.Render(0.25, 1.1);
    }

    /// <summary>Plays the flute an octave lower than written, where its sound is darker and breathy.</summary>
    private static Sound CreateLowReedFluteSound(Pitch pitch, double seconds) => ReedFlute(pitch * 0.5, seconds);
}
